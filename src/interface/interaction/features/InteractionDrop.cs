/*
 * Lets a target answer an object that is dragged over it, leaves it or is dropped on it. The
 * handlers registered in WhenWoken find the drag through InteractionHandler.ActiveDragObject,
 * which InteractionDrag sets when a drag starts. On entering, the two keys are compared and the
 * verdict goes both ways: to the dragged object through DragOverState, and to this target's own
 * animator through OverState and ValidState. A successful drop then reparents or moves the dragged
 * object.
 */
using System;
using System.Numerics;
using CV.Core;
using Stage;

namespace CV.Praxel;

/// <summary>A place for what is dragged, if its key fits.</summary>
public class InteractionDrop : InteractionFeature<InteractionDrop.AnimationFeatures, InteractionDrop.UXEvent, InteractionDrop.OnPair>
{
    /// <summary>
    /// No interaction triggers these three; their values are written by OverState, ValidState and
    /// HintState.
    /// </summary>
    private AnimatorBinding? _overState, _validState, _hintState;

    [Authored]
    public InteractionDropKey? Key { get; set; }

    /// <summary>Holds what was dropped here.</summary>
    [Authored]
    public Transform? DropContainer { get; set; }

    /// <summary>Whether what is dropped moves to the place itself.</summary>
    [Authored]
    public bool Snap { get; set; }

    public void OverState(bool state) => SetAnimator(_overState, Boxed.Of(state));

    public void ValidState(bool state) => SetAnimator(_validState, Boxed.Of(state));

    /// <summary>Shows whether what is dragged could be dropped here.</summary>
    public void HintState() => SetAnimator(_hintState, Boxed.Of(
        InteractionHandler.IsDragging && InteractionHandler.ActiveDragObject is { } dragged && InteractionDropKey.CompareMatch(dragged.Key, Key)));

    protected override void WhenWoken()
    {
        // Records are authored with a DropPhase, so the handler's own phase has to be worked out
        // before TakeRecords receives them.
        foreach (UXEvent record in UXEvents) record.IPhase = PhaseOf(record.Phase);
        foreach (OnPair record in OnEngineEvents) record.IPhase = PhaseOf(record.Phase);
        TakeRecords(Interactions.Drop);
        // Stays after TakeRecords, which is given Drop for the whole lot: Enter and Exit records
        // belong to Hover instead.
        foreach (UXEvent record in UXEvents) record.Interaction = InteractionOf(record.Phase);
        foreach (OnPair record in OnEngineEvents) record.Interaction = InteractionOf(record.Phase);

        Register(Interactions.Hover, InteractionPhase.Start, DragOver);
        Register(Interactions.Hover, InteractionPhase.End, DragExit);
        Register(Interactions.Drop, InteractionPhase.Success, DragDrop);

        _overState = BindAnimation(AnimationFeatures.DropOver, On);
        _validState = BindAnimation(AnimationFeatures.DropValid, On);
        _hintState = BindAnimation(AnimationFeatures.DropHint, On);
        // A drag starts on another object, so no interaction of this target would refresh the
        // hint. Without the binding there is nothing to refresh.
        if (_hintState is not null) InteractionHandler.RegisterForDragStartStop(HintState);
        BindAnimation(AnimationFeatures.OnDropEnter, On, (Interactions.Hover, InteractionPhase.Start));
        BindAnimation(AnimationFeatures.OnDropExit, On, (Interactions.Hover, InteractionPhase.End));
        BindAnimation(AnimationFeatures.OnDropSuccess, On, (Interactions.Drop, InteractionPhase.Success));
        BindAnimation(AnimationFeatures.OnDropCancel, On, (Interactions.Drop, InteractionPhase.Cancel));
        BindAnimation(AnimationFeatures.OnDropEnd, On, (Interactions.Drop, InteractionPhase.End));
    }

    protected override void WhenDestroyed()
    {
        // Also runs when no hint was bound and nothing had been registered.
        InteractionHandler.UnregisterForDragStartStop(HintState);
        base.WhenDestroyed();
    }

