using System;
using System.Collections;
using System.Collections.Concurrent;
using System.Collections.Generic;
using System.Diagnostics.CodeAnalysis;
using System.Linq;
using CV.Core.Collections;

namespace CV.Core;

/// <summary>Shows scripts an untyped dictionary, live. Keys are converted to its key type, where it has one.</summary>
public class ScriptDictionary : ScriptDictionaryView, IEnumerable
{
    private static readonly ConcurrentDictionary<Type, Type?> _keyTypes = new();

    public static readonly ScriptDictionary Empty = new(new Dictionary<object, object?>());

    private readonly IDictionary _source;

    public ScriptDictionary(IDictionary source)
    {
        ArgumentNullException.ThrowIfNull(source);
        _source = source;
        KeyType = _keyTypes.GetOrAdd(source.GetType(), static type =>
            type.TryGetGenericInterface(typeof(IReadOnlyDictionary<,>), out Type? face) ? face.GetGenericArguments()[0] : null);
    }

    public Type? KeyType { get; }

    public override int Count => _source.Count;

    public override object? this[object key] => _source[key];

    public override bool ContainsKey(object? key) => TryFind(ref key);

    public override bool TryGetValue(object? key, out object? value)
    {
        bool found = TryFind(ref key);
        value = found ? _source[key!] : null;
        return found;
    }

    public override IEnumerator<ScriptDictionaryEntry> GetEnumerator()
    {
        foreach (DictionaryEntry entry in _source) yield return new ScriptDictionaryEntry(entry.Key, entry.Value);
    }

    IEnumerator IEnumerable.GetEnumerator() => _source.GetEnumerator();

    public static bool TryImport(IScriptDictionary origin, object? obj, [NotNullWhen(true)] out IScriptDictionary? result)
    {
        obj = obj.UnwrapGettable();
        result = obj is null ? origin
            : obj.AsScriptDictionary() is { } import ? new DictionaryImport(origin, import)
            : null;
        return result is not null;
    }

    public static bool TryImport<TKey, TValue>(
        IScriptDictionary<TKey, TValue> origin, object? obj, [NotNullWhen(true)] out IScriptDictionary? result) where TKey : notnull
    {
        obj = obj.UnwrapGettable();
        result = obj switch
        {
            IReadOnlyDictionary<TKey, TValue> typed => new DictionaryImport<TKey, TValue>(origin, typed.AsScriptDictionary()),
            KeyValuePair<TKey, TValue> pair => new DictionaryImportEntry<TKey, TValue>(origin, pair.Key, pair.Value),
            _ => null,
        };
        return result is not null || TryImport((IScriptDictionary)origin, obj, out result);
    }

    /// <summary>A new dictionary of both, in which the left entries win. The right ones come first.</summary>
    public static IScriptDictionary GetMerged(object? lhs, object? rhs)
    {
        if (lhs is null && rhs is null) return Empty;
        IScriptDictionary left = Read(lhs), right = Read(rhs);
        var merged = new Dictionary<object, object?>(left.GetCount() + right.GetCount());
        right.CopyTo(merged);
        left.CopyTo(merged);
        return new ScriptDictionary(merged);

        static IScriptDictionary Read(object? side) => side is null ? Empty : side.AsScriptDictionary()
            ?? throw new InvalidOperationException(
                $"type {side.GetTypeDeclarationName(false)} cannot be converted into a IScriptDictionary");
    }

    /// <summary>Merges two dictionaries. The result has the given types if both sides do.</summary>
    public static IScriptDictionary GetMerged<TKey, TValue>(object? lhs, object? rhs) where TKey : notnull
    {
        if (PairsOf(lhs) is not { } left || PairsOf(rhs) is not { } right) return GetMerged(lhs, rhs);
        var merged = new Dictionary<TKey, TValue>();
        foreach ((TKey key, TValue value) in right.Concat(left))
        {
            if (key is not null) merged[key] = value;
        }
        return new ScriptDictionary<TKey, TValue>(merged);

        static IEnumerable<KeyValuePair<TKey, TValue>>? PairsOf(object? side) => side switch
        {
            null => [],
            IReadOnlyDictionary<TKey, TValue> dictionary => dictionary,
            KeyValuePair<TKey, TValue> pair => [pair],
            _ => null,
        };
    }

    /// <summary>Literals are 64 bits wide and positions 32, and either may have served as the key.</summary>
    internal static object? InOtherWidth(object? key) => key switch
    {
        int number => Boxed.Of((long)number),
        long number when number == (int)number => Boxed.Of((int)number),
        _ => null,
    };

    /// <summary>Turns the key into the one that the source holds.</summary>
    private bool TryFind(ref object? key)
    {
        key = key.UnwrapGettable();
        return (KeyType is null || ScriptConvert.TryConvert(key, KeyType, out key)) && (Holds(key) || Holds(key = InOtherWidth(key)));
    }

    private bool Holds(object? key) => key is not null && _source.Contains(key);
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

/// <summary>The function that scripts call as "import": layers its arguments under a dictionary, one after another.</summary>
public class ScriptDictionaryImport(IScriptDictionary? source) : IScriptInvokable
{
    public readonly IScriptDictionary? Source = source;

    public bool EvaluateArgs => true;

    public bool TryInvoke(out object? result, List<string>? errors, object?[]? args)
    {
        result = null;
        if (args is null or [] || Source is not { } current) return false;
        foreach (object? import in args)
        {
            if (!current.TryImport(import, out IScriptDictionary? next)) return false;
            current = next;
        }
        result = current;
        return true;
    }
}
