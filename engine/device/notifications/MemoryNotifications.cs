using System;
using System.Collections.Generic;
using System.Linq;
using System.Threading;

namespace Stage.Device;

/// <summary>Notifications that last as long as the program and fall due by the engine's clock.</summary>
public sealed class MemoryNotifications : INotifications
{
    private readonly Dictionary<int, ITimer> _scheduled = [];
    private readonly Dictionary<int, Notification> _shown = [];
    private readonly HashSet<string> _channels = [];

    public bool IsPermitted { get; private set; }

    public string? OpeningData => null;

    /// <summary>What stands on the screen, by id.</summary>
    public IReadOnlyDictionary<int, Notification> Shown => _shown;

    public event Action<Notification>? Received;

    public event Action<string>? Opened;

    public void AskPermission() => IsPermitted = true;

    public void AddChannel(NotificationChannel channel) => _channels.Add(channel.Id);

    public void Schedule(Notification notification)
    {
        if (!_channels.Contains(notification.Channel))
            throw new ArgumentException($"There is no notification channel \"{notification.Channel}\".", nameof(notification));
        Cancel(notification.Id);
        TimeSpan delay = notification.FireTime.ToUniversalTime() - Engine.Clock.GetUtcNow().UtcDateTime;
        _scheduled[notification.Id] = Engine.Clock.CreateTimer(_ => Show(notification), null,
            delay > TimeSpan.Zero ? delay : TimeSpan.Zero, notification.RepeatInterval ?? Timeout.InfiniteTimeSpan);
    }

    public NotificationStatus StatusOf(int id) => _scheduled.ContainsKey(id) ? NotificationStatus.Scheduled
        : _shown.ContainsKey(id) ? NotificationStatus.Delivered : NotificationStatus.Unknown;

    public void Cancel(int id)
    {
        if (_scheduled.Remove(id, out ITimer? timer)) timer.Dispose();
    }

    public void CancelScheduled()
    {
        foreach (int id in _scheduled.Keys.ToList()) Cancel(id);
    }

    public void CancelShown() => _shown.Clear();

    /// <summary>As a player presses one that is shown, which goes then.</summary>
    public void Open(int id)
    {
        if (_shown.Remove(id, out Notification? notification)) Guarded.Raise(Opened, notification.Data);
    }

    private void Show(Notification notification)
    {
        if (notification.RepeatInterval is null) Cancel(notification.Id);
        _shown[notification.Id] = notification;
        Guarded.Raise(Received, notification);
    }
}