    /// <summary>
    /// Works as a pair with PhaseOf: Enter becomes Hover with Start, InvalidDrop becomes Drop with
    /// Cancel.
    /// </summary>
    private static Interactions InteractionOf(DropPhase phase) => phase is DropPhase.Enter or DropPhase.Exit ? Interactions.Hover : Interactions.Drop;

    /// <summary>
    /// Exit and End both give InteractionPhase.End; InteractionOf keeps them apart, as Hover for
    /// Exit and Drop for End.
    /// </summary>
    private static InteractionPhase PhaseOf(DropPhase phase) => phase switch
    {
        DropPhase.Enter => InteractionPhase.Start,
        DropPhase.Drop => InteractionPhase.Success,
        DropPhase.InvalidDrop => InteractionPhase.Cancel,
        _ => InteractionPhase.End,
    };

    /// <summary>Tells the dragged object whether it may be dropped here. A key that neither fits nor is refused passes by.</summary>
    private void DragOver(InteractionHandler handler)
    {
        if (InteractionHandler.ActiveDragObject is not { } dragged) return;
        bool isMatch = InteractionDropKey.CompareMatch(dragged.Key, Key);
        // A key that is neither included nor refused returns before any state changes. Past this
        // line, not matching means refused, which is why !isMatch can serve as the invalid flag.
        if (!isMatch && !InteractionDropKey.CompareInvalid(dragged.Key, Key)) return;
        dragged.DragOverState(isMatch, !isMatch);
        OverState(true);
        ValidState(isMatch);
    }

    private void DragExit(InteractionHandler handler)
    {
        // Leaving withdraws the verdict without comparing keys. The target's own states below are
        // switched off even when nothing is being dragged.
        InteractionHandler.ActiveDragObject?.DragOverState(false, true);
        OverState(false);
        ValidState(false);
    }

    /// <summary>
    /// Keys are not compared here; the Success phase brings the call. With neither a live container
    /// nor Snap, the object stays where it was released.
    /// </summary>
    private void DragDrop(InteractionHandler handler)
    {
        if (InteractionHandler.ActiveDragObject is not { } dragged) return;
        if (DropContainer is { IsAlive: true } container)
        {
            // The parent has to change first, because the zero position below is meant in the
            // container's space.
            dragged.Transform.SetParent(container);
            if (Snap) dragged.Transform.LocalPosition = Vector3.Zero;
        }
        else if (Snap)
        {
            // With no live container the parent is kept, so the world position is copied.
            dragged.Transform.Position = Transform.Position;
        }
    }

    /// <inheritdoc cref="InteractionTap.AnimationFeatures"/>
    [Flags]
    public enum AnimationFeatures
    {
        None = 0,
        DropOver = 1,
        DropValid = 2,
        DropHint = 4,
        OnDropEnter = 8,
        OnDropExit = 16,
        OnDropSuccess = 32,
        OnDropCancel = 64,
        OnDropEnd = 128,
    }

    public enum DropPhase
    {
        Enter = 0,
        Exit = 1,
        Drop = 2,
        InvalidDrop = 3,
        End = 4,
    }

    /// <summary>Published with what is dragged, and only while there is something.</summary>
    public class UXEvent : InteractionEventBase
    {
        public DropPhase Phase = DropPhase.Drop;
        public string EventName = "";

        public override void Invoke(InteractionHandler handler)
        {
            if (InteractionHandler.ActiveDragObject is { } dragged) handler.PublishEvent(EventName, "drag_object", dragged.SceneObject);
        }
    }

    public class OnPair : InteractionEventBase
    {
        /// <summary>
        /// Starts as Enter, the zero value, whereas a UXEvent starts as Drop.
        /// </summary>
        public DropPhase Phase;
        public SceneEvent OnEvent = new();

        /// <summary>
        /// Unlike UXEvent, this does not ask for a dragged object, so an Enter pair is raised by a
        /// plain hover too.
        /// </summary>
        public override void Invoke(InteractionHandler handler) => OnEvent.Raise();
    }
}
