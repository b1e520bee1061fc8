using System;
using System.Diagnostics.CodeAnalysis;
using System.Text.RegularExpressions;

namespace CV.Lyrra.Hub.Core.Util;

public static class ValidateRegexUtil
{
    /// <summary>Whether the text is a regular expression. A blank one is none.</summary>
    public static bool VerifyRegEx([NotNullWhen(true), StringSyntax(StringSyntaxAttribute.Regex)] string? testPattern)
    {
        if (string.IsNullOrWhiteSpace(testPattern)) return false;
        try
        {
            _ = new Regex(testPattern);
            return true;
        }
        catch (ArgumentException)
        {
            return false;
        }
    }
}
