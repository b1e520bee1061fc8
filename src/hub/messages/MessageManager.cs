using System;
using CV.Core;
using CV.Hub.App;
using CV.Hub.Core.Managers.Message.LocalNotifications;
using CV.Hub.Core.Managers.Player;
using Ormelle;
using Stage;
using Stage.Device;

namespace CV.Hub.Core.Managers.Message;

/// <summary>Reaches players who aren't looking at the program: it leaves reminders with their system, and takes them back.</summary>
public class MessageManager : Manager<MessageManager>
{
    private const string WantedKey = "Notifications";

    private SceneObject? _localNotificationHandler;
    private MessagePlatform? _messagePlatform;
    private bool _overrideLocalNotificationTimeSpan;

    public MessageManager() => ManagerType = ManagerTypes.Message;

    /// <summary>The player's choice, kept on this machine. Turned off, it also takes back the reminders that wait.</summary>
    public static bool AreRemindersWanted
    {
        get => Preferences.GetInt(WantedKey, 1) != 0;
        set
        {
            if (value == AreRemindersWanted) return;
            Preferences.SetInt(WantedKey, value ? 1 : 0);
            if (!value) Instance?.ClearAllLocalNotifications();
        }
    }

    /// <summary>Reminders are about this series, and take their texts from it.</summary>
    public string SeriesIdentifier { get; private set; } = "marrowfen";

    /// <param name="onInitialized">Hears whether servers can reach this device. Reminders work without that.</param>
    public override void Initialize(Action<bool>? onInitialized)
    {
        base.Initialize(onInitialized);
        _messagePlatform = new MessagePlatformAndroid();
        ManagerLog($"Settled on using the platform: {_messagePlatform.MessagePlatformType}");
        _messagePlatform.RegisterPushToken(token =>
        {
            // The next hub has its own.
            if (Instance != this) return;
            if (token is not null)
            {
                Initialized = true;
                Publish(new PushTokenRegisteredEvent(token));
            }

            CreateLocalNotificationHandler();
            onInitialized?.Invoke(Initialized);
        });
    }

    public override void Cleanup()
    {
        base.Cleanup();
        _messagePlatform?.Dispose();
        _messagePlatform = null;
        if (_localNotificationHandler is { IsAlive: true } handler) handler.Destroy();
    }

    public override void OnEvent(IEventScope?[] scopes, CV.Core.Event happened)
    {
        if (happened is not PlayerLoadedEvent || HubManager.StandaloneLyrraConfig is not { IsStandAlone: true, SeriesId: { Length: > 0 } series }) return;
        ManagerLog($"LocalNotificationHandler: series identifier will be overwritten from: {SeriesIdentifier} to: {series}", LogKind.Warning);
        SeriesIdentifier = series;
    }

    /// <summary>Schedules a reminder, in place of an earlier one of its kind, for players who want any.</summary>
    public void SendLocalNotification(LocalNotificationTypes localNotificationType)
    {
        if (!AreRemindersWanted || _messagePlatform?.BuildLocalNotification(localNotificationType) is not { } notification) return;
        _messagePlatform.SendLocalNotification(notification);
        MessagePlatform.Report(
            OrmelleMessaging.MessagingEventType.LocalNotificationScheduled, notification.LocalNotificationTitle, notification.LocalNotificationText,
            notification.LocalNotificationDuration);
    }

    public void ClearAllLocalNotifications()
    {
        ManagerLog("Clearing out all local notifications now.");
        _messagePlatform?.ClearAllLocalNotifications();
    }

    /// <inheritdoc cref="MessagePlatform.ClearLocalNotification"/>
    public void ClearLocalNotification(LocalNotificationTypes localNotificationType) => _messagePlatform?.ClearLocalNotification(localNotificationType);

    public bool CheckScheduledLocalNotification(LocalNotificationTypes localNotificationType) =>
        _messagePlatform?.CheckScheduledLocalNotification(localNotificationType) ?? false;

    /// <summary>Only kept: no reminder comes sooner for it.</summary>
    public void OverrideLocalNotificationTimeSpan() => _overrideLocalNotificationTimeSpan = true;

    public bool CheckOverrideLocalNotificationTimeSpan() => _overrideLocalNotificationTimeSpan;

    private void CreateLocalNotificationHandler()
    {
        _localNotificationHandler = new SceneObject("LocalNotificationHandler");
        _localNotificationHandler.Add<LocalNotificationHandler>();
    }
}
