using System;
using System.Linq;
using System.Text.RegularExpressions;

namespace CV.Config;

internal static partial class ConfigText
{
    /// <summary>Every place keeps its line and column, so that errors found later name the right one.</summary>
    /// <exception cref="FormatException">A comment or a text isn't closed: what follows can't be told from it.</exception>
    public static string WithoutComments(string text) => CommentOrText().Replace(text, match => match.Value switch
    {
        "\"" or "/*" => throw new FormatException(
            $"The settings have a {(match.Value == "/*" ? "comment" : "text")} without an end in line {text.AsSpan(0, match.Index).Count('\n') + 1}"),
        ['"', ..] word => word,
        string comment => string.Concat(comment.Select(static letter => letter == '\n' ? letter : ' ')),
    });

    [GeneratedRegex("""
        "(?>(?:[^"\\]|\\.)*)"|//[^\n]*|/\*.*?\*/|"|/\*
        """, RegexOptions.Singleline)]
    private static partial Regex CommentOrText();
}
