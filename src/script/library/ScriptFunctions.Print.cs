using System;
using System.Collections;
using System.Collections.Generic;
using System.Linq;
using System.Runtime.CompilerServices;

namespace CV.Core;

public static partial class ScriptFunctions
{
    /// <summary>
    /// A value as people read it in logs. It never fails: a value that can't be read shows why, and a container inside itself, or deeper
    /// than the stack allows, shows as "...".
    /// </summary>
    public static string Print(object? value) => PrintValue(value, null);

    private static string PrintValue(object? printed, Container? outer)
    {
        if (!RuntimeHelpers.TryEnsureSufficientExecutionStack()) return "...";
        object? value;
        try
        {
            value = printed.UnwrapGettable();
        }
        catch (Exception error)
        {
            value = error;
        }
        return value switch
        {
            null => "<null>",
            bool flag => flag ? "true" : "false",
            string text => $"\"{text.Replace("\n", "\\n")}\"",
            FixedPointNumber number => number.ToString("0.0####"),
            ScriptMath.Range range => range.ToString(),
            DictionaryEntry entry => PrintEntry(entry.Key, entry.Value, outer),
            ScriptDictionaryEntry entry => PrintEntry(entry.Key, entry.Value, outer),
            IDictionary or IScriptDictionary or ICollection => PrintItems(value, outer),
            CVColor color => $"{{r:{color.r}, g:{color.g}, b:{color.b}, a:{color.a}}}",
            ScriptFunction function => $"<script_func> ({function.Target ?? function.Info?.DeclaringType?.Name}.{function.Name})",
            Delegate function => $"<func> ({function.Target}.{function.Method.Name})",
            _ => value.ForMessage(),
        };
    }

    private static string PrintEntry(object? key, object? value, Container? outer) =>
        $"{PrintValue(key, outer)}: {PrintValue(value, outer)}";

    private static string PrintItems(object value, Container? outer)
    {
        for (Container? container = outer; container is not null; container = container.Outer)
        {
            if (ReferenceEquals(container.Value, value)) return "...";
        }
        var inner = new Container(value, outer);
        return value switch
        {
            IDictionary dictionary => $"{{{Join(dictionary.DictionaryEntries().Select(entry => (object?)entry))}}}",
            IScriptDictionary dictionary => $"{{{Join((dictionary.GetScriptData() ?? []).Select(entry => (object?)entry))}}}",
            _ => $"[{Join(((ICollection)value).Cast<object?>())}]",
        };

        string Join(IEnumerable<object?> items) => string.Join(", ", items.Select(item => PrintValue(item, inner)));
    }

    /// <summary>A container that is being printed, and the one that it stands in.</summary>
    private sealed record Container(object Value, Container? Outer);
}
