using System.Numerics;

namespace Stage.Drawing;

/// <summary>A part of a texture that is shown on its own.</summary>
public sealed class Sprite : EngineObject
{
    public Texture? Texture { get; init; }

    /// <summary>In pixels of the texture.</summary>
    public Rect Rect { get; init; }

    /// <summary>In shares of the rectangle.</summary>
    public Vector2 Pivot { get; init; } = new(0.5f, 0.5f);

    /// <summary>The widths of the left, lower, right and upper border, in pixels.</summary>
    public Vector4 Border { get; init; }
}
