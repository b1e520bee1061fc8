/*
 * Moves an element between a closed and an open layout by tweening its four edges, and can turn
 * round midway. Move measures the way to the target layout, then starts four edge tweens and a
 * linear one for _interval, whose setter Show writes the edges to the element. Complete sets the
 * exact end, clears the state, calls back and switches a closed element off. _interval outlives a
 * single transition: it tells how much of the way is open, and so how long the next move takes.
 * Both layouts must be alive, or nothing moves.
 */
using System;
using System.Numerics;
using Stage;
using Stage.Tweens;

namespace CV.Praxel;

/// <summary>
/// Moves the edges of an element between two layouts, which other elements show. One that is turned round on its way goes back in the
/// time that it has spent.
/// </summary>
[Requires(typeof(RectTransform))]
public class DialogTransitionRectTransform : DialogTransitionBase
{
    /// <summary>
    /// Below this sum of distances the element counts as being there already, and no tween is
    /// started.
    /// </summary>
    private const float SameLayout = 1e-10f;

    [Authored]
    private RectTransform? _close, _open;

    /// <summary>For the whole way, in seconds.</summary>
    [Authored]
    private float _transitionTime;

    /// <summary>Whether an edge with a shorter way arrives earlier.</summary>
    [Authored]
    private bool _allEdgesMoveAtTheSameSpeed;

    /// <summary>
    /// For the edges alone; _interval runs linearly, because it measures time.
    /// </summary>
    public Ease Ease = Ease.OutQuad;

    private Transition _transition;

    /// <summary>How far it is open: up to the time of the whole way.</summary>
    private float _interval;

    /// <summary>
    /// The tweens change these copies, and Place writes them together. Move adds measured distances
    /// to the current offsets: while the anchors stay the same, an offset and its edge move by the
    /// same amount.
    /// </summary>
    private Vector2 _offsetMin, _offsetMax, _targetMin, _targetMax;
    private Action<DialogTransitionBase>? _whenComplete;

    private enum Transition : byte
    {
        None = 0,
        Opening = 1,
        Closing = 2,
    }

    /// <summary>
    /// The value 4 is a flag for movement: Opening is 4 + 1 and Closing 4 + 2. CurrentState never
    /// gives InTransition alone.
    /// </summary>
    public enum State : byte
    {
        PartiallyOpen = 0,
        Open = 1,
        Closed = 2,
        InTransition = 4,
        Opening = 5,
        Closing = 6,
    }

    /// <summary>
    /// The exact comparison works because Jump, Move and Complete assign the end values themselves,
    /// not results of a calculation.
    /// </summary>
    public State CurrentState => _transition switch
    {
        Transition.Opening => State.Opening,
        Transition.Closing => State.Closing,
        _ when _interval == _transitionTime => State.Open,
        _ => _interval == 0 ? State.Closed : State.PartiallyOpen,
    };

    /// <summary>The size of the open layout. Without one it is 0, and can't be set.</summary>
    public float OpenWidth { get => GetOpenSize(Axis.Horizontal); set => SetOpenSize(Axis.Horizontal, value); }

    public float OpenHeight { get => GetOpenSize(Axis.Vertical); set => SetOpenSize(Axis.Vertical, value); }

    private bool IsValid => IsAlive && _close is { IsAlive: true } && _open is { IsAlive: true };

    private RectTransform Own => (RectTransform)Transform;

    public override void HideImmediate() => Jump(_close, 0, false);

    public override void RevealImmediate() => Jump(_open, _transitionTime, true);

    public override void TransitionOpen(Action<DialogTransitionBase>? transitionCompleteCB) => Move(Transition.Opening, transitionCompleteCB);

    public override void TransitionReshow(Action<DialogTransitionBase>? transitionCompleteCB) => Move(Transition.Opening, transitionCompleteCB);

    public override void TransitionClose(Action<DialogTransitionBase>? transitionCompleteCB) => Move(Transition.Closing, transitionCompleteCB);

    public override void TransitionHide(Action<DialogTransitionBase>? transitionCompleteCB) => Move(Transition.Closing, transitionCompleteCB);

    /// <summary>
    /// Gives the corners in the space of the parent: a position of (10, 0) and a Rect.Min of (-50,
    /// -20) make (-40, -20). Elements can be compared this way only if their parents share that
    /// space; turn and scale are not counted.
    /// </summary>
    private static (Vector2 Min, Vector2 Max) Measure(RectTransform element)
    {
        var at = new Vector2(element.LocalPosition.X, element.LocalPosition.Y);
        return (at + element.Rect.Min, at + element.Rect.Max);
    }

