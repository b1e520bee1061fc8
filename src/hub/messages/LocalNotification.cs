using System;
using System.Collections.Generic;
using System.Text.Json;
using CV.Core;
using Stage.Device;

namespace CV.Hub.Core.Managers.Message.LocalNotifications;

/// <summary>The kinds of reminders. Their numbers are the ids of the notifications, so that each kind is there once.</summary>
public enum LocalNotificationTypes
{
    None = 0,
    ConvertPushToLocal = 1,
    ChapterStartedInactive = 2,
    FocusLost24Hours = 3,
    FocusLost72Hours = 4,
}

/// <summary>A reminder for a player who has gone. It comes back until it is cancelled.</summary>
public sealed class LocalNotification
{
    private const string TableCollectionBase = "_local_notification_strings";

    /// <summary>A kind without a key takes its texts from a push message.</summary>
    private static readonly Dictionary<LocalNotificationTypes, (string? Key, TimeSpan Delay)> _kinds = new()
    {
        [LocalNotificationTypes.ConvertPushToLocal] = (null, TimeSpan.FromSeconds(1)),
        [LocalNotificationTypes.ChapterStartedInactive] = ("chapter_started_inactive", TimeSpan.FromDays(1)),
        [LocalNotificationTypes.FocusLost24Hours] = ("focus_lost_24_hours", TimeSpan.FromDays(1)),
        [LocalNotificationTypes.FocusLost72Hours] = ("focus_lost_72_hours", TimeSpan.FromDays(3)),
    };

    private LocalNotification(LocalNotificationTypes type) => LocalNotificationType = type;

    public LocalNotificationTypes LocalNotificationType { get; }

    public string LocalNotificationTitle { get; set; } = "";

    public string LocalNotificationText { get; set; } = "";

    /// <summary>Until it is shown, in seconds.</summary>
    public double LocalNotificationDuration => _kinds[LocalNotificationType].Delay.TotalSeconds;

    /// <returns>Null for an unknown kind, and where the series has no texts for it.</returns>
    public static LocalNotification? Create(LocalNotificationTypes type, string? seriesIdentifier)
    {
        if (!_kinds.TryGetValue(type, out (string? Key, TimeSpan Delay) kind)) return null;
        var made = new LocalNotification(type);
        if (kind.Key is null) return made;
        string table = seriesIdentifier + TableCollectionBase;
        if (!Stage.Engine.Current.Localizer.TryGetText(table, $"{kind.Key}_title", null, out string? title)
            || !Stage.Engine.Current.Localizer.TryGetText(table, $"{kind.Key}_text", null, out string? text)) return null;
        (made.LocalNotificationTitle, made.LocalNotificationText) = (title, text);
        return made;
    }

    /// <summary>The reminder in the form that the player's system takes.</summary>
    /// <param name="data">Comes back when the player opens it.</param>
    public Notification ToNotification(string channel, string data)
    {
        (string? key, TimeSpan delay) = _kinds[LocalNotificationType];
        return new Notification
        {
            Id = (int)LocalNotificationType, Channel = channel, Title = LocalNotificationTitle, Text = LocalNotificationText, Data = data,
            FireTime = Stage.Engine.Clock.GetUtcNow().UtcDateTime + delay, RepeatInterval = key is null ? null : delay, Number = 1,
            SmallIcon = "notification_icon_small", LargeIcon = "notification_icon_large", ShowsTimestamp = true, ShowsInForeground = true,
        };
    }
}

/// <summary>Travels with each notification of the hub, and comes back when the player opens it.</summary>
public sealed record ArbitraryNotificationData(LocalNotificationTypes LocalNotificationType = LocalNotificationTypes.None)
{
    private const string Key = "localNotificationType";

    /// <returns>Null for other data: stories leave notifications of their own.</returns>
    public static ArbitraryNotificationData? Deserialize(string data)
    {
        try
        {
            return Json.Read(data) is Dictionary<string, object?> values && values.GetValueOrDefault(Key) is long type
                ? new((LocalNotificationTypes)type)
                : null;
        }
        catch (JsonException)
        {
            return null;
        }
    }

    public string Serialize() => Json.Write(new Dictionary<string, object?> { [Key] = (int)LocalNotificationType });

    public override string ToString() => $"LocalNotificationType: {LocalNotificationType}\n";
}
