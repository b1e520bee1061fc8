using System;
using System.Numerics;

namespace Stage.UI;

/// <summary>How the content moves.</summary>
public partial class ScrollView
{
    /// <summary>In units per second. Slower movement counts as rest.</summary>
    private const float SlowestMove = 1;

    /// <summary>In units of the canvas.</summary>
    private const float SmallestWay = 0.001f;

    /// <summary>How much of a second's pointer movement counts for the throw: what is older than a tenth of it hardly does.</summary>
    private const float ThrowMemory = 12;

    /// <summary>The wheel's way is almost done in a sixth of a second.</summary>
    private const float WheelSpeed = 20;

    private bool _isDragged;
    private Vector2 _pointerAtGrip, _contentAtGrip;

    /// <summary>The velocity that a release would give.</summary>
    private Vector2 _throw;

    /// <summary>The rest of the way that the wheel has asked for.</summary>
    private Vector2 _wheelWay;

    private Vector2 _placeBefore, _toldPosition, _toldBars;

    /// <summary>The velocity comes from something that moved the content at once, like a bar: it lasts for this frame.</summary>
    private long _jumpFrame;

    private Vector2 Axes => new(Horizontal ? 1 : 0, Vertical ? 1 : 0);

    /// <summary>A press stops the content.</summary>
    public virtual void OnPotentialDrag(PointerData data) => (Velocity, _wheelWay) = (Vector2.Zero, Vector2.Zero);

    public virtual void OnBeginDrag(PointerData data)
    {
        if (!IsActiveAndEnabled || Content == null || !TryFind(data.PressPosition, data, out _pointerAtGrip)) return;
        (_isDragged, _contentAtGrip, _throw) = (true, Content.AnchoredPosition, Vector2.Zero);
    }

    public virtual void OnDrag(PointerData data)
    {
        if (!_isDragged || Content == null || !TryFind(data.Position, data, out Vector2 pointer)) return;
        MoveContent(Limit(_contentAtGrip + pointer - _pointerAtGrip - Content.AnchoredPosition));
    }

    public virtual void OnEndDrag(PointerData data)
    {
        if (!_isDragged) return;
        _isDragged = false;
        Follow(Time.RealDelta);
        if (HasInertia) Velocity = _throw;
        else _jumpFrame = Time.Frame;
    }

    /// <summary>A view that only moves sideways takes the ordinary wheel for that.</summary>
    public virtual void OnScroll(PointerData data)
    {
        if (Content == null) return;
        Vector2 turns = -data.Wheel;
        if (!Vertical && turns.X == 0) turns.X = -turns.Y;
        _wheelWay = Limit(_wheelWay + turns * WheelStep);
    }

    /// <summary>Keeps the end of a content that has become shorter at the end of the view. That is no movement of the player's.</summary>
    internal void Settle()
    {
        if (Content != null && Limit(Vector2.Zero) is var way && way != Vector2.Zero) Shift(way);
    }

    /// <summary>Moves the content when what lies before the view has become longer or shorter: the player sees no movement, and drags on.</summary>
    public void Shift(Vector2 way)
    {
        MoveContent(way);
        _contentAtGrip += way;
        _placeBefore += way;
    }

    protected override void AfterFrame()
    {
        if (Content == null) return;
        Settle();
        ReadBars();
        if (_jumpFrame != 0 && _jumpFrame != Time.Frame) (Velocity, _jumpFrame) = (Vector2.Zero, 0);
        if (_isDragged) Follow(Time.RealDelta);
        else if (_jumpFrame == 0) GoOn(Time.RealDelta);

        _placeBefore = Content.AnchoredPosition;
        ShowBars();
        Vector2 position = NormalizedPosition;
        if (position == _toldPosition) return;
        _toldPosition = position;
        OnChange.Raise(position);
    }

    private protected override void SwitchOn()
    {
        base.SwitchOn();
        Engine.Current.UI.ScrollViews.Add(this);
        if (Content == null) return;
        (_placeBefore, _toldPosition, _toldBars) = (Content.AnchoredPosition, NormalizedPosition, new Vector2(float.NaN));
    }

    private protected override void SwitchOff()
    {
        (_isDragged, _jumpFrame, Velocity, _wheelWay) = (false, 0, Vector2.Zero, Vector2.Zero);
        Engine.Current.UI.ScrollViews.Remove(this);
        base.SwitchOff();
    }

    private void Follow(float passed)
    {
        Velocity = passed > 0 ? (Content!.AnchoredPosition - _placeBefore) / passed : Vector2.Zero;
        _throw = Vector2.Lerp(_throw, Velocity, Math.Min(passed * ThrowMemory, 1));
    }

