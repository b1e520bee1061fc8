namespace Stage.Input;

/// <summary>The usual limits between gestures.</summary>
public static class Gestures
{
    /// <summary>Seconds until a press is a hold.</summary>
    public const float HoldTime = 0.4f;

    /// <summary>Seconds within which another tap belongs to the one before.</summary>
    public const float MultiTapTime = 0.3f;

    /// <summary>Pixels that a pressed pointer moves before it drags.</summary>
    public const int DragThreshold = 5;
}
