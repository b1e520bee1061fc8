/*
 * Slides a dialog's group aside by its anchored position while its alpha fades, either at once or
 * as a tween. _Initialize reads the resting position and alpha from the scene and turns the mode
 * into two offsets, one for closing and one for being covered. The overrides build on these
 * values, so it has to run before them. Jump sets the end state directly, while Move tweens
 * towards it and reports back once both tweens are due to have ended.
 */
using System;
using System.Numerics;
using Stage;
using Stage.Tweens;
using Stage.UI;

namespace CV.Praxel;

/// <summary>Moves a group of elements aside while it fades.</summary>
[Requires(typeof(CanvasGroup))]
public class DialogTransitionSlide : DialogTransitionBase
{
    private CanvasGroup? _canvasGroup;
    private Vector2 _basePosition, _offsetClosedHidden, _offsetStackHidden;
    private float _baseAlpha = 1;

    /// <summary>Says where the group goes; its directions follow from it.</summary>
    public Mode SlideMode;

    /// <summary>
    /// _Initialize derives both from the mode, so values set before it are lost.
    /// </summary>
    [Authored(false)]
    public Direction SlideCloseDirection = Direction.Right, SlideHideDirection = Direction.Left;

    // In seconds.
    [Authored]
    protected float _fadeDelay, _fadeDuration = 0.5f, _slideDelay, _slideDuration = 0.5f;

    [Authored]
    protected Ease _easing = Ease.InOutQuad;

    /// <summary>How far it goes.</summary>
    [Authored]
    private float _delta = 400;

    public enum Mode
    {
        /// <summary>To the right when it closes, to the left when it is covered.</summary>
        Dialog = 0,
        /// <summary>To the nearer side.</summary>
        Edge = 1,
        /// <summary>
        /// Down where the anchors leave less room below than above, otherwise up: from 0 to 0.3, 0
        /// &lt; 0.7 gives down, and a tie such as 0.5 to 0.5 gives up.
        /// </summary>
        EdgeVertical = 2,
    }

    public enum Direction
    {
        Auto = 0,
        Edge = 1,
        Left = 2,
        Right = 3,
        Up = 4,
        Down = 5,
    }

    /// <summary>
    /// The later of the two ends: a fade delay of 0.2 with the other defaults gives 0.7, though the
    /// slide ends at 0.5.
    /// </summary>
    public float totalDuration => Math.Max(_fadeDelay + _fadeDuration, _slideDelay + _slideDuration);

    private RectTransform? Own => Transform as RectTransform;

    public Vector3 DirectionToOffset(Direction dir) => dir switch
    {
        Direction.Left => new Vector3(-_delta, 0, 0),
        Direction.Right => new Vector3(_delta, 0, 0),
        Direction.Up => new Vector3(0, _delta, 0),
        Direction.Down => new Vector3(0, -_delta, 0),
        _ => Vector3.Zero,
    };

    public override void HideImmediate() => Jump(_basePosition + _offsetClosedHidden, 0);

    public override void RevealImmediate() => Jump(_basePosition, _baseAlpha);

    public override void TransitionOpen(Action<DialogTransitionBase>? transitionCompleteCB) =>
        Move(Vector2.Zero, _baseAlpha, transitionCompleteCB);

    public override void TransitionReshow(Action<DialogTransitionBase>? transitionCompleteCB) =>
        Move(Vector2.Zero, _baseAlpha, transitionCompleteCB);

    public override void TransitionClose(Action<DialogTransitionBase>? transitionCompleteCB) => Move(_offsetClosedHidden, 0, transitionCompleteCB);

    public override void TransitionHide(Action<DialogTransitionBase>? transitionCompleteCB) => Move(_offsetStackHidden, 0, transitionCompleteCB);

    protected override void _Initialize()
    {
        _canvasGroup = SceneObject.Get<CanvasGroup>();
        // Revealing goes back to this alpha, so a group that is at 0 by now stays invisible when
        // it opens.
        _baseAlpha = _canvasGroup?.Alpha ?? 1;
        (Vector2 min, Vector2 max) = (Own?.AnchorMin ?? default, Own?.AnchorMax ?? default);
        _basePosition = Own?.AnchoredPosition ?? default;
        (SlideCloseDirection, SlideHideDirection) = SlideMode switch
        {
            Mode.Edge => min.X < 1 - max.X ? (Direction.Left, Direction.Left) : (Direction.Right, Direction.Right),
            Mode.EdgeVertical => min.Y < 1 - max.Y ? (Direction.Down, Direction.Down) : (Direction.Up, Direction.Up),
            _ => (Direction.Right, Direction.Left),
        };
        (Vector3 closed, Vector3 hidden) = (DirectionToOffset(SlideCloseDirection), DirectionToOffset(SlideHideDirection));
        (_offsetClosedHidden, _offsetStackHidden) = (new Vector2(closed.X, closed.Y), new Vector2(hidden.X, hidden.Y));
    }

    private void Jump(Vector2 position, float alpha)
    {
        // Comes first, so that a transition under way doesn't overwrite the values set below.
        Stop();
        _canvasGroup.SetAlpha(alpha);
        if (Own is { } own) own.AnchoredPosition = position;
    }

    /// <summary>
    /// The offset counts from the resting position, not from the current one, so an interrupted
    /// transition adds no drift to the next.
    /// </summary>
    private void Move(Vector2 offset, float alpha, Action<DialogTransitionBase>? whenComplete) => Restart().With(_easing)
        .Insert(_slideDelay, Own.DOAnchorPosSafe(_basePosition + offset, _slideDuration))
        .Insert(_fadeDelay, _canvasGroup.DOFadeSafe(alpha, _fadeDuration))
        .Insert(totalDuration, () => PostTransition(whenComplete));
}
