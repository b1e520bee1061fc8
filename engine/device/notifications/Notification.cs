using System;

namespace Stage.Device;

/// <summary>A message that the player's system shows, whether or not the program runs then.</summary>
public sealed record Notification
{
    /// <summary>A notification takes the place of an earlier one with its id.</summary>
    public required int Id { get; init; }

    /// <summary>Id of a channel that has been added.</summary>
    public required string Channel { get; init; }

    public string Title { get; init; } = "";

    public string Text { get; init; } = "";

    public DateTime FireTime { get; init; }

    /// <summary>Comes back after this time, until it is cancelled.</summary>
    public TimeSpan? RepeatInterval { get; init; }

    /// <summary>Comes back to the program when the player opens the notification.</summary>
    public string Data { get; init; } = "";

    /// <summary>Names of pictures.</summary>
    public string SmallIcon { get; init; } = "";

    /// <inheritdoc cref="SmallIcon"/>
    public string LargeIcon { get; init; } = "";

    /// <summary>How many things it stands for.</summary>
    public int Number { get; init; }

    public bool ShowsTimestamp { get; init; }

    public bool ShowsInForeground { get; init; }
}
