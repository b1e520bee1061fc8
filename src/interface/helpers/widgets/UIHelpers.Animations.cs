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
    /// <param name="originalValue">The scale at rest; by default what it is now.</param>
    public static void Wobble(Transform t, Vector3 amount, Vector3? originalValue = null)
    {
        Vector3 rest = originalValue ?? t.LocalScale;
        Scale(t, rest + amount).WhenCompleted(() =>
            Tween.To(t, Properties.LocalScale, rest, 0.3f).After(ShortLeg).With(Ease.OutBack));
    }

    /// <summary>Grows by an amount, and stays so.</summary>
    /// <inheritdoc cref="Wobble(Transform, Vector3, Vector3?)"/>
    public static void BumpBy(Transform t, Vector3 amount, Vector3? originalValue = null) =>
        Scale(t, (originalValue ?? t.LocalScale) + amount);

    /// <summary>Grows to a scale, and stays so.</summary>
    /// <param name="originalValue">Changes nothing.</param>
    public static void BumpTo(Transform t, Vector3 amount, Vector3? originalValue = null) => Scale(t, amount);

    /// <summary>Moves away and back, for ever.</summary>
    /// <param name="originalValue">The local position at rest; by default what it is at the beginning of each round.</param>
    /// <param name="duration">Of each way of the first round.</param>
    public static void Bounce(Transform t, Vector3 bounceAmount, Vector3? originalValue = null, float duration = LongLeg)
    {
        Vector3 rest = originalValue ?? t.LocalPosition;
        Move(rest + bounceAmount, () => Move(rest, () => Bounce(t, bounceAmount, originalValue)));

        void Move(Vector3 end, Action then) =>
            Tween.To(t, Properties.LocalPosition, end, duration).With(Ease.OutQuart).WhenCompleted(then);
    }

    /// <inheritdoc cref="Wobble(Transform, Vector3, Vector3?)"/>
    public static void Wobble(Component c, float amount, float? originalValue = null) =>
        Wobble(c.Transform, new Vector3(amount), All(originalValue));

    /// <inheritdoc cref="Wobble(Transform, Vector3, Vector3?)"/>
    public static void Wobble(SceneObject g, float amount, float? originalValue = null) => Wobble(g.Transform, amount, originalValue);

    /// <inheritdoc cref="BumpBy(Transform, Vector3, Vector3?)"/>
    public static void BumpBy(Component c, float amount, float? originalValue = null) =>
        BumpBy(c.Transform, new Vector3(amount), All(originalValue));

    /// <inheritdoc cref="BumpBy(Transform, Vector3, Vector3?)"/>
    public static void BumpBy(SceneObject g, float amount, float? originalValue = null) => BumpBy(g.Transform, amount, originalValue);

    /// <inheritdoc cref="BumpTo(Transform, Vector3, Vector3?)"/>
    public static void BumpTo(Component c, float amount, float? originalValue = null) => BumpTo(c.Transform, new Vector3(amount));

    /// <inheritdoc cref="BumpTo(Transform, Vector3, Vector3?)"/>
    public static void BumpTo(SceneObject g, float amount, float? originalValue = null) => BumpTo(g.Transform, amount);

    /// <inheritdoc cref="Bounce(Transform, Vector3, Vector3?, float)"/>
    public static void Bounce(Component c, float bounceAmount, float? originalValue = null, float duration = LongLeg) =>
        Bounce(c.Transform, new Vector3(bounceAmount), All(originalValue), duration);

    /// <inheritdoc cref="Bounce(Transform, Vector3, Vector3?, float)"/>
    public static void Bounce(SceneObject g, float bounceAmount, float? originalValue = null, float duration = LongLeg) =>
        Bounce(g.Transform, bounceAmount, originalValue, duration);

    /// <summary>
    /// Shows a gain or a loss on two sliders that lie on each other: one jumps to the new value, the other follows.
    /// </summary>
    /// <param name="onComplete">Runs when the sliders agree again.</param>
    /// <param name="tickMark">Shown meanwhile.</param>
    /// <returns>The seconds that it takes.</returns>
    public static float AnimateSlider(
        Slider topSlider, Slider underSlider, float newValue, Action? onComplete = null, float lengthModifier = 1,
        bool ignoreTimeScale = false, Image? tickMark = null)
    {
        float old = underSlider.Value;
        tickMark.SetGameObjectActive(true);
        // The end of an earlier animation may still fade it out.
        underSlider.Graphic.DOKillSafe();
        underSlider.Graphic.DOFadeSafe(1, 0.2f).InRealTime(ignoreTimeScale);
        (Slider moving, Slider jumping) = newValue > old ? (topSlider, underSlider) : (underSlider, topSlider);
        jumping.Value = newValue;
        topSlider.DOKillSafe();
        underSlider.DOKillSafe();
        float duration = (Math.Abs(old - newValue) > 0.15f ? 1 : 0.5f) * lengthModifier;
        moving.DOValueSafe(newValue, duration).InRealTime(ignoreTimeScale).With(Ease.OutQuart).WhenCompleted(() =>
        {
            tickMark.SetGameObjectActive(false);
            underSlider.Graphic.DOFadeSafe(0, 0.3f).InRealTime(ignoreTimeScale);
            // It may show the next change.
            onComplete?.Invoke();
        });
        return duration;
    }

    /// <summary>Does what <see cref="AnimateSlider"/> does, but only up to a value of 1, and only for a change that can be seen.</summary>
    /// <inheritdoc cref="AnimateSlider"/>
    public static float AnimateFancySlider(
        Slider? topSlider, Slider underSlider, float newValue, Action? onComplete = null, float lengthModifier = 1,
        bool ignoreTimeScale = false, Image? tickMark = null)
    {
        if (topSlider is not { IsAlive: true }) return 0;
        float value = Math.Min(newValue, 1);
        return Math.Abs(value - Math.Max(topSlider.Value, 0)) < 0.01f
            ? 0
            : AnimateSlider(topSlider, underSlider, value, onComplete, lengthModifier, ignoreTimeScale, tickMark);
    }

    private static Tween Scale(Transform t, Vector3 end) => Tween.To(t, Properties.LocalScale, end, ShortLeg).With(Ease.OutBounce);

    private static Vector3? All(float? value) => value is { } number ? new Vector3(number) : null;
}
