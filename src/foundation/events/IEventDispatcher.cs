namespace CV.Core;

public interface IEventPublisher
{
    /// <summary>False when the event has to wait until the one under way is delivered.</summary>
    bool Publish(Event event_, params IEventScope?[] scopes_);
}

public interface IEventDispatcher : IEventPublisher
{
    void AddSubscription(IEventHandler handler_, IEventSubscription subscription_);

    /// <summary>Ends all subscriptions of the handler.</summary>
    void RemoveHandler(IEventHandler handler_);
}
