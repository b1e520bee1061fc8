namespace Stage.Input;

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
