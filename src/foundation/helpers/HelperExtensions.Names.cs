using System;
using System.Diagnostics.CodeAnalysis;
using System.Text.RegularExpressions;

namespace CV.Core;

/// <summary>General helpers. A missing collection or function gives the neutral result wherever there is one.</summary>
public static partial class HelperExtensions
{
    /// <summary>
    /// The snake_case key under which scripts know an identifier: <c>StartTime</c> is <c>start_time</c>, <c>readXMLValue</c> is
    /// <c>read_xmlvalue</c>. Content is written against these keys.
    /// </summary>
    [return: NotNullIfNotNull(nameof(text))]
    public static string? Scriptify(this string? text) =>
        string.IsNullOrEmpty(text)
            ? text
            : WordStart().Replace(text.Trim().Replace(' ', '_'), "$1_$2").ToLowerInvariant();

    /// <summary>The identifier, or with spaces the display form, of a script key.</summary>
    [return: NotNullIfNotNull(nameof(text))]
    public static string? UnScriptify(this string? text, bool addSpaces = false) =>
        string.IsNullOrEmpty(text)
            ? text
            : ScriptWordStart().Replace(text, match => (addSpaces ? " " : "") + char.ToUpperInvariant(match.Value[1])).UCFirst();

    /// <summary>A hash that is the same in every run and on every machine. Stored data depend on it to the bit.</summary>
    public static int GetDeterministicHashCode(this string? str)
    {
        // Two characters a step halve the chain of multiplications: (h * 31 + a) * 31 + b.
        ReadOnlySpan<char> rest = str;
        int hash = 0;
        for (; rest.Length > 1; rest = rest[2..]) hash = unchecked(hash * 961 + rest[0] * 31 + rest[1]);
        return rest.IsEmpty ? hash : unchecked(hash * 31 + rest[0]);
    }

    /// <summary>
    /// A second hash that is always the same, by which reports of errors and notifications are told apart. It ends at a character 0.
    /// </summary>
    public static int GetReportHashCode(this string text)
    {
        uint first = 5381, second = 5381;
        for (int i = 0; i < text.Length && text[i] != 0; i++)
        {
            if (i % 2 == 0) first = unchecked(first * 33 ^ text[i]);
            else second = unchecked(second * 33 ^ text[i]);
        }
        return (int)unchecked(first + second * 1566083941);
    }

    [GeneratedRegex("([^A-Z_])([A-Z])")]
    private static partial Regex WordStart();

    [GeneratedRegex("_[a-z]")]
    private static partial Regex ScriptWordStart();
}
