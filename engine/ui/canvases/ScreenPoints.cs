using System.Numerics;
using Stage.Drawing;

namespace Stage.UI;

/// <summary>
/// Between pixels of the screen and places in rectangles. The camera is the one that sees the rectangle; none for what lies in an
/// overlay.
/// </summary>
public static class ScreenPoints
{
    /// <summary>Whether a point of the screen lies in the rectangle.</summary>
    public static bool IsInside(RectTransform rectangle, Vector2 screenPoint, Camera? camera) =>
        TryToLocal(rectangle, screenPoint, camera, out Vector2 local) && rectangle.Rect.Contains(local);

    /// <summary>In the rectangle's own space. False where the view runs past the rectangle's plane.</summary>
    public static bool TryToLocal(RectTransform rectangle, Vector2 screenPoint, Camera? camera, out Vector2 local)
    {
        local = default;
        return false;
    }

    /// <inheritdoc cref="TryToLocal"/>
    public static bool TryToWorld(RectTransform rectangle, Vector2 screenPoint, Camera? camera, out Vector3 world)
    {
        world = default;
        return false;
    }

    public static Vector2 FromWorld(Vector3 world, Camera? camera) => new(world.X, world.Y);
}
