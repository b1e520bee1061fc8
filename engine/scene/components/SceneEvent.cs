using System;
using System.Collections.Generic;

namespace Stage;

/// <summary>An event that data files can bind to.</summary>
public sealed class SceneEvent : SceneEventBase
{
    private Action? _listeners;

    public void Add(Action listener) => _listeners += listener;

    public void Remove(Action listener) => _listeners -= listener;

    public override void RemoveAll() => _listeners = null;

    public void Raise()
    {
        RaiseAuthored(null, false);
        Guarded.Raise(_listeners);
    }
}

/// <summary>An event with a value that data files can bind to.</summary>
public sealed class SceneEvent<T> : SceneEventBase
{
    private Action<T>? _listeners;

    public void Add(Action<T> listener) => _listeners += listener;

    public void Remove(Action<T> listener) => _listeners -= listener;

    public override void RemoveAll() => _listeners = null;

    public void Raise(T value)
    {
        int news = News;
        // Without them the value need not become an object.
        if (Authored.Count > 0) RaiseAuthored(value, true);
        foreach (Action<T> listener in Delegate.EnumerateInvocationList(_listeners))
        {
            if (news == News) Guarded.Run(listener, value);
        }
    }

    /// <summary>
    /// Tells what something has become. If a listener changes that, all hear of the change, and the rest no more of what it was before.
    /// </summary>
    internal void RaiseNews(T value)
    {
        News++;
        Raise(value);
    }
}

/// <summary>
/// The base of components' events. Listeners from data files run first and stay when the others are removed. Only a new event object drops
/// both.
/// </summary>
[Authored]
public abstract class SceneEventBase
{
    /// <summary>In the order in which they run.</summary>
    [Authored]
    public List<AuthoredListener> Authored { get; private set; } = [];

    /// <summary>Another number means that what is being told is outdated.</summary>
    private protected int News { get; set; }

    /// <summary>Takes away what was added in code.</summary>
    public abstract void RemoveAll();

    private protected void RaiseAuthored(object? argument, bool hasArgument)
    {
        int news = News;
        foreach (AuthoredListener listener in Authored)
        {
            if (news != News || !listener.Enabled || listener.Target == null) continue;
            if (listener.HasArgument) Messages.Call(listener.Target, listener.Method, listener.Argument, true);
            else Messages.Call(listener.Target, listener.Method, argument, hasArgument);
        }
    }
}

/// <summary>A call that a data file binds to an event: a method of a component or data asset, by name.</summary>
[Authored]
public sealed class AuthoredListener
{
    public EngineObject? Target;

    /// <summary>May be private.</summary>
    public string Method = "";

    /// <summary>The argument that the binding itself gives to the method; without one, the method gets the event's.</summary>
    [Authored]
    public object? Argument;

    public bool HasArgument;

    public bool Enabled = true;
}
