/*
 * Shows and hides a dialog through the alpha of a CanvasGroup, either with a timed fade or at
 * once. Initialize has to come first: it fetches the group and, for the fade, remembers its alpha
 * as the visible one. The fade sends its operations through Fade, which builds a new sequence, and
 * its immediate changes through Jump. Both classes report the end of an operation through
 * PostTransition.
 */
using System;
using Stage;
using Stage.UI;

namespace CV.Praxel;

/// <summary>Fades a group of elements in and out.</summary>
[Requires(typeof(CanvasGroup))]
public class DialogTransitionFade : DialogTransitionBase
{
    private CanvasGroup? _canvasGroup;
    /// <summary>
    /// Read before Initialize hides the group; read later, it would be 0 and the group would never
    /// show.
    /// </summary>
    private float _baseAlpha = 1;

    /// <summary>Whether the group is seen while the dialog isn't.</summary>
    public bool Inverted;

    /// <summary>Whether each operation takes its own time, in seconds.</summary>
    public bool OverrideDurations;

    public float DurationOpenOverride = 0.25f, DurationCloseOverride = 0.25f, DurationHideOverride = 0.25f, DurationReshowOverride = 0.25f;

    [Authored]
    private float _duration = 0.25f;

    /// <summary>
    /// With a base alpha of 0.8 the group goes from 0 to 0.8 when the dialog opens; inverted, it
    /// goes from 0.8 to 0.
    /// </summary>
    private float VisibleAlpha => Inverted ? 0 : _baseAlpha;

    private float HiddenAlpha => Inverted ? _baseAlpha : 0;

    public override void HideImmediate() => Jump(HiddenAlpha);

    public override void RevealImmediate() => Jump(VisibleAlpha);

    public override void TransitionOpen(Action<DialogTransitionBase>? transitionCompleteCB) =>
        Fade(VisibleAlpha, DurationOpenOverride, transitionCompleteCB);

    public override void TransitionClose(Action<DialogTransitionBase>? transitionCompleteCB) =>
        Fade(HiddenAlpha, DurationCloseOverride, transitionCompleteCB);

    public override void TransitionHide(Action<DialogTransitionBase>? transitionCompleteCB) =>
        Fade(HiddenAlpha, DurationHideOverride, transitionCompleteCB);

    public override void TransitionReshow(Action<DialogTransitionBase>? transitionCompleteCB) =>
        Fade(VisibleAlpha, DurationReshowOverride, transitionCompleteCB);

    protected override void _Initialize()
    {
        _canvasGroup = SceneObject.Get<CanvasGroup>();
        _baseAlpha = _canvasGroup?.Alpha ?? 1;
    }

    private void Jump(float alpha)
    {
        // A fade still running would write its own alpha over this one.
        Stop();
        _canvasGroup.SetAlpha(alpha);
    }

    private void Fade(float alpha, float own, Action<DialogTransitionBase>? whenComplete)
    {
        float duration = OverrideDurations ? own : _duration;
        // The callback stands at the time at which the fade ends: with 0.25, both are done after a
        // quarter of a second.
        Restart().Insert(0, _canvasGroup.DOFadeSafe(alpha, duration)).Insert(duration, () => PostTransition(whenComplete));
    }
}

/// <summary>Shows and hides a group of elements at once.</summary>
public class DialogTransitionSimpleShow : DialogTransitionBase
{
    private CanvasGroup? _canvasGroup;

    public override void HideImmediate() => _canvasGroup.SetAlpha(0);

    public override void TransitionOpen(Action<DialogTransitionBase>? transitionCompleteCB) => Show(1, transitionCompleteCB);

    public override void TransitionReshow(Action<DialogTransitionBase>? transitionCompleteCB) => Show(1, transitionCompleteCB);

    public override void TransitionClose(Action<DialogTransitionBase>? transitionCompleteCB) => Show(0, transitionCompleteCB);

    public override void TransitionHide(Action<DialogTransitionBase>? transitionCompleteCB) => Show(0, transitionCompleteCB);

    protected override void _Initialize() => _canvasGroup = SceneObject.Get<CanvasGroup>();

    /// <summary>
    /// The callback runs before the operation returns, so a caller must be ready for it by then.
    /// The visible alpha is 1, whatever the group had at first.
    /// </summary>
    private void Show(float alpha, Action<DialogTransitionBase>? whenComplete)
    {
        _canvasGroup.SetAlpha(alpha);
        PostTransition(whenComplete);
    }
}
