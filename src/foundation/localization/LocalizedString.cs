using System;
using System.Collections.Generic;
using System.Diagnostics.CodeAnalysis;
using System.Linq;
using System.Runtime.CompilerServices;
using CV.Core.CollectionPool;
using CV.ICU;

namespace CV.Core;

/// <summary>
/// A text for the player until the moment it is shown. As a rule it is the id of an entry in the string tables, with positional or
/// named arguments, and its text is looked up anew each time. Otherwise it is a raw text, which counts as not valid since it has no
/// translation, or several texts joined.
/// </summary>
public partial class LocalizedString : StoredObject, IScriptInvokable, IScriptInspectable
{
    /// <summary>Marks a raw text on the screen.</summary>
    public const string INVALID = "<color=red><b>!!!</b></color><s>{0}</s><color=red><b>!!!</b></color>";

    public static readonly LocalizedString Empty = new() { _string = "", _valid = true };

    public static readonly StoredMembers<LocalizedString> Stored = new()
    {
        { "ID", text => text.ID, (text, value) => text.ID = value },
        { "NamedParams", text => text.NamedParams, (text, value) => text.NamedParams = value },
        { "Params", text => text.Params, (text, value) => text.Params = value },
    };

    private bool? _valid;
    private string? _string;
    private bool _isShowing;

    public LocalizedString()
    {
    }

    public LocalizedString(string? id) => ID = id;

    public LocalizedString(string? id, object?[]? @params) : this(id) => Params = @params;

    public LocalizedString(string? id, Dictionary<string, object?>? namedParams) : this(id) => NamedParams = namedParams;

    /// <summary>Whether raw texts are shown with marks around them.</summary>
    public static bool MarkInvalidStrings { get; set; }

    public string? ID { get; set; }

    public object?[]? Params { get; set; }

    public Dictionary<string, object?>? NamedParams { get; set; }

    /// <summary>False for a raw text, and for one with a raw text among its arguments. Settled by the first question.</summary>
    public bool Valid
    {
        get
        {
            if (_valid is null)
            {
                _valid = true; // what it counts for among its own arguments
                _valid = RuntimeHelpers.TryEnsureSufficientExecutionStack() && AreValid(Params) && AreValid(NamedParams?.Values);
            }
            return _valid.Value;
        }
    }

    protected override StoredMembers Members => Stored;

    /// <summary>Whether a serializer may write the text: raw and joined ones are refused.</summary>
    public bool CanBeStored => Valid && _string is null;

    /// <summary>The text as the player reads it. One that is asked for again while it is being put together adds nothing.</summary>
    public override string ToString()
    {
        if (_string is not null) return _valid is true || !MarkInvalidStrings ? _string : INVALID.Replace("{0}", _string);
        if (Params is null && NamedParams is null) return GetRawLocalizedText(ID);
        if (_isShowing || !RuntimeHelpers.TryEnsureSufficientExecutionStack()) return "";
        _isShowing = true;
        try
        {
            return NamedParams is null ? GetRawLocalizedText(ID, Params) : FormatMessage(NamedParams);
        }
        finally
        {
            _isShowing = false;
        }
    }

    public string ToUpper() => ToString().ToUpper(StringTableManager.Instance.Culture);

    public string ToLower() => ToString().ToLower(StringTableManager.Instance.Culture);

    /// <summary>A new text of the same id. Of a gettable, it keeps what that gives now.</summary>
    public LocalizedString Format(params object?[]? parameters) =>
        new(ID, parameters is null ? null : Array.ConvertAll(parameters, static parameter => parameter.UnwrapGettable()));

    public static string GetRawLocalizedText(string? id, object?[]? parameters = null) =>
        string.IsNullOrEmpty(id) ? "" : StringTableManager.Instance.GetLocalizedString(id, parameters);

    /// <summary>A raw text.</summary>
    public static LocalizedString Invalid(string? text) => string.IsNullOrEmpty(text) ? Empty : new() { _string = text, _valid = false };

    [return: NotNullIfNotNull(nameof(text))]
    public static implicit operator string?(LocalizedString? text) => text?.ToString();

