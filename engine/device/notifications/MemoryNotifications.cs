using System;
using System.Collections.Generic;
using System.Linq;
using System.Threading;

namespace Stage.Device;

/// <summary>Notifications that last as long as the program. The machine may sleep meanwhile.</summary>
public sealed class MemoryNotifications : INotifications
{
    /// <summary>Timers stand still while the machine sleeps: how far it is to go is looked at again after so many seconds.</summary>
    private const double LongestWait = 60;

    private readonly Dictionary<int, Reminder> _scheduled = [];
    private readonly Dictionary<int, Notification> _shown = [];
    private readonly HashSet<string> _channels = [];

    public bool IsPermitted { get; private set; }

    public string? OpeningData => null;

    /// <summary>The notifications on the screen, by id.</summary>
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
        _scheduled[notification.Id] = new Reminder(notification, delay.TotalSeconds, Show);
    }

    public NotificationStatus StatusOf(int id) => _scheduled.ContainsKey(id) ? NotificationStatus.Scheduled
        : _shown.ContainsKey(id) ? NotificationStatus.Delivered : NotificationStatus.Unknown;

    public void Cancel(int id)
    {
        if (_scheduled.Remove(id, out Reminder? reminder)) reminder.Dispose();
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

    private sealed class Reminder : IDisposable
    {
        private readonly Notification _notification;
        private readonly Action<Notification> _show;
        private readonly ITimer _timer;
        private double _dueAt;

        public Reminder(Notification notification, double delay, Action<Notification> show)
        {
            (_notification, _show, _dueAt) = (notification, show, Now + Math.Max(delay, 0));
            _timer = Engine.Clock.CreateTimer(_ => Look(), null, Timeout.InfiniteTimeSpan, Timeout.InfiniteTimeSpan);
            Wait();
        }

        private static double Now => Machine.Uptime.TotalSeconds;

        public void Dispose() => _timer.Dispose();

        private void Wait() => _timer.Change(TimeSpan.FromSeconds(Math.Clamp(_dueAt - Now, 0, LongestWait)), Timeout.InfiniteTimeSpan);

        /// <summary>Beats that were missed come once.</summary>
        private void Look()
        {
            const double Tolerance = 1e-3;
            bool isDue = Now >= _dueAt - Tolerance;
            if (isDue && _notification.RepeatInterval is { } interval) _dueAt = Math.Max(_dueAt, Now - interval.TotalSeconds) + interval.TotalSeconds;
            if (!isDue || _notification.RepeatInterval is not null) Wait();
            if (isDue) _show(_notification);
        }
    }
}
