using System.Numerics;

namespace Stage.Drawing;

/// <summary>A sprite in the file of its atlas.</summary>
[Authored]
public sealed class AtlasPart
{
    public Rect Rect;
    public Vector2 Pivot = new(0.5f, 0.5f);
    public Vector4 Border;
    public float PixelsPerUnit = 100;
}
