/*
 * Starts tweens on the anchored position, anchors, pivot and size of a RectTransform. Each method
 * passes the target through IsLive and returns the default Tween when it is rejected; otherwise it
 * picks a Properties entry and hands it to To, Punch, Shake or Jump on Tween. Single-axis versions
 * choose a component of the same entry that the whole-vector version uses, so they animate the
 * same underlying value. No method stores anything, and starting two tweens on one entry is not
 * checked for here.
 */
using System.Numerics;
using Stage;
using Stage.Tweens;
using Caller = System.Runtime.CompilerServices.CallerMemberNameAttribute;

namespace CV.Praxel;

/// <remarks>Tweens of rectangles.</remarks>
public static partial class UIHelperExtensions
{
    /// <summary>
    /// snapping is handed on unchanged. Because it sits between duration and caller, a caller name
    /// given by hand has to be written as a named argument.
    /// </summary>
    public static Tween DOAnchorPosSafe(
        this RectTransform? target, Vector2 endValue, float duration, bool snapping = false, [Caller] string caller = "") =>
        IsLive(target, "RectTransform", caller)
            ? Tween.To(target, Properties.AnchoredPosition, endValue, duration, snapping)
            : default;

    /// <summary>
    /// Packs x and y into one vector and then makes the same call as the overload above:
    /// DOAnchorPosSafe(10, 20, 1) heads for (10, 20) with a duration of 1. Two plain numbers do not
    /// bind to either overload, so moving one axis needs the X or Y method.
    /// </summary>
    public static Tween DOAnchorPosSafe(
        this RectTransform? target, float x, float y, float duration, bool snapping = false, [Caller] string caller = "") =>
        IsLive(target, "RectTransform", caller)
            ? Tween.To(target, Properties.AnchoredPosition, new(x, y), duration, snapping)
            : default;

    /// <summary>
    /// The tween receives only the X component of AnchoredPosition, so no value for Y has to be
    /// read or passed.
    /// </summary>
    public static Tween DOAnchorPosXSafe(
        this RectTransform? target, float endValue, float duration, bool snapping = false, [Caller] string caller = "") =>
        IsLive(target, "RectTransform", caller)
            ? Tween.To(target, Properties.AnchoredPosition.X, endValue, duration, snapping)
            : default;

    public static Tween DOAnchorPosYSafe(
        this RectTransform? target, float endValue, float duration, bool snapping = false, [Caller] string caller = "") =>
        IsLive(target, "RectTransform", caller)
            ? Tween.To(target, Properties.AnchoredPosition.Y, endValue, duration, snapping)
            : default;

    /// <summary>
    /// Animates AnchoredPosition3D, a separate entry from the AnchoredPosition used by the
    /// two-dimensional methods. Its X and Y versions therefore do not go through the same entry as
    /// DOAnchorPosXSafe and DOAnchorPosYSafe.
    /// </summary>
    public static Tween DOAnchorPos3DSafe(
        this RectTransform? target, Vector3 endValue, float duration, bool snapping = false, [Caller] string caller = "") =>
        IsLive(target, "RectTransform", caller)
            ? Tween.To(target, Properties.AnchoredPosition3D, endValue, duration, snapping)
            : default;

    public static Tween DOAnchorPos3DXSafe(
        this RectTransform? target, float endValue, float duration, bool snapping = false, [Caller] string caller = "") =>
        IsLive(target, "RectTransform", caller)
            ? Tween.To(target, Properties.AnchoredPosition3D.X, endValue, duration, snapping)
            : default;

    public static Tween DOAnchorPos3DYSafe(
        this RectTransform? target, float endValue, float duration, bool snapping = false, [Caller] string caller = "") =>
        IsLive(target, "RectTransform", caller)
            ? Tween.To(target, Properties.AnchoredPosition3D.Y, endValue, duration, snapping)
            : default;

    public static Tween DOAnchorPos3DZSafe(
        this RectTransform? target, float endValue, float duration, bool snapping = false, [Caller] string caller = "") =>
        IsLive(target, "RectTransform", caller)
            ? Tween.To(target, Properties.AnchoredPosition3D.Z, endValue, duration, snapping)
            : default;

