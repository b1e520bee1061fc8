using System;
using System.Numerics;

namespace Stage;

/// <summary>
/// A transform with a size, as UI elements have it. Anchors are fractions of the parent's rectangle, the pivot is one of the own
/// rectangle. The anchored position says how far the pivot lies from its reference point between the anchors: another view of the local
/// position.
/// </summary>
public sealed class RectTransform : Transform
{
    private Vector2 _anchorMin = new(0.5f, 0.5f);
    private Vector2 _anchorMax = new(0.5f, 0.5f);
    private Vector2 _pivot = new(0.5f, 0.5f);
    private Vector2 _anchored;
    private Vector2 _sizeDelta = new(100, 100);

    private Vector2 _size;
    private long _settledAt;

    public Vector2 AnchorMin { get => IsAlive ? _anchorMin : default; set => Change(ref _anchorMin, value); }

    public Vector2 AnchorMax { get => IsAlive ? _anchorMax : default; set => Change(ref _anchorMax, value); }

    public Vector2 Pivot { get => IsAlive ? _pivot : default; set => Change(ref _pivot, value); }

    public Vector2 AnchoredPosition { get => IsAlive ? _anchored : default; set => Change(ref _anchored, value); }

    public Vector3 AnchoredPosition3D
    {
        get => new(AnchoredPosition, LocalPosition.Z);
        set
        {
            AnchoredPosition = new Vector2(value.X, value.Y);
            LocalPosition = LocalPosition with { Z = value.Z };
        }
    }

    /// <summary>How much larger the rectangle is than the space between its anchors.</summary>
    public Vector2 SizeDelta { get => IsAlive ? _sizeDelta : default; set => Change(ref _sizeDelta, value); }

    /// <summary>From the lower left anchor to the lower left corner.</summary>
    public Vector2 OffsetMin { get => AnchoredPosition - SizeDelta * Pivot; set => SetOffsets(value, OffsetMax); }

    /// <summary>From the upper right anchor to the upper right corner.</summary>
    public Vector2 OffsetMax { get => AnchoredPosition + SizeDelta * (Vector2.One - Pivot); set => SetOffsets(OffsetMin, value); }

    public Vector2 Size
    {
        get
        {
            if (!IsAlive) return default;
            Settle();
            return _size;
        }
    }

    /// <summary>In its own space, where the pivot is the origin.</summary>
    public Rect Rect
    {
        get
        {
            Vector2 size = Size, corner = -Pivot * size;
            return new Rect(corner.X, corner.Y, size.X, size.Y);
        }
    }

    /// <summary>Bottom left, top left, top right, bottom right, in its own space.</summary>
    public void GetLocalCorners(Span<Vector3> corners)
    {
        (Vector2 min, Vector2 max) = (Rect.Min, Rect.Max);
        corners[0] = new Vector3(min, 0);
        corners[1] = new Vector3(min.X, max.Y, 0);
        corners[2] = new Vector3(max, 0);
        corners[3] = new Vector3(max.X, min.Y, 0);
    }

    /// <summary>Bottom left, top left, top right, bottom right, in the world.</summary>
    public void GetWorldCorners(Span<Vector3> corners)
    {
        GetLocalCorners(corners);
        foreach (ref Vector3 corner in corners[..4]) corner = ToWorldPoint(corner);
    }

    /// <summary>Makes the rectangle so large, wherever its anchors are; they stay.</summary>
    public void SetSize(Axis axis, float size)
    {
        int i = (int)axis;
        SizeDelta = With(SizeDelta, i, size - ParentRect.Size[i] * (AnchorMax[i] - AnchorMin[i]));
    }

    /// <summary>Puts both anchors of the axis on an edge of the parent, and the rectangle so far inside of it.</summary>
    public void SetInset(Edge edge, float inset, float size)
    {
        int i = edge is Edge.Left or Edge.Right ? 0 : 1;
        bool far = edge is Edge.Right or Edge.Top;
        AnchorMin = With(AnchorMin, i, far ? 1 : 0);
        AnchorMax = With(AnchorMax, i, far ? 1 : 0);
        SizeDelta = With(SizeDelta, i, size);
        AnchoredPosition = With(AnchoredPosition, i, far ? -inset - size * (1 - Pivot[i]) : inset + size * Pivot[i]);
    }

    private protected override void Settle()
    {
        if (_settledAt == Moves) return;
        Rect above = ParentRect;
        _size = above.Size * (_anchorMax - _anchorMin) + _sizeDelta;
        Move(AnchorPoint(above) + _anchored);
        _settledAt = Moves;
    }

    private protected override void WhenMoved(Vector3 local) => _anchored = new Vector2(local.X, local.Y) - AnchorPoint(ParentRect);

    internal override void TakeValues(Transform other)
    {
        base.TakeValues(other);
        if (other is RectTransform rectangle)
        {
            (_anchorMin, _anchorMax, _pivot) = (rectangle._anchorMin, rectangle._anchorMax, rectangle._pivot);
            (_anchored, _sizeDelta) = (rectangle._anchored, rectangle._sizeDelta);
        }
        else
        {
            WhenMoved(other.LocalPosition);
        }
    }

    private Rect ParentRect => Parent is RectTransform parent ? parent.Rect : default;

    /// <summary>The pivot's place in the parent's space while the anchored position is zero.</summary>
    private Vector2 AnchorPoint(Rect above) => above.Min + above.Size * (_anchorMin + (_anchorMax - _anchorMin) * _pivot);

    private void SetOffsets(Vector2 min, Vector2 max)
    {
        SizeDelta = max - min;
        AnchoredPosition = min + (max - min) * Pivot;
    }

    private void Change(ref Vector2 field, Vector2 value)
    {
        if (!IsAlive || field == value) return;
        field = value;
        Touch();
    }

    private static Vector2 With(Vector2 vector, int axis, float value)
    {
        vector[axis] = value;
        return vector;
    }
}

/// <summary>A side of a rectangle.</summary>
public enum Edge
{
    Left,
    Right,
    Top,
    Bottom,
}
