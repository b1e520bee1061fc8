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
        bool hits = TryToWorld(rectangle, screenPoint, camera, out Vector3 world);
        Vector3 point = hits ? rectangle.ToLocalPoint(world) : default;
        local = new Vector2(point.X, point.Y);
        return hits;
    }

    /// <inheritdoc cref="TryToLocal"/>
    public static bool TryToWorld(RectTransform rectangle, Vector2 screenPoint, Camera? camera, out Vector3 world)
    {
        world = default;
        if (!rectangle.IsAlive) return false;
        bool isOverlay = camera is not { IsAlive: true };
        Ray view = isOverlay ? new Ray(new Vector3(screenPoint, 0), Vector3.UnitZ) : camera!.ScreenRay(screenPoint);
        Vector3 facing = rectangle.Forward;
        float slope = Vector3.Dot(view.Direction, facing);
        if (slope * slope < 1e-10f) return false;
        float distance = Vector3.Dot(rectangle.Position - view.Origin, facing) / slope;
        world = view.At(distance);
        return isOverlay || distance >= 0;
    }

    public static Vector2 FromWorld(Vector3 world, Camera? camera)
    {
        Vector3 point = camera is { IsAlive: true } ? camera.WorldToScreen(world) : world;
        return new Vector2(point.X, point.Y);
    }
}
