/*
 * Starts tweens on canvas elements: groups, graphics, images, labels, layout elements, outlines,
 * scroll views and sliders. Each method lets IsLive judge the target and gives back the default
 * Tween on false; otherwise it passes a Properties entry to a Tween factory, except for label
 * text, which Tween.Write handles without an entry. Graphic, Image and Label share the
 * GraphicColour entry, so their colour and fade tweens act on the same kind of value. The methods
 * keep no record of the tweens they start.
 */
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
    /// <summary>
    /// Animates the group's own alpha through GroupAlpha, a plain number, whereas the other fades
    /// here work on the Alpha part of a colour.
    /// </summary>
    public static Tween DOFadeSafe(this CanvasGroup? target, float endValue, float duration, [Caller] string caller = "") =>
        IsLive(target, "CanvasGroup", caller) ? Tween.To(target, Properties.GroupAlpha, endValue, duration) : default;

    public static Tween DOColorSafe(this Graphic? target, Colour endValue, float duration, [Caller] string caller = "") =>
        IsLive(target, "Graphic", caller) ? Tween.To(target, Properties.GraphicColour, endValue, duration) : default;

    /// <summary>
    /// Only the Alpha component is handed over, so a fade needs no colour from the caller.
    /// </summary>
    public static Tween DOFadeSafe(this Graphic? target, float endValue, float duration, [Caller] string caller = "") =>
        IsLive(target, "Graphic", caller) ? Tween.To(target, Properties.GraphicColour.Alpha, endValue, duration) : default;

    public static Tween DOBlendableColorSafe(this Graphic? target, Colour endValue, float duration, [Caller] string caller = "") =>
        IsLive(target, "Graphic", caller) ? Tween.Blend(target, Properties.GraphicColour, endValue, duration) : default;

    /// <summary>
    /// Makes the same tween as the Graphic method and differs in the kind string given to IsLive.
    /// Overloads are chosen by the declared type at compile time, so a variable typed Graphic uses
    /// the Graphic version whatever it holds.
    /// </summary>
    public static Tween DOColorSafe(this Image? target, Colour endValue, float duration, [Caller] string caller = "") =>
        IsLive(target, "Image", caller) ? Tween.To(target, Properties.GraphicColour, endValue, duration) : default;

    public static Tween DOFadeSafe(this Image? target, float endValue, float duration, [Caller] string caller = "") =>
        IsLive(target, "Image", caller) ? Tween.To(target, Properties.GraphicColour.Alpha, endValue, duration) : default;

    public static Tween DOBlendableColorSafe(this Image? target, Colour endValue, float duration, [Caller] string caller = "") =>
        IsLive(target, "Image", caller) ? Tween.Blend(target, Properties.GraphicColour, endValue, duration) : default;

    public static Tween DOFillAmountSafe(this Image? target, float endValue, float duration, [Caller] string caller = "") =>
        IsLive(target, "Image", caller) ? Tween.To(target, Properties.FillAmount, endValue, duration) : default;

    /// <summary>
    /// Takes a Gradient in place of an end colour, and Tween.Through leads GraphicColour along it.
    /// It drives the same entry as DOColorSafe and DOFadeSafe, so running them together sets
    /// several tweens on one value.
    /// </summary>
    public static Tween DOGradientColorSafe(this Image? target, Gradient gradient, float duration, [Caller] string caller = "") =>
        IsLive(target, "Image", caller) ? Tween.Through(target, Properties.GraphicColour, gradient, duration) : default;

    /// <summary>
    /// The kind passed to IsLive is "Text" and not the type name Label, so that is the word to look
    /// for wherever the kind is used.
    /// </summary>
    public static Tween DOColorSafe(this Label? target, Colour endValue, float duration, [Caller] string caller = "") =>
        IsLive(target, "Text", caller) ? Tween.To(target, Properties.GraphicColour, endValue, duration) : default;

    public static Tween DOFadeSafe(this Label? target, float endValue, float duration, [Caller] string caller = "") =>
        IsLive(target, "Text", caller) ? Tween.To(target, Properties.GraphicColour.Alpha, endValue, duration) : default;

    public static Tween DOBlendableColorSafe(this Label? target, Colour endValue, float duration, [Caller] string caller = "") =>
        IsLive(target, "Text", caller) ? Tween.Blend(target, Properties.GraphicColour, endValue, duration) : default;

    /// <summary>
    /// Passes the label itself and no Properties entry, since Tween.Write works on its text. A null
    /// scrambleChars is handed on unchanged. Two strings end the parameter list, so a fifth string
    /// argument by position is scrambleChars and not the caller's name.
    /// </summary>
    public static Tween DOTextSafe(
        this Label? target, string endValue, float duration, bool richText = true, TextFilling scrambleMode = TextFilling.None,
        string? scrambleChars = null, [Caller] string caller = "") =>
        IsLive(target, "Text", caller) ? Tween.Write(target, endValue, duration, richText, scrambleMode, scrambleChars) : default;

    /// <summary>
    /// Both dimensions travel in one Vector2, so changing only one means passing the present value
    /// of the other.
    /// </summary>
    public static Tween DOFlexibleSizeSafe(
        this LayoutElement? target, Vector2 endValue, float duration, bool snapping = false, [Caller] string caller = "") =>
        IsLive(target, "LayoutElement", caller) ? Tween.To(target, Properties.FlexibleSize, endValue, duration, snapping) : default;

    public static Tween DOMinSizeSafe(
        this LayoutElement? target, Vector2 endValue, float duration, bool snapping = false, [Caller] string caller = "") =>
        IsLive(target, "LayoutElement", caller) ? Tween.To(target, Properties.MinSize, endValue, duration, snapping) : default;

    /// <summary>
    /// Shares its signature with DOMinSizeSafe and DOFlexibleSizeSafe; only the entry differs, so
    /// the method name alone decides which layout size changes.
    /// </summary>
    public static Tween DOPreferredSizeSafe(
        this LayoutElement? target, Vector2 endValue, float duration, bool snapping = false, [Caller] string caller = "") =>
        IsLive(target, "LayoutElement", caller) ? Tween.To(target, Properties.PreferredSize, endValue, duration, snapping) : default;

    public static Tween DOColorSafe(this Outline? target, Colour endValue, float duration, [Caller] string caller = "") =>
        IsLive(target, "Outline", caller) ? Tween.To(target, Properties.OutlineColour, endValue, duration) : default;

    public static Tween DOFadeSafe(this Outline? target, float endValue, float duration, [Caller] string caller = "") =>
        IsLive(target, "Outline", caller) ? Tween.To(target, Properties.OutlineColour.Alpha, endValue, duration) : default;

    /// <summary>
    /// What is animated is OutlineDistance, a Vector2, and not the LocalScale used by the Transform
    /// method of the same name.
    /// </summary>
    public static Tween DOScaleSafe(this Outline? target, Vector2 endValue, float duration, [Caller] string caller = "") =>
        IsLive(target, "Scale", caller) ? Tween.To(target, Properties.OutlineDistance, endValue, duration) : default;

    /// <summary>
    /// Drives both scroll axes with one tween. The next two methods take the X and Y components of
    /// the same ScrollPosition entry, so one axis can be scrolled without supplying the other.
    /// </summary>
    public static Tween DONormalizedPosSafe(
        this ScrollView? target, Vector2 endValue, float duration, bool snapping = false, [Caller] string caller = "") =>
        IsLive(target, "ScrollRect", caller) ? Tween.To(target, Properties.ScrollPosition, endValue, duration, snapping) : default;

    public static Tween DOHorizontalNormalizedPosSafe(
        this ScrollView? target, float endValue, float duration, bool snapping = false, [Caller] string caller = "") =>
        IsLive(target, "ScrollRect", caller) ? Tween.To(target, Properties.ScrollPosition.X, endValue, duration, snapping) : default;

    public static Tween DOVerticalNormalizedPosSafe(
        this ScrollView? target, float endValue, float duration, bool snapping = false, [Caller] string caller = "") =>
        IsLive(target, "ScrollRect", caller) ? Tween.To(target, Properties.ScrollPosition.Y, endValue, duration, snapping) : default;

    /// <summary>
    /// endValue is passed on as given, with no comparison against the slider's limits here.
    /// </summary>
    public static Tween DOValueSafe(
        this Slider? target, float endValue, float duration, bool snapping = false, [Caller] string caller = "") =>
        IsLive(target, "Slider", caller) ? Tween.To(target, Properties.SliderValue, endValue, duration, snapping) : default;
}
