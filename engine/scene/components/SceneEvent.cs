using System;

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
