namespace Stage.Drawing;

/// <summary>What the distance from the camera means for a pixel.</summary>
public enum DepthUse
{
    /// <summary>Nothing.</summary>
    Off,
    /// <summary>It is seen where nothing lies before it.</summary>
    Read,
    /// <summary>And it hides what lies behind it.</summary>
    Write,
}
