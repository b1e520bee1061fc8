using System.Numerics;
using Stage;
using Stage.Text;
using Stage.Tweens;
using Stage.UI;
using Caller = System.Runtime.CompilerServices.CallerMemberNameAttribute;

namespace CV.Praxel;

/// <remarks>Tweens of what canvases show.</remarks>
public static partial class UIHelperExtensions
{
    public static Tween DOFadeSafe(this CanvasGroup? target_, float endValue_, float duration_, [Caller] string caller_ = "") =>
        IsLive(target_, "CanvasGroup", caller_) ? Tween.To(target_, Properties.GroupAlpha, endValue_, duration_) : default;

    public static Tween DOColorSafe(this Graphic? target_, Colour endValue_, float duration_, [Caller] string caller_ = "") =>
        IsLive(target_, "Graphic", caller_) ? Tween.To(target_, Properties.GraphicColour, endValue_, duration_) : default;

    public static Tween DOFadeSafe(this Graphic? target_, float endValue_, float duration_, [Caller] string caller_ = "") =>
        IsLive(target_, "Graphic", caller_) ? Tween.To(target_, Properties.GraphicColour.Alpha, endValue_, duration_) : default;

    public static Tween DOBlendableColorSafe(this Graphic? target_, Colour endValue_, float duration_, [Caller] string caller_ = "") =>
        IsLive(target_, "Graphic", caller_) ? Tween.Blend(target_, Properties.GraphicColour, endValue_, duration_) : default;

    public static Tween DOColorSafe(this Image? target_, Colour endValue_, float duration_, [Caller] string caller_ = "") =>
        IsLive(target_, "Image", caller_) ? Tween.To(target_, Properties.GraphicColour, endValue_, duration_) : default;

    public static Tween DOFadeSafe(this Image? target_, float endValue_, float duration_, [Caller] string caller_ = "") =>
        IsLive(target_, "Image", caller_) ? Tween.To(target_, Properties.GraphicColour.Alpha, endValue_, duration_) : default;

    public static Tween DOBlendableColorSafe(this Image? target_, Colour endValue_, float duration_, [Caller] string caller_ = "") =>
        IsLive(target_, "Image", caller_) ? Tween.Blend(target_, Properties.GraphicColour, endValue_, duration_) : default;

    public static Tween DOFillAmountSafe(this Image? target_, float endValue_, float duration_, [Caller] string caller_ = "") =>
        IsLive(target_, "Image", caller_) ? Tween.To(target_, Properties.FillAmount, endValue_, duration_) : default;

    public static Tween DOGradientColorSafe(this Image? target_, Gradient gradient_, float duration_, [Caller] string caller_ = "") =>
        IsLive(target_, "Image", caller_) ? Tween.Through(target_, Properties.GraphicColour, gradient_, duration_) : default;

    public static Tween DOColorSafe(this Label? target_, Colour endValue_, float duration_, [Caller] string caller_ = "") =>
        IsLive(target_, "Text", caller_) ? Tween.To(target_, Properties.GraphicColour, endValue_, duration_) : default;

    public static Tween DOFadeSafe(this Label? target_, float endValue_, float duration_, [Caller] string caller_ = "") =>
        IsLive(target_, "Text", caller_) ? Tween.To(target_, Properties.GraphicColour.Alpha, endValue_, duration_) : default;

    public static Tween DOBlendableColorSafe(this Label? target_, Colour endValue_, float duration_, [Caller] string caller_ = "") =>
        IsLive(target_, "Text", caller_) ? Tween.Blend(target_, Properties.GraphicColour, endValue_, duration_) : default;

    public static Tween DOTextSafe(
        this Label? target_, string endValue_, float duration_, bool richText_ = true, TextFilling scrambleMode_ = TextFilling.None,
        string? scrambleChars_ = null, [Caller] string caller_ = "") =>
        IsLive(target_, "Text", caller_) ? Tween.Write(target_, endValue_, duration_, richText_, scrambleMode_, scrambleChars_) : default;

    public static Tween DOFlexibleSizeSafe(
        this LayoutElement? target_, Vector2 endValue_, float duration_, bool snapping_ = false, [Caller] string caller_ = "") =>
        IsLive(target_, "LayoutElement", caller_) ? Tween.To(target_, Properties.FlexibleSize, endValue_, duration_, snapping_) : default;

    public static Tween DOMinSizeSafe(
        this LayoutElement? target_, Vector2 endValue_, float duration_, bool snapping_ = false, [Caller] string caller_ = "") =>
        IsLive(target_, "LayoutElement", caller_) ? Tween.To(target_, Properties.MinSize, endValue_, duration_, snapping_) : default;

    public static Tween DOPreferredSizeSafe(
        this LayoutElement? target_, Vector2 endValue_, float duration_, bool snapping_ = false, [Caller] string caller_ = "") =>
        IsLive(target_, "LayoutElement", caller_) ? Tween.To(target_, Properties.PreferredSize, endValue_, duration_, snapping_) : default;

    public static Tween DOColorSafe(this Outline? target_, Colour endValue_, float duration_, [Caller] string caller_ = "") =>
        IsLive(target_, "Outline", caller_) ? Tween.To(target_, Properties.OutlineColour, endValue_, duration_) : default;

    public static Tween DOFadeSafe(this Outline? target_, float endValue_, float duration_, [Caller] string caller_ = "") =>
        IsLive(target_, "Outline", caller_) ? Tween.To(target_, Properties.OutlineColour.Alpha, endValue_, duration_) : default;

    public static Tween DOScaleSafe(this Outline? target_, Vector2 endValue_, float duration_, [Caller] string caller_ = "") =>
        IsLive(target_, "Scale", caller_) ? Tween.To(target_, Properties.OutlineDistance, endValue_, duration_) : default;

    public static Tween DONormalizedPosSafe(
        this ScrollView? target_, Vector2 endValue_, float duration_, bool snapping_ = false, [Caller] string caller_ = "") =>
        IsLive(target_, "ScrollRect", caller_) ? Tween.To(target_, Properties.ScrollPosition, endValue_, duration_, snapping_) : default;

    public static Tween DOHorizontalNormalizedPosSafe(
        this ScrollView? target_, float endValue_, float duration_, bool snapping_ = false, [Caller] string caller_ = "") =>
        IsLive(target_, "ScrollRect", caller_) ? Tween.To(target_, Properties.ScrollPosition.X, endValue_, duration_, snapping_) : default;

    public static Tween DOVerticalNormalizedPosSafe(
        this ScrollView? target_, float endValue_, float duration_, bool snapping_ = false, [Caller] string caller_ = "") =>
        IsLive(target_, "ScrollRect", caller_) ? Tween.To(target_, Properties.ScrollPosition.Y, endValue_, duration_, snapping_) : default;

    public static Tween DOValueSafe(
        this Slider? target_, float endValue_, float duration_, bool snapping_ = false, [Caller] string caller_ = "") =>
        IsLive(target_, "Slider", caller_) ? Tween.To(target_, Properties.SliderValue, endValue_, duration_, snapping_) : default;
}
