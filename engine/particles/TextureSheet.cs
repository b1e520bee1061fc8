using System;

namespace Stage.Particles;

/// <summary>A texture of several pictures of the same size, which particles show one after the other.</summary>
[Authored]
public sealed class TextureSheet
{
    public int Columns = 1;
    public int Rows = 1;

    /// <summary>The only row that is shown, from the top; −1 for all, one after the other.</summary>
    public int Row = -1;

    /// <summary>Over a particle's life: 0 is the first picture, 1 the last.</summary>
    public Amount FrameOverTime = new(1, 1, Curve.Straight(0, 0, 1, 1));

    internal bool IsWhole => Columns <= 1 && Rows <= 1;

    /// <summary>In shares of the texture.</summary>
    internal Rect At(float time, float chance)
    {
        int columns = Math.Max(Columns, 1), rows = Math.Max(Rows, 1), count = Row < 0 ? columns * rows : columns;
        int frame = Math.Clamp((int)(FrameOverTime.At(time, chance) * count), 0, count - 1);
        int row = Row < 0 ? frame / columns : Math.Min(Row, rows - 1);
        return new Rect(frame % columns / (float)columns, 1 - (row + 1) / (float)rows, 1f / columns, 1f / rows);
    }
}
