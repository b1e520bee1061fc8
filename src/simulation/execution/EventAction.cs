using System;
using System.Collections.Generic;
using CV.Core;

namespace CV.Ivra;

/// <summary>Code that hears events of one dispatcher, until it is unsubscribed. It tells of each event as a change of its own.</summary>
/// <param name="onEvent">Null for an action that is only watched.</param>
public class EventAction(IEventDispatcher dispatcher, Action<IEventScope?[], Event>? onEvent = null) : IEventHandler, IBindable
{
    private readonly List<IEventSubscription> _subscriptions = new(1);
    private IEventDispatcher? _dispatcher = dispatcher;
    private Action<IEventScope?[], Event>? _onEvent = onEvent;
    private WeakEvent? _onChange;

    public IReadOnlyList<IEventSubscription> Subscriptions => _subscriptions;

    public WeakEvent OnChange { get => _onChange ??= new WeakEvent(); set => _onChange = value; }

    public EventAction Subscribe(IEventSubscription subscription)
    {
        if (_dispatcher is null) throw new InvalidOperationException("The action is unsubscribed");
        _dispatcher.AddSubscription(this, subscription);
        _subscriptions.Add(subscription);
        return this;
    }

    /// <summary>
    /// Subscribes to an event in a scope. Without a name it hears all of the scope, without a scope that name everywhere.
    /// </summary>
    public EventAction Subscribe(string? eventName, IEventScope? scope) => Subscribe((eventName, scope) switch
    {
        (not null, not null) => new NamedScopedSubscription(eventName, scope),
        (not null, _) => new NamedSubscription(eventName),
        (_, not null) => new ScopedSubscription(scope),
        _ => new GlobalSubscription(),
    });

    public EventAction Subscribe(string eventName) => Subscribe(new NamedSubscription(eventName));

    public EventAction Subscribe(IEventScope scope) => Subscribe(new ScopedSubscription(scope));

    /// <summary>Subscribes to all events.</summary>
    public EventAction Subscribe() => Subscribe(new GlobalSubscription());

    /// <summary>Ends all subscriptions for good. The code isn't called again, not even for an event that is being delivered.</summary>
    public void Unsubscribe()
    {
        _dispatcher?.RemoveHandler(this);
        _dispatcher = null;
        _onEvent = null;
        _subscriptions.Clear();
    }

    /// <summary>Offers it an event past the dispatcher. Here the global scope stands for itself alone, not for all others.</summary>
    public void Dispatch(IEventScope?[] scopes, Event happened)
    {
        if (_subscriptions.Exists(subscription => subscription.Match(scopes, happened))) OnEvent(scopes, happened);
    }

    public void OnEvent(IEventScope?[] scopes, Event happened)
    {
        _onEvent?.Invoke(scopes, happened);
        _onChange?.Invoke();
    }

    public void AddDependency(IBindable? value) => value?.OnChange?.Add(OnChange);

    public void RemoveDependency(IBindable? value) => value?.OnChange?.Remove(OnChange);
}
