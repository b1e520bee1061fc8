namespace CV.Core;

public static class EventDispatcherExtensions
{
    /// <summary>Subscribes to one name within one scope.</summary>
    public static void AddSubscriber(
        this IEventDispatcher dispatcher_, string eventName_, IEventHandler handler_, IEventScope scope_) =>
        dispatcher_.AddSubscription(handler_, new NamedScopedSubscription(eventName_, scope_));

    public static void AddSubscriber(this IEventDispatcher dispatcher_, string eventName_, IEventHandler handler_) =>
        dispatcher_.AddSubscription(handler_, new NamedSubscription(eventName_));

    public static void AddSubscriber(this IEventDispatcher dispatcher_, IEventHandler handler_, IEventScope scope_) =>
        dispatcher_.AddSubscription(handler_, new ScopedSubscription(scope_));

    /// <summary>Subscribes to everything.</summary>
    public static void AddSubscriber(this IEventDispatcher dispatcher_, IEventHandler handler_) =>
        dispatcher_.AddSubscription(handler_, new GlobalSubscription());

    /// <summary>Subscribes to events of exactly this type.</summary>
    public static void AddSubscriber<T>(this IEventDispatcher dispatcher_, IEventHandler handler_) =>
        dispatcher_.AddSubscription(handler_, new TypedSubscription(typeof(T)));
}
