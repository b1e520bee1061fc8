namespace Stage.Animation;

/// <summary>How a camera gets from one view to the next.</summary>
public enum BlendStyle
{
    Cut,
    EaseInOut,
    EaseIn,
    EaseOut,
    /// <summary>Begins very slowly.</summary>
    HardIn,
    /// <summary>Ends very slowly.</summary>
    HardOut,
    Linear,
    /// <summary>Along a curve of its own.</summary>
    Custom,
}
