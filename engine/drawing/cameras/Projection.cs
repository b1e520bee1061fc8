using System.Numerics;

namespace Stage.Drawing;

/// <summary>
/// Matrices from the world to OpenGL's cube, where depth runs from -1 to 1. Those of .NET end at a depth of 0 to 1.
/// </summary>
public static class Projection
{
    /// <summary>A unit is a pixel; (0, 0) is the lower left corner.</summary>
    public static Matrix4x4 Pixels(int width, int height) => Orthographic(new Rect(0, 0, width, height), -1, 1);

    public static Matrix4x4 Orthographic(Rect area, float near, float far) => new(
        2 / area.Width, 0, 0, 0,
        0, 2 / area.Height, 0, 0,
        0, 0, 2 / (far - near), 0,
        -2 * area.Centre.X / area.Width, -2 * area.Centre.Y / area.Height, -(far + near) / (far - near), 1);

    /// <param name="half">Half of what is seen at a distance of 1.</param>
    /// <param name="near">Above 0.</param>
    /// <param name="far">Above the other.</param>
    public static Matrix4x4 Perspective(Vector2 half, float near, float far) => new(
        1 / half.X, 0, 0, 0,
        0, 1 / half.Y, 0, 0,
        0, 0, (far + near) / (far - near), 1,
        0, 0, -2 * far * near / (far - near), 0);
}
