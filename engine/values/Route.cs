using System;
using System.Numerics;

namespace Stage;

/// <summary>A way through points, measured along the way: equal distances take equal time at an even speed.</summary>
public sealed class Route
{
    private const int StepsPerLeg = 16;

    private readonly Vector3[] _points;
    private readonly bool _isSmooth;
    private readonly bool _isClosed;
    private readonly int _legs;

    /// <summary>How far it is to each step of each leg.</summary>
    private readonly float[] _distances;

    /// <summary>Goes straight from point to point, or in a smooth line; a closed one leads back to its first point.</summary>
    public Route(ReadOnlySpan<Vector3> points, bool smooth = false, bool closed = false)
    {
        (_points, _isSmooth, _isClosed) = (points.ToArray(), smooth, closed && points.Length > 1);
        _legs = Math.Max(_isClosed ? points.Length : points.Length - 1, 0);
        _distances = new float[_legs * StepsPerLeg + 1];
        for (int i = 1; i < _distances.Length; i++)
            _distances[i] = _distances[i - 1] + Vector3.Distance(PointAt((i - 1f) / StepsPerLeg), PointAt((float)i / StepsPerLeg));
    }

    public float Length => _distances[^1];

    /// <summary>Beyond the ends it is the nearest end; a closed route goes on. Without points it is the origin.</summary>
    public Vector3 At(float distance) => _points.Length == 0 ? Vector3.Zero : PointAt(LegAt(distance));

    /// <summary>The direction at that distance, of length 1; zero where there is none.</summary>
    public Vector3 DirectionAt(float distance)
    {
        if (_legs == 0) return Vector3.Zero;
        float at = LegAt(distance), half = 0.5f / StepsPerLeg;
        if (!_isSmooth) at = Math.Min((int)at, _legs - 1) + 0.5f;
        (float from, float to) = _isClosed ? (at - half, at + half) : (Math.Max(at - half, 0), Math.Min(at + half, _legs));
        return (PointAt(to) - PointAt(from)).Normalized();
    }

    /// <summary>The number of the leg at a distance, and how far along it.</summary>
    private float LegAt(float distance)
    {
        float length = Length;
        if (_isClosed && length > 0) distance -= length * MathF.Floor(distance / length);
        if (!(distance > 0)) return 0;
        if (distance >= length) return _legs;
        int next = Array.BinarySearch(_distances, distance);
        if (next < 0) next = ~next;
        float before = _distances[next - 1];
        return (next - 1 + (distance - before) / (_distances[next] - before)) / StepsPerLeg;
    }

    private Vector3 PointAt(float at)
    {
        int leg = (int)MathF.Floor(at);
        if (!_isClosed) leg = Math.Clamp(leg, 0, Math.Max(_legs - 1, 0));
        float t = at - leg;
        Vector3 from = Point(leg), to = Point(leg + 1);
        if (!_isSmooth) return Vector3.Lerp(from, to, t);
        float length = Vector3.Distance(from, to);
        Vector3 leaving = Slope(Point(leg - 1), from, to, length), arriving = Slope(from, to, Point(leg + 2), length);
        float t2 = t * t, t3 = t2 * t;
        return (2 * t3 - 3 * t2 + 1) * from + (t3 - 2 * t2 + t) * leaving + (3 * t2 - 2 * t3) * to + (t3 - t2) * arriving;
    }

    /// <summary>How the line passes a point. The distances count, so that it doesn't loop where a short leg meets a long one.</summary>
    private static Vector3 Slope(Vector3 before, Vector3 at, Vector3 after, float leg)
    {
        float back = Vector3.Distance(before, at), on = Vector3.Distance(at, after);
        if (back == 0 || on == 0) return after - before;
        return leg * ((at - before) / back - (after - before) / (back + on) + (after - at) / on);
    }

    private Vector3 Point(int index) => _points[_isClosed
        ? (index % _points.Length + _points.Length) % _points.Length
        : Math.Clamp(index, 0, _points.Length - 1)];
}
