using System;
using System.Numerics;

namespace Stage.Drawing;

/// <summary>Draws a line through points, as a band that faces the camera.</summary>
public sealed class LineRenderer : Renderer
{
    private Vector3[] _points = [Vector3.Zero, Vector3.UnitZ];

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

    /// <summary>Whether points are places in the world; else they move with the object.</summary>
    [Authored]
    public bool UsesWorldSpace
    {
        get => Read(field);
        set => Change(ref field, value);
    } = true;

    [Authored]
    public Colour StartColour
    {
        get => Read(field);
        set => Change(ref field, value);
    } = Colour.White;

    [Authored]
    public Colour EndColour
    {
        get => Read(field);
        set => Change(ref field, value);
    } = Colour.White;

    [Authored]
    public float StartWidth
    {
        get => Read(field);
        set => Change(ref field, value);
    } = 1;

    [Authored]
    public float EndWidth
    {
        get => Read(field);
        set => Change(ref field, value);
    } = 1;

    /// <summary>In the space of the object, or in the world, as the points are.</summary>
    public override Bounds LocalBounds
    {
        get
        {
            if (!IsAlive || _points.Length == 0) return default;
            var bounds = new Bounds(_points[0], Vector3.Zero);
            foreach (Vector3 point in _points) bounds = bounds.Including(point);
            return new Bounds(bounds.Centre, bounds.Size + new Vector3(Math.Max(StartWidth, EndWidth)));
        }
    }

    public override Bounds Bounds => UsesWorldSpace ? LocalBounds : base.Bounds;

    /// <summary>A point that isn't there reads (0, 0, 0).</summary>
    public Vector3 GetPoint(int index) => IsAlive && (uint)index < _points.Length ? _points[index] : default;

    /// <summary>A point that isn't there is dropped.</summary>
    public void SetPoint(int index, Vector3 point)
    {
        if (IsAlive && (uint)index < _points.Length) _points[index] = point;
    }

    internal override void Draw(Painter painter, int part)
    {
    }
}
