using System;

namespace Stage.Device;

/// <summary>The notifications of the player's system.</summary>
public interface INotifications
{
    bool IsPermitted { get; }

    /// <summary>The data of the notification that the program was opened with; null where it was opened in another way.</summary>
    string? OpeningData { get; }

    /// <summary>A notification is shown while the program runs. Raised on the main thread.</summary>
    event Action<Notification>? Received;

    /// <summary>The player has pressed a notification while the program runs: what it held. Raised on the main thread.</summary>
    event Action<string>? Opened;

    void AskPermission();

    void AddChannel(NotificationChannel channel);

    void Schedule(Notification notification);

    NotificationStatus StatusOf(int id);

    /// <summary>Takes back what is scheduled under the id. What is shown already stays.</summary>
    void Cancel(int id);

    void CancelScheduled();

    void CancelShown();
}

public enum NotificationStatus
{
    /// <summary>The system can't say.</summary>
    Unavailable,
    /// <summary>No notification has that id.</summary>
    Unknown,
    Scheduled,
    Delivered,
}
