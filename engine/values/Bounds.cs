using System;
using System.Numerics;
using System.Runtime.InteropServices;

namespace Stage;

/// <summary>A box along the axes, by its centre and its whole size.</summary>
[StructLayout(LayoutKind.Sequential)]
public struct Bounds(Vector3 centre, Vector3 size) : IEquatable<Bounds>
{
    public Vector3 Centre = centre;
    public Vector3 Size = size;

    /// <summary>Half the size.</summary>
    public readonly Vector3 Extents => Size / 2;
    public readonly Vector3 Min => Centre - Size / 2;
    public readonly Vector3 Max => Centre + Size / 2;

    public static Bounds FromCorners(Vector3 min, Vector3 max) => new((min + max) / 2, max - min);

    /// <summary>The smallest box around this one and a point.</summary>
    public readonly Bounds Including(Vector3 point) => FromCorners(Vector3.Min(Min, point), Vector3.Max(Max, point));

    /// <summary>The smallest box around both.</summary>
    public readonly Bounds Including(Bounds other) => FromCorners(Vector3.Min(Min, other.Min), Vector3.Max(Max, other.Max));

    /// <summary>The smallest box around this one, moved as a matrix says.</summary>
    public readonly Bounds Moved(in Matrix4x4 matrix) => new(
        Vector3.Transform(Centre, matrix),
        Vector3.Abs(Vector3.TransformNormal(new Vector3(Size.X, 0, 0), matrix))
            + Vector3.Abs(Vector3.TransformNormal(new Vector3(0, Size.Y, 0), matrix))
            + Vector3.Abs(Vector3.TransformNormal(new Vector3(0, 0, Size.Z), matrix)));

    /// <summary>The surface belongs to the box.</summary>
    public readonly bool Contains(Vector3 point) => SquaredDistance(point) == 0;

    /// <summary>True also where the boxes only touch.</summary>
    public readonly bool Touches(Bounds other)
    {
        Vector3 apart = Vector3.Max(Min - other.Max, other.Min - Max);
        return apart.X <= 0 && apart.Y <= 0 && apart.Z <= 0;
    }

    /// <summary>0 for a point inside.</summary>
    public readonly float SquaredDistance(Vector3 point) => Vector3.DistanceSquared(point, Vector3.Clamp(point, Min, Max));

    public static bool operator ==(Bounds a, Bounds b) => a.Equals(b);
    public static bool operator !=(Bounds a, Bounds b) => !a.Equals(b);

    public readonly bool Equals(Bounds other) => Centre == other.Centre && Size == other.Size;

    public readonly override bool Equals(object? obj) => obj is Bounds bounds && Equals(bounds);

    public readonly override int GetHashCode() => HashCode.Combine(Centre, Size);

    public readonly override string ToString() => FormattableString.Invariant($"centre {Centre}, size {Size}");
}
