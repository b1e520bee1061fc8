using System;
using System.Numerics;

namespace Stage.Drawing;

/// <summary>Draws a line through points, as a band that faces the camera.</summary>
public sealed class LineRenderer : BandRenderer
{
    private Vector3[] _points = [Vector3.Zero, Vector3.UnitZ];
    private Vector3[] _moved = [];

    /// <summary>New points are (0, 0, 0).</summary>
    public int PointCount
    {
        get => IsAlive ? _points.Length : 0;
        set
        {
            if (IsAlive) Array.Resize(ref _points, Math.Max(0, value));
        }
    }

    [Authored]
    public Vector3[] Points
    {
        get => IsAlive ? [.. _points] : [];
        set
        {
            if (IsAlive) _points = [.. value];
        }
    }

    /// <summary>Whether points are positions in the world; else they move with the object.</summary>
    [Authored]
    public bool UsesWorldSpace { get => Read(field); set => Change(ref field, value); } = true;

    private protected override ReadOnlySpan<Vector3> PointsInWorld
    {
        get
        {
            if (UsesWorldSpace) return _points;
            if (_moved.Length != _points.Length) _moved = new Vector3[_points.Length];
            Matrix4x4 toWorld = Transform.LocalToWorld;
            for (int i = 0; i < _points.Length; i++) _moved[i] = Vector3.Transform(_points[i], toWorld);
            return _moved;
        }
    }

    /// <summary>A point that isn't there reads (0, 0, 0).</summary>
    public Vector3 GetPoint(int index) => IsAlive && (uint)index < _points.Length ? _points[index] : default;

    /// <summary>A point that isn't there is dropped.</summary>
    public void SetPoint(int index, Vector3 point)
    {
        if (IsAlive && (uint)index < _points.Length) _points[index] = point;
    }
}