    private float GetOpenSize(Axis axis) => IsValid ? _open!.Size[(int)axis] : 0;

    private void SetOpenSize(Axis axis, float size)
    {
        if (IsValid) _open!.SetSize(axis, size);
    }

    private void Jump(RectTransform? layout, float interval, bool isActive)
    {
        if (!IsValid) return;
        Stop();
        (_transition, _whenComplete, _interval) = (Transition.None, null, interval);
        (Own.AnchorMin, Own.AnchorMax) = (layout!.AnchorMin, layout.AnchorMax);
        // These offsets fit only because the anchors of the layout were taken over first.
        Place(layout.OffsetMin, layout.OffsetMax);
        SceneObject.SetActive(isActive);
    }

    /// <summary>
    /// Moves the edges to the other layout. A transition without its layouts ends at once, since the dialog waits for it.
    /// </summary>
    private void Move(Transition transition, Action<DialogTransitionBase>? whenComplete)
    {
        if (!IsValid)
        {
            PostTransition(whenComplete);
            return;
        }

        // The same direction again doesn't restart the move. The new callback joins those that
        // wait for its end.
        if (_transition == transition)
        {
            _whenComplete += whenComplete;
            return;
        }

        bool opens = transition == Transition.Opening;
        if (opens) SceneObject.SetActive(true);
        Stop();
        (_transition, _whenComplete) = (transition, null);
        (Vector2 Min, Vector2 Max) from = Measure(Own), to = Measure(opens ? _open! : _close!);
        (Vector2 min, Vector2 max) = (to.Min - from.Min, to.Max - from.Max);
        (Vector2 minWay, Vector2 maxWay) = (Vector2.Abs(min), Vector2.Abs(max));
        if (minWay.X + maxWay.X + minWay.Y + maxWay.Y <= SameLayout)
        {
            (_transition, _interval) = (Transition.None, opens ? _transitionTime : 0);
            PostTransition(whenComplete);
            return;
        }

        (_offsetMin, _offsetMax) = (Own.OffsetMin, Own.OffsetMax);
        (_targetMin, _targetMax) = (_offsetMin + min, _offsetMax + max);
        _whenComplete = whenComplete;
        // If opening takes 0.4 seconds and is turned round after 0.1, closing takes 0.1. Opening
        // again from that point would take the remaining 0.3.
        float time = opens ? _transitionTime - _interval : _interval;
        // Zero means that all edges take the whole time.
        float longest = _allEdgesMoveAtTheSameSpeed ? Math.Max(Math.Max(minWay.X, maxWay.X), Math.Max(minWay.Y, maxWay.Y)) : 0;
        Restart()
            .Insert(0, Edge(() => _offsetMin.X, x => _offsetMin.X = x, _targetMin.X, minWay.X))
            .Insert(0, Edge(() => _offsetMin.Y, y => _offsetMin.Y = y, _targetMin.Y, minWay.Y))
            .Insert(0, Edge(() => _offsetMax.X, x => _offsetMax.X = x, _targetMax.X, maxWay.X))
            .Insert(0, Edge(() => _offsetMax.Y, y => _offsetMax.Y = y, _targetMax.Y, maxWay.Y))
            .Insert(0, Tween.To(() => _interval, Show, opens ? _transitionTime : 0, time).With(Ease.Linear))
            .Insert(time, Complete);

        // At the same speed, time is shared out by distance: with ways of 100 and 50 and a time of
        // 0.4, the shorter edge arrives after 0.2.
        Tween Edge(Func<float> get, Action<float> set, float target, float way) =>
            Tween.To(get, set, target, longest > 0 ? time * way / longest : time).With(Ease);
    }

    /// <summary>Places the edges as they are now. This tween comes after those that move them.</summary>
    private void Show(float interval)
    {
        _interval = interval;
        Place(_offsetMin, _offsetMax);
    }

    private void Complete()
    {
        bool closes = _transition == Transition.Closing;
        // The state is cleared before the callback runs, since the callback may start another
        // transition, which needs these fields.
        Action<DialogTransitionBase>? whenComplete = _whenComplete;
        (_transition, _whenComplete, _interval) = (Transition.None, null, closes ? 0 : _transitionTime);
        // Sets the exact targets, wherever the last step of the tweens left the edges.
        Place(_targetMin, _targetMax);
        Guarded.Raise(whenComplete, this);
        // The callback may have opened the element again or destroyed it. In both cases it must
        // not be switched off here.
        if (closes && _transition == Transition.None && IsAlive) SceneObject.SetActive(false);
    }

    private void Place(Vector2 min, Vector2 max)
    {
        if (IsAlive) (Own.OffsetMin, Own.OffsetMax) = (min, max);
    }
}
