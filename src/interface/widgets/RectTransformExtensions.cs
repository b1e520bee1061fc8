using System.Numerics;
using Stage;

namespace CV.Praxel;

/// <summary>Places rectangles by presets. Numbers that are no preset change neither anchors nor pivots.</summary>
public static class RectTransformExtensions
{
    /// <summary>Sets the anchors by a preset, and moves the rectangle so far from them.</summary>
    public static void SetAnchor(this RectTransform source, AnchorPresets align, int offsetX = 0, int offsetY = 0)
    {
        source.AnchoredPosition = new Vector2(offsetX, offsetY);
        (source.AnchorMin, source.AnchorMax) = align switch
        {
            >= AnchorPresets.TopLeft and <= AnchorPresets.BottomRight => (PointOf((int)align), PointOf((int)align)),
            AnchorPresets.VertStretchLeft => (new(0, 0), new(0, 1)),
            AnchorPresets.VertStretchRight => (new(1, 0), new(1, 1)),
            AnchorPresets.VertStretchCenter => (new(0.5f, 0), new(0.5f, 1)),
            AnchorPresets.HorStretchTop => (new(0, 1), new(1, 1)),
            AnchorPresets.HorStretchMiddle => (new(0, 0.5f), new(1, 0.5f)),
            AnchorPresets.HorStretchBottom => (new(0, 0), new(1, 0)),
            AnchorPresets.StretchAll => (new(0, 0), new(1, 1)),
            _ => (source.AnchorMin, source.AnchorMax),
        };
    }

    public static void SetPivot(this RectTransform source, PivotPresets preset)
    {
        if (preset is >= PivotPresets.TopLeft and <= PivotPresets.BottomRight) source.Pivot = PointOf((int)preset);
    }

    /// <summary>
    /// Puts the anchors on the corners, so that the rectangle stays where it is but grows with its parent. Where the parent has no width or
    /// no height, that axis stays as it is.
    /// </summary>
    public static void SetAnchorsToCorners(this RectTransform t)
    {
        if (t.Parent is not RectTransform parent) return;
        Vector2 size = parent.Size, from = t.OffsetMin, to = t.OffsetMax;
        (Vector2 min, Vector2 max) = (t.AnchorMin, t.AnchorMax);
        for (int axis = 0; axis < 2; axis++)
        {
            if (!(size[axis] > 0)) continue;
            min[axis] += from[axis] / size[axis];
            max[axis] += to[axis] / size[axis];
            from[axis] = to[axis] = 0;
        }

        (t.AnchorMin, t.AnchorMax) = (min, max);
        (t.OffsetMin, t.OffsetMax) = (from, to);
    }

    /// <summary>The rectangle fills its parent.</summary>
    public static void SetAnchorsToFill(this RectTransform t)
    {
        (t.AnchorMin, t.AnchorMax) = (Vector2.Zero, Vector2.One);
        (t.OffsetMin, t.OffsetMax) = (Vector2.Zero, Vector2.Zero);
    }

    /// <summary>Both kinds of presets begin with the same nine points: from left to right, then from top to bottom.</summary>
    private static Vector2 PointOf(int preset) => new(preset % 3 / 2f, 1 - preset / 3 / 2f);
}
