using System;
using System.Numerics;

namespace Stage;

/// <summary>
/// A place with a size, as UI elements have it. Anchors are fractions of the parent's rectangle, the pivot is one of the own
/// rectangle; the anchored position says how far the pivot lies from its place between the anchors.
/// </summary>
public sealed class RectTransform : Transform
{
    private Vector2 _anchorMin = new(0.5f, 0.5f);
    private Vector2 _anchorMax = new(0.5f, 0.5f);
    private Vector2 _pivot = new(0.5f, 0.5f);
    private Vector2 _anchored;
    private Vector2 _sizeDelta = new(100, 100);

    public Vector2 AnchorMin
    {
        get => IsAlive ? _anchorMin : default;
        set => Change(ref _anchorMin, value);
    }

    public Vector2 AnchorMax
    {
        get => IsAlive ? _anchorMax : default;
        set => Change(ref _anchorMax, value);
    }

    public Vector2 Pivot
    {
        get => IsAlive ? _pivot : default;
        set => Change(ref _pivot, value);
    }

    public Vector2 AnchoredPosition
    {
        get => IsAlive ? _anchored : default;
        set => Change(ref _anchored, value);
    }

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
    public Vector2 SizeDelta
    {
        get => IsAlive ? _sizeDelta : default;
        set => Change(ref _sizeDelta, value);
    }

    /// <summary>From the lower left anchor to the lower left corner.</summary>
    public Vector2 OffsetMin
    {
        get => AnchoredPosition - SizeDelta * Pivot;
        set => SetOffsets(value, OffsetMax);
    }

    /// <summary>From the upper right anchor to the upper right corner.</summary>
    public Vector2 OffsetMax
    {
        get => AnchoredPosition + SizeDelta * (Vector2.One - Pivot);
        set => SetOffsets(OffsetMin, value);
    }

    public Vector2 Size => ParentRect.Size * (AnchorMax - AnchorMin) + SizeDelta;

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

    /// <summary>The same corners in the world.</summary>
    public void GetWorldCorners(Span<Vector3> corners)
    {
        GetLocalCorners(corners);
        foreach (ref Vector3 corner in corners[..4]) corner = ToWorldPoint(corner);
    }

    /// <summary>Makes the rectangle so large whatever its anchors are; they stay.</summary>
    public void SetSize(Axis axis, float size)
    {
        int i = (int)axis;
        Vector2 delta = SizeDelta;
        delta[i] = size - ParentRect.Size[i] * (AnchorMax[i] - AnchorMin[i]);
        SizeDelta = delta;
    }

    /// <summary>Puts both anchors of the axis on an edge of the parent, and the rectangle so far inside.</summary>
    public void SetInset(Edge edge, float inset, float size)
    {
        int i = edge is Edge.Left or Edge.Right ? 0 : 1;
        bool far = edge is Edge.Right or Edge.Top;
        (Vector2 min, Vector2 max, Vector2 anchored, Vector2 delta) = (AnchorMin, AnchorMax, AnchoredPosition, SizeDelta);
        min[i] = max[i] = far ? 1 : 0;
        delta[i] = size;
        anchored[i] = far ? -inset - size * (1 - Pivot[i]) : inset + size * Pivot[i];
        (AnchorMin, AnchorMax, AnchoredPosition, SizeDelta) = (min, max, anchored, delta);
    }

    private Rect ParentRect => Parent is RectTransform parent ? parent.Rect : default;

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
}
