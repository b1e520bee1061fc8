using System;
using System.Buffers;
using System.Globalization;
using System.Text;

namespace Stage.Localization;

/// <summary>Fills {0}, {1,8} and {2:N0} in, one by one, so that a bad one doesn't cost the whole text.</summary>
internal static class Placeholders
{
    private static readonly SearchValues<char> _braces = SearchValues.Create("{}");

    public static string Fill(string text, CultureInfo culture, object?[] arguments, BadPlaceholder whenBad)
    {
        var result = new StringBuilder(text.Length);
        int at = 0;
        while (text.AsSpan(at).IndexOfAny(_braces) is >= 0 and int step)
        {
            result.Append(text, at, step);
            at += step;
            if (at + 1 < text.Length && text[at + 1] == text[at])
            {
                result.Append(text[at]);
                at += 2;
                continue;
            }

            int end = text[at] == '{' ? text.IndexOf('}', at) : -1;
            string placeholder = text[at..(end < 0 ? at + 1 : end + 1)];
            at += placeholder.Length;
            try
            {
                result.AppendFormat(culture, placeholder, arguments);
            }
            catch (FormatException) when (whenBad != BadPlaceholder.Throw)
            {
                if (whenBad == BadPlaceholder.ShowError) result.Append($"[no value for {placeholder}]");
                else if (whenBad == BadPlaceholder.Keep) result.Append(placeholder);
            }
        }

        return result.Append(text, at, text.Length - at).ToString();
    }
}

/// <summary>The treatment of a placeholder that can't be read or has no argument.</summary>
public enum BadPlaceholder
{
    Throw = 0,
    /// <summary>The error's text stands in its place.</summary>
    ShowError = 1,
    LeaveOut = 2,
    Keep = 3,
}
