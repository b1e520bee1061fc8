using System;
using System.Collections;
using System.Collections.Generic;
using System.Numerics;
using Stage;
using Stage.Animation;
using Stage.UI;

namespace CV.Praxel;

/// <remarks>Graphics that are missing or destroyed read as opaque white, and can't be changed.</remarks>
public static partial class ColorUtils
{
    /// <summary>Texts are graphics too.</summary>
    public static Colour GetColor(Graphic? graphic_) => graphic_ is { IsAlive: true } ? graphic_.Colour : Colour.White;

    /// <summary>The colour of the slider's filling.</summary>
    public static Colour GetColor(Slider? slider_) => GetColor(FillOf(slider_));

    public static void SetColor(Graphic? graphic_, Colour color_)
    {
        if (graphic_ is not null) graphic_.Colour = color_;
    }

    public static void SetColor(Graphic? graphic_, float r_, float g_, float b_, float a_) =>
        SetColor(graphic_, new Colour(r_, g_, b_, a_));

    /// <inheritdoc cref="GetColor(Slider)"/>
    public static void SetColor(Slider? slider_, Colour color_) => SetColor(FillOf(slider_), color_);

    public static void SetAlpha(Graphic? graphic_, float alpha_)
    {
        if (graphic_ is not null) graphic_.Colour = graphic_.Colour.WithAlpha(alpha_);
    }

    public static void SetAlpha(CanvasGroup? group_, float alpha_)
    {
        if (group_ is not null) group_.Alpha = alpha_;
    }

    /// <param name="owner_">Changes nothing.</param>
    public static void SetCanvasGroupAlphas(Component? owner_, IEnumerable<CanvasGroup?>? groups_, float alpha_)
    {
        foreach (CanvasGroup? group in groups_ ?? []) SetAlpha(group, alpha_);
    }

    /// <summary>The rectangle fills its parent, and lies flat on it.</summary>
    public static void SetAnchorFill(RectTransform? transform_)
    {
        if (transform_ is null) return;
        transform_.LocalPosition = Vector3.Zero;
        (transform_.AnchorMin, transform_.AnchorMax) = (Vector2.Zero, Vector2.One);
        (transform_.SizeDelta, transform_.AnchoredPosition) = (Vector2.Zero, Vector2.Zero);
    }

    /// <inheritdoc cref="SetAnchorFill(RectTransform)"/>
    public static void SetAnchorFill(SceneObject? object_) => SetAnchorFill(object_?.Transform as RectTransform);

    /// <inheritdoc cref="SetAnchorFill(RectTransform)"/>
    public static void SetAnchorFill(Component? component_) => SetAnchorFill(component_?.SceneObject);

    /// <summary>Shows a clip as it is at a time. What plays goes on from where it was.</summary>
    public static void SampleAtTime(ClipPlayer? animation_, string clip_, float time_)
    {
        if (animation_?[clip_] is not { } state) return;
        (bool isEnabled, float weight, float time) = (state.Enabled, state.Weight, state.Time);
        (state.Time, state.Enabled, state.Weight) = (time_, true, 1);
        animation_.Sample();
        (state.Time, state.Enabled, state.Weight) = (time, isEnabled, weight);
    }

    /// <summary>Calls back when the clip is over, or at once where there is none.</summary>
    /// <param name="owner_">Once it is gone no call comes.</param>
    public static void PlayAnimationThen(
        ScriptBehaviour owner_, ClipPlayer? animation_, string clip_, Action? callback_ = null, float timeOffset_ = 0)
    {
        if (animation_?[clip_] is null) callback_?.Invoke();
        else owner_.StartRoutine(PlayAnimationThenRoutine(owner_, animation_, clip_, callback_, timeOffset_));
    }

    public static IEnumerator PlayAnimationThenRoutine(
        ScriptBehaviour owner_, ClipPlayer animation_, string clip_, Action? callback_, float timeOffset_)
    {
        animation_.Play(clip_);
        yield return Wait.Seconds((animation_[clip_]?.Length ?? 0) + timeOffset_);
        callback_?.Invoke();
    }

    private static Graphic? FillOf(Slider? slider) => slider?.FillRect?.SceneObject.Get<Graphic>();
}
