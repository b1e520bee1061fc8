using System;
using System.Linq;
using Stage;
using Stage.Device;

namespace Lyrra.Desktop;

/// <summary>
/// Has the player's system show what falls due while the program runs. Where it can't, the window asks for attention. A press brings the window
/// to the front.
/// </summary>
internal sealed class DesktopNotifications : INotifications
{
    private readonly MemoryNotifications _schedule = new();
    private readonly SessionBusNotifier _system;
    private readonly Action _askAttention;

    public DesktopNotifications(SessionBusNotifier system, Action askAttention, Action comeForward)
    {
        (_system, _askAttention) = (system, askAttention);
        _schedule.Received += Show;
        system.Pressed += id =>
        {
            comeForward();
            _schedule.Open(id);
        };
    }

    public bool IsPermitted => _schedule.IsPermitted;

    public string? OpeningData => _schedule.OpeningData;

    public event Action<Notification>? Received { add => _schedule.Received += value; remove => _schedule.Received -= value; }

    public event Action<string>? Opened { add => _schedule.Opened += value; remove => _schedule.Opened -= value; }

    public void AskPermission() => _schedule.AskPermission();

    public void AddChannel(NotificationChannel channel) => _schedule.AddChannel(channel);

    public void Schedule(Notification notification) => _schedule.Schedule(notification);

    public NotificationStatus StatusOf(int id) => _schedule.StatusOf(id);

    public void Cancel(int id) => _schedule.Cancel(id);

    public void CancelScheduled() => _schedule.CancelScheduled();

    public void CancelShown()
    {
        foreach (int id in _schedule.Shown.Keys.ToList()) _system.Close(id);
        _schedule.CancelShown();
    }

    private async void Show(Notification notification)
    {
        if (!notification.ShowsInForeground && Engine.Current.HasFocus) return;
        if (!await _system.Show(notification)) _askAttention();
    }
}
