namespace Stage.Particles;

/// <summary>Which colours particles begin with. Content knows these names.</summary>
public enum ColourMode
{
    Color,
    /// <summary>What the gradient says at that time of the system.</summary>
    Gradient,
    /// <summary>Any colour between two.</summary>
    TwoColors,
    /// <summary>Any colour of the gradient.</summary>
    RandomColor,
}
