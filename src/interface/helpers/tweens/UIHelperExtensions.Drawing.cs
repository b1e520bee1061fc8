/*
 * Starts tweens on cameras, lights, line renderers and trail renderers, provided the target passes
 * a check first. Each method is an extension that asks IsLive about its target, handing over a
 * kind string and the calling member's name; on false it returns the default Tween and starts
 * nothing. Otherwise it pairs the target with an entry of Properties and calls a Tween factory: To
 * for an end value, Blend for a blendable colour, Shake for a shake. The methods hold no state
 * between calls, so the returned Tween is what a caller has to work with.
 */
using System.Numerics;
using Stage;
using Stage.Drawing;
using Stage.Tweens;
using Caller = System.Runtime.CompilerServices.CallerMemberNameAttribute;

namespace CV.Praxel;

/// <remarks>Tweens of cameras, lights, lines and trails.</remarks>
public static partial class UIHelperExtensions
{
    /// <summary>
    /// Since this is an extension method, calling it on a null Camera does not throw at the call
    /// itself; the null simply arrives as target and goes to IsLive. The compiler fills caller with
    /// the name of the calling member, and it is passed on explicitly so that IsLive receives that
    /// name and not this method's. A wrapper has to do the same, or its own name is what gets
    /// passed.
    /// </summary>
    public static Tween DOAspectSafe(this Camera? target, float endValue, float duration, [Caller] string caller = "") =>
        IsLive(target, "Camera", caller) ? Tween.To(target, Properties.CameraAspect, endValue, duration) : default;

    public static Tween DOFarClipPlaneSafe(this Camera? target, float endValue, float duration, [Caller] string caller = "") =>
        IsLive(target, "Camera", caller) ? Tween.To(target, Properties.CameraFar, endValue, duration) : default;

    public static Tween DOFieldOfViewSafe(this Camera? target, float endValue, float duration, [Caller] string caller = "") =>
        IsLive(target, "Camera", caller) ? Tween.To(target, Properties.FieldOfView, endValue, duration) : default;

    public static Tween DONearClipPlaneSafe(this Camera? target, float endValue, float duration, [Caller] string caller = "") =>
        IsLive(target, "Camera", caller) ? Tween.To(target, Properties.CameraNear, endValue, duration) : default;

    public static Tween DOOrthoSizeSafe(this Camera? target, float endValue, float duration, [Caller] string caller = "") =>
        IsLive(target, "Camera", caller) ? Tween.To(target, Properties.OrthographicSize, endValue, duration) : default;

    public static Tween DOColorSafe(this Camera? target, Colour endValue, float duration, [Caller] string caller = "") =>
        IsLive(target, "Camera", caller) ? Tween.To(target, Properties.CameraBackground, endValue, duration) : default;

    /// <summary>
    /// Goes to CameraPixelRect, while DORectSafe sends a value of the same Rect type to
    /// CameraViewport. The compiler cannot notice if a caller mixes up the two.
    /// </summary>
    public static Tween DOPixelRectSafe(this Camera? target, Rect endValue, float duration, [Caller] string caller = "") =>
        IsLive(target, "Camera", caller) ? Tween.To(target, Properties.CameraPixelRect, endValue, duration) : default;

    public static Tween DORectSafe(this Camera? target, Rect endValue, float duration, [Caller] string caller = "") =>
        IsLive(target, "Camera", caller) ? Tween.To(target, Properties.CameraViewport, endValue, duration) : default;

    /// <summary>
    /// One number is spread over three axes, so the default strength of 3 becomes (3, 3, 3). A call
    /// without a strength can only bind here, because the Vector3 overload requires one. fadeOut is
    /// passed by name since Tween.Shake takes a snapping flag ahead of it, and a bool passed by
    /// position would land there.
    /// </summary>
    public static Tween DOShakePositionSafe(
        this Camera? target, float duration, float strength = 3, int vibrato = 10, float randomness = 90, bool fadeOut = true,
        [Caller] string caller = "") =>
        IsLive(target, "Camera", caller)
            ? Tween.Shake(target, Properties.CameraPosition, duration, new Vector3(strength), vibrato, randomness, fadeOut: fadeOut)
            : default;

