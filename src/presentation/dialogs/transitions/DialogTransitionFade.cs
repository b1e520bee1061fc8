using System;
using System.Numerics;
using Stage;
using Stage.Tweens;
using Stage.UI;

namespace CV.Praxel;

/// <summary>One that moves by tweens, in real time: a story may have stopped its own.</summary>
public abstract class DialogTransitionTween : DialogTransitionBase
{
    private Tween _running;

    /// <summary>Ends what runs where it is. It doesn't call back any more.</summary>
    protected void Kill() => _running.Kill();

    protected void Play(float duration, Action<DialogTransitionBase>? complete, float delay, params ReadOnlySpan<Tween> parts)
    {
        Kill();
        _running = Tween.Sequence();
        foreach (Tween part in parts) _running.Insert(delay, part);
        _running.Insert(delay + duration, () => PostTransition(complete)).InRealTime();
    }

    protected override void WhenDestroyed() => Kill();
}

/// <summary>Fades a dialog, or a part of it.</summary>
[Requires(typeof(CanvasGroup))]
public class DialogTransitionFade : DialogTransitionTween
{
    /// <summary>Whether it is seen only while the dialog isn't.</summary>
    public bool Inverted;

    /// <summary>Whether each operation has its own duration.</summary>
    public bool OverrideDurations;

    /// <summary>In seconds, as all durations.</summary>
    public float DurationOpenOverride = 0.25f, DurationCloseOverride = 0.25f, DurationHideOverride = 0.25f, DurationReshowOverride = 0.25f;

    [Authored] private float _duration = 0.25f;
    private CanvasGroup? _canvasGroup;
    private float _baseAlpha;

    public override void HideImmediate() => Set(isSeen: false);

    public override void RevealImmediate() => Set(isSeen: true);

    public override void TransitionOpen(Action<DialogTransitionBase>? transitionCompleteCB_) => Fade(true, DurationOpenOverride, transitionCompleteCB_);

    public override void TransitionClose(Action<DialogTransitionBase>? transitionCompleteCB_) =>
        Fade(false, DurationCloseOverride, transitionCompleteCB_);

    public override void TransitionHide(Action<DialogTransitionBase>? transitionCompleteCB_) => Fade(false, DurationHideOverride, transitionCompleteCB_);

    public override void TransitionReshow(Action<DialogTransitionBase>? transitionCompleteCB_) =>
        Fade(true, DurationReshowOverride, transitionCompleteCB_);

    protected override void _Initialize()
    {
        _canvasGroup = SceneObject.Get<CanvasGroup>();
        _baseAlpha = _canvasGroup?.Alpha ?? 1;
    }

    private float AlphaOf(bool isSeen) => isSeen != Inverted ? _baseAlpha : 0;

    private void Set(bool isSeen)
    {
        Kill();
        _canvasGroup.SetAlpha(AlphaOf(isSeen));
    }

    private void Fade(bool isSeen, float ownDuration, Action<DialogTransitionBase>? complete)
    {
        float duration = OverrideDurations ? ownDuration : _duration;
        Play(duration, complete, 0, _canvasGroup.DOFadeSafe(AlphaOf(isSeen), duration));
    }
}

/// <summary>Fades a card while it grows or shrinks a little.</summary>
[Requires(typeof(CanvasGroup))]
public class DialogTransitionPop : DialogTransitionTween
{
    [Authored] private float _delay = 0;
    [Authored] private float _duration = 0.5f;

    /// <summary>While another dialog covers it.</summary>
    [Authored] private Vector3 _scaleStackHidden = new(0.75f);

    [Authored] private Vector3 _scaleClosedHidden = new(1.25f);
    private CanvasGroup? _canvasGroup;
    private Vector3 _baseScale;
    private float _baseAlpha;

    public override void HideImmediate() => Set(_scaleClosedHidden, 0);

    public override void RevealImmediate() => Set(_baseScale, _baseAlpha);

    public override void TransitionOpen(Action<DialogTransitionBase>? transitionCompleteCB_) => Reveal(transitionCompleteCB_);

    public override void TransitionReshow(Action<DialogTransitionBase>? transitionCompleteCB_) => Reveal(transitionCompleteCB_);

    public override void TransitionClose(Action<DialogTransitionBase>? transitionCompleteCB_) => Hide(_scaleClosedHidden, transitionCompleteCB_);

    public override void TransitionHide(Action<DialogTransitionBase>? transitionCompleteCB_) => Hide(_scaleStackHidden, transitionCompleteCB_);

    protected override void _Initialize()
    {
        _canvasGroup = SceneObject.Get<CanvasGroup>();
        (_baseScale, _baseAlpha) = (Transform.LocalScale, _canvasGroup?.Alpha ?? 1);
    }

    private void Set(Vector3 scale, float alpha)
    {
        Kill();
        Transform.LocalScale = scale;
        _canvasGroup.SetAlpha(alpha);
    }

    private void Reveal(Action<DialogTransitionBase>? complete) => Play(
        _duration, complete, _delay, Transform.DOScaleSafe(_baseScale, _duration).With(Ease.OutElastic, 0.15f, 0.45f),
        _canvasGroup.DOFadeSafe(_baseAlpha, _duration));

    private void Hide(Vector3 scale, Action<DialogTransitionBase>? complete) =>
        Play(_duration, complete, _delay, Transform.DOScaleSafe(scale, _duration), _canvasGroup.DOFadeSafe(0, _duration));
}
