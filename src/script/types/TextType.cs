using System;
using System.Collections;
using System.Diagnostics.CodeAnalysis;
using System.Globalization;
using System.Linq;
using System.Text.RegularExpressions;
using Any = CV.Core.TypeMap.Any;
using Null = CV.Core.TypeMap.Null;
using Number = CV.Core.TypeMap.Number;

namespace CV.Core;

/// <summary>Texts in scripts, also those in the player's language. What is added to a text is written behind or before it.</summary>
internal static class TextType
{
    private static readonly Func<object?, object?, object?> _join = Join;

    public static void Register()
    {
        ScriptInspectors.Register<string>(static text => new StringInspector(text));
        ScriptConvert.Register<string, Number>(ToNumber);
        ScriptConvert.Register<string, LocalizedString>(LocalizedString.Invalid, TypeMatch.Exact, TypeMatch.Exact);
        ScriptConvert.Register<string, TagCollection>(static text => new TagCollection(text), TypeMatch.Exact, TypeMatch.Exact);
        ScriptMath.Add.Register<LocalizedString, Any>(static (a, b) => LocalizedString.Invalid(Join(a, b)));
        ScriptMath.Add.Register<Any, LocalizedString>(static (a, b) => LocalizedString.Invalid(Join(a, b)));
        ScriptMath.Add.Register<string, Any>(_join);
        ScriptMath.Add.Register<Any, string>(_join);
        ScriptMath.Add.Register<string, Null>(static (text, _) => text, symmetric: true);
        ScriptMath.Compare.Define<string, string>(static (a, b) => string.Compare(a, b, StringComparison.InvariantCulture));
    }

    private static bool ToNumber(object? value, Type type, out object? result)
    {
        var text = (string)value!;
        result = null;
        if (long.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out long integer))
            return ScriptConvert.Apply(integer, type, out result);
        return FixedPointNumber.TryParse(text, out FixedPointNumber number) && ScriptConvert.Apply(number, type, out result);
    }

    /// <summary>
    /// The text of a value as it is added behind another text. False if the value isn't written behind texts, or can't be.
    /// </summary>
    public static bool TryGetText(object? value, [NotNullWhen(true)] out string? text)
    {
        text = value is null ? "" : value as string;
        if (text is not null) return true;
        ScriptMath.Add.TryGet(typeof(string), value!.GetType(), out Func<object?, object?, object?>? rule);
        if (rule != _join) return false;
        try
        {
            text = Join(null, value);
            return true;
        }
        catch (Exception)
        {
            return false;
        }
    }

    private static string Join(object? a, object? b) => string.Create(CultureInfo.InvariantCulture, $"{a}{b}");
}

/// <summary>Texts as scripts see them. A number reads one character, in a circle, and a range cuts a part out.</summary>
public sealed class StringInspector(string text) : Inspector<string>(text)
{
    /// <summary>Patterns come from content, and some would never end.</summary>
    private static readonly TimeSpan _longestMatch = TimeSpan.FromMilliseconds(100);

    private static readonly ScriptMembers<StringInspector> _members = new ScriptMembers<StringInspector>()
        .Value("length", it => it.Value.Length)
        .Value("chars", it => it.Chars)
        .Function("to_upper", it => it.ToUpper)
        .Function("to_lower", it => it.ToLower)
        .Function("capitalize", it => it.Capitalize)
        .Function("scriptify", it => it.Scriptify)
        .Function("un_scriptify", it => it.UnScriptify)
        .Function("pluralize", it => it.Pluralize)
        .Function("contains", it => it.Contains)
        .Function("replace", it => it.Replace)
        .Function("remove", it => it.Remove)
        .Function("split", it => it.Split)
        .Function("slice", it => it.Slice)
        .Function("trim", it => it.Trim)
        .Function("trim_start", it => it.TrimStart)
        .Function("trim_end", it => it.TrimEnd)
        .Function("regex_match", it => it.RegexMatch);

    private string[]? _chars;

    protected override ScriptMembers Members => _members;

    private string[] Chars => _chars ??= Array.ConvertAll(Value.ToCharArray(), static unit => unit.ToString());

    public string ToUpper() => Value.ToUpperInvariant();

    public string ToLower() => Value.ToLowerInvariant();

    public string Capitalize() => Value.UCFirst();

    public string Scriptify() => Value.Scriptify();

    public string UnScriptify(bool addSpaces = false) => Value.UnScriptify(addSpaces);

    public string Pluralize(int count = 2) => Value.Pluralize(count);

    public bool Contains(string s) => Value.Contains(s);

    public string Replace(string match, string? replace) => Value.Replace(match, replace);

    public string Remove(string match) => Value.Replace(match, null);

    /// <summary>Null for a separator of more or less than one character.</summary>
    public string[]? Split(string? separator) => separator is [var unit] ? Value.Split(unit) : null;

    public string Slice(int from, int to = int.MaxValue) => string.Concat(ScriptMath.Slice(Chars, from, to).Cast<string>());

    /// <summary>Without arguments it cuts white space.</summary>
    public string Trim(params char[] trimChars) => Value.Trim(trimChars);

    /// <summary>Takes all characters in one text or list, unlike the other two.</summary>
    public string TrimStart(object? trimChars)
    {
        char[]? units = trimChars.UnwrapGettable() switch
        {
            string text => text.ToCharArray(),
            IList list => ScriptConvert.Convert<char[]>(list),
            _ => null,
        };
        return units is { Length: > 0 } ? Value.TrimStart(units) : Value;
    }

    public string TrimEnd(params char[] trimChars) => Value.TrimEnd(trimChars);

    public bool RegexMatch(string pattern) => Regex.IsMatch(Value, pattern, RegexOptions.None, _longestMatch);

    protected override bool TryGet(object? key, out object? result)
    {
        result = key.UnwrapGettable() is ScriptMath.Range range ? Slice(range.From, range.To)
            : Value.Length > 0 && key is not null && ScriptConvert.TryConvert(key, out int index) ? CharAt(index % Value.Length)
            : null;
        return result is not null;
    }

    private string CharAt(int index) => Value[index < 0 ? index + Value.Length : index].ToString();
}
