/*
 * Starts tweens on a Material's colour, alpha, numbers, vectors and texture placement. Methods
 * without a property argument use fixed entries such as MaterialColour, while those with one build
 * the entry from the given name through MaterialValue, MaterialOffset or MaterialScale. IsLive is
 * asked first in each case, and a false answer yields the default Tween before any entry is looked
 * up.
 */
using System.Numerics;
using Stage;
using Stage.Drawing;
using Stage.Tweens;
using Caller = System.Runtime.CompilerServices.CallerMemberNameAttribute;

namespace CV.Praxel;

/// <remarks>Tweens of materials, by the names of their values where there is one.</remarks>
public static partial class UIHelperExtensions
{
    public static Tween DOColorSafe(this Material? target, Colour endValue, float duration, [Caller] string caller = "") =>
        IsLive(target, "Material", caller) ? Tween.To(target, Properties.MaterialColour, endValue, duration) : default;

    /// <summary>
    /// The property name stands before the duration, which is what tells the overloads apart. A
    /// string placed after the duration binds to caller in the overload above, and the tween then
    /// runs on MaterialColour. The colour is converted because MaterialValue entries are animated
    /// as four-component vectors.
    /// </summary>
    public static Tween DOColorSafe(
        this Material? target, Colour endValue, string property, float duration, [Caller] string caller = "") =>
        IsLive(target, "Material", caller)
            ? Tween.To(target, Properties.MaterialValue(property), endValue.ToVector4(), duration)
            : default;

    public static Tween DOFadeSafe(this Material? target, float endValue, float duration, [Caller] string caller = "") =>
        IsLive(target, "Material", caller) ? Tween.To(target, Properties.MaterialColour.Alpha, endValue, duration) : default;

    /// <summary>
    /// Only the Alpha part of the named value is handed to the tween, so no colour has to be
    /// supplied for the rest.
    /// </summary>
    public static Tween DOFadeSafe(
        this Material? target, float endValue, string property, float duration, [Caller] string caller = "") =>
        IsLive(target, "Material", caller) ? Tween.To(target, Properties.MaterialValue(property).Alpha, endValue, duration) : default;

    public static Tween DOBlendableColorSafe(this Material? target, Colour endValue, float duration, [Caller] string caller = "") =>
        IsLive(target, "Material", caller) ? Tween.Blend(target, Properties.MaterialColour, endValue, duration) : default;

    public static Tween DOBlendableColorSafe(
        this Material? target, Colour endValue, string property, float duration, [Caller] string caller = "") =>
        IsLive(target, "Material", caller)
            ? Tween.Blend(target, Properties.MaterialValue(property), endValue.ToVector4(), duration)
            : default;

    /// <summary>
    /// A single number is animated as the X component of the same four-component entry that
    /// DOVectorSafe animates whole.
    /// </summary>
    public static Tween DOFloatSafe(
        this Material? target, float endValue, string property, float duration, [Caller] string caller = "") =>
        IsLive(target, "Material", caller) ? Tween.To(target, Properties.MaterialValue(property).X, endValue, duration) : default;

    public static Tween DOOffsetSafe(this Material? target, Vector2 endValue, float duration, [Caller] string caller = "") =>
        IsLive(target, "Material", caller) ? Tween.To(target, Properties.MaterialTextureOffset, endValue, duration) : default;

    public static Tween DOOffsetSafe(
        this Material? target, Vector2 endValue, string property, float duration, [Caller] string caller = "") =>
        IsLive(target, "Material", caller) ? Tween.To(target, Properties.MaterialOffset(property), endValue, duration) : default;

    public static Tween DOTilingSafe(this Material? target, Vector2 endValue, float duration, [Caller] string caller = "") =>
        IsLive(target, "Material", caller) ? Tween.To(target, Properties.MaterialTextureScale, endValue, duration) : default;

    /// <summary>
    /// Uses MaterialScale, whereas DOOffsetSafe with a name uses MaterialOffset; both take a
    /// Vector2, so only the method name separates them for a caller.
    /// </summary>
    public static Tween DOTilingSafe(
        this Material? target, Vector2 endValue, string property, float duration, [Caller] string caller = "") =>
        IsLive(target, "Material", caller) ? Tween.To(target, Properties.MaterialScale(property), endValue, duration) : default;

    public static Tween DOVectorSafe(
        this Material? target, Vector4 endValue, string property, float duration, [Caller] string caller = "") =>
        IsLive(target, "Material", caller) ? Tween.To(target, Properties.MaterialValue(property), endValue, duration) : default;
}
