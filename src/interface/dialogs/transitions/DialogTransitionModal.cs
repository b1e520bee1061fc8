/*
 * Animates a modal dialog in stages: backdrop, panel, then the parts on the panel. _Initialize
 * records the pose of the panel as it was laid out, and later positions, turns and scales are
 * worked out from that pose. Opening and reshowing share Enter, closing and hiding share Leave;
 * each builds one sequence whose last entry calls back. The immediate methods stop that sequence
 * and set the end poses directly.
 */
using System;
using System.Collections.Generic;
using System.Linq;
using System.Numerics;
using Stage;
using Stage.Tweens;
using Stage.UI;

namespace CV.Praxel;

/// <summary>Darkens what lies behind, brings a panel in from below, and lets its parts pop into it. Offered to stories.</summary>
public class DialogTransitionModal : DialogTransitionBase
{
    private const float Step = 0.25f, ChildStep = 0.35f;

    /// <summary>
    /// Hidden parts are a tenth too large, and shrink to 1 when Enter brings them in.
    /// </summary>
    private static readonly Vector3 _childrenScale = new(1.1f);

    /// <summary>The backdrop, where there is one.</summary>
    public CanvasGroup? DarkBG;

    /// <summary>The panel.</summary>
    public CanvasGroup? SlideBackground;

    /// <summary>Parts of the panel that come after it: some bounce, the others only grow.</summary>
    public List<CanvasGroup> TransitionChildren = [], TransitionChildrenSubtle = [];

    /// <summary>Where the hidden panel is, seen from its place, and by how many degrees it is turned.</summary>
    [Authored]
    private Vector3 _offscreenDelta = new(0, -100, 0);

    [Authored]
    private float _offscreenRotationDelta = 3;

    /// <summary>
    /// Without a panel these stay as they are here, since _Initialize returns early.
    /// </summary>
    private Vector3 _baseModalPosition, _baseModalRotation, _baseModalScale = Vector3.One;
    private float _baseModalAlpha = 1;

    private RectTransform? Panel => SlideBackground?.Transform as RectTransform;

    /// <summary>
    /// Evaluated anew at each use, so parts that were added or destroyed in the meantime are taken
    /// into account.
    /// </summary>
    private IEnumerable<CanvasGroup> Children => TransitionChildren.Concat(TransitionChildrenSubtle).Where(static child => child is { IsAlive: true });

    public override void HideImmediate()
    {
        DarkBG.SetAlpha(0);
        // The panel begins 5% too large. Enter takes that back in a short step of its own, just
        // before the parts appear.
        Jump(_baseModalPosition + _offscreenDelta, _offscreenRotationDelta, _baseModalScale * 1.05f, 0);
        PlaceChildren(0, _childrenScale);
    }

    public override void RevealImmediate()
    {
        DarkBG.SetAlpha(1);
        Jump(_baseModalPosition, 0, _baseModalScale, _baseModalAlpha);
        PlaceChildren(1, Vector3.One);
    }

    public override void TransitionOpen(Action<DialogTransitionBase>? transitionCompleteCB) => Enter(withChildren: true, transitionCompleteCB);

    /// <summary>
    /// Leave changes neither the parts nor the scale of the panel, so after a hide they are still
    /// in place and come back with the panel.
    /// </summary>
    public override void TransitionReshow(Action<DialogTransitionBase>? transitionCompleteCB) => Enter(withChildren: false, transitionCompleteCB);

    public override void TransitionClose(Action<DialogTransitionBase>? transitionCompleteCB) => Leave(withLift: true, transitionCompleteCB);

    public override void TransitionHide(Action<DialogTransitionBase>? transitionCompleteCB) => Leave(withLift: false, transitionCompleteCB);

    protected override void _Initialize()
    {
        if (Panel is not { } panel) return;
        (_baseModalPosition, _baseModalRotation) = (new Vector3(panel.AnchoredPosition, 0), panel.LocalEulerAngles);
        (_baseModalScale, _baseModalAlpha) = (panel.LocalScale, SlideBackground!.Alpha);
    }

