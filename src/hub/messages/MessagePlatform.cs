using System;
using System.Collections.Generic;
using CV.Core;
using CV.Hub.Core.DataProviders.CVOrmelle;
using CV.Hub.Core.Managers.Message.LocalNotifications;
using CV.Hub.Core.Util;
using Ormelle;

namespace CV.Hub.Core.Managers.Message;

public enum MessagePlatformTypes
{
    None = 0,
    Android = 1,
    iOS = 2,
}

/// <summary>How the hub reaches players outside of the program. This base reaches none.</summary>
public abstract class MessagePlatform(MessagePlatformTypes type) : IDisposable
{
    public MessagePlatformTypes MessagePlatformType { get; } = type;

    /// <summary>The data of the hub's notification that the player has opened last.</summary>
    public ArbitraryNotificationData ArbitraryNotificationData { get; protected set; } = new();

    /// <param name="onRegistered">Called once; with null where no server can reach this device.</param>
    public abstract void RegisterPushToken(Action<string?> onRegistered);

    public virtual void ClearAllLocalNotifications()
    {
    }

    /// <summary>Single notifications stay until they are replaced.</summary>
    public virtual void ClearLocalNotification(LocalNotificationTypes localNotificationType)
    {
    }

    public virtual bool CheckScheduledLocalNotification(LocalNotificationTypes localNotificationType) => false;

    /// <summary>Null for what can't be told here.</summary>
    public virtual LocalNotification? BuildLocalNotification(LocalNotificationTypes localNotificationType) => null;

    public virtual void SendLocalNotification(LocalNotification localNotification)
    {
    }

    public virtual void Dispose() => GC.SuppressFinalize(this);

    /// <summary>Tells the publisher's platform of a message to the player.</summary>
    /// <param name="duration">Seconds until it is shown.</param>
    internal static void Report(OrmelleMessaging.MessagingEventType messagingEventType, string? title, string? body, double duration)
    {
        string entry = Json.Write(new Dictionary<string, object?>
        {
            ["localTrackingGuid"] = Guid.NewGuid().ToString(),
            ["duration"] = duration,
            ["payload"] = new Dictionary<string, object?> { ["title"] = title, ["body"] = body },
        });
        HubDebug.Log($"{messagingEventType}: {entry}");
        CVOrmelleManager.SDK.OnMessagingEvent(messagingEventType, entry);
    }
}

public sealed class MessagePlatformiOS() : MessagePlatform(MessagePlatformTypes.iOS)
{
    public override void RegisterPushToken(Action<string?> onRegistered) => onRegistered(null);
}

public sealed class MessagePlatformNone() : MessagePlatform(MessagePlatformTypes.None)
{
    public override void RegisterPushToken(Action<string?> onRegistered) => onRegistered(null);
}
