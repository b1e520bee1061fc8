using System;
using System.Collections;
using System.Linq;
using CV.Core;
using CV.Ivra;

namespace CV.Praxel;

/// <summary>How the values of scripts are written for servers.</summary>
public static class GameJson
{
    /// <summary>
    /// A value of a story becomes what it holds. Times become ticks, numbers of scripts plain ones, colours their digits, and what scripts
    /// know as maps and lists becomes such; anything else stays.
    /// </summary>
    public static object? CustomSerializer(object? value) => value.UnwrapGettable() switch
    {
        DateTime time => time.Ticks,
        TimeSpan time => time.Ticks,
        FixedPointNumber number => number.ToDouble(),
        CVColor color => color.HexString,
        TagCollection tags => tags.Tags,
        ValueCollection values => values.AllValues,
        IScriptDictionary map => ScriptValues.Plain(map),
        IEnumerable items and not (string or IDictionary or IList) => items.Cast<object?>().ToList(),
        var held => held,
    };

    /// <summary>A value as the text of a form's field. Maps and lists are written as JSON.</summary>
    internal static string? TextOf(object? value) => CustomSerializer(value) switch
    {
        IDictionary or IList => Json.Write(value, CustomSerializer),
        string text => text,
        _ => value.UnwrapGettable()?.ToString(),
    };
}
