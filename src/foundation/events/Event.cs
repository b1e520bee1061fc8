using System;

namespace CV.Core;

public abstract class Event
{
    private Event? _parent;

    /// <summary>The names under which handlers find the event; there may be none.</summary>
    public abstract string[] Names { get; }

    /// <summary>The event during whose delivery this one was published, where the dispatcher tracks that. Set once.</summary>
    public Event? Parent
    {
        get => _parent;
        set
        {
            if (_parent is not null) throw new InvalidOperationException("Parent is already set");
            _parent = value ?? throw new ArgumentException("Cannot set Parent to null");
        }
    }
}
