using System;
using System.Collections.Generic;
using CV.Core;
using Stage;

namespace CV.Hub.Core;

/// <summary>Gives a handler one subscription at a time. The handler asks for the next when it has got what it waited for.</summary>
/// <param name="dispatcher">Where the handler subscribes, looked up at each step.</param>
public sealed class OrderedSubscription(IEventHandler subscriber, Func<IEventDispatcher?> dispatcher)
{
    private List<IEventSubscription>? _subscriptions;

    public void OrderedSubscribe(List<IEventSubscription> subscriptions)
    {
        _subscriptions = subscriptions;
        NextSubscription();
    }

    /// <summary>The last subscription stays.</summary>
    public void NextSubscription()
    {
        if (!IsSubscriptionSafe()) return;
        try
        {
            IEventDispatcher events = dispatcher() ?? throw new InvalidOperationException("The hub has no events yet");
            events.RemoveHandler(subscriber);
            events.AddSubscription(subscriber, _subscriptions![0]);
            _subscriptions.RemoveAt(0);
        }
        catch (Exception error)
        {
            Log.Error($"APPS_FLYER_DEBUG :: Failed to load next subscription!\n{error.Message}");
        }
    }

    public bool IsSubscriptionSafe() => _subscriptions is { Count: > 0 };
}
