/*
 * Each method receives its vector by value and returns a changed copy, so the caller's own vector
 * stays as it was and the result has to be used.
 */
using System.Numerics;

namespace CV.Praxel;

/// <summary>Copies of engine vectors with one component changed.</summary>
public static class VectorExtensions
{
    public static Vector2 WithX(this Vector2 v, float f) => v with { X = f };
    public static Vector2 WithY(this Vector2 v, float f) => v with { Y = f };
    public static Vector3 WithX(this Vector3 v, float f) => v with { X = f };
    public static Vector3 WithY(this Vector3 v, float f) => v with { Y = f };
    public static Vector3 WithZ(this Vector3 v, float f) => v with { Z = f };
    /// <summary>
    /// Adds to the component instead of replacing it: (1, 2, 3) with f = 5 gives (6, 2, 3).
    /// </summary>
    public static Vector3 AddX(this Vector3 v, float f) => v with { X = v.X + f };
    public static Vector3 AddY(this Vector3 v, float f) => v with { Y = v.Y + f };
    public static Vector3 AddZ(this Vector3 v, float f) => v with { Z = v.Z + f };
}
