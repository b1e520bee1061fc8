using System;
using CV.Core;
using Stage.Device;

namespace CV.Praxel;

/// <summary>The notifications that stories leave with the player's system.</summary>
public static class NotificationManager
{
    /// <summary>What names none of them goes to the first.</summary>
    private static readonly NotificationChannel[] _channels =
    [
        new("default_channel", "Default Notification Channel", "General Notifications"),
        new("news_channel", "News Channel", "News feed notifications"),
        new("reminder_channel", "Reminder Channel", "Reminder notifications"),
    ];

    /// <summary>They belong to the settings of the program, which changes with each engine.</summary>
    private static INotifications? _known;

    /// <summary>The system's service, which knows the channels of the program.</summary>
    private static INotifications Platform
    {
        get
        {
            INotifications platform = Application.Notifications;
            if (platform == _known) return platform;
            _known = platform;
            foreach (NotificationChannel channel in _channels) platform.AddChannel(channel);
            return platform;
        }
    }

    /// <param name="eventKey">A later notification of the same key takes the place of this one.</param>
    /// <param name="statData">Comes back with the player who follows the notification.</param>
    public static void ScheduleLocalNotification(
        string message, DateTime time, string? eventKey, string? statData, string title, string? smallIcon, string? largeIcon,
        string? channel = null) => Platform.Schedule(new Notification
        {
            Id = eventKey.GetDeterministicHashCode(), Channel = (Array.Find(_channels, known => known.Id == channel) ?? _channels[0]).Id,
            Title = title, Text = message, FireTime = time, SmallIcon = smallIcon ?? "", LargeIcon = largeIcon ?? "", Data = statData ?? "",
        });

    public static void CancelLocalNotification(string? eventKey) => Platform.Cancel(eventKey.GetDeterministicHashCode());

    /// <summary>There is no prompt to show, so that the wait for it is over at once.</summary>
    public static void ShowWaitingNotificationPrompt(Action? cleanedUpCallback = null) => cleanedUpCallback?.Invoke();
}
