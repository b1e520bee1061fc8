namespace Stage.Device;

/// <summary>What a locked screen shows of a notification. The numbers are known outside.</summary>
public enum NotificationVisibility
{
    Secret = -1,
    Private = 0,
    Public = 1,
}
