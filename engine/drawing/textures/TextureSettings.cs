namespace Stage.Drawing;

/// <summary>How a texture keeps its pixels.</summary>
public enum TextureFormat
{
    /// <summary>White with an opacity, so that glyphs can be drawn like any other picture.</summary>
    Alpha8,
    Rgb24,
    Rgba32,
}

public enum TextureFilter
{
    Nearest,
    Linear,
    /// <summary>Linear, with smaller copies for what is drawn much smaller than it is.</summary>
    Mipmapped,
}

/// <summary>The colours beyond the edges of a texture.</summary>
public enum TextureWrap
{
    Clamp,
    Repeat,
    Mirror,
}
