namespace Stage.Animation;

/// <summary>What happens at the end of a clip.</summary>
public enum WrapMode
{
    /// <summary>Once.</summary>
    Default = 0,
    Once = 1,
    Clamp = Once,
    Loop = 2,
    PingPong = 4,
    /// <summary>Holds the last frame, and its time goes on.</summary>
    ClampForever = 8,
}
