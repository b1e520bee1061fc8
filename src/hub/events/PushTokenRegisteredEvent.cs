using CV.Core;

namespace CV.Hub.Core.Managers.Message;

/// <summary>Tells that this installation can get push messages.</summary>
public class PushTokenRegisteredEvent(string pushToken) : NamedEvent("pushTokenRegisteredEvent")
{
    public string PushToken { get; } = pushToken;
}
