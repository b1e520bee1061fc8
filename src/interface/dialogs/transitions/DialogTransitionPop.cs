/*
 * Scales a dialog part while its alpha changes, with different hidden scales for a closed and a
 * covered dialog. _Initialize records the scale and alpha to return to, before Initialize hides
 * the part. The timed operations pass a scaling tween to Move, which pairs it with a fade and the
 * callback; Jump sets both values without a tween.
 */
using System;
using System.Numerics;
using Stage;
using Stage.Tweens;
using Stage.UI;

namespace CV.Praxel;

/// <summary>Grows or shrinks a group of elements into its place while it fades in.</summary>
[Requires(typeof(CanvasGroup))]
public class DialogTransitionPop : DialogTransitionBase
{
    private CanvasGroup? _canvasGroup;
    private Vector3 _baseScale = Vector3.One;
    private float _baseAlpha = 1;

    /// <summary>In seconds.</summary>
    [Authored]
    private float _delay, _duration = 0.5f;

    /// <summary>The scales of the group while another dialog covers its own, and while that is closed.</summary>
    [Authored]
    private Vector3 _scaleStackHidden = new(0.75f), _scaleClosedHidden = new(1.25f);

    /// <summary>
    /// The hidden scales are absolute, not factors of the base scale.
    /// </summary>
    public override void HideImmediate() => Jump(_scaleClosedHidden, 0);

    public override void RevealImmediate() => Jump(_baseScale, _baseAlpha);

    public override void TransitionOpen(Action<DialogTransitionBase>? transitionCompleteCB) => Show(transitionCompleteCB);

    public override void TransitionReshow(Action<DialogTransitionBase>? transitionCompleteCB) => Show(transitionCompleteCB);

    public override void TransitionClose(Action<DialogTransitionBase>? transitionCompleteCB) =>
        Move(Transform.DOScaleSafe(_scaleClosedHidden, _duration), 0, transitionCompleteCB);

    /// <summary>
    /// With the default scales a covered group shrinks to 0.75, while a closed one grows to 1.25.
    /// Show brings it back from either side.
    /// </summary>
    public override void TransitionHide(Action<DialogTransitionBase>? transitionCompleteCB) =>
        Move(Transform.DOScaleSafe(_scaleStackHidden, _duration), 0, transitionCompleteCB);

    protected override void _Initialize()
    {
        _canvasGroup = SceneObject.Get<CanvasGroup>();
        (_baseScale, _baseAlpha) = (Transform.LocalScale, _canvasGroup?.Alpha ?? 1);
    }

    private void Show(Action<DialogTransitionBase>? whenComplete) =>
        Move(Transform.DOScaleSafe(_baseScale, _duration).With(Ease.OutElastic, 0.15f, 0.45f), _baseAlpha, whenComplete);

    private void Jump(Vector3 scale, float alpha)
    {
        // Otherwise a running sequence would go on changing the scale and alpha set here.
        Stop();
        Transform.LocalScale = scale;
        _canvasGroup.SetAlpha(alpha);
    }

    /// <summary>
    /// Scale and fade share start and length, so the callback comes when both are done: with no
    /// delay and 0.5 seconds, at 0.5.
    /// </summary>
    private void Move(Tween scaling, float alpha, Action<DialogTransitionBase>? whenComplete) => Restart()
        .Insert(_delay, scaling)
        .Insert(_delay, _canvasGroup.DOFadeSafe(alpha, _duration))
        .Insert(_delay + _duration, () => PostTransition(whenComplete));
}
