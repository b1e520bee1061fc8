using System;
using CV.Core;

namespace CV.Ivra;

/// <summary>The event subscriptions of one owner.</summary>
public class EventHandler
{
    private readonly IEventDispatcher _dispatcher;

    public EventHandler(IEventDispatcher dispatcher_)
    {
        ArgumentNullException.ThrowIfNull(dispatcher_);
        _dispatcher = dispatcher_;
    }

    /// <summary>A subscription to watch: it changes with every such event.</summary>
    public EventAction Subscribe(string? name_, IEventScope? scope_) => new EventAction(_dispatcher).Subscribe(name_, scope_);
}
