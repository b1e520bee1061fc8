using System;

namespace CV.Core;

public static class WeakRef
{
    public static WeakRef<T> Create<T>(T? target_) where T : class => WeakRef<T>.Create(target_);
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
