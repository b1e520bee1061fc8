using System;
using System.Threading;

namespace CV.Core.CollectionPool;

/// <summary>A pool for all threads. The factory and the reset action run under its lock.</summary>
public class ThreadSafePool<T>(Func<T> factory, Action<T>? reset = null) : Pool<T>(factory, reset)
{
    private readonly Lock _lock = new();

    public override int Count
    {
        set
        {
            lock (_lock) base.Count = value;
        }
    }

    public override int? MaxCount
    {
        set
        {
            lock (_lock) base.MaxCount = value;
        }
    }

    public override T Get()
    {
        lock (_lock) return base.Get();
    }

    public override void Return(T? item)
    {
        lock (_lock) base.Return(item);
    }

    public override void Clear()
    {
        lock (_lock) base.Clear();
    }
}
