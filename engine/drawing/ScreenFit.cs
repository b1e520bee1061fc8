using System;
using System.Numerics;

namespace Stage.Drawing;

/// <summary>How a picture of one size is shown in a window of another: as large as fits, and in the middle.</summary>
public readonly record struct ScreenFit(int Width, int Height, int WindowWidth, int WindowHeight)
{
    /// <summary>The part of the window that the picture takes, in whole pixels of the window.</summary>
    public Rect Area
    {
        get
        {
            float scale = Math.Min((float)WindowWidth / Width, (float)WindowHeight / Height);
            float width = MathF.Round(Width * scale), height = MathF.Round(Height * scale);
            return new Rect(MathF.Floor((WindowWidth - width) / 2), MathF.Floor((WindowHeight - height) / 2), width, height);
        }
    }

    /// <summary>The point of the picture that is shown at a point of the window.</summary>
    public Vector2 FromWindow(Vector2 point)
    {
        Rect area = Area;
        return (point - area.Min) / area.Size * new Vector2(Width, Height);
    }
}
