using System;
using System.Collections.Concurrent;

namespace CV.Core.CollectionPool;

/// <summary>
/// Arrays of exactly the length asked for, cleared. For code that hands them to something that relies on their length; all others
/// rent from <see cref="System.Buffers.ArrayPool{T}"/>.
/// </summary>
public static class ArrayPool<T>
{
    private static readonly ConcurrentDictionary<int, ThreadSafePool<T[]>> _pools = new();

    /// <summary>Makes no pool: until an array of this length has come back, each call makes a new one.</summary>
    public static T[] Get(int length)
    {
        if (length < 1) return [];
        return _pools.TryGetValue(length, out ThreadSafePool<T[]>? pool) ? pool.Get() : new T[length];
    }

    public static void Return(T[]? array)
    {
        // An array of a derived element type would refuse what its next user stores.
        if (array is { Length: > 0 } && array.GetType() == typeof(T[])) PoolFor(array.Length).Return(array);
    }

    /// <summary>Takes an array until the result is disposed.</summary>
    public static Pool<T[]>.Returner Use(int length_, out T[] array)
    {
        ArgumentOutOfRangeException.ThrowIfNegative(length_);
        if (length_ > 0) return PoolFor(length_).Use(out array);
        array = [];
        return default;
    }

    /// <summary>Takes an array until the result is disposed, and fills in its first elements.</summary>
    public static Pool<T[]>.Returner Use(int length_, out T[] array, T v1, T[]? vs_ = null)
    {
        ArgumentOutOfRangeException.ThrowIfLessThan(length_, 1);
        if (vs_?.Length >= length_) throw new InvalidOperationException("vs_.length >= length_");
        Pool<T[]>.Returner returner = Use(length_, out array);
        array[0] = v1;
        vs_?.CopyTo(array, 1);
        return returner;
    }

    /// <summary>The number of free arrays of a length.</summary>
    public static int GetCount(int length) => _pools.TryGetValue(length, out ThreadSafePool<T[]>? pool) ? pool.Count : 0;

    /// <summary>How many free arrays of a length are kept at most; no limit when null.</summary>
    public static int? GetMaxCount(int length) => _pools.TryGetValue(length, out ThreadSafePool<T[]>? pool) ? pool.MaxCount : null;

    public static void SetMaxCount(int length, int? max)
    {
        if (length > 0) PoolFor(length).MaxCount = max;
    }

    public static void Clear(int length)
    {
        if (_pools.TryGetValue(length, out ThreadSafePool<T[]>? pool)) pool.Clear();
    }

    public static void Clear()
    {
        foreach ((int _, ThreadSafePool<T[]> pool) in _pools) pool.Clear();
    }

    private static ThreadSafePool<T[]> PoolFor(int length) =>
        _pools.GetOrAdd(length, static length => new ThreadSafePool<T[]>(() => new T[length], Array.Clear));
}

/// <summary>Reaches the pools of an element type that is known only at run time, and rents small arrays already filled.</summary>
public static class ArrayPool
{
    private static readonly ConcurrentDictionary<Type, Proxy> _proxies = new();

    public static Array Get(Type type, int length) => ProxyFor(type).Get(length);

    public static void Return(Array array) => ProxyFor(array.GetType().GetElementType()!).Return(array);

    public static IDisposable Use(Type type, int length, out Array array) => ProxyFor(type).Use(length, out array);

    /// <summary>An array that holds a copy of the items.</summary>
    public static T[] Get<T>(params ReadOnlySpan<T> items)
    {
        T[] array = ArrayPool<T>.Get(items.Length);
        items.CopyTo(array);
        return array;
    }

    /// <summary>An array that holds a copy of the items until the result is disposed.</summary>
    public static Pool<T[]>.Returner Use<T>(out T[] array, params ReadOnlySpan<T> items)
    {
        Pool<T[]>.Returner returner = ArrayPool<T>.Use(items.Length, out array);
        items.CopyTo(array);
        return returner;
    }

    public static void Return<T>(T[]? array) => ArrayPool<T>.Return(array);

    private static Proxy ProxyFor(Type type) =>
        _proxies.GetOrAdd(type, static type => (Proxy)Activator.CreateInstance(typeof(Proxy<>).MakeGenericType(type))!);

    private abstract class Proxy
    {
        public abstract Array Get(int length);

        public abstract void Return(Array array);

        public abstract IDisposable Use(int length, out Array array);
    }

    private sealed class Proxy<T> : Proxy
    {
        public override Array Get(int length) => ArrayPool<T>.Get(length);

        public override void Return(Array array) => ArrayPool<T>.Return((T[])array);

        public override IDisposable Use(int length, out Array array)
        {
            Pool<T[]>.Returner returner = ArrayPool<T>.Use(length, out T[] typed);
            array = typed;
            return returner;
        }
    }
}