    private Vector3 Turned(float degrees) => _baseModalRotation + new Vector3(0, 0, degrees);

    private Tween MoveTo(Vector3 offset, float duration)
    {
        // Only X and Y are used; a Z in the offset has no effect.
        Vector3 place = _baseModalPosition + offset;
        return Panel.DOAnchorPosSafe(place.X, place.Y, duration);
    }

    private void Jump(Vector3 position, float turn, Vector3 scale, float alpha)
    {
        Stop();
        SlideBackground.SetAlpha(alpha);
        // The alpha is set above, since it needs no RectTransform, unlike the rest of the pose.
        if (Panel is not { } panel) return;
        (panel.AnchoredPosition, panel.LocalEulerAngles, panel.LocalScale) = (new Vector2(position.X, position.Y), Turned(turn), scale);
    }

    private void PlaceChildren(float alpha, Vector3 scale)
    {
        foreach (CanvasGroup child in Children) (child.Alpha, child.Transform.LocalScale) = (alpha, scale);
    }

    private void Enter(bool withChildren, Action<DialogTransitionBase>? whenComplete)
    {
        Tween sequence = Restart().With(Ease.InOutQuad);
        // The start of the next stage. Opening with a backdrop: the panel starts at 0.25, its
        // scale at 0.5, the parts at 0.6, and the callback comes at 0.95. Without a backdrop all
        // of that is 0.25 earlier.
        float time = 0;
        if (DarkBG is { IsAlive: true })
        {
            sequence.Insert(0, DarkBG.DOFadeSafe(1, Step));
            time = Step;
        }

        // The fade takes half the time of the move, so the panel has its full alpha before it
        // arrives.
        sequence.Insert(time, SlideBackground.DOFadeSafe(_baseModalAlpha, Step / 2))
            .Insert(time, MoveTo(Vector3.Zero, Step))
            .Insert(time, Panel.DOLocalRotateSafe(_baseModalRotation, Step));
        time += Step;
        if (withChildren)
        {
            sequence.Insert(time, Panel.DOScaleSafe(_baseModalScale, 0.1f));
            time += 0.1f;
            foreach (CanvasGroup child in Children)
            {
                Tween scaling = child.Transform.DOScaleSafe(1, ChildStep);
                // The list decides the easing: a part in TransitionChildren bounces, even if it is
                // in the subtle list too.
                sequence.Insert(time, TransitionChildren.Contains(child) ? scaling.With(Ease.OutBounce, 0.15f, 0.45f) : scaling.With(Ease.OutQuad))
                    .Insert(time, child.DOFadeSafe(1, ChildStep));
            }

            time += ChildStep;
        }

        sequence.Insert(time, () => PostTransition(whenComplete));
    }

    private void Leave(bool withLift, Action<DialogTransitionBase>? whenComplete)
    {
        Tween sequence = Restart().With(Ease.InOutQuad);
        // The lift ends at 0.1 and the way down starts at 0.25, so the panel rests for a moment in
        // between.
        if (withLift) sequence.Insert(0, MoveTo(new Vector3(0, 10, 0), 0.1f));
        if (DarkBG is { IsAlive: true }) sequence.Insert(Step, DarkBG.DOFadeSafe(0, Step));
        // The turn is opposite to that of HideImmediate: with 3 degrees the panel comes in from +3
        // when opened and leaves to -3. It fades in the last half of its way, from 0.375 to 0.5,
        // where the callback follows.
        sequence.Insert(Step, Panel.DOLocalRotateSafe(Turned(-_offscreenRotationDelta), Step))
            .Insert(Step, MoveTo(_offscreenDelta, Step))
            .Insert(Step * 1.5f, SlideBackground.DOFadeSafe(0, Step / 2))
            .Insert(Step * 2, () => PostTransition(whenComplete));
    }
}
