using System.Numerics;

namespace Stage;

/// <summary>Comparison within a tolerance, and vectors of length 1. Vectors' own operators compare exactly.</summary>
public static class Vectors
{
    private const float NearlyEqualSquared = 1e-10f;
    private const float ShortestLength = 1e-5f;

    public static bool NearlyEquals(this Vector3 a, Vector3 b) => Vector3.DistanceSquared(a, b) < NearlyEqualSquared;

    public static bool NearlyEquals(this Vector2 a, Vector2 b) => Vector2.DistanceSquared(a, b) < NearlyEqualSquared;

    /// <summary>The vector at length 1; zero where it is too short to have a direction.</summary>
    public static Vector3 Normalized(this Vector3 v) => v.Length() is var length and > ShortestLength ? v / length : Vector3.Zero;

    /// <inheritdoc cref="Normalized(Vector3)"/>
    public static Vector2 Normalized(this Vector2 v) => v.Length() is var length and > ShortestLength ? v / length : Vector2.Zero;
}
