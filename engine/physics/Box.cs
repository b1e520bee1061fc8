using System;
using System.Numerics;

namespace Stage.Physics;

/// <summary>A box that lies anywhere in the world: its centre, and the way from there to three of its sides.</summary>
internal readonly struct Box
{
    /// <summary>The least thickness of a box: flat things can be hit, too.</summary>
    private const float Thinnest = 0.0001f;

    private readonly Vector3 _centre;
    private readonly Vector3 _x;
    private readonly Vector3 _y;
    private readonly Vector3 _z;

    public Box(Bounds local, in Matrix4x4 toWorld)
    {
        Vector3 half = Vector3.Abs(local.Size) / 2;
        _centre = Vector3.Transform(local.Centre, toWorld);
        _x = Vector3.TransformNormal(new Vector3(half.X, 0, 0), toWorld);
        _y = Vector3.TransformNormal(new Vector3(0, half.Y, 0), toWorld);
        _z = Vector3.TransformNormal(new Vector3(0, 0, half.Z), toWorld);
        if (_x == Vector3.Zero) _x = Vector3.Cross(_y, _z).Normalized() * Thinnest;
        else if (_y == Vector3.Zero) _y = Vector3.Cross(_z, _x).Normalized() * Thinnest;
        else if (_z == Vector3.Zero) _z = Vector3.Cross(_x, _y).Normalized() * Thinnest;
    }

    public Bounds Bounds => new(_centre, 2 * (Vector3.Abs(_x) + Vector3.Abs(_y) + Vector3.Abs(_z)));

    /// <summary>How far along a ray the box begins. None where the ray passes by, or begins inside.</summary>
    public float? Meet(in Ray ray)
    {
        Vector3 x = Vector3.Cross(_y, _z), y = Vector3.Cross(_z, _x), z = Vector3.Cross(_x, _y), from = ray.Origin - _centre;
        float volume = Vector3.Dot(x, _x), near = 0, far = float.PositiveInfinity;
        if (volume == 0) return null;

        // Measured in the box's own way, its sides lie at -1 and 1.
        Vector3 at = new Vector3(Vector3.Dot(x, from), Vector3.Dot(y, from), Vector3.Dot(z, from)) / volume;
        Vector3 way = new Vector3(Vector3.Dot(x, ray.Direction), Vector3.Dot(y, ray.Direction), Vector3.Dot(z, ray.Direction)) / volume;
        bool isInside = true;
        for (int i = 0; i < 3; i++)
        {
            bool isBetween = Math.Abs(at[i]) <= 1;
            isInside &= isBetween;
            if (way[i] == 0 && !isBetween) return null;
            if (way[i] == 0) continue;
            float side = way[i] > 0 ? 1 : -1, first = (-side - at[i]) / way[i], last = (side - at[i]) / way[i];
            (near, far) = (Math.Max(near, first), Math.Min(far, last));
        }

        return isInside || !(near <= far) ? null : near;
    }

    /// <summary>Boxes are apart where some direction shows a gap: one straight out of a side, or across an edge of each.</summary>
    public bool Touches(in Box other)
    {
        ReadOnlySpan<Vector3> own = [_x, _y, _z], others = [other._x, other._y, other._z];
        Vector3 way = other._centre - _centre;
        for (int i = 0; i < 3; i++)
        {
            if (IsGap(Vector3.Cross(own[i], own[(i + 1) % 3]), own, others, way)) return false;
            if (IsGap(Vector3.Cross(others[i], others[(i + 1) % 3]), own, others, way)) return false;
            foreach (Vector3 edge in others)
            {
                if (IsGap(Vector3.Cross(own[i], edge), own, others, way)) return false;
            }
        }

        return true;
    }

    private static bool IsGap(Vector3 direction, ReadOnlySpan<Vector3> own, ReadOnlySpan<Vector3> others, Vector3 way)
    {
        // Edges that are almost parallel show nothing but rounding errors.
        direction = direction.Normalized();
        float reach = 0;
        foreach (Vector3 side in own) reach += Math.Abs(Vector3.Dot(direction, side));
        foreach (Vector3 side in others) reach += Math.Abs(Vector3.Dot(direction, side));
        return Math.Abs(Vector3.Dot(direction, way)) > reach;
    }
}
