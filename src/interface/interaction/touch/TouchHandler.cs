using System.Numerics;
using Stage;
using Stage.Drawing;
using Stage.Input;
using Stage.Physics;

namespace Ossia;

/// <summary>Follows a touch of its collider, and tells taps, double taps and long ones apart. All times are real.</summary>
public class TouchHandler : ScriptBehaviour
{
    /// <summary>The touch that is followed.</summary>
    private int? mTouchID;

    private float mTouchTime, mLastTapTime;
    private Vector2 mTouchPos, mDragPos;
    private bool mLastTapWasDouble;

    [Authored]
    public Collider? TouchCollider { get; set; }

    [Authored]
    public SceneEvent<Touch> OnTouchBegan { get; set; } = new();

    /// <summary>With the seconds that the touch lasted.</summary>
    [Authored]
    public SceneEvent<float> OnTouchEnded { get; set; } = new();

    [Authored]
    public SceneEvent OnTap { get; set; } = new();

    /// <summary>Raised when the second touch begins; that one can still become a tap of its own.</summary>
    [Authored]
    public SceneEvent OnDoubleTap { get; set; } = new();

    [Authored]
    public SceneEvent OnLongTap { get; set; } = new();

    /// <summary>The longest that a tap lasts, in seconds.</summary>
    [Authored]
    public float TapDuration { get; set; } = 0.2f;

    /// <summary>A touch that lasts so long is a long tap, and is followed no further.</summary>
    [Authored]
    public float LongTapDuration { get; set; } = 0.25f;

    /// <summary>How soon after a tap the next touch makes it a double one.</summary>
    [Authored]
    public float DoubleTapInterval { get; set; } = 0.3f;

    /// <summary>Whether touches are offered to it before others.</summary>
    [Authored]
    public bool HasPriority { get; set; }

    public Touch? GetTouch() => mTouchID is { } id ? TouchInput.GetTouch(id) : null;

    public bool IsTouching() => mTouchID is not null;

    public Vector2? GetTouchPosition() => GetTouch()?.Position;

    public Vector2? GetTouchDelta() => GetTouch()?.Position - mTouchPos;

    public Vector2 GetTouchStartPosition() => mTouchPos;

    public Vector2 GetDragPosition() => mDragPos;

    public float? GetTouchDuration() => GetTouch() is null ? null : Time.RealNow - mTouchTime;

    /// <summary>Sets the place from which the touch's way is measured from now on.</summary>
    public void SetNewTouchStartPos(Vector2 newStartPos) => mTouchPos = newStartPos;

    public void CancelTouch()
    {
        if (IsTouching()) TouchEnded();
    }

    /// <summary>The next touch makes no double tap.</summary>
    public void ClearTap() => mLastTapTime -= DoubleTapInterval + 1;

    /// <summary>Takes a touch of the collider, unless another one is followed.</summary>
    public virtual bool HandleTouch(Camera? raycastCamera, Touch touch)
    {
        if (IsTouching() || !Contains(raycastCamera, touch)) return false;
        TouchBegan(touch);
        return true;
    }

    /// <summary>Whether the collider is the first thing that the camera sees there.</summary>
    public bool Contains(Camera? raycastCamera, Touch touch) =>
        raycastCamera is { IsAlive: true } camera && TouchCollider is { IsAlive: true, Enabled: true } collider
        && Engine.Current.Physics.Cast(camera.ScreenRay(touch.Position), out RayHit nearest) && nearest.Collider == collider;

    protected override void EachFrame()
    {
        if (mTouchID is not { } id) return;
        if (!TouchInput.TryGetTouch(id, out Touch touch))
        {
            TouchEnded();
            return;
        }

        mDragPos = touch.Position;
        if (TouchInput.HasEnded(id) || Time.RealNow - mTouchTime < LongTapDuration) return;
        mLastTapTime = Time.RealNow;
        LongTap();
        CancelTouch();
    }

    protected virtual void TouchBegan(Touch touch)
    {
        (mTouchID, mTouchTime, mTouchPos, mDragPos) = (touch.Id, Time.RealNow, touch.Position, touch.Position);
        touch.Use();
        OnTouchBegan.Raise(touch);
        mLastTapWasDouble = !mLastTapWasDouble && Time.RealNow - mLastTapTime <= DoubleTapInterval;
        if (mLastTapWasDouble) OnDoubleTap.Raise();
    }

    protected virtual void TouchEnded()
    {
        mTouchID = null;
        float duration = Time.RealNow - mTouchTime;
        if (duration <= TapDuration)
        {
            mLastTapTime = Time.RealNow;
            Tap();
        }

        OnTouchEnded.Raise(duration);
    }

    protected virtual void Tap() => OnTap.Raise();

    protected virtual void LongTap() => OnLongTap.Raise();
}
