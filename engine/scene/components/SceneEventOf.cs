using System;

namespace Stage;

/// <summary>An event with a value that data files can bind to.</summary>
public sealed class SceneEvent<T> : SceneEventBase
{
    private Action<T>? _listeners;

    public void Add(Action<T> listener) => _listeners += listener;

    public void Remove(Action<T> listener) => _listeners -= listener;

    public override void RemoveAll() => _listeners = null;

    public void Raise(T value)
    {
        RaiseAuthored(value, true);
        Guarded.Raise(_listeners, value);
    }
}
