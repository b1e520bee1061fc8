using System.Numerics;
using Stage;
using Stage.Drawing;
using Stage.Tweens;
using Caller = System.Runtime.CompilerServices.CallerMemberNameAttribute;

namespace CV.Praxel;

/// <remarks>Tweens of materials, by the names of their values where there is one.</remarks>
public static partial class UIHelperExtensions
{
    public static Tween DOColorSafe(this Material? target_, Colour endValue_, float duration_, [Caller] string caller_ = "") =>
        IsLive(target_, "Material", caller_) ? Tween.To(target_, Properties.MaterialColour, endValue_, duration_) : default;

    public static Tween DOColorSafe(
        this Material? target_, Colour endValue_, string property_, float duration_, [Caller] string caller_ = "") =>
        IsLive(target_, "Material", caller_)
            ? Tween.To(target_, Properties.MaterialValue(property_), endValue_.ToVector4(), duration_)
            : default;

    public static Tween DOFadeSafe(this Material? target_, float endValue_, float duration_, [Caller] string caller_ = "") =>
        IsLive(target_, "Material", caller_) ? Tween.To(target_, Properties.MaterialColour.Alpha, endValue_, duration_) : default;

    public static Tween DOFadeSafe(
        this Material? target_, float endValue_, string property_, float duration_, [Caller] string caller_ = "") =>
        IsLive(target_, "Material", caller_) ? Tween.To(target_, Properties.MaterialValue(property_).Alpha, endValue_, duration_) : default;

    public static Tween DOBlendableColorSafe(this Material? target_, Colour endValue_, float duration_, [Caller] string caller_ = "") =>
        IsLive(target_, "Material", caller_) ? Tween.Blend(target_, Properties.MaterialColour, endValue_, duration_) : default;

    public static Tween DOBlendableColorSafe(
        this Material? target_, Colour endValue_, string property_, float duration_, [Caller] string caller_ = "") =>
        IsLive(target_, "Material", caller_)
            ? Tween.Blend(target_, Properties.MaterialValue(property_), endValue_.ToVector4(), duration_)
            : default;

    public static Tween DOFloatSafe(
        this Material? target_, float endValue_, string property_, float duration_, [Caller] string caller_ = "") =>
        IsLive(target_, "Material", caller_) ? Tween.To(target_, Properties.MaterialValue(property_).X, endValue_, duration_) : default;

    public static Tween DOOffsetSafe(this Material? target_, Vector2 endValue_, float duration_, [Caller] string caller_ = "") =>
        IsLive(target_, "Material", caller_) ? Tween.To(target_, Properties.MaterialTextureOffset, endValue_, duration_) : default;

    public static Tween DOOffsetSafe(
        this Material? target_, Vector2 endValue_, string property_, float duration_, [Caller] string caller_ = "") =>
        IsLive(target_, "Material", caller_) ? Tween.To(target_, Properties.MaterialOffset(property_), endValue_, duration_) : default;

    public static Tween DOTilingSafe(this Material? target_, Vector2 endValue_, float duration_, [Caller] string caller_ = "") =>
        IsLive(target_, "Material", caller_) ? Tween.To(target_, Properties.MaterialTextureScale, endValue_, duration_) : default;

    public static Tween DOTilingSafe(
        this Material? target_, Vector2 endValue_, string property_, float duration_, [Caller] string caller_ = "") =>
        IsLive(target_, "Material", caller_) ? Tween.To(target_, Properties.MaterialScale(property_), endValue_, duration_) : default;

    public static Tween DOVectorSafe(
        this Material? target_, Vector4 endValue_, string property_, float duration_, [Caller] string caller_ = "") =>
        IsLive(target_, "Material", caller_) ? Tween.To(target_, Properties.MaterialValue(property_), endValue_, duration_) : default;
}