    public static Tween DOAnchorMaxSafe(
        this RectTransform? target, Vector2 endValue, float duration, bool snapping = false, [Caller] string caller = "") =>
        IsLive(target, "RectTransform", caller) ? Tween.To(target, Properties.AnchorMax, endValue, duration, snapping) : default;

    public static Tween DOAnchorMinSafe(
        this RectTransform? target, Vector2 endValue, float duration, bool snapping = false, [Caller] string caller = "") =>
        IsLive(target, "RectTransform", caller) ? Tween.To(target, Properties.AnchorMin, endValue, duration, snapping) : default;

    /// <summary>
    /// Offers no snapping choice, unlike the anchor and size tweens, so Tween.To uses its own
    /// default for it.
    /// </summary>
    public static Tween DOPivotSafe(this RectTransform? target, Vector2 endValue, float duration, [Caller] string caller = "") =>
        IsLive(target, "RectTransform", caller) ? Tween.To(target, Properties.Pivot, endValue, duration) : default;

    public static Tween DOPivotXSafe(this RectTransform? target, float endValue, float duration, [Caller] string caller = "") =>
        IsLive(target, "RectTransform", caller) ? Tween.To(target, Properties.Pivot.X, endValue, duration) : default;

    public static Tween DOPivotYSafe(this RectTransform? target, float endValue, float duration, [Caller] string caller = "") =>
        IsLive(target, "RectTransform", caller) ? Tween.To(target, Properties.Pivot.Y, endValue, duration) : default;

    public static Tween DOSizeDeltaSafe(
        this RectTransform? target, Vector2 endValue, float duration, bool snapping = false, [Caller] string caller = "") =>
        IsLive(target, "RectTransform", caller) ? Tween.To(target, Properties.SizeDelta, endValue, duration, snapping) : default;

    /// <summary>
    /// Takes the punch first and the duration second, whereas the shakes below take the duration
    /// first. There is no end value: punch, vibrato and elasticity describe the movement, and all
    /// are passed on without range checks.
    /// </summary>
    public static Tween DOPunchAnchorPosSafe(
        this RectTransform? target, Vector2 punch, float duration, int vibrato = 10, float elasticity = 1,
        bool snapping = false, [Caller] string caller = "") =>
        IsLive(target, "RectTransform", caller)
            ? Tween.Punch(target, Properties.AnchoredPosition, punch, duration, vibrato, elasticity, snapping)
            : default;

    /// <summary>
    /// The single strength fills both axes, so the default 100 becomes (100, 100). snapping comes
    /// before fadeOut, so a lone bool after randomness sets snapping and leaves fadeOut true.
    /// </summary>
    public static Tween DOShakeAnchorPosSafe(
        this RectTransform? target, float duration, float strength = 100, int vibrato = 10, float randomness = 90,
        bool snapping = false, bool fadeOut = true, [Caller] string caller = "") =>
        IsLive(target, "RectTransform", caller)
            ? Tween.Shake(target, Properties.AnchoredPosition, duration, new Vector2(strength), vibrato, randomness, snapping, fadeOut)
            : default;

    /// <summary>
    /// Lets the axes differ, for example (100, 0) to give strength to X alone. strength has no
    /// default here, so a call without one goes to the float overload.
    /// </summary>
    public static Tween DOShakeAnchorPosSafe(
        this RectTransform? target, float duration, Vector2 strength, int vibrato = 10, float randomness = 90,
        bool snapping = false, bool fadeOut = true, [Caller] string caller = "") =>
        IsLive(target, "RectTransform", caller)
            ? Tween.Shake(target, Properties.AnchoredPosition, duration, strength, vibrato, randomness, snapping, fadeOut)
            : default;

    /// <summary>
    /// The order is power, count, duration: arguments 50, 2, 1 after the end value mean a power of
    /// 50, two jumps and a duration of 1. The count is an int, so a fractional number in that place
    /// does not compile.
    /// </summary>
    public static Tween DOJumpAnchorPosSafe(
        this RectTransform? target, Vector2 endValue, float jumpPower, int numJumps, float duration, bool snapping = false,
        [Caller] string caller = "") =>
        IsLive(target, "RectTransform", caller)
            ? Tween.Jump(target, Properties.AnchoredPosition, endValue, jumpPower, numJumps, duration, snapping)
            : default;
}
