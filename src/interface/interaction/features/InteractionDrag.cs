using System;
using System.Collections.Generic;
using System.Numerics;
using CV.Core;
using Stage;
using Stage.Drawing;
using Stage.Physics;
using Stage.UI;

namespace CV.Praxel;

/// <summary>The object can be dragged, and dropped on targets that take its key.</summary>
public class InteractionDrag : InteractionFeature<InteractionDrag.AnimationFeatures, InteractionDrag.UXEvent, InteractionDrag.OnPair>
{
    private readonly List<Collider> _physicsColliders = [];
    private readonly List<CanvasGroup> _canvasGroups = [];
    private AnimatorBinding? _overTarget, _overValidTarget;

    /// <summary>The local position from which it is dragged.</summary>
    private Vector3 _startPosition;

    public InteractionDrag() => UXEvents = [];

    [Authored]
    public InteractionDropKey? Key { get; set; }

    /// <summary>Whether a release over no valid target counts as a cancelled drag.</summary>
    [Authored]
    public bool CancelWithoutValidTarget { get; set; }

    /// <summary>Whether a cancelled drag puts the object back.</summary>
    [Authored]
    public bool ReturnOnCancel { get; set; }

    public bool OverValid { get; set; }

    /// <summary>Whether the object is over a target that refuses it, or has left a target.</summary>
    public bool OverInvalid { get; set; }

    public void DragOverState(bool isMatch, bool isInvalid)
    {
        SetAnimator(_overTarget, Boxed.Of(isMatch));
        SetAnimator(_overValidTarget, Boxed.Of(!isInvalid));
        if (InteractionHandler is { Pressed: true }) (OverValid, OverInvalid) = (isMatch, isInvalid);
    }

    /// <summary>While it is off, pointers reach what lies below the object.</summary>
    public void SetCollisionState(bool state)
    {
        foreach (Collider collider in _physicsColliders) collider.Enabled = state;
        foreach (CanvasGroup group in _canvasGroups) group.Interactable = state;
    }

    protected override void WhenWoken()
    {
        TakeRecords(Interactions.Drag);
        SceneObject.GetAllBelow(_physicsColliders, includeInactive: true);
        SceneObject.GetAllBelow(_canvasGroups, includeInactive: true);

        Register(Interactions.Drag, InteractionPhase.Start, DragStart);
        Register(Interactions.Drag, InteractionPhase.While, DragUpdate);
        Register(Interactions.Drag, InteractionPhase.Cancel, DragCancel);
        Register(Interactions.Drag, InteractionPhase.End, DragEnd);

        BindAnimation(AnimationFeatures.Dragging, static _ => Boxed.Of(InteractionHandler.IsDragging), (Interactions.Drag, null));
        _overTarget = BindAnimation(AnimationFeatures.DragOverTarget, On);
        _overValidTarget = BindAnimation(AnimationFeatures.DragValidTarget, On);
        BindAnimation(AnimationFeatures.OnDragStart, On, (Interactions.Drag, InteractionPhase.Start));
        BindAnimation(AnimationFeatures.OnDragWhile, On, (Interactions.Drag, InteractionPhase.While));
        BindAnimation(AnimationFeatures.OnDragSuccess, On, (Interactions.Drag, InteractionPhase.Success));
        BindAnimation(AnimationFeatures.OnDragCancel, On, (Interactions.Drag, InteractionPhase.Cancel));
        BindAnimation(AnimationFeatures.OnDragEnd, EndOver, (Interactions.Drag, InteractionPhase.End));
    }

    protected override void WhenDestroyed()
    {
        if (InteractionHandler.ActiveDragObject == this) InteractionHandler?.CancelDrag();
        base.WhenDestroyed();
    }

    private void DragStart(InteractionHandler handler)
    {
        SetCollisionState(false);
        (_startPosition, OverValid, OverInvalid) = (Transform.LocalPosition, false, false);
        InteractionHandler.ActiveDragObject = this;
    }

    /// <summary>Moves the object to the pointer. It stays as far from the camera as it was; in an overlay, in its parent's plane.</summary>
    private void DragUpdate(InteractionHandler handler)
    {
        Vector2 pointer = handler.CurrentPosition;
        if (handler.PointerData?.PressCamera is not { IsAlive: true } camera) UIHelpers.PlaceOnScreen(Transform, pointer);
        else Transform.Position = camera.ScreenToWorld(new Vector3(pointer, camera.WorldToScreen(Transform.Position).Z));
    }

    private void DragCancel(InteractionHandler handler)
    {
        if (ReturnOnCancel) Transform.LocalPosition = _startPosition;
    }

    private void DragEnd(InteractionHandler handler)
    {
        SetCollisionState(true);
        // No target will take the dragged object any more.
        if (!OverValid && !OverInvalid && InteractionHandler.ActiveDragObject == this) InteractionHandler.ClearDragObject();
    }

    private object EndOver(InteractionHandler handler)
    {
        DragOverState(false, true);
        return Boxed.True;
    }

    /// <inheritdoc cref="InteractionTap.AnimationFeatures"/>
    [Flags]
    public enum AnimationFeatures
    {
        None = 0,
        Dragging = 1,
        DragOverTarget = 2,
        DragValidTarget = 4,
        OnDragStart = 8,
        OnDragWhile = 16,
        OnDragSuccess = 32,
        OnDragCancel = 64,
        OnDragEnd = 128,
    }

    public class UXEvent : InteractionEventBase
    {
        public string EventName = "";

        public override void Invoke(InteractionHandler handler) => handler.PublishEvent(EventName);
    }

    /// <summary>Calls with the way of the drag so far.</summary>
    public class OnPair : UXEvent
    {
        public SceneEvent<Vector2> OnEvent = new();

        public override void Invoke(InteractionHandler handler) => OnEvent.Raise(handler.NetDelta);
    }
}
