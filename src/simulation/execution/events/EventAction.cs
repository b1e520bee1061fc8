using CV.Core;

namespace CV.Ivra;

/// <summary>Hears events, and tells of each as a change of its own.</summary>
public class EventAction(IEventDispatcher dispatcher_) : IEventHandler, IBindable
{
    private WeakEvent? _onChange;

    public WeakEvent OnChange
    {
        get => _onChange ??= new WeakEvent();
        set => _onChange = value;
    }

    public EventAction Subscribe(string? eventName, IEventScope? scope)
    {
        IEventSubscription subscription = (eventName, scope) switch
        {
            (not null, not null) => new NamedScopedSubscription(eventName, scope),
            (not null, _) => new NamedSubscription(eventName),
            (_, not null) => new ScopedSubscription(scope),
            _ => new GlobalSubscription(),
        };
        dispatcher_.AddSubscription(this, subscription);
        return this;
    }

    public void OnEvent(IEventScope?[] scopes_, Event event_) => _onChange?.Invoke();

    public void AddDependency(IBindable? value_) => value_?.OnChange?.Add(OnChange);

    public void RemoveDependency(IBindable? value_) => value_?.OnChange?.Remove(OnChange);
}
