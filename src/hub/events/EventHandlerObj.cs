using System;
using CV.Core;

namespace Lyrra.Source.Hub.Util;

/// <summary>Hands events on to a callback, until it is cleaned up.</summary>
public sealed class EventHandlerObj : IEventHandler
{
    private IEventDispatcher? eventDispatcher;
    private Action<IEventScope?[], Event>? eventCallback;

    /// <param name="subscription">By default all events.</param>
    public EventHandlerObj(IEventDispatcher dispatcher, IEventSubscription? subscription = null, Action<IEventScope?[], Event>? callback = null)
    {
        SetEventDispatcher(dispatcher, subscription);
        eventCallback = callback;
    }

    /// <summary>Earlier ones go on, too.</summary>
    public void SetEventDispatcher(IEventDispatcher dispatcher, IEventSubscription? subscription = null) =>
        (eventDispatcher = dispatcher).AddSubscription(this, subscription ?? new GlobalSubscription());

    public void SetEventCallback(Action<IEventScope?[], Event>? callback) => eventCallback = callback;

    public void OnEvent(IEventScope?[] scopes, Event happened) => eventCallback?.Invoke(scopes, happened);

    public void Cleanup()
    {
        eventDispatcher?.RemoveHandler(this);
        (eventDispatcher, eventCallback) = (null, null);
    }
}
