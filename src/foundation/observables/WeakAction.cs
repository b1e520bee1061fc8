using System;

namespace CV.Core;

public static class WeakAction
{
    public static WeakAction<T> Create<T>(T target, Action<T> action) where T : class => new(target, action);
}

/// <summary>A handler made of a weakly held target and a strongly held function of it.</summary>
public class WeakAction<T> : IWeakEventHandler where T : class
{
    private readonly WeakRef<T> _target;

    public WeakAction(T target_, Action<T> action_)
    {
        ArgumentNullException.ThrowIfNull(target_);
        ArgumentNullException.ThrowIfNull(action_);
        _target = new WeakRef<T>(target_);
        Action = action_;
    }

    public Action<T> Action { get; }

    public T? Target => _target.Target;

    public bool IsAlive => _target.IsAlive;

    public bool HasWork => IsAlive;

    bool IWeakEventHandler.TakesArguments => false;

    public void Invoke(object?[] args)
    {
        if (Target is { } target) Action(target);
    }
}
