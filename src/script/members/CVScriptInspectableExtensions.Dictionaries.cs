using System;
using System.Collections;
using System.Collections.Generic;
using System.Diagnostics.CodeAnalysis;

namespace CV.Core;

/// <remarks>Dictionaries of every kind, as scripts see them.</remarks>
public static partial class CVScriptInspectableExtensions
{
    /// <summary>Any dictionary or single entry, live. Null for a value that is neither.</summary>
    public static IScriptDictionary? AsScriptDictionary(this object? source) => source switch
    {
        IScriptDictionary dictionary => dictionary,
        IDictionary dictionary => new ScriptDictionary(dictionary),
        DictionaryEntry entry => new ScriptDictionaryEntry(entry.Key, entry.Value),
        KeyValuePair<object, object?> pair => ScriptDictionaryEntry.FromKeyValuePair(pair),
        _ => null,
    };

    /// <inheritdoc cref="AsScriptDictionary(object?)"/>
    [return: NotNullIfNotNull(nameof(source))]
    public static IScriptDictionary<TKey, TValue>? AsScriptDictionary<TKey, TValue>(this IReadOnlyDictionary<TKey, TValue>? source)
        where TKey : notnull =>
        source is null ? null : source as IScriptDictionary<TKey, TValue> ?? new ScriptDictionary<TKey, TValue>(source);

    /// <summary>
    /// A live view in which the import fills in the keys that the base lacks. When one of them is missing, the other alone; an import that
    /// is no dictionary is an error.
    /// </summary>
    [return: NotNullIfNotNull(nameof(origin)), NotNullIfNotNull(nameof(changes))]
    public static IScriptDictionary? Import<TKey, TValue>(this IReadOnlyDictionary<TKey, TValue>? origin, object? changes)
        where TKey : notnull
    {
        if (origin is not null)
        {
            return origin.AsScriptDictionary().TryImport(changes, out IScriptDictionary? layered)
                ? layered
                : throw new InvalidOperationException("unknown import type " + changes.GetTypeDeclarationName(false));
        }
        if (changes is null) return null;
        IScriptDictionary? import = changes is IReadOnlyDictionary<TKey, TValue> typed
            ? typed.AsScriptDictionary()
            : changes.AsScriptDictionary();
        return import ?? throw new InvalidOperationException(
            $"unable to convert type {changes.GetTypeDeclarationName(false)} to a IScriptDictionary");
    }

    /// <summary>Stores every entry in the target, over what is there.</summary>
    public static void CopyTo(this IScriptDictionary source, IDictionary<object, object?> target)
    {
        foreach (ScriptDictionaryEntry entry in source.GetScriptData() ?? []) target[entry.Key!] = entry.Value;
    }

    /// <summary>The members that script dictionaries answer before they look at their own keys.</summary>
    public static bool ScriptTryGetKeyword(this IScriptDictionary? source, object? key, out object? result)
    {
        string? keyword = source is null ? null : key?.ToString();
        result = keyword switch
        {
            "any" => Boxed.Of(source!.GetCount() > 0),
            "count" => Boxed.Of(source!.GetCount()),
            "entries" => source!.GetScriptEntries(),
            "keys" => source!.GetScriptKeys(),
            "values" => source!.GetScriptValues(),
            "import" => new ScriptDictionaryImport(source),
            _ => null,
        };
        return result is not null;
    }

    /// <summary>Reads a table of named values without the members that script dictionaries answer: a name may be "count".</summary>
    public static bool TryGetNamed(this IReadOnlyDictionary<string, object?>? table, object? key, out object? result)
    {
        result = null;
        return ScriptConvert.TryConvert(key, out string? name) && name is not null && table?.TryGetValue(name, out result) == true;
    }
}
