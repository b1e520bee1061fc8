using System;
using System.Collections;
using System.Collections.Generic;
using CV.Core.CollectionPool;

namespace CV.Core.Collections;

/// <summary>
/// A short-lived set over a pooled one: its maker disposes it once. Items come in the order in which they were added, except that
/// a new one takes the place of the one removed last.
/// </summary>
public struct ScratchSet<T> : IEnumerable<T>, IDisposable
{
    private readonly HashSet<T> _items;
    private Pool<HashSet<T>>.Returner _returner;

    public ScratchSet() : this(EqualityComparer<T>.Default, 0) { }

    /// <param name="comparer">Only the default one uses the pool.</param>
    public ScratchSet(IEqualityComparer<T> comparer, int capacity)
    {
        Contract.RequiresNotNull(comparer, nameof(comparer));
        if (comparer == EqualityComparer<T>.Default) _returner = HashSetPool<T>.Use(out _items);
        else _items = new HashSet<T>(comparer);
        _items.EnsureCapacity(capacity);
    }

    public static ScratchSet<T> Create(int capacity = 0) => new(EqualityComparer<T>.Default, capacity);

    public readonly int Count => _items.Count;

    /// <summary>True when the next new item makes the set grow.</summary>
    public readonly bool IsAtCapacity => _items.Count == _items.Capacity;

    public readonly bool Add(T item) => _items.Add(item);

    public readonly bool Contains(T item) => _items.Contains(item);

    public readonly bool Remove(T item)
    {
        bool removed = _items.Remove(item);
        // The places of removed items are forgotten with the last one, so that the next ones come in order again.
        if (removed && _items.Count == 0) _items.Clear();
        return removed;
    }

    public readonly void Clear() => _items.Clear();

    public readonly HashSet<T>.Enumerator GetEnumerator() => _items.GetEnumerator();

    readonly IEnumerator<T> IEnumerable<T>.GetEnumerator() => GetEnumerator();

    readonly IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    public void Dispose()
    {
        _returner.Dispose();
        _returner = default;
    }
}

/// <summary>Sets of the distinct values that a collection holds or gives. A missing collection counts as empty.</summary>
public static class ScratchSet
{
    public static ScratchSet<T> Create<T>(int capacity = 0) => ScratchSet<T>.Create(capacity);

    public static ScratchSet<T> Create<T>(IList<T>? list) => Create(list, FuncUtil<T>.ReturnSelf);

    public static ScratchSet<U> Create<T, U>(IList<T>? list, Func<T, U> selector)
    {
        Contract.RequiresNotNull(selector, nameof(selector));
        return Create(list, selector, static (selector, item) => selector(item));
    }

    public static ScratchSet<U> Create<P1, T, U>(IList<T>? list, P1 param1, Func<P1, T, U> selector) =>
        Create(list, null, param1, selector);

    public static ScratchSet<U> Create<P1, T, U>(IList<T>? list, IEqualityComparer<U>? comparer, P1 param1, Func<P1, T, U> selector)
    {
        Contract.RequiresNotNull(selector, nameof(selector));
        var set = new ScratchSet<U>(comparer ?? EqualityComparer<U>.Default, list?.Count ?? 0);
        for (int i = 0; i < list?.Count; i++) set.Add(selector(param1, list[i]));
        return set;
    }

    public static ScratchSet<U> Create<K, V, U>(Dictionary<K, V>? dict, Func<KeyValuePair<K, V>, U> selector) where K : notnull
    {
        Contract.RequiresNotNull(selector, nameof(selector));
        return Create(dict, selector, static (selector, pair) => selector(pair));
    }

    public static ScratchSet<U> Create<P1, K, V, U>(Dictionary<K, V>? dict, P1 param1, Func<P1, KeyValuePair<K, V>, U> selector)
        where K : notnull => Create(dict, null, param1, selector);

    public static ScratchSet<U> Create<P1, K, V, U>(
        Dictionary<K, V>? dict, IEqualityComparer<U>? comparer, P1 param1, Func<P1, KeyValuePair<K, V>, U> selector) where K : notnull
    {
        Contract.RequiresNotNull(selector, nameof(selector));
        var set = new ScratchSet<U>(comparer ?? EqualityComparer<U>.Default, dict?.Count ?? 0);
        if (dict == null) return set;
        foreach (KeyValuePair<K, V> pair in dict) set.Add(selector(param1, pair));
        return set;
    }

    /// <summary>0 for a missing item, otherwise its hash without the sign.</summary>
    public static int GetHashCode<T>(IEqualityComparer<T> eqComp, T? item) => item is null ? 0 : eqComp.GetHashCode(item) & int.MaxValue;
}
