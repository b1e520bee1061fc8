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

    /// <summary>How large it is in the scene.</summary>
    public float PixelsPerUnit { get; init; } = 100;

    /// <summary>The same part in shares of the texture.</summary>
    public Rect UV => Texture is { IsAlive: true } texture
        ? new Rect(Rect.X / texture.Width, Rect.Y / texture.Height, Rect.Width / texture.Width, Rect.Height / texture.Height)
        : default;

    /// <summary>What it covers around its pivot, in units of the scene.</summary>
    public Rect Area => new(
        -Pivot.X * Rect.Width / PixelsPerUnit, -Pivot.Y * Rect.Height / PixelsPerUnit, Rect.Width / PixelsPerUnit, Rect.Height / PixelsPerUnit);

    /// <summary>The whole of a texture, with its name.</summary>
    public static Sprite Of(Texture texture) => new() { Name = texture.Name, Texture = texture, Rect = new Rect(0, 0, texture.Width, texture.Height) };
}
