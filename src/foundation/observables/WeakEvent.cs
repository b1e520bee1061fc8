using System;
using System.Collections.Generic;

namespace CV.Core;

/// <summary>
/// A change notification that never keeps its listeners alive. A lambda that captures anything is therefore collected and never
/// called: subscribe methods of objects that live on.
/// </summary>
public class WeakEvent
{
    private readonly List<(WeakReference? Target, Delegate Handler)> _handlers = [];

    public void Add(Action handler_) =>
        _handlers.Add((handler_.Target is { } target ? new WeakReference(target) : null, handler_));

    public void Invoke(params object?[] args_)
    {
        foreach ((WeakReference? target, Delegate handler) in _handlers.ToArray())
        {
            if (target is null or { IsAlive: true }) handler.DynamicInvoke();
        }
    }

    public static WeakEvent operator +(WeakEvent event_, Action handler_)
    {
        event_.Add(handler_);
        return event_;
    }
}
