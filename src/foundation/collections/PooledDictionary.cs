using System;
using System.Collections.Concurrent;
using System.Collections.Generic;

namespace CV.Core.Collections;

/// <summary>Keeps idle values for each key, for all threads. The one released first is given out first.</summary>
public class PooledDictionary<TKey, TValue> where TKey : notnull
{
    private readonly ConcurrentDictionary<TKey, Queue<TValue?>> _pool = new();

    /// <summary>The creator runs under the lock of its key, when nothing is idle.</summary>
    public TValue? Request(TKey key, Func<TValue>? creator = null)
    {
        Queue<TValue?> idle = QueueOf(key);
        lock (idle)
        {
            if (idle.TryDequeue(out TValue? value)) return value;
            return creator is null ? default : creator();
        }
    }

    public void Release(TKey key, TValue? value)
    {
        Queue<TValue?> idle = QueueOf(key);
        lock (idle) idle.Enqueue(value);
    }

    public int Count(TKey key)
    {
        Queue<TValue?> idle = QueueOf(key);
        lock (idle) return idle.Count;
    }

    private Queue<TValue?> QueueOf(TKey key) => _pool.GetOrAdd(key, static _ => new Queue<TValue?>());
}