    public static Tween DOShakePositionSafe(
        this Camera? target, float duration, Vector3 strength, int vibrato = 10, float randomness = 90, bool fadeOut = true,
        [Caller] string caller = "") =>
        IsLive(target, "Camera", caller)
            ? Tween.Shake(target, Properties.CameraPosition, duration, strength, vibrato, randomness, fadeOut: fadeOut)
            : default;

    /// <summary>
    /// Duration comes before strength, the reverse of the end-value tweens: DOShakeRotationSafe(1,
    /// 45) lasts 1 and shakes by (45, 45, 45).
    /// </summary>
    public static Tween DOShakeRotationSafe(
        this Camera? target, float duration, float strength = 90, int vibrato = 10, float randomness = 90, bool fadeOut = true,
        [Caller] string caller = "") =>
        IsLive(target, "Camera", caller)
            ? Tween.Shake(target, Properties.CameraRotation, duration, new Vector3(strength), vibrato, randomness, fadeOut: fadeOut)
            : default;

    public static Tween DOShakeRotationSafe(
        this Camera? target, float duration, Vector3 strength, int vibrato = 10, float randomness = 90, bool fadeOut = true,
        [Caller] string caller = "") =>
        IsLive(target, "Camera", caller)
            ? Tween.Shake(target, Properties.CameraRotation, duration, strength, vibrato, randomness, fadeOut: fadeOut)
            : default;

    public static Tween DOColorSafe(this Light? target, Colour endValue, float duration, [Caller] string caller = "") =>
        IsLive(target, "Light", caller) ? Tween.To(target, Properties.LightColour, endValue, duration) : default;

    /// <summary>
    /// Works on the same LightColour property as DOColorSafe but through Tween.Blend, so the two
    /// differ in the factory called and not in what they animate.
    /// </summary>
    public static Tween DOBlendableColorSafe(this Light? target, Colour endValue, float duration, [Caller] string caller = "") =>
        IsLive(target, "Light", caller) ? Tween.Blend(target, Properties.LightColour, endValue, duration) : default;

    public static Tween DOIntensitySafe(this Light? target, float endValue, float duration, [Caller] string caller = "") =>
        IsLive(target, "Light", caller) ? Tween.To(target, Properties.LightIntensity, endValue, duration) : default;

    public static Tween DOShadowStrengthSafe(this Light? target, float endValue, float duration, [Caller] string caller = "") =>
        IsLive(target, "Light", caller) ? Tween.To(target, Properties.LightShadowStrength, endValue, duration) : default;

    /// <summary>Both colours go at once; the tween that comes back is that of the end.</summary>
    public static Tween DOColorSafe(
        this LineRenderer? target, (Colour Start, Colour End) startValue, (Colour Start, Colour End) endValue, float duration,
        [Caller] string caller = "")
    {
        // The check has to come before the assignment below, so that a rejected renderer is
        // neither dereferenced nor recoloured.
        if (!IsLive(target, "LineRenderer", caller)) return default;
        (target.StartColour, target.EndColour) = startValue;
        // The result is dropped, so whatever a caller does to the returned tween does not reach
        // this one. Both run for the same duration from the start colours assigned just above.
        Tween.To(target, Properties.LineStartColour, endValue.Start, duration);
        return Tween.To(target, Properties.LineEndColour, endValue.End, duration);
    }

    /// <summary>
    /// Both widths travel as one value, start first, so a single tween drives them: 0.5 and 0 are
    /// passed as new(0.5, 0).
    /// </summary>
    public static Tween DOResizeSafe(
        this TrailRenderer? target, float toStartWidth, float toEndWidth, float duration, [Caller] string caller = "") =>
        IsLive(target, "TrailRenderer", caller)
            ? Tween.To(target, Properties.TrailWidths, new(toStartWidth, toEndWidth), duration)
            : default;

    public static Tween DOTimeSafe(this TrailRenderer? target, float endValue, float duration, [Caller] string caller = "") =>
        IsLive(target, "TrailRenderer", caller) ? Tween.To(target, Properties.TrailTime, endValue, duration) : default;
}
