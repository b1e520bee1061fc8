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
    public static Colour GetColor(Graphic? graphic) => graphic is { IsAlive: true } ? graphic.Colour : Colour.White;

    /// <summary>The colour of the slider's filling.</summary>
    public static Colour GetColor(Slider? slider) => GetColor(FillOf(slider));

    public static void SetColor(Graphic? graphic, Colour color)
    {
        if (graphic is not null) graphic.Colour = color;
    }

    public static void SetColor(Graphic? graphic, float r, float g, float b, float a) =>
        SetColor(graphic, new Colour(r, g, b, a));

    /// <inheritdoc cref="GetColor(Slider)"/>
    public static void SetColor(Slider? slider, Colour color) => SetColor(FillOf(slider), color);

    public static void SetAlpha(Graphic? graphic, float alpha)
    {
        if (graphic is not null) graphic.Colour = graphic.Colour.WithAlpha(alpha);
    }

    public static void SetAlpha(CanvasGroup? group, float alpha)
    {
        if (group is not null) group.Alpha = alpha;
    }

    /// <param name="owner">Changes nothing.</param>
    public static void SetCanvasGroupAlphas(Component? owner, IEnumerable<CanvasGroup?>? groups, float alpha)
    {
        foreach (CanvasGroup? group in groups ?? []) SetAlpha(group, alpha);
    }

    /// <summary>The rectangle fills its parent, and lies flat on it.</summary>
    public static void SetAnchorFill(RectTransform? transform)
    {
        if (transform is null) return;
        transform.LocalPosition = Vector3.Zero;
        (transform.AnchorMin, transform.AnchorMax) = (Vector2.Zero, Vector2.One);
        (transform.SizeDelta, transform.AnchoredPosition) = (Vector2.Zero, Vector2.Zero);
    }

    /// <inheritdoc cref="SetAnchorFill(RectTransform)"/>
    public static void SetAnchorFill(SceneObject? sceneObject) => SetAnchorFill(sceneObject?.Transform as RectTransform);

    /// <inheritdoc cref="SetAnchorFill(RectTransform)"/>
    public static void SetAnchorFill(Component? component) => SetAnchorFill(component?.SceneObject);

    /// <summary>Shows a clip as it is at a time. What plays goes on from where it was.</summary>
    public static void SampleAtTime(ClipPlayer? animation, string clip, float moment)
    {
        if (animation?[clip] is not { } state) return;
        (bool isEnabled, float weight, float time) = (state.Enabled, state.Weight, state.Time);
        (state.Time, state.Enabled, state.Weight) = (moment, true, 1);
        animation.Sample();
        (state.Time, state.Enabled, state.Weight) = (time, isEnabled, weight);
    }

    /// <summary>Calls back when the clip is over, or at once where there is none.</summary>
    /// <param name="owner">Once it is gone no call comes.</param>
    public static void PlayAnimationThen(
        ScriptBehaviour owner, ClipPlayer? animation, string clip, Action? callback = null, float timeOffset = 0)
    {
        if (animation?[clip] is null) callback?.Invoke();
        else owner.StartRoutine(PlayAnimationThenRoutine(owner, animation, clip, callback, timeOffset));
    }

    public static IEnumerator PlayAnimationThenRoutine(
        ScriptBehaviour owner, ClipPlayer animation, string clip, Action? callback, float timeOffset)
    {
        animation.Play(clip);
        yield return Wait.Seconds((animation[clip]?.Length ?? 0) + timeOffset);
        callback?.Invoke();
    }

    private static Graphic? FillOf(Slider? slider) => slider?.FillRect?.SceneObject.Get<Graphic>();
}
