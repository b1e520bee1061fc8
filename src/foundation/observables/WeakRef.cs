using System;

namespace CV.Core;

public static class WeakRef
{
    public static WeakRef<T> Create<T>(T? target) where T : class => WeakRef<T>.Create(target);
}

public class WeakRef<T>(T? target) : WeakReference(target), IGettable<T?>, IWeak where T : class
{
    public static WeakRef<T> Create(T? target) => target is null ? WeakNullRef<T>.Singleton : new WeakRef<T>(target);

    public new T? Target => (T?)base.Target;

    T? IGettable<T?>.Get() => Target;

    object? IGettable.Get() => Target;
}

/// <summary>Stands for a value that was empty from the start, and so tells it from one that was collected: it is always alive.</summary>
public sealed class WeakNullRef<T> : WeakRef<T> where T : class
{
    public static readonly WeakNullRef<T> Singleton = new();

    private WeakNullRef() : base(null)
    {
    }

    public override bool IsAlive => true;
}

public interface IWeak
{
    bool IsAlive { get; }
}

/// <summary>Tells a weak container that objects have been collected since it last looked, so that entries may be dead.</summary>
public class GCSentinel
{
    private int _version = GC.CollectionCount(0);

    /// <summary>Goes on answering true until it is asked with a reset.</summary>
    public bool Check(bool reset = true)
    {
        int version = GC.CollectionCount(0);
        bool collected = version != _version;
        if (reset) _version = version;
        return collected;
    }
}
