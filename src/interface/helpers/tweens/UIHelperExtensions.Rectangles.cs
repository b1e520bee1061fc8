using System.Numerics;
using Stage;
using Stage.Tweens;
using Caller = System.Runtime.CompilerServices.CallerMemberNameAttribute;

namespace CV.Praxel;

/// <remarks>Tweens of rectangles.</remarks>
public static partial class UIHelperExtensions
{
    public static Tween DOAnchorPosSafe(
        this RectTransform? target_, Vector2 endValue_, float duration_, bool snapping_ = false, [Caller] string caller_ = "") =>
        IsLive(target_, "RectTransform", caller_)
            ? Tween.To(target_, Properties.AnchoredPosition, endValue_, duration_, snapping_)
            : default;

    public static Tween DOAnchorPosSafe(
        this RectTransform? target_, float x_, float y_, float duration_, bool snapping_ = false, [Caller] string caller_ = "") =>
        IsLive(target_, "RectTransform", caller_)
            ? Tween.To(target_, Properties.AnchoredPosition, new(x_, y_), duration_, snapping_)
            : default;

    public static Tween DOAnchorPosXSafe(
        this RectTransform? target_, float endValue_, float duration_, bool snapping_ = false, [Caller] string caller_ = "") =>
        IsLive(target_, "RectTransform", caller_)
            ? Tween.To(target_, Properties.AnchoredPosition.X, endValue_, duration_, snapping_)
            : default;

    public static Tween DOAnchorPosYSafe(
        this RectTransform? target_, float endValue_, float duration_, bool snapping_ = false, [Caller] string caller_ = "") =>
        IsLive(target_, "RectTransform", caller_)
            ? Tween.To(target_, Properties.AnchoredPosition.Y, endValue_, duration_, snapping_)
            : default;

    public static Tween DOAnchorPos3DSafe(
        this RectTransform? target_, Vector3 endValue_, float duration_, bool snapping_ = false, [Caller] string caller_ = "") =>
        IsLive(target_, "RectTransform", caller_)
            ? Tween.To(target_, Properties.AnchoredPosition3D, endValue_, duration_, snapping_)
            : default;

    public static Tween DOAnchorPos3DXSafe(
        this RectTransform? target_, float endValue_, float duration_, bool snapping_ = false, [Caller] string caller_ = "") =>
        IsLive(target_, "RectTransform", caller_)
            ? Tween.To(target_, Properties.AnchoredPosition3D.X, endValue_, duration_, snapping_)
            : default;

    public static Tween DOAnchorPos3DYSafe(
        this RectTransform? target_, float endValue_, float duration_, bool snapping_ = false, [Caller] string caller_ = "") =>
        IsLive(target_, "RectTransform", caller_)
            ? Tween.To(target_, Properties.AnchoredPosition3D.Y, endValue_, duration_, snapping_)
            : default;

    public static Tween DOAnchorPos3DZSafe(
        this RectTransform? target_, float endValue_, float duration_, bool snapping_ = false, [Caller] string caller_ = "") =>
        IsLive(target_, "RectTransform", caller_)
            ? Tween.To(target_, Properties.AnchoredPosition3D.Z, endValue_, duration_, snapping_)
            : default;

    public static Tween DOAnchorMaxSafe(
        this RectTransform? target_, Vector2 endValue_, float duration_, bool snapping_ = false, [Caller] string caller_ = "") =>
        IsLive(target_, "RectTransform", caller_) ? Tween.To(target_, Properties.AnchorMax, endValue_, duration_, snapping_) : default;

    public static Tween DOAnchorMinSafe(
        this RectTransform? target_, Vector2 endValue_, float duration_, bool snapping_ = false, [Caller] string caller_ = "") =>
        IsLive(target_, "RectTransform", caller_) ? Tween.To(target_, Properties.AnchorMin, endValue_, duration_, snapping_) : default;

    public static Tween DOPivotSafe(this RectTransform? target_, Vector2 endValue_, float duration_, [Caller] string caller_ = "") =>
        IsLive(target_, "RectTransform", caller_) ? Tween.To(target_, Properties.Pivot, endValue_, duration_) : default;

    public static Tween DOPivotXSafe(this RectTransform? target_, float endValue_, float duration_, [Caller] string caller_ = "") =>
        IsLive(target_, "RectTransform", caller_) ? Tween.To(target_, Properties.Pivot.X, endValue_, duration_) : default;

    public static Tween DOPivotYSafe(this RectTransform? target_, float endValue_, float duration_, [Caller] string caller_ = "") =>
        IsLive(target_, "RectTransform", caller_) ? Tween.To(target_, Properties.Pivot.Y, endValue_, duration_) : default;

    public static Tween DOSizeDeltaSafe(
        this RectTransform? target_, Vector2 endValue_, float duration_, bool snapping_ = false, [Caller] string caller_ = "") =>
        IsLive(target_, "RectTransform", caller_) ? Tween.To(target_, Properties.SizeDelta, endValue_, duration_, snapping_) : default;

    public static Tween DOPunchAnchorPosSafe(
        this RectTransform? target_, Vector2 punch_, float duration_, int vibrato_ = 10, float elasticity_ = 1,
        bool snapping_ = false, [Caller] string caller_ = "") =>
        IsLive(target_, "RectTransform", caller_)
            ? Tween.Punch(target_, Properties.AnchoredPosition, punch_, duration_, vibrato_, elasticity_, snapping_)
            : default;

    public static Tween DOShakeAnchorPosSafe(
        this RectTransform? target_, float duration_, float strength_ = 100, int vibrato_ = 10, float randomness_ = 90,
        bool snapping_ = false, bool fadeOut_ = true, [Caller] string caller_ = "") =>
        IsLive(target_, "RectTransform", caller_)
            ? Tween.Shake(target_, Properties.AnchoredPosition, duration_, new Vector2(strength_), vibrato_, randomness_, snapping_, fadeOut_)
            : default;

    public static Tween DOShakeAnchorPosSafe(
        this RectTransform? target_, float duration_, Vector2 strength_, int vibrato_ = 10, float randomness_ = 90,
        bool snapping_ = false, bool fadeOut_ = true, [Caller] string caller_ = "") =>
        IsLive(target_, "RectTransform", caller_)
            ? Tween.Shake(target_, Properties.AnchoredPosition, duration_, strength_, vibrato_, randomness_, snapping_, fadeOut_)
            : default;

    public static Tween DOJumpAnchorPosSafe(
        this RectTransform? target_, Vector2 endValue_, float jumpPower_, int numJumps_, float duration_, bool snapping_ = false,
        [Caller] string caller_ = "") =>
        IsLive(target_, "RectTransform", caller_)
            ? Tween.Jump(target_, Properties.AnchoredPosition, endValue_, jumpPower_, numJumps_, duration_, snapping_)
            : default;
}
