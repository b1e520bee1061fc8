using System;
using System.Collections.Generic;
using CV.Core;
using CV.Ivra;
using Stage;
using Stage.Device;

namespace CV.Praxel;

/// <summary>The notifications that stories leave with the player's system.</summary>
public static class NotificationManager
{
    /// <summary>The program's channels. Notifications that name none of them go to the first.</summary>
    private static readonly NotificationChannel[] _channels =
    [
        new("default_channel", "Default Notification Channel", "General Notifications") { Importance = NotificationImportance.High },
        new("news_channel", "News Channel", "News feed notifications") { Importance = NotificationImportance.High },
        new("reminder_channel", "Reminder Channel", "Reminder notifications") { Importance = NotificationImportance.High },
    ];

    /// <summary>The system's service. It belongs to the settings of the program, which change with each engine.</summary>
    private static INotifications? _known;

    /// <summary>The system's service, which knows the channels of the program.</summary>
    private static INotifications Platform
    {
        get
        {
            InitPlatform();
            return _known!;
        }
    }

    private static DateTime Now => GameManager.UX?.Manager?.Now ?? Stage.Engine.Clock.GetUtcNow().UtcDateTime;

    /// <summary>Tells the system of the channels, once.</summary>
    public static void InitPlatform()
    {
        INotifications platform = Application.Notifications;
        if (platform == _known) return;
        _known = platform;
        foreach (NotificationChannel channel in _channels) platform.AddChannel(channel);
    }

    /// <param name="eventKey">A later notification of the same key takes the place of this one.</param>
    /// <param name="statData">Comes back with the player who follows the notification.</param>
    public static void ScheduleLocalNotification(
        string message, DateTime time, string? eventKey, string? statData, string title, string? smallIcon, string? largeIcon,
        string? channel = null)
    {
        DateTime now = Now;
        Log.Info($"Current {now.ToLocalTime()}");
        Log.Info($"Scheduled {time.ToLocalTime()}");
        Log.Info($"Elapsed {time - now}");
        InternalScheduleLocalNotification(message, time, null, eventKey, statData, title, smallIcon, largeIcon, channel);
    }

    /// <param name="uniqueName">Not used.</param>
    public static void InternalScheduleLocalNotification(
        string message, DateTime time, string? uniqueName, string? eventKey, string? statData, string title, string? smallIcon,
        string? largeIcon, string? channel = null) => Platform.Schedule(new Notification
        {
            Id = IdOf(eventKey), Channel = (Array.Find(_channels, known => known.Id == channel) ?? _channels[0]).Id, Title = title, Text = message,
            FireTime = time, SmallIcon = smallIcon ?? "", LargeIcon = largeIcon ?? "", Data = statData ?? "",
        });

    /// <inheritdoc cref="InternalScheduleLocalNotification(string, DateTime, string, string, string, string, string, string, string)"/>
    public static void InternalScheduleLocalNotification(
        string message, TimeSpan delay, string? uniqueName, string? eventKey, string? statData, string title, string? smallIcon,
        string? largeIcon, string? channel = null) =>
        InternalScheduleLocalNotification(message, Now + delay, uniqueName, eventKey, statData, title, smallIcon, largeIcon, channel);

    public static void CancelLocalNotification(string? eventKey) => Platform.Cancel(IdOf(eventKey));

    public static void CancelLocalNotifications() => Platform.CancelScheduled();

    public static void CancelDisplayedNotifications() => Platform.CancelShown();

    /// <summary>The data of the notification that the program was opened with; empty where it was opened in another way.</summary>
    public static string CheckForNotificationStartup() => Platform.OpeningData ?? "";

    /// <summary>Calls back at once, since there is no prompt to show.</summary>
    public static void ShowWaitingNotificationPrompt(Action? cleanedUpCallback = null) => cleanedUpCallback?.Invoke();

    /// <summary>Has stories take back what they have scheduled.</summary>
    public static void PublishUXLocalNotificationCancelEvent() =>
        GameManager.UX?.Manager?.Publish(new NamedEvent("cancel_local_notifications", (Dictionary<string, object?>?)null));

    public static string CreateRepeatedNotificationName(string name, int repeatCount) => $"{name}_repeat_{repeatCount}";

    private static int IdOf(string? eventKey) => (eventKey ?? "").GetReportHashCode();
}

/// <summary>The values with which one notification is scheduled, maybe several times.</summary>
public class NotificationData(string? name, string? message, string? statData, int priority, int repeatCount, TimeSpan delay)
{
    public NotificationData(ProtoNotification proto, int repeatCount, TimeSpan delay, IScriptInspectable? context = null)
        : this(proto.Name, proto.Text?.Evaluate<LocalizedString?>(context)?.ToString(), proto.Link, proto.Priority, repeatCount, delay)
    {
    }

    public NotificationData(NotificationData other, int repeatCount, TimeSpan delay)
        : this(other.NotificationName, other.Message, other.StatData, other.Priority, repeatCount, delay)
    {
    }

    public string? NotificationName { get; } = name;

    /// <summary>Each repetition has its own.</summary>
    public string? UniqueName { get; } = repeatCount == 0 ? name : NotificationManager.CreateRepeatedNotificationName(name ?? "", repeatCount);

    public TimeSpan ScheduledDelay { get; } = delay;

    public string? Message { get; } = message;

    public string? StatData { get; } = statData;

    public int Priority { get; } = priority;
}
