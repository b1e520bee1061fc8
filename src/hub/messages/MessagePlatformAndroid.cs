using System;
using CV.Hub.Core.DataProviders.CVOrmelle;
using CV.Hub.Core.Managers.Message.LocalNotifications;
using CV.Hub.Core.Util;
using Ormelle;
using Stage.Device;

namespace CV.Hub.Core.Managers.Message;

/// <summary>Notifications of the player's system. Push messages that come while the program runs are shown as such, too.</summary>
public sealed class MessagePlatformAndroid : MessagePlatform
{
    private static readonly NotificationChannel _channel =
        new("default", "Corvane Notifications", "Corvane Notification Channel") { Vibrates = false };

    private readonly INotifications _notifications = Application.Notifications;
    private readonly IPushMessages _pushMessages = Application.PushMessages;

    public MessagePlatformAndroid() : base(MessagePlatformTypes.Android)
    {
        _notifications.AddChannel(_channel);
        string answer = _notifications.IsPermitted
            ? "given push notification permission!"
            : "NOT given push notification permission! Requesting now!";
        HubDebug.Log($"MessagePlatformAndroid User has {answer}");
        if (!_notifications.IsPermitted) _notifications.AskPermission();
        if (_notifications.OpeningData is { } data) TakeOpened(data);
        else HubDebug.Log("MessagePlatformAndroid app opened without any notification intent.");
        _notifications.CancelShown();
        _notifications.Received += OnLocalNotificationReceived;
        _notifications.Opened += TakeOpened;
        _pushMessages.Received += OnPushNotificationReceived;
    }

    public override async void RegisterPushToken(Action<string?> onRegistered)
    {
        string? token = null;
        try
        {
            if (await _pushMessages.IsAvailable()) token = await _pushMessages.GetToken();
            else HubDebug.Log("MessagePlatformAndroid: no server can reach this device, and no push token was registered.");
            if (token is not null)
            {
                HubDebug.Log("MessagePlatformAndroid: the push token has come.");
                CVOrmelleManager.SDK.OnPushToken(token);
            }
        }
        catch (Exception error)
        {
            HubDebug.LogWarning($"MessagePlatformAndroid exception: {error.Message}");
        }

        onRegistered(token);
    }

    /// <summary>Cancels all reminders, and takes those on the screen away.</summary>
    public override void ClearAllLocalNotifications()
    {
        _notifications.CancelScheduled();
        _notifications.CancelShown();
    }

    public override bool CheckScheduledLocalNotification(LocalNotificationTypes localNotificationType) =>
        _notifications.StatusOf((int)localNotificationType) == NotificationStatus.Scheduled;

    public override LocalNotification? BuildLocalNotification(LocalNotificationTypes localNotificationType)
    {
        var made = LocalNotification.Create(localNotificationType, MessageManager.Instance?.SeriesIdentifier);
        if (made is null) HubDebug.Log($"MessagePlatform: No support for LocalNotificationType: {localNotificationType}");
        return made;
    }

    public override void SendLocalNotification(LocalNotification localNotification) => _notifications.Schedule(localNotification.ToNotification(
        _channel.Id, new ArbitraryNotificationData(localNotification.LocalNotificationType).Serialize()));

    public override void Dispose()
    {
        _notifications.Received -= OnLocalNotificationReceived;
        _notifications.Opened -= TakeOpened;
        _pushMessages.Received -= OnPushNotificationReceived;
        base.Dispose();
    }

    private static void OnLocalNotificationReceived(Notification notification) => HubDebug.Log(
        $"Notification received : {notification.Id}\n .Title: {notification.Title}\n .Body: {notification.Text}\n .Channel: {notification.Channel}");

    private void TakeOpened(string data)
    {
        if (ArbitraryNotificationData.Deserialize(data) is not { } opened) return;
        ArbitraryNotificationData = opened;
        HubDebug.Log($"MessagePlatformAndroid intent data: {opened}");
    }

    private void OnPushNotificationReceived(string? title, string? text)
    {
        if (title is null && text is null)
        {
            HubDebug.LogWarning(
                "MessagePlatformAndroid: Received null Notification in Message in OnPushNotificationReceived. This is probably from opening the app cold.");
            return;
        }

        try
        {
            if (string.IsNullOrEmpty(title)) throw new ArgumentException("MessagePlatformAndroid: Missing Message Notification Title.");
            if (string.IsNullOrEmpty(text)) throw new ArgumentException("MessagePlatformAndroid: Missing Message Notification Body.");
            Report(OrmelleMessaging.MessagingEventType.PushNotificationReceived, title, text, duration: 0);
            LocalNotification shown = BuildLocalNotification(LocalNotificationTypes.ConvertPushToLocal)!;
            (shown.LocalNotificationTitle, shown.LocalNotificationText) = (title, text);
            SendLocalNotification(shown);
        }
        catch (Exception error)
        {
            HubDebug.LogWarning($"MessagePlatformAndroid: Cannot convert Push Notification to Local Notification: {error.Message}");
            CVOrmelleManager.SDK.LogHandledException(error);
        }
    }
}
