using System;
using System.Collections.Generic;
using System.Linq;

namespace CV.Core;

/// <summary>
/// Delivers each event to all handlers that want it, once each. What handlers publish or subscribe meanwhile waits until the event is
/// delivered: first the subscriptions change, then the next event goes out.
/// </summary>
public partial class EventDispatcher : StoredObject, IEventDispatcher
{
    private const int MaxEventsOfOneCause = 100_000;

    private readonly EventIndex _index = new();
    private readonly Queue<Action> _pendingSubscriptionChanges = new();
    private readonly Queue<(Event Event, IEventScope?[] Scopes)> _pendingPublish = new();
    private readonly WeakReference _lastPublishedEvent = new(null);
    private bool _publishing;

    /// <summary>Records the last event and the parents of nested ones.</summary>
    public bool TrackEventHierarchy;

    public static readonly StoredMembers<EventDispatcher> Stored = new()
    {
        { "TrackEventHierarchy", dispatcher => ref dispatcher.TrackEventHierarchy },
    };

    protected override StoredMembers Members => Stored;

    /// <summary>The event that is being delivered.</summary>
    public Event? CurrentEvent { get; private set; }

    /// <summary>Handlers that wait for an event.</summary>
    internal int HandlerCount => _index.HandlerCount;

    public Event? LastPublishedEvent => (Event?)_lastPublishedEvent.Target;

    public virtual void AddSubscription(IEventHandler handler_, IEventSubscription subscription_)
    {
        ArgumentNullException.ThrowIfNull(handler_);
        ArgumentNullException.ThrowIfNull(subscription_);
        if (CurrentEvent is null) _index.Add(handler_, subscription_);
        else _pendingSubscriptionChanges.Enqueue(() => AddSubscription(handler_, subscription_));
    }

    public virtual void RemoveHandler(IEventHandler handler)
    {
        if (CurrentEvent is null) _index.Remove(handler);
        else _pendingSubscriptionChanges.Enqueue(() => RemoveHandler(handler));
    }

    /// <summary>An error of a handler ends the delivery. What was queued by then goes out after the next event.</summary>
    public virtual bool Publish(Event event_, params IEventScope?[] scopes)
    {
        ArgumentNullException.ThrowIfNull(event_);
        if (TrackEventHierarchy) _lastPublishedEvent.Target = event_;
        if (CurrentEvent is not null)
        {
            if (TrackEventHierarchy) event_.Parent = CurrentEvent;
            _pendingPublish.Enqueue((event_, scopes));
            return false;
        }

        CurrentEvent = event_;
        try
        {
            _index.Deliver(scopes, event_);
        }
        finally
        {
            CurrentEvent = null;
            while (_pendingSubscriptionChanges.TryDequeue(out Action? change)) change();
        }
        if (!_publishing) PublishPending();
        return true;
    }

    public override void PreObjectSerialize()
    {
        if (CurrentEvent is not null) throw new InvalidOperationException("Attempting to serialize EventDispatcher during event publish.");
    }

    /// <summary>Forgets the events that an error left behind.</summary>
    protected void DropPending() => _pendingPublish.Clear();

    /// <summary>Runs in the outermost call alone, so that a long chain of events doesn't nest.</summary>
    private void PublishPending()
    {
        _publishing = true;
        int published = 0;
        try
        {
            while (_pendingPublish.TryDequeue(out (Event Event, IEventScope?[] Scopes) next))
            {
                if (++published > MaxEventsOfOneCause) GiveUp(next.Event);
                Publish(next.Event, next.Scopes);
            }
        }
        finally
        {
            _publishing = false;
        }
    }

    /// <summary>Ends a circle: what still waits would go on with it after the next event.</summary>
    private void GiveUp(Event next)
    {
        DropPending();
        throw new InvalidOperationException(
            $"{next.Names.FirstOrDefault() ?? next.GetType().Name} is not published: {MaxEventsOfOneCause} events followed from one another, "
            + "and there are still more");
    }
}

public interface IEventPublisher
{
    /// <summary>False when the event has to wait until the one under way is delivered.</summary>
    bool Publish(Event event_, params IEventScope?[] scopes);
}

public interface IEventDispatcher : IEventPublisher
{
    void AddSubscription(IEventHandler handler_, IEventSubscription subscription_);

    /// <summary>Ends all subscriptions of the handler.</summary>
    void RemoveHandler(IEventHandler handler);
}

public interface IEventHandler
{
    void OnEvent(IEventScope?[] scopes, Event happened);
}

/// <summary>Marks what events can concern. <see cref="GlobalScope"/> stands for all of it.</summary>
public interface IEventScope;

public static class EventDispatcherExtensions
{
    /// <summary>Subscribes to one name within one scope.</summary>
    public static void AddSubscriber(
        this IEventDispatcher dispatcher, string eventName, IEventHandler handler, IEventScope scope) =>
        dispatcher.AddSubscription(handler, new NamedScopedSubscription(eventName, scope));

    public static void AddSubscriber(this IEventDispatcher dispatcher, string eventName, IEventHandler handler) =>
        dispatcher.AddSubscription(handler, new NamedSubscription(eventName));

    public static void AddSubscriber(this IEventDispatcher dispatcher, IEventHandler handler, IEventScope scope) =>
        dispatcher.AddSubscription(handler, new ScopedSubscription(scope));

    /// <summary>Subscribes to everything.</summary>
    public static void AddSubscriber(this IEventDispatcher dispatcher, IEventHandler handler) =>
        dispatcher.AddSubscription(handler, new GlobalSubscription());

    /// <summary>Subscribes to events of exactly this type.</summary>
    public static void AddSubscriber<T>(this IEventDispatcher dispatcher, IEventHandler handler) =>
        dispatcher.AddSubscription(handler, new TypedSubscription(typeof(T)));
}
