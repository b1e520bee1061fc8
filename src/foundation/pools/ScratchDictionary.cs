using System;
using System.Collections.Generic;
using System.Diagnostics.CodeAnalysis;
using CV.Core.CollectionPool;

namespace CV.Core.Collections;

/// <summary>
/// A short-lived dictionary over a pooled one. A value: it is passed by reference to be changed elsewhere, never copied, and disposed
/// once. A new entry takes the place of the one removed last.
/// </summary>
public struct ScratchDictionary<TKey, TValue> : IDisposable where TKey : notnull
{
    /// <summary>Stands in for the storage while there is none; never written to.</summary>
    private static readonly Dictionary<TKey, TValue> _nothing = [];

    private Dictionary<TKey, TValue>? _data;

    public static ScratchDictionary<TKey, TValue> Create(int capacity)
    {
        ScratchDictionary<TKey, TValue> created = default;
        if (capacity > 0) created.Storage.EnsureCapacity(capacity);
        return created;
    }

    public static ScratchDictionary<TKey, TValue> Create(Dictionary<TKey, TValue>? data)
    {
        ScratchDictionary<TKey, TValue> created = Create(data?.Count ?? 0);
        foreach ((TKey key, TValue value) in data ?? _nothing) created.Storage.TryAdd(key, value);
        return created;
    }

    public readonly int Count => Read.Count;

    public readonly KeyCollection Keys => new(Read);

    public readonly ValueCollection Values => new(Read);

    public TValue this[TKey key]
    {
        readonly get => GetValue(key);
        set => SetValue(key, value);
    }

    public readonly TValue GetValue(TKey key) => Read[key];

    /// <summary>Replaces the stored key too; the entry keeps its place.</summary>
    public void SetValue(TKey key, TValue value)
    {
        Storage.Remove(key);
        Storage.Add(key, value);
    }

    public readonly bool TryGetValue(TKey key, [MaybeNullWhen(false)] out TValue result) => Read.TryGetValue(key, out result);

    public readonly bool ContainsKey(TKey key) => Read.ContainsKey(key);

    public void Add(TKey key, TValue value) => Storage.Add(key, value);

    public readonly bool Remove(TKey key)
    {
        if (!Read.Remove(key)) return false;
        if (Read.Count == 0) Clear(); // the places of removed entries are forgotten with the last one
        return true;
    }

    public readonly void Clear() => Read.Clear();

    public readonly Dictionary<TKey, TValue>.Enumerator GetEnumerator() => Read.GetEnumerator();

    public void Dispose()
    {
        DictionaryPool<TKey, TValue>.Return(_data);
        _data = null;
    }

    private readonly Dictionary<TKey, TValue> Read => _data ?? _nothing;

    private Dictionary<TKey, TValue> Storage => _data ??= DictionaryPool<TKey, TValue>.Get();

    /// <summary>The keys, counted when this was made. The dictionary must not change while it is in use.</summary>
    public readonly struct KeyCollection(Dictionary<TKey, TValue> data)
    {
        public int Count { get; } = data.Count;

        public bool Contains(TKey key) => data.ContainsKey(key);

        public Dictionary<TKey, TValue>.KeyCollection.Enumerator GetEnumerator() => data.Keys.GetEnumerator();
    }

    /// <summary>The values, in the order of the keys.</summary>
    public readonly struct ValueCollection(Dictionary<TKey, TValue> data)
    {
        public int Count { get; } = data.Count;

        public Dictionary<TKey, TValue>.ValueCollection.Enumerator GetEnumerator() => data.Values.GetEnumerator();
    }
}

public static class ScratchDictionary
{
    public static ScratchDictionary<TKey, TValue> Create<TKey, TValue>() where TKey : notnull => default;

    public static ScratchDictionary<TKey, TValue> Create<TKey, TValue>(Dictionary<TKey, TValue>? data) where TKey : notnull =>
        ScratchDictionary<TKey, TValue>.Create(data);
}