    public static implicit operator LocalizedString(string? text) => Invalid(text);

    public static LocalizedString operator +(LocalizedString? left, LocalizedString? right) => Invalid($"{left}{right}");

    public static LocalizedString operator +(LocalizedString? left, string? right) => Invalid($"{left}{right}");

    public static LocalizedString operator +(string? left, LocalizedString? right) => Invalid($"{left}{right}");

    /// <summary>One text of several, which is valid when all of them are. Only white space may stand between them.</summary>
    public static LocalizedString Join(IList<LocalizedString>? strings, string delimiter_)
    {
        if (strings is null) return Empty;
        if (string.IsNullOrEmpty(delimiter_)) throw new ArgumentNullException(nameof(delimiter_));
        if (!string.IsNullOrWhiteSpace(delimiter_)) throw new ArgumentException("delimiter_ can only contain whitespace characters");
        using Pool<string[]>.Returner _ = ArrayPool<string>.Use(strings.Count, out string[] texts);
        for (int i = 0; i < texts.Length; i++) texts[i] = strings[i]?.ToString() ?? "";
        return new LocalizedString { _string = string.Join(delimiter_, texts), _valid = AreValid(strings) };
    }

    /// <summary>The number with the grouping of the selected locale.</summary>
    public static string FormatNumber(int number) => number.ToString("N0", StringTableManager.Instance.Culture);

    public static bool IsNullOrEmpty([NotNullWhen(false)] LocalizedString? s) => s is null || s.ToString().Length == 0;

    bool IScriptInvokable.EvaluateArgs => true;

    bool IScriptInvokable.TryInvoke(out object? result, List<string>? errors, object?[] args)
    {
        result = Format(args);
        return true;
    }

    public bool ScriptTryGet(object? key, out object? result)
    {
        string? member = key?.ToString();
        // Calling the text itself formats it.
        result = member switch { "format" => this, "id" => ID, _ => null };
        return member is "format" or "id";
    }

    public override void PreObjectSerialize()
    {
        if (!Valid) throw new InvalidOperationException($"Cannot serialize an invalid LocalizedString ({this})");
        if (!CanBeStored) throw new InvalidOperationException($"Cannot serialize composed LocalizedString ({this})");
    }

    public override void PostObjectDeserialize() => _valid = true;

    /// <summary>The pattern comes untouched from its table: what an argument holds must never become part of it.</summary>
    private string FormatMessage(Dictionary<string, object?> named)
    {
        if (string.IsNullOrEmpty(ID)) return "";
        if (!StringTableManager.Instance.TryGetText(ID, null, out string? pattern)) return GetRawLocalizedText(ID);
        object?[] positional = Params ?? [];
        return new MessageFormat(pattern).Format(
            [.. positional.Select((_, position) => position.ToString()), .. named.Keys],
            [.. positional.Concat(named.Values).Select(ToFormattable)]);
    }

    /// <summary>A value that is neither a number nor a text counts as 0.</summary>
    private static Formattable ToFormattable(object? value) => (value is IGettable gettable ? gettable.Get() : value) switch
    {
        LocalizedString text => new Formattable(text.ToString()),
        string text => new Formattable(text),
        FixedPointNumber number when number.Fraction.Raw == 0 => new Formattable(number.Raw >> FixedPointNumber.FractionalBits),
        FixedPointNumber number => new Formattable(number.ToDouble()),
        Enum => new Formattable(0),
        ulong and > long.MaxValue and var number => new Formattable((double)number),
        IConvertible number => number.GetTypeCode() switch
        {
            >= TypeCode.SByte and <= TypeCode.UInt64 => new Formattable(number.ToInt64(null)),
            >= TypeCode.Single and <= TypeCode.Decimal => new Formattable(number.ToDouble(null)),
            _ => new Formattable(0),
        },
        _ => new Formattable(0),
    };

    private static bool AreValid(IEnumerable<object?>? arguments) => arguments is null || arguments.All(static argument =>
        argument is null || argument.IsNumeric()
        || (ScriptConvert.TryConvert(argument, out LocalizedString? text) && text is null or { Valid: true }));
}
