using System;
using System.Collections.Concurrent;
using System.Collections.Generic;
using System.Diagnostics.CodeAnalysis;

namespace CV.Core.Collections;

/// <summary>Keeps idle instances, each once, and lends them to any thread. There is no limit to their number.</summary>
public class ConcurrentCache<T>
{
    private static readonly Action<CacheParam, T> _giveBack = static (param, instance) =>
    {
        if (instance is null) return;
        param.Recycle?.Invoke(instance);
        param.Cache.Add(instance);
    };

    private readonly HashSet<T> _cache = [];

    public bool TryTake([MaybeNullWhen(false)] out T value)
    {
        lock (_cache)
        {
            foreach (T idle in _cache)
            {
                value = idle;
                return _cache.Remove(idle);
            }
        }
        value = default;
        return false;
    }

    /// <summary>False for a null value and for one that is here already.</summary>
    public bool Add(T? value)
    {
        if (value is null) return false;
        lock (_cache) return _cache.Add(value);
    }

    /// <summary>
    /// Lends an instance until the result is disposed. <paramref name="recycle"/> runs on an instance when it comes back, and again
    /// before it is lent anew.
    /// </summary>
    public DisposableInstance<T, CacheParam> Rent(Func<T> factory, Action<T>? recycle = null)
    {
        ArgumentNullException.ThrowIfNull(factory);
        return Rent(factory, static make => make(), recycle);
    }

    internal DisposableInstance<T, CacheParam> Rent<TKey>(TKey key, Func<TKey, T> factory, Action<T>? recycle)
    {
        if (TryTake(out T? instance)) recycle?.Invoke(instance);
        else instance = factory(key);
        return new(new CacheParam(this, recycle), instance, _giveBack);
    }

    public readonly record struct CacheParam(ConcurrentCache<T> Cache, Action<T>? Recycle);
}

/// <summary>A cache for each key.</summary>
public class ConcurrentCache<TKey, TValue> where TKey : notnull
{
    private readonly ConcurrentDictionary<TKey, ConcurrentCache<TValue>> _cache = new();

    public bool TryTake(TKey key, [MaybeNullWhen(false)] out TValue value)
    {
        value = default;
        return _cache.TryGetValue(key, out ConcurrentCache<TValue>? cache) && cache.TryTake(out value);
    }

    public bool Add(TKey key, TValue? value) => value is not null && GetOrAdd(key).Add(value);

    public DisposableInstance<TValue, ConcurrentCache<TValue>.CacheParam> Rent(
        TKey key, Func<TKey, TValue> factory, Action<TValue>? recycle = null)
    {
        ArgumentNullException.ThrowIfNull(factory);
        return GetOrAdd(key).Rent(key, factory, recycle);
    }

    private ConcurrentCache<TValue> GetOrAdd(TKey key) => _cache.GetOrAdd(key, static _ => new ConcurrentCache<TValue>());
}