    /// <summary>Moves the content while the player doesn't.</summary>
    private protected virtual void GoOn(float passed)
    {
        if (_wheelWay != Vector2.Zero)
        {
            Roll(passed);
            return;
        }

        Vector2 velocity = Velocity * MathF.Pow(Deceleration, passed), wanted = velocity * passed, way = Limit(wanted);
        for (int axis = 0; axis < 2; axis++)
        {
            // Scripts that follow the velocity see the last step too, which ends where the content does.
            if (Math.Abs(way[axis] - wanted[axis]) > 0.001f) velocity[axis] = passed > 0 ? way[axis] / passed : 0;
            else if (Math.Abs(velocity[axis]) < SlowestMove) velocity[axis] = 0;
        }

        Velocity = velocity;
        MoveContent(way);
    }

    /// <summary>Fast at first, then ever slower. It ends where the content does, which may have become shorter on the way.</summary>
    private void Roll(float passed)
    {
        Vector2 way = _wheelWay.Length() < SlowestMove ? _wheelWay : _wheelWay * (1 - MathF.Exp(-passed * WheelSpeed)), step = Limit(way);
        _wheelWay = way == _wheelWay || Vector2.Distance(step, way) > 0.1f ? Vector2.Zero : _wheelWay - step;
        Jump(step);
    }

    private void Jump(Vector2 way)
    {
        MoveContent(way);
        (Velocity, _jumpFrame) = (way / Math.Max(Time.RealDelta, 0.001f), Time.Frame);
    }

    private protected void MoveContent(Vector2 way)
    {
        if (Content != null && way != Vector2.Zero) Content.AnchoredPosition += way;
    }

    /// <summary>How far the view lies from the lower left corner of the content, and how much of the content it doesn't show.</summary>
    private (Vector2 Start, Vector2 Hidden) Measure()
    {
        if (Content == null || Viewport == null) return default;
        Rect content = ScreenPoints.Surround(Content.Rect, Content.LocalToWorld * Viewport.WorldToLocal), view = Viewport.Rect;
        // Content that fits in exactly may seem to be longer by a rounding error.
        return (view.Min - content.Min, WithoutRounding(content.Size - view.Size));
    }

    /// <summary>Matrices round: a length that is next to nothing becomes zero.</summary>
    private static Vector2 WithoutRounding(Vector2 way) =>
        new(Math.Abs(way.X) < SmallestWay ? 0 : way.X, Math.Abs(way.Y) < SmallestWay ? 0 : way.Y);

    private Vector2 FindWay(Vector2 normalizedPosition)
    {
        (Vector2 start, Vector2 hidden) = Measure();
        Vector2 way = start - normalizedPosition * hidden;
        return new Vector2(hidden.X > 0 ? way.X : 0, hidden.Y > 0 ? way.Y : 0);
    }

    /// <summary>Cuts a way off where the content would end inside of the view. What fits in lies where its pivot says.</summary>
    private protected Vector2 Limit(Vector2 way)
    {
        (Vector2 start, Vector2 hidden) = Measure();
        Vector2 fitting = Vector2.Min(hidden, Vector2.Zero) * Content!.Pivot;
        Vector2 end = Vector2.Clamp(start - way, fitting, Vector2.Max(hidden, fitting));
        // A content at rest stays exactly where it is.
        return WithoutRounding((start - end) * Axes);
    }

    private bool TryFind(Vector2 screenPoint, PointerData data, out Vector2 point)
    {
        point = default;
        return Viewport != null && ScreenPoints.TryToLocal(Viewport, screenPoint, data.PressCamera, out point);
    }

    /// <summary>The player or a script may have moved a bar since it was set.</summary>
    private void ReadBars()
    {
        Vector2 position = NormalizedPosition, wanted = position;
        if (HorizontalBar is { IsActiveAndEnabled: true } && HorizontalBar.Value != _toldBars.X) wanted.X = HorizontalBar.Value;
        if (VerticalBar is { IsActiveAndEnabled: true } && VerticalBar.Value != _toldBars.Y) wanted.Y = VerticalBar.Value;
        if (wanted != position && !float.IsNaN(_toldBars.X)) Jump(FindWay(wanted));
    }

    private void ShowBars()
    {
        (_, Vector2 hidden) = Measure();
        _toldBars = new Vector2(Show(HorizontalBar, 0), Show(VerticalBar, 1));

        float Show(ScrollBar? bar, int axis)
        {
            if (bar == null) return 0;
            // A rounding error of the matrices needs no scroll bar.
            bool hasMore = hidden[axis] > SmallestWay;
            if (bar.SceneObject.IsActive != hasMore) bar.SceneObject.SetActive(hasMore);
            float view = Viewport!.Size[axis];
            bar.Size = hasMore ? view / (view + hidden[axis]) : 1;
            bar.Value = NormalizedPosition[axis];
            return bar.Value;
        }
    }
}
