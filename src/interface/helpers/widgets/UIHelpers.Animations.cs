using System;
using System.Numerics;
using Stage;
using Stage.Tweens;
using Stage.UI;

namespace CV.Praxel;

/// <remarks>Draws attention to widgets. Killing the tweens of the transform ends all of this.</remarks>
public static partial class UIHelpers
{
    private const float ShortLeg = 0.2f, LongLeg = 0.5f;

    /// <summary>Grows by an amount, and comes back.</summary>
    /// <param name="originalValue_">The scale at rest; by default what it is now.</param>
    public static void Wobble(Transform t_, Vector3 amount_, Vector3? originalValue_ = null)
    {
        Vector3 rest = originalValue_ ?? t_.LocalScale;
        Scale(t_, rest + amount_).WhenCompleted(() =>
            Tween.To(t_, Properties.LocalScale, rest, 0.3f).After(ShortLeg).With(Ease.OutBack));
    }

    /// <summary>Grows by an amount, and stays so.</summary>
    /// <inheritdoc cref="Wobble(Transform, Vector3, Vector3?)"/>
    public static void BumpBy(Transform t_, Vector3 amount_, Vector3? originalValue_ = null) =>
        Scale(t_, (originalValue_ ?? t_.LocalScale) + amount_);

    /// <summary>Grows to a scale, and stays so.</summary>
    /// <param name="originalValue_">Changes nothing.</param>
    public static void BumpTo(Transform t_, Vector3 amount_, Vector3? originalValue_ = null) => Scale(t_, amount_);

    /// <summary>Moves away and back, for ever.</summary>
    /// <param name="originalValue_">The local position at rest; by default what it is at the beginning of each round.</param>
    /// <param name="duration_">Of each way of the first round.</param>
    public static void Bounce(Transform t_, Vector3 bounceAmount_, Vector3? originalValue_ = null, float duration_ = LongLeg)
    {
        Vector3 rest = originalValue_ ?? t_.LocalPosition;
        Move(rest + bounceAmount_, () => Move(rest, () => Bounce(t_, bounceAmount_, originalValue_)));

        void Move(Vector3 end, Action then) =>
            Tween.To(t_, Properties.LocalPosition, end, duration_).With(Ease.OutQuart).WhenCompleted(then);
    }

    /// <inheritdoc cref="Wobble(Transform, Vector3, Vector3?)"/>
    public static void Wobble(Component c_, float amount_, float? originalValue_ = null) =>
        Wobble(c_.Transform, new Vector3(amount_), All(originalValue_));

    /// <inheritdoc cref="Wobble(Transform, Vector3, Vector3?)"/>
    public static void Wobble(SceneObject g_, float amount_, float? originalValue_ = null) => Wobble(g_.Transform, amount_, originalValue_);

    /// <inheritdoc cref="BumpBy(Transform, Vector3, Vector3?)"/>
    public static void BumpBy(Component c_, float amount_, float? originalValue_ = null) =>
        BumpBy(c_.Transform, new Vector3(amount_), All(originalValue_));

    /// <inheritdoc cref="BumpBy(Transform, Vector3, Vector3?)"/>
    public static void BumpBy(SceneObject g_, float amount_, float? originalValue_ = null) => BumpBy(g_.Transform, amount_, originalValue_);

    /// <inheritdoc cref="BumpTo(Transform, Vector3, Vector3?)"/>
    public static void BumpTo(Component c_, float amount_, float? originalValue_ = null) => BumpTo(c_.Transform, new Vector3(amount_));

    /// <inheritdoc cref="BumpTo(Transform, Vector3, Vector3?)"/>
    public static void BumpTo(SceneObject g_, float amount_, float? originalValue_ = null) => BumpTo(g_.Transform, amount_);

    /// <inheritdoc cref="Bounce(Transform, Vector3, Vector3?, float)"/>
    public static void Bounce(Component c_, float bounceAmount_, float? originalValue_ = null, float duration_ = LongLeg) =>
        Bounce(c_.Transform, new Vector3(bounceAmount_), All(originalValue_), duration_);

    /// <inheritdoc cref="Bounce(Transform, Vector3, Vector3?, float)"/>
    public static void Bounce(SceneObject g_, float bounceAmount_, float? originalValue_ = null, float duration_ = LongLeg) =>
        Bounce(g_.Transform, bounceAmount_, originalValue_, duration_);

    /// <summary>
    /// Shows a gain or a loss on two sliders that lie on each other: one jumps to the new value, the other follows.
    /// </summary>
    /// <param name="onComplete_">Runs when the sliders agree again.</param>
    /// <param name="tickMark_">Shown meanwhile.</param>
    /// <returns>The seconds that it takes.</returns>
    public static float AnimateSlider(
        Slider topSlider_, Slider underSlider_, float newValue_, Action? onComplete_ = null, float lengthModifier_ = 1,
        bool ignoreTimeScale_ = false, Image? tickMark_ = null)
    {
        float old = underSlider_.Value;
        tickMark_.SetGameObjectActive(true);
        // The end of an earlier animation may still fade it out.
        underSlider_.Graphic.DOKillSafe();
        underSlider_.Graphic.DOFadeSafe(1, 0.2f).InRealTime(ignoreTimeScale_);
        (Slider moving, Slider jumping) = newValue_ > old ? (topSlider_, underSlider_) : (underSlider_, topSlider_);
        jumping.Value = newValue_;
        topSlider_.DOKillSafe();
        underSlider_.DOKillSafe();
        float duration = (Math.Abs(old - newValue_) > 0.15f ? 1 : 0.5f) * lengthModifier_;
        moving.DOValueSafe(newValue_, duration).InRealTime(ignoreTimeScale_).With(Ease.OutQuart).WhenCompleted(() =>
        {
            onComplete_?.Invoke();
            tickMark_.SetGameObjectActive(false);
            underSlider_.Graphic.DOFadeSafe(0, 0.3f).InRealTime(ignoreTimeScale_);
        });
        return duration;
    }

    /// <summary>Does what <see cref="AnimateSlider"/> does, but only up to a value of 1, and only for a change that can be seen.</summary>
    /// <inheritdoc cref="AnimateSlider"/>
    public static float AnimateFancySlider(
        Slider? topSlider_, Slider underSlider_, float newValue_, Action? onComplete_ = null, float lengthModifier_ = 1,
        bool ignoreTimeScale_ = false, Image? tickMark_ = null)
    {
        if (topSlider_ is not { IsAlive: true }) return 0;
        float value = Math.Min(newValue_, 1);
        return Math.Abs(value - Math.Max(topSlider_.Value, 0)) < 0.01f
            ? 0
            : AnimateSlider(topSlider_, underSlider_, value, onComplete_, lengthModifier_, ignoreTimeScale_, tickMark_);
    }

    private static Tween Scale(Transform t, Vector3 end) => Tween.To(t, Properties.LocalScale, end, ShortLeg).With(Ease.OutBounce);

    private static Vector3? All(float? value) => value is { } number ? new Vector3(number) : null;
}
