namespace CV.Core;

public interface IEventHandler
{
    void OnEvent(IEventScope?[] scopes_, Event event_);
}
