using System;
using System.Globalization;

namespace CV.Core;

internal static class MessageText
{
    /// <summary>The value's text for a message. A value that can't be read shows why.</summary>
    public static string ForMessage(this object? value_)
    {
        try
        {
            return Convert.ToString(value_, CultureInfo.InvariantCulture) ?? "";
        }
        catch (Exception error)
        {
            return error.Message;
        }
    }
}
