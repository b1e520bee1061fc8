using System;
using System.Collections.Generic;
using System.Globalization;

namespace CV.Core;

internal static class MessageText
{
    private const int MaxLength = 8000;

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

    /// <summary>
    /// The messages of a failure, one a line, for the error that it becomes. Where a function calls itself, each call may add to the text
    /// of the next: then the middle is left out. What failed stands at the beginning, and why at the end.
    /// </summary>
    public static string JoinMessages(this List<string> messages_)
    {
        string text = messages_.Join("\n");
        if (text.Length <= MaxLength) return text;
        // Each error that was caught on the way ends with an empty line.
        ReadOnlySpan<char> end = text.AsSpan().TrimEnd();
        return $"{text.AsSpan(0, MaxLength / 2)}\n...\n{end[Math.Max(0, end.Length - MaxLength / 2)..]}";
    }
}
