namespace Stage.UI;

/// <summary>How a sprite fills the rectangle of an image.</summary>
public enum ImageStyle
{
    /// <summary>Stretched.</summary>
    Plain = 0,
    /// <summary>The borders keep their size, and only what lies between them is stretched.</summary>
    Sliced = 1,
    /// <summary>A part of it, growing along a line.</summary>
    FilledLine = 2,
    /// <summary>A part of it, growing around the centre.</summary>
    FilledCircle = 3,
}
