using System;
using CV.Core;

namespace CV.Hub.Core.Managers.Message;

public class MessageManager : Manager<MessageManager>
{
    public void ClearAllLocalNotifications() => throw new NotImplementedException("MessageManager.ClearAllLocalNotifications is missing");

    public void SendLocalNotification(LocalNotificationTypes localNotificationType) =>
        throw new NotImplementedException("MessageManager.SendLocalNotification is missing");

    public override void OnEvent(IEventScope?[] scopes_, Event event_)
    {
    }
}

public enum LocalNotificationTypes
{
    None = 0,
    ConvertPushToLocal = 1,
    ChapterStartedInactive = 2,
    FocusLost24Hours = 3,
    FocusLost72Hours = 4,
}
