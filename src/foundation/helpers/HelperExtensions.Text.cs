/*
 * Tests, changes and escapes strings, and gathers the messages of errors. Comparisons are ordinal
 * and formatting is invariant, so results don't depend on the machine's culture. The quote and
 * brace escapes have counterparts that turn them back, and these pass null through. UCFirst and
 * LCFirst share WithFirst, which throws on a missing or empty text; AddFormat goes through Fmt and
 * AddIfNotNullOrEmpty, which drops empty results.
 */
using System;
using System.Collections.Generic;
using System.Diagnostics.CodeAnalysis;
using System.Globalization;
using System.Text;
using System.Text.RegularExpressions;

namespace CV.Core;

public static partial class HelperExtensions
{
    public static bool IsNullOrEmpty([NotNullWhen(false)] this string? str) => string.IsNullOrEmpty(str);

    public static bool IsNotNullOrEmpty([NotNullWhen(true)] this string? str) => !string.IsNullOrEmpty(str);

    public static string UCFirst(this string? str) => WithFirst(str, char.ToUpperInvariant);

    public static string LCFirst(this string? str) => WithFirst(str, char.ToLowerInvariant);

    /// <summary>
    /// A negative count gives an empty string; the string constructor itself would throw.
    /// </summary>
    public static string Repeat(this char c, int count) => new(c, Math.Max(count, 0));

    /// <summary>
    /// The text is a format: braces meant literally must be doubled, and a placeholder without a
    /// parameter throws.
    /// </summary>
    public static string Fmt(this string text, params object?[] parameters) =>
        string.Format(CultureInfo.InvariantCulture, text, parameters);

    public static string Join(this IEnumerable<string?> strings, string? delimiter) => string.Join(delimiter, strings);

    /// <summary>The English plural of a word, unless the count is one.</summary>
    public static string Pluralize(this string? str_, int count)
    {
        if (string.IsNullOrEmpty(str_)) throw new ArgumentNullException(nameof(str_));
        // 0 takes the plural, -1 the singular.
        if (count is 1 or -1) return str_;
        if (str_.EndsWithAny("x", "ch", "sh", "ss")) return str_ + "es";
        // A consonant before the y gives ies, a vowel only s: city becomes cities, day becomes
        // days. The pattern needs at least three characters, so a shorter word just gets an s.
        return str_ is [_, .., not ('a' or 'e' or 'i' or 'o' or 'u'), 'y'] ? str_[..^1] + "ies" : str_ + "s";
    }

    [return: NotNullIfNotNull(nameof(text))]
    public static string? FirstLine(this string? text) => text?.IndexOf('\n') is >= 0 and var end ? text[..end] : text;

    /// <summary>
    /// How many characters two texts have in common from an index on. <paramref name="maxLength"/> is an index too: nothing is
    /// compared from there on.
    /// </summary>
    public static int Overlap(this string? text, string? other, int startIndex = 0, int maxLength = int.MaxValue)
    {
        if (text == null || other == null || startIndex < 0) return 0;
        int end = Math.Min(maxLength, Math.Min(text.Length, other.Length));
        // From index 1, abcdef and abcxef share bc, which gives 2; with a maxLength of 2 only b is
        // compared and the result is 1. The test for start before end keeps the span from getting
        // a negative length.
        return startIndex >= end ? 0 : text.AsSpan(startIndex, end - startIndex).CommonPrefixLength(other.AsSpan(startIndex));
    }

    public static bool ContainsAny(this string text, params string[] patterns) => Array.Exists(patterns, text.Contains);

    /// <summary>
    /// Without a comparison argument, StartsWith would follow the current culture.
    /// </summary>
    public static bool StartsWithAny(this string text, params string[] patterns) =>
        Array.Exists(patterns, pattern => text.StartsWith(pattern, StringComparison.Ordinal));

    public static bool EndsWithAny(this string text, params string[] patterns) =>
        Array.Exists(patterns, pattern => text.EndsWith(pattern, StringComparison.Ordinal));

    /// <summary>Removes spaces, tabs and line feeds; other white space stays.</summary>
    public static string RemoveWhiteSpace(this string str) => str.Replace(" ", "").Replace("\t", "").Replace("\n", "");

    /// <summary>A pattern for a whole text in which <c>?</c> stands for one character and <c>*</c> for any number.</summary>
    public static string WildToRegex(this string wild) => "^" + Regex.Escape(wild).Replace(@"\?", ".").Replace(@"\*", ".*") + "$";

    [return: NotNullIfNotNull(nameof(input))]
    public static string? EscapeString(this string? input) => input?.Replace("'", @"\'").Replace("\"", "&quot;");

    /// <summary>
    /// A text put through EscapeString comes back unchanged, unless it already held &amp;quot;,
    /// which turns into a quote.
    /// </summary>
    [return: NotNullIfNotNull(nameof(input))]
    public static string? UnEscapeString(this string? input) => input?.Replace("&quot;", "\"").Replace(@"\'", "'");

    [return: NotNullIfNotNull(nameof(input))]
    public static string? EscapeBracesToSlashes(this string? input) => input?.Replace("{", @"\{").Replace("}", @"\}");

    [return: NotNullIfNotNull(nameof(input))]
    public static string? UnescapeSlashedBraces(this string? input) => input?.Replace(@"\{", "{").Replace(@"\}", "}");

    /// <summary>
    /// Bare braces stay. The entities contain neither slash nor brace, so they survive
    /// UnescapeSlashedBraces in between and can be turned back afterwards.
    /// </summary>
    [return: NotNullIfNotNull(nameof(withSlashes))]
    public static string? ConvertEscapedBracesToAmps(this string? withSlashes) =>
        withSlashes?.Replace(@"\{", "&lbrace;").Replace(@"\}", "&rbrace;");

    [return: NotNullIfNotNull(nameof(withAmps))]
    public static string? ConvertEscapedBracesToSlashes(this string? withAmps) =>
        withAmps?.Replace("&lbrace;", @"\{").Replace("&rbrace;", @"\}");

    [return: NotNullIfNotNull(nameof(input))]
    public static string? ReplaceUnicodeBulletString(this string? input) => input?.Replace("&#x2022;", "\u2022");

    /// <summary>
    /// The messages of an error and of the errors within it, outermost first, each on a line of its own. The expression that an error came
    /// out of stands behind it.
    /// </summary>
    public static string GetMessages(this Exception? exception)
    {
        var messages = new StringBuilder();
        // Of an AggregateException only the first inner error is followed, as that is what
        // InnerException holds.
        for (; exception != null; exception = exception.InnerException)
        {
            messages.Append(exception.Message).Append('\n');
            if (exception.Data[MessageText.ExpressionKey] is string expression)
                messages.Append(MessageText.ExpressionKey).Append(": ").Append(expression).Append('\n');
        }
        return messages.ToString();
    }

    public static void AddIfNotNullOrEmpty(this IList<string>? list, string? text)
    {
        if (list != null && !string.IsNullOrEmpty(text)) list.Add(text);
    }

    /// <summary>
    /// The format is applied before the list is looked at, so a bad format throws even when the
    /// list is missing.
    /// </summary>
    public static void AddFormat(this IList<string>? list, string format, params object?[] parameters) =>
        list.AddIfNotNullOrEmpty(format.Fmt(parameters));

    private static string WithFirst(string? str_, Func<char, char> convert)
    {
        if (string.IsNullOrEmpty(str_)) throw new ArgumentNullException(nameof(str_));
        // For a text of one character the rest is an empty span, so it needs no case of its own.
        return string.Concat([convert(str_[0])], str_.AsSpan(1));
    }
}
