using System.Numerics;

namespace Stage.Input;

/// <summary>A finger on the screen, or the left mouse button.</summary>
public readonly record struct Touch
{
    /// <summary>Never given to another touch.</summary>
    public int Id { get; init; }

    public TouchPhase Phase { get; init; }

    public Vector2 Position { get; init; }

    /// <summary>The way since the last frame.</summary>
    public Vector2 Delta { get; init; }

    public Vector2 StartPosition { get; init; }

    /// <summary>When it began, in the time of <see cref="Time.RealNow"/>.</summary>
    public float StartTime { get; init; }

    /// <summary>Whether it has left the screen.</summary>
    public bool IsOver => Phase is TouchPhase.Ended or TouchPhase.Cancelled;

    /// <summary>The platform's number for the finger.</summary>
    internal long Finger { get; init; }
}

public enum TouchPhase
{
    /// <summary>For exactly one frame.</summary>
    Began,
    Moved,
    Stationary,
    /// <summary>Released; for one frame, after which the touch is gone.</summary>
    Ended,
    /// <summary>Taken away for something else; for one frame, too.</summary>
    Cancelled,
}
