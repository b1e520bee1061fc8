using System;
using System.Collections.Generic;

namespace CV.Core.CollectionPool;

/// <summary>
/// Keeps objects for reuse; the one returned last is taken first. The pool doesn't know what it handed out: the caller that
/// takes an item returns it once.
/// </summary>
public class Pool<T>
{
    private readonly Stack<T> _items = new();
    private readonly Func<T> _factory;
    private readonly Action<T>? _reset;
    private int? _maxCount;

    /// <param name="factory_">Makes an item when none is free.</param>
    /// <param name="reset">Runs on every item that comes back, also on one that is then dropped.</param>
    public Pool(Func<T> factory_, Action<T>? reset = null)
    {
        Contract.RequiresNotNull(factory_, nameof(factory_));
        _factory = factory_;
        _reset = reset;
    }

    /// <summary>The largest number of free items so far.</summary>
    public int HighWaterCount { get; private set; }

    /// <summary>The number of free items. Setting it makes or drops as many as needed.</summary>
    public virtual int Count
    {
        get => _items.Count;
        set
        {
            while (_items.Count < value) _items.Push(_factory());
            DropAbove(value);
            HighWaterCount = Math.Max(HighWaterCount, _items.Count);
        }
    }

    /// <summary>How many free items are kept at most; no limit when null.</summary>
    public virtual int? MaxCount
    {
        get => _maxCount;
        set
        {
            _maxCount = value;
            if (value is { } max) DropAbove(max);
        }
    }

    public virtual T Get() => _items.TryPop(out T? item) ? item : _factory();

    public virtual void Return(T? item)
    {
        if (item is null) return;
        _reset?.Invoke(item);
        if (_items.Count >= _maxCount) return;
        _items.Push(item);
        HighWaterCount = Math.Max(HighWaterCount, _items.Count);
    }

    /// <summary>Takes an item until the result is disposed.</summary>
    public Returner Use(out T item)
    {
        item = Get();
        return new Returner(this, item);
    }

    /// <summary>Drops the free items.</summary>
    public virtual void Clear() => _items.Clear();

    private void DropAbove(int count)
    {
        while (_items.Count > count) _items.Pop();
    }

    /// <summary>Returns an item when it is disposed. A copy would return it again.</summary>
    public readonly struct Returner : IDisposable
    {
        private readonly Pool<T>? _pool;
        private readonly T _item;

        internal Returner(Pool<T> pool, T item)
        {
            _pool = pool;
            _item = item;
        }

        public void Dispose() => _pool?.Return(_item);
    }
}

/// <summary>Returns a collection to the shared pool of its kind.</summary>
public static class Pool
{
    public static void Return<T>(List<T>? list) => ListPool<T>.Return(list);

    public static void Return<T>(HashSet<T>? hashSet) => HashSetPool<T>.Return(hashSet);

    public static void Return<K, V>(Dictionary<K, V>? dictionary) where K : notnull => DictionaryPool<K, V>.Return(dictionary);

    public static void Return<T>(T[]? array) => ArrayPool<T>.Return(array);
}
