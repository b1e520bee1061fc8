namespace Stage.Device;

/// <summary>A kind of notification that players can set up for themselves.</summary>
public sealed record NotificationChannel(string Id, string Name, string Description)
{
    public NotificationImportance Importance { get; init; } = NotificationImportance.Default;

    public NotificationVisibility Visibility { get; init; } = NotificationVisibility.Public;

    public bool BypassesDoNotDisturb { get; init; }

    public bool ShowsBadge { get; init; } = true;

    public bool ShowsLights { get; init; }

    public bool Vibrates { get; init; } = true;
}

/// <summary>The numbers are known outside.</summary>
public enum NotificationImportance
{
    None = 0,
    Low = 2,
    Default = 3,
    High = 4,
}

/// <summary>The part of a notification that a locked screen shows. The numbers are known outside.</summary>
public enum NotificationVisibility
{
    Secret = -1,
    Private = 0,
    Public = 1,
}
