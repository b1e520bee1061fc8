using System;
using System.Collections;
using System.Collections.Generic;
using System.Diagnostics.CodeAnalysis;
using System.Linq;
using CV.Core.Collections;

namespace CV.Core;

/// <summary>Shows scripts an untyped dictionary, live. Keys are converted to its key type, where it has one.</summary>
public class ScriptDictionary : ScriptDictionaryView
{
    private readonly IDictionary _source;

    public ScriptDictionary(IDictionary source)
    {
        ArgumentNullException.ThrowIfNull(source);
        _source = source;
        KeyType = source.GetType().GetInterfaces()
            .FirstOrDefault(type => type.IsGenericType && type.GetGenericTypeDefinition() == typeof(IReadOnlyDictionary<,>))
            ?.GetGenericArguments()[0];
    }

    public Type? KeyType { get; }

    public override int Count => _source.Count;

    public override object? this[object key] => _source[key];

    public override bool ContainsKey(object? key) => TryGetValue(key, out _);

    public override bool TryGetValue(object? key, out object? value)
    {
        value = null;
        if (KeyType is not null && !ScriptConvert.TryConvert(key, KeyType, out key)) return false;
        if (key is null || !_source.Contains(key)) return false;
        value = _source[key];
        return true;
    }

    public override IEnumerator<ScriptDictionaryEntry> GetEnumerator()
    {
        foreach (DictionaryEntry entry in _source) yield return new ScriptDictionaryEntry(entry.Key, entry.Value);
    }

    /// <summary>Without a base, the import itself is the result.</summary>
    public static bool TryImport(
        IScriptDictionary? base_, object? obj, [NotNullWhen(true)] out IScriptDictionary? result, bool allowNull = true)
    {
        result = obj is null ? base_ : From(obj);
        if (obj is null) return allowNull && result is not null;
        if (result is null) return false;
        if (base_ is not null) result = new DictionaryImport(base_, result);
        return true;
    }

    public static bool TryImport<TKey, TValue>(
        IScriptDictionary<TKey, TValue>? base_, object? obj, [NotNullWhen(true)] out IScriptDictionary? result, bool allowNull = true)
        where TKey : notnull
    {
        result = base_ is null ? null : obj switch
        {
            IScriptDictionary<TKey, TValue> typed => new DictionaryImport<TKey, TValue>(base_, typed),
            IReadOnlyDictionary<TKey, TValue> typed => new DictionaryImport<TKey, TValue>(base_, new ScriptDictionary<TKey, TValue>(typed)),
            KeyValuePair<TKey, TValue> pair => new DictionaryImportEntry<TKey, TValue>(base_, pair.Key, pair.Value),
            _ => null,
        };
        return result is not null || TryImport((IScriptDictionary?)base_, obj, out result, allowNull);
    }

    /// <summary>A new dictionary of both, in which the left entries win.</summary>
    public static IScriptDictionary GetMerged(object? lhs, object? rhs)
    {
        var merged = new Dictionary<object, object?>();
        foreach (object? side in (ReadOnlySpan<object?>)[rhs, lhs])
        {
            if (side is null) continue;
            IScriptDictionary entries = From(side)
                ?? throw new InvalidOperationException($"type {side.GetType().Name} cannot be converted into a IScriptDictionary");
            foreach (ScriptDictionaryEntry entry in entries.GetScriptData() ?? []) merged[entry.Key!] = entry.Value;
        }
        return new ScriptDictionary(merged);
    }

    private static IScriptDictionary? From(object value) => value switch
    {
        IScriptDictionary dictionary => dictionary,
        IDictionary dictionary => new ScriptDictionary(dictionary),
        DictionaryEntry entry => new ScriptDictionaryEntry(entry.Key, entry.Value),
        KeyValuePair<object, object?> pair => new ScriptDictionaryEntry(pair.Key, pair.Value),
        _ => null,
    };
}

/// <summary>Shows scripts a typed dictionary, live.</summary>
public class ScriptDictionary<TKey, TValue> : ScriptDictionaryView<TKey, TValue> where TKey : notnull
{
    private readonly IReadOnlyDictionary<TKey, TValue> _source;

    public ScriptDictionary(IReadOnlyDictionary<TKey, TValue> source)
    {
        ArgumentNullException.ThrowIfNull(source);
        _source = source;
    }

    public override int Count => _source.Count;

    public override bool ContainsKey(TKey key) => _source.ContainsKey(key);

    public override bool TryGetValue(TKey key, [MaybeNullWhen(false)] out TValue value) => _source.TryGetValue(key, out value);

    public override IEnumerator<KeyValuePair<TKey, TValue>> GetEnumerator() => _source.GetEnumerator();
}
