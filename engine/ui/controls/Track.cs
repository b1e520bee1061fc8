using System;
using System.Numerics;

namespace Stage.UI;

/// <summary>A line along which something is dragged: from an edge of a rectangle to the opposite one.</summary>
internal readonly record struct Track(Edge Origin)
{
    private int Axis => Origin is Edge.Left or Edge.Right ? 0 : 1;

    private bool IsTurned => Origin is Edge.Right or Edge.Top;

    /// <summary>The place of a pointer between both ends, 0 at the origin; beyond them it is less than 0 or more than 1.</summary>
    public float Find(RectTransform area, PointerData data)
    {
        if (!ScreenPoints.TryToLocal(area, data.Position, data.PressCamera, out Vector2 point) || !(area.Size[Axis] > 0)) return 0;
        float share = (point - area.Rect.Min)[Axis] / area.Size[Axis];
        return IsTurned ? 1 - share : share;
    }

    /// <summary>Gives a rectangle a part of the line, inside of its parent.</summary>
    public void Fit(RectTransform? part, float from, float to)
    {
        if (part == null) return;
        if (IsTurned) (from, to) = (1 - to, 1 - from);
        (Vector2 min, Vector2 max) = (part.AnchorMin, part.AnchorMax);
        (min[Axis], max[Axis]) = (Math.Clamp(from, 0, 1), Math.Clamp(to, 0, 1));
        (part.AnchorMin, part.AnchorMax) = (min, max);
    }
}
