using System.Numerics;

namespace Stage.Content;

/// <summary>The place that a file gives to an object, within the one above.</summary>
[Authored]
internal sealed class Placement
{
    public Vector3? Position;
    public Quaternion? Rotation;
    public Vector3? Scale;

    public void Apply(Transform transform)
    {
        if (Position is { } position) transform.LocalPosition = position;
        if (Rotation is { } rotation) transform.LocalRotation = rotation;
        if (Scale is { } scale) transform.LocalScale = scale;
    }
}

/// <summary>
/// The place that a file gives to a rectangle. Its position is the anchored one, its size is what it has beyond the space between its
/// anchors, and its depth the distance along z.
/// </summary>
[Authored]
public sealed class RectPlacement
{
    public Vector2? AnchorMin;
    public Vector2? AnchorMax;
    public Vector2? Pivot;
    public Vector2? Position;
    public Vector2? Size;
    public Vector2? OffsetMin;
    public Vector2? OffsetMax;
    public float? Depth;
    public Quaternion? Rotation;
    public Vector3? Scale;

    /// <summary>The placement that puts a rectangle back, once this one has been applied to it.</summary>
    public RectPlacement Before(RectTransform rectangle) => new()
    {
        AnchorMin = rectangle.AnchorMin,
        AnchorMax = rectangle.AnchorMax,
        Pivot = rectangle.Pivot,
        Position = rectangle.AnchoredPosition,
        Size = rectangle.SizeDelta,
        Depth = Depth is null ? null : rectangle.LocalPosition.Z,
        Rotation = Rotation is null ? null : rectangle.LocalRotation,
        Scale = Scale is null ? null : rectangle.LocalScale,
    };

    /// <summary>A new rectangle just fills the space between its anchors where they are apart, unless something else is said.</summary>
    public void Apply(RectTransform rectangle, bool isNew)
    {
        if (AnchorMin is { } min) rectangle.AnchorMin = min;
        if (AnchorMax is { } max) rectangle.AnchorMax = max;
        if (Pivot is { } pivot) rectangle.Pivot = pivot;
        if (isNew)
        {
            Vector2 apart = rectangle.AnchorMax - rectangle.AnchorMin, size = rectangle.SizeDelta;
            rectangle.SizeDelta = new Vector2(apart.X == 0 ? size.X : 0, apart.Y == 0 ? size.Y : 0);
        }

        if (Size is { } given) rectangle.SizeDelta = given;
        if (Position is { } position) rectangle.AnchoredPosition = position;
        if (OffsetMin is { } offsetMin) rectangle.OffsetMin = offsetMin;
        if (OffsetMax is { } offsetMax) rectangle.OffsetMax = offsetMax;
        if (Depth is { } depth) rectangle.LocalPosition = rectangle.LocalPosition with { Z = depth };
        if (Rotation is { } rotation) rectangle.LocalRotation = rotation;
        if (Scale is { } scale) rectangle.LocalScale = scale;
    }
}
