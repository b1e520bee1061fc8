using System;
using System.Numerics;

namespace Stage.Drawing;

/// <summary>A part of a texture that is shown on its own.</summary>
public sealed class Sprite : EngineObject
{
    private PictureCells? _cells;
    private PicturePiece[] _insides = [], _outlines = [];
    private int _margin;

    [Authored]
    public Texture? Texture { get => field is { IsAlive: true } texture && IsAlive ? texture : null; init; }

    /// <summary>In pixels of the texture; all of it without this.</summary>
    [Authored]
    public Rect Rect { get => field.Width == 0 && Texture is { } texture ? new Rect(0, 0, texture.Width, texture.Height) : field; init; }

    /// <summary>In shares of the rectangle.</summary>
    [Authored]
    public Vector2 Pivot { get; init; } = new(0.5f, 0.5f);

    /// <summary>The widths of the left, lower, right and upper border, in pixels.</summary>
    [Authored]
    public Vector4 Border { get; init; }

    /// <summary>How large it is in the scene.</summary>
    [Authored]
    public float PixelsPerUnit { get; init; } = 100;

    /// <summary>The sprite's rectangle in shares of the texture.</summary>
    public Rect UV => Texture is { } texture
        ? new Rect(Rect.X / texture.Width, Rect.Y / texture.Height, Rect.Width / texture.Width, Rect.Height / texture.Height)
        : default;

    /// <summary>The pieces of the sprite that are opaque all around. None where that isn't known.</summary>
    internal PicturePiece[] Insides
    {
        get
        {
            if (_cells == Texture?.Cells) return _insides;
            (_cells, _margin) = (Texture?.Cells, -1);
            return _insides = _cells?.FindInsides(Rect) ?? [];
        }
    }

    /// <summary>The rectangle that the sprite covers around its pivot, in units of the scene.</summary>
    public Rect Area
    {
        get
        {
            Vector2 size = Rect.Size / PixelsPerUnit;
            return Rect.FromCorners(-Pivot * size, (Vector2.One - Pivot) * size);
        }
    }

    /// <summary>
    /// All of it but the insides, and but what is farther from the picture than so many pixels. Renderers of different sizes share what is enough
    /// for all of them.
    /// </summary>
    internal PicturePiece[] FindOutlines(float margin)
    {
        int cells = (int)MathF.Ceiling(margin / PictureCells.Side);
        if (Insides.Length == 0 && _cells is null || _margin >= cells) return _outlines;
        _margin = cells;
        return _outlines = _cells!.FindOutlines(Rect, cells);
    }
}
