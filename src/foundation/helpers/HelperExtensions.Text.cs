using System;
using System.Collections.Generic;
using System.Diagnostics.CodeAnalysis;
using System.Globalization;
using System.Text;
using System.Text.RegularExpressions;

namespace CV.Core;

public static partial class HelperExtensions
{
    public static bool IsNullOrEmpty([NotNullWhen(false)] this string? str_) => string.IsNullOrEmpty(str_);

    public static bool IsNotNullOrEmpty([NotNullWhen(true)] this string? str_) => !string.IsNullOrEmpty(str_);

    public static string UCFirst(this string? str_) => WithFirst(str_, char.ToUpperInvariant);

    public static string LCFirst(this string? str_) => WithFirst(str_, char.ToLowerInvariant);

    public static string Repeat(this char c_, int count_) => new(c_, Math.Max(count_, 0));

    public static string Fmt(this string string_, params object?[] params_) =>
        string.Format(CultureInfo.InvariantCulture, string_, params_);

    public static string Join(this IEnumerable<string?> strings_, string? delimiter_) => string.Join(delimiter_, strings_);

    /// <summary>The English plural of a word, unless the count is one.</summary>
    public static string Pluralize(this string? str_, int count_)
    {
        if (string.IsNullOrEmpty(str_)) throw new ArgumentNullException(nameof(str_));
        if (count_ is 1 or -1) return str_;
        if (str_.EndsWithAny("x", "ch", "sh", "ss")) return str_ + "es";
        return str_ is [_, .., not ('a' or 'e' or 'i' or 'o' or 'u'), 'y'] ? str_[..^1] + "ies" : str_ + "s";
    }

    [return: NotNullIfNotNull(nameof(string_))]
    public static string? FirstLine(this string? string_) => string_?.IndexOf('\n') is >= 0 and var end ? string_[..end] : string_;

    /// <summary>
    /// How many characters two texts have in common from an index on. <paramref name="maxLength_"/> is an index too: nothing is
    /// compared from there on.
    /// </summary>
    public static int Overlap(this string? string_, string? other_, int startIndex_ = 0, int maxLength_ = int.MaxValue)
    {
        if (string_ == null || other_ == null || startIndex_ < 0) return 0;
        int end = Math.Min(maxLength_, Math.Min(string_.Length, other_.Length));
        return startIndex_ >= end ? 0 : string_.AsSpan(startIndex_, end - startIndex_).CommonPrefixLength(other_.AsSpan(startIndex_));
    }

    public static bool ContainsAny(this string string_, params string[] patterns_) => Array.Exists(patterns_, string_.Contains);

    public static bool StartsWithAny(this string string_, params string[] patterns_) =>
        Array.Exists(patterns_, pattern => string_.StartsWith(pattern, StringComparison.Ordinal));

    public static bool EndsWithAny(this string string_, params string[] patterns_) =>
        Array.Exists(patterns_, pattern => string_.EndsWith(pattern, StringComparison.Ordinal));

    /// <summary>Removes spaces, tabs and line feeds; other white space stays.</summary>
    public static string RemoveWhiteSpace(this string str) => str.Replace(" ", "").Replace("\t", "").Replace("\n", "");

    /// <summary>A pattern for a whole text in which <c>?</c> stands for one character and <c>*</c> for any number.</summary>
    public static string WildToRegex(this string wild_) => "^" + Regex.Escape(wild_).Replace(@"\?", ".").Replace(@"\*", ".*") + "$";

    [return: NotNullIfNotNull(nameof(input_))]
    public static string? EscapeString(this string? input_) => input_?.Replace("'", @"\'").Replace("\"", "&quot;");

    [return: NotNullIfNotNull(nameof(input_))]
    public static string? UnEscapeString(this string? input_) => input_?.Replace("&quot;", "\"").Replace(@"\'", "'");

    [return: NotNullIfNotNull(nameof(input_))]
    public static string? EscapeBracesToSlashes(this string? input_) => input_?.Replace("{", @"\{").Replace("}", @"\}");

    [return: NotNullIfNotNull(nameof(input_))]
    public static string? UnescapeSlashedBraces(this string? input_) => input_?.Replace(@"\{", "{").Replace(@"\}", "}");

    [return: NotNullIfNotNull(nameof(withSlashes))]
    public static string? ConvertEscapedBracesToAmps(this string? withSlashes) =>
        withSlashes?.Replace(@"\{", "&lbrace;").Replace(@"\}", "&rbrace;");

    [return: NotNullIfNotNull(nameof(withAmps))]
    public static string? ConvertEscapedBracesToSlashes(this string? withAmps) =>
        withAmps?.Replace("&lbrace;", @"\{").Replace("&rbrace;", @"\}");

    [return: NotNullIfNotNull(nameof(input_))]
    public static string? ReplaceUnicodeBulletString(this string? input_) => input_?.Replace("&#x2022;", "\u2022");

    /// <summary>
    /// The messages of an error and of the errors within it, outermost first, each on a line of its own. The expression that an error came
    /// out of stands behind it.
    /// </summary>
    public static string GetMessages(this Exception? exception_)
    {
        var messages = new StringBuilder();
        for (; exception_ != null; exception_ = exception_.InnerException)
        {
            messages.Append(exception_.Message).Append('\n');
            if (exception_.Data[MessageText.ExpressionKey] is string expression)
                messages.Append(MessageText.ExpressionKey).Append(": ").Append(expression).Append('\n');
        }
        return messages.ToString();
    }

    public static void AddIfNotNullOrEmpty(this IList<string>? list_, string? string_)
    {
        if (list_ != null && !string.IsNullOrEmpty(string_)) list_.Add(string_);
    }

    public static void AddFormat(this IList<string>? list_, string format_, params object?[] params_) =>
        list_.AddIfNotNullOrEmpty(format_.Fmt(params_));

    private static string WithFirst(string? str_, Func<char, char> convert)
    {
        if (string.IsNullOrEmpty(str_)) throw new ArgumentNullException(nameof(str_));
        return string.Concat([convert(str_[0])], str_.AsSpan(1));
    }
}
