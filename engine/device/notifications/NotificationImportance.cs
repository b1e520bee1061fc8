namespace Stage.Device;

/// <summary>The numbers are known outside.</summary>
public enum NotificationImportance
{
    None = 0,
    Low = 2,
    Default = 3,
    High = 4,
}
