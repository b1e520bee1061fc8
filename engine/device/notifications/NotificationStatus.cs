namespace Stage.Device;

public enum NotificationStatus
{
    /// <summary>The system can't say.</summary>
    Unavailable,
    /// <summary>There is none of that id.</summary>
    Unknown,
    Scheduled,
    Delivered,
}
