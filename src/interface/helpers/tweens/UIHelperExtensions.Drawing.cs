using System.Numerics;
using Stage;
using Stage.Drawing;
using Stage.Tweens;
using Caller = System.Runtime.CompilerServices.CallerMemberNameAttribute;

namespace CV.Praxel;

/// <remarks>Tweens of cameras, lights, lines and trails.</remarks>
public static partial class UIHelperExtensions
{
    public static Tween DOAspectSafe(this Camera? target_, float endValue_, float duration_, [Caller] string caller_ = "") =>
        IsLive(target_, "Camera", caller_) ? Tween.To(target_, Properties.CameraAspect, endValue_, duration_) : default;

    public static Tween DOFarClipPlaneSafe(this Camera? target_, float endValue_, float duration_, [Caller] string caller_ = "") =>
        IsLive(target_, "Camera", caller_) ? Tween.To(target_, Properties.CameraFar, endValue_, duration_) : default;

    public static Tween DOFieldOfViewSafe(this Camera? target_, float endValue_, float duration_, [Caller] string caller_ = "") =>
        IsLive(target_, "Camera", caller_) ? Tween.To(target_, Properties.FieldOfView, endValue_, duration_) : default;

    public static Tween DONearClipPlaneSafe(this Camera? target_, float endValue_, float duration_, [Caller] string caller_ = "") =>
        IsLive(target_, "Camera", caller_) ? Tween.To(target_, Properties.CameraNear, endValue_, duration_) : default;

    public static Tween DOOrthoSizeSafe(this Camera? target_, float endValue_, float duration_, [Caller] string caller_ = "") =>
        IsLive(target_, "Camera", caller_) ? Tween.To(target_, Properties.OrthographicSize, endValue_, duration_) : default;

    public static Tween DOColorSafe(this Camera? target_, Colour endValue_, float duration_, [Caller] string caller_ = "") =>
        IsLive(target_, "Camera", caller_) ? Tween.To(target_, Properties.CameraBackground, endValue_, duration_) : default;

    public static Tween DOPixelRectSafe(this Camera? target_, Rect endValue_, float duration_, [Caller] string caller_ = "") =>
        IsLive(target_, "Camera", caller_) ? Tween.To(target_, Properties.CameraPixelRect, endValue_, duration_) : default;

    public static Tween DORectSafe(this Camera? target_, Rect endValue_, float duration_, [Caller] string caller_ = "") =>
        IsLive(target_, "Camera", caller_) ? Tween.To(target_, Properties.CameraViewport, endValue_, duration_) : default;

    public static Tween DOShakePositionSafe(
        this Camera? target_, float duration_, float strength_ = 3, int vibrato_ = 10, float randomness_ = 90, bool fadeOut_ = true,
        [Caller] string caller_ = "") =>
        IsLive(target_, "Camera", caller_)
            ? Tween.Shake(target_, Properties.CameraPosition, duration_, new Vector3(strength_), vibrato_, randomness_, fadeOut: fadeOut_)
            : default;

    public static Tween DOShakePositionSafe(
        this Camera? target_, float duration_, Vector3 strength_, int vibrato_ = 10, float randomness_ = 90, bool fadeOut_ = true,
        [Caller] string caller_ = "") =>
        IsLive(target_, "Camera", caller_)
            ? Tween.Shake(target_, Properties.CameraPosition, duration_, strength_, vibrato_, randomness_, fadeOut: fadeOut_)
            : default;

    public static Tween DOShakeRotationSafe(
        this Camera? target_, float duration_, float strength_ = 90, int vibrato_ = 10, float randomness_ = 90, bool fadeOut_ = true,
        [Caller] string caller_ = "") =>
        IsLive(target_, "Camera", caller_)
            ? Tween.Shake(target_, Properties.CameraRotation, duration_, new Vector3(strength_), vibrato_, randomness_, fadeOut: fadeOut_)
            : default;

    public static Tween DOShakeRotationSafe(
        this Camera? target_, float duration_, Vector3 strength_, int vibrato_ = 10, float randomness_ = 90, bool fadeOut_ = true,
        [Caller] string caller_ = "") =>
        IsLive(target_, "Camera", caller_)
            ? Tween.Shake(target_, Properties.CameraRotation, duration_, strength_, vibrato_, randomness_, fadeOut: fadeOut_)
            : default;

    public static Tween DOColorSafe(this Light? target_, Colour endValue_, float duration_, [Caller] string caller_ = "") =>
        IsLive(target_, "Light", caller_) ? Tween.To(target_, Properties.LightColour, endValue_, duration_) : default;

    public static Tween DOBlendableColorSafe(this Light? target_, Colour endValue_, float duration_, [Caller] string caller_ = "") =>
        IsLive(target_, "Light", caller_) ? Tween.Blend(target_, Properties.LightColour, endValue_, duration_) : default;

    public static Tween DOIntensitySafe(this Light? target_, float endValue_, float duration_, [Caller] string caller_ = "") =>
        IsLive(target_, "Light", caller_) ? Tween.To(target_, Properties.LightIntensity, endValue_, duration_) : default;

    public static Tween DOShadowStrengthSafe(this Light? target_, float endValue_, float duration_, [Caller] string caller_ = "") =>
        IsLive(target_, "Light", caller_) ? Tween.To(target_, Properties.LightShadowStrength, endValue_, duration_) : default;

    /// <summary>Both colours go at once; the tween that comes back is that of the end.</summary>
    public static Tween DOColorSafe(
        this LineRenderer? target_, (Colour Start, Colour End) startValue_, (Colour Start, Colour End) endValue_, float duration_,
        [Caller] string caller_ = "")
    {
        if (!IsLive(target_, "LineRenderer", caller_)) return default;
        (target_.StartColour, target_.EndColour) = startValue_;
        Tween.To(target_, Properties.LineStartColour, endValue_.Start, duration_);
        return Tween.To(target_, Properties.LineEndColour, endValue_.End, duration_);
    }

    public static Tween DOResizeSafe(
        this TrailRenderer? target_, float toStartWidth_, float toEndWidth_, float duration_, [Caller] string caller_ = "") =>
        IsLive(target_, "TrailRenderer", caller_)
            ? Tween.To(target_, Properties.TrailWidths, new(toStartWidth_, toEndWidth_), duration_)
            : default;

    public static Tween DOTimeSafe(this TrailRenderer? target_, float endValue_, float duration_, [Caller] string caller_ = "") =>
        IsLive(target_, "TrailRenderer", caller_) ? Tween.To(target_, Properties.TrailTime, endValue_, duration_) : default;
}
