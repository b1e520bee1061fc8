using System.Numerics;
using Stage.Drawing;

namespace Stage.UI;

/// <summary>
/// Converts between pixels of the screen and places in rectangles. The camera is the one that sees the rectangle; none for a rectangle in
/// an overlay.
/// </summary>
public static class ScreenPoints
{
    /// <summary>Whether a point of the screen lies in the rectangle.</summary>
    public static bool IsInside(RectTransform rectangle, Vector2 screenPoint, Camera? camera) =>
        TryToLocal(rectangle, screenPoint, camera, out Vector2 local) && rectangle.Rect.Contains(local);

    /// <summary>In the rectangle's own space. False where the view runs past the rectangle's plane.</summary>
    public static bool TryToLocal(RectTransform rectangle, Vector2 screenPoint, Camera? camera, out Vector2 local) =>
        TryFind(rectangle, screenPoint, camera, out local, out _);

    /// <inheritdoc cref="TryToLocal"/>
    public static bool TryToWorld(RectTransform rectangle, Vector2 screenPoint, Camera? camera, out Vector3 world) =>
        TryFind(rectangle, screenPoint, camera, out _, out world);

    public static Vector2 FromWorld(Vector3 world, Camera? camera)
    {
        Vector3 point = camera is { IsAlive: true } ? camera.WorldToScreen(world) : world;
        return new Vector2(point.X, point.Y);
    }

    /// <summary>The upright rectangle around one that a matrix may turn.</summary>
    internal static Rect Surround(Rect rect, in Matrix4x4 matrix)
    {
        Vector2 centre = Vector2.Transform(rect.Centre, matrix), half = rect.Size / 2;
        half = Vector2.Abs(new(matrix.M11, matrix.M12)) * half.X + Vector2.Abs(new(matrix.M21, matrix.M22)) * half.Y;
        return Rect.FromCorners(centre - half, centre + half);
    }

    /// <summary>Follows the view to the plane, and the plane's own axes to the point: less work than turning matrices around.</summary>
    internal static bool TryFind(RectTransform rectangle, Vector2 screenPoint, Camera? camera, out Vector2 local, out Vector3 world)
    {
        (local, world) = (default, default);
        Matrix4x4 toWorld = rectangle.LocalToWorld;
        Vector3 x = new(toWorld.M11, toWorld.M12, toWorld.M13), y = new(toWorld.M21, toWorld.M22, toWorld.M23);
        Vector3 facing = Vector3.Cross(x, y);
        bool isOverlay = camera is not { IsAlive: true };
        Ray view = isOverlay ? new Ray(new Vector3(screenPoint, 0), Vector3.UnitZ) : camera!.ScreenRay(screenPoint);
        float slope = Vector3.Dot(view.Direction, facing);
        if (slope * slope <= 1e-10f * facing.LengthSquared()) return false;

        float distance = Vector3.Dot(toWorld.Translation - view.Origin, facing) / slope;
        world = view.At(distance);
        Vector3 way = world - toWorld.Translation;
        local = new Vector2(Vector3.Dot(Vector3.Cross(way, y), facing), Vector3.Dot(Vector3.Cross(x, way), facing));
        local /= facing.LengthSquared();
        return isOverlay || distance >= 0;
    }
}
