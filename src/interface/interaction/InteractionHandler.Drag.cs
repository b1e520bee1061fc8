using System;
using Stage;
using Stage.UI;

namespace CV.Praxel;

/// <summary>Drags, and what is dropped. All handlers know of the one drag that is under way.</summary>
public partial class InteractionHandler
{
    private static readonly PerEngine<DragState> _drags = new(static () => new DragState());

    public static bool IsDragging => _drags.Current.Handler is not null;

    /// <summary>The object that is dragged, or that waits for the target it was dropped on.</summary>
    public static InteractionDrag? ActiveDragObject
    {
        get => _drags.Current.Object is { IsAlive: true } dragged ? dragged : null;
        internal set => _drags.Current.Object = value;
    }

    /// <summary>Calls back when a drag begins and when it ends.</summary>
    public static void RegisterForDragStartStop(Action action) => _drags.Current.StartStop += action;

    public static void UnregisterForDragStartStop(Action action) => _drags.Current.StartStop -= action;

    public static void ClearDragObject()
    {
        if (ActiveDragObject is { } dragged) dragged.OverValid = false;
        ActiveDragObject = null;
    }

    internal void BeginDrag(PointerData data)
    {
        if (!IsActiveAndEnabled || CurrentInteraction == Interactions.Drag || !Follows(data)) return;
        // The drag has the press, also where that was told to something else, or had left the object by a hair.
        (PointerData, _touch, Pressed, AwaitingSwipe, _awaitsHold) = (data, data.TouchId, true, false, false);
        (StartPosition, CurrentPosition, _drags.Current.Handler) = (data.PressPosition, data.Position, this);
        SetInteraction(Interactions.Drag);
        Guarded.Raise(_drags.Current.StartStop);
        // A target that the object lies on already isn't entered any more.
        foreach (SceneObject hovered in data.Hovered)
        {
            if (hovered != SceneObject && hovered.Get<InteractionHandler>() is { } target && target.HasRegistration(Interactions.Drop)) target.HoverAnew();
        }
    }

    internal void Drag(PointerData data)
    {
        if (CurrentInteraction != Interactions.Drag || !Follows(data)) return;
        (PointerData, CurrentPosition) = (data, data.Position);
        SetPhase(InteractionPhase.While);
    }

    internal void EndDrag(PointerData data)
    {
        // The end of the press told it before, unless something else was pressed.
        if (CurrentInteraction == Interactions.Drag && Follows(data)) FinishDrag(data.IsCancelled);
        Guarded.Raise(_drags.Current.StartStop);
    }

    internal void Drop()
    {
        if (ActiveDragObject?.InteractionHandler is { CurrentInteraction: Interactions.Drag } dragged) dragged.FinishDrag(isCancelled: false);
        if (!IsActiveAndEnabled || ActiveDragObject is null) return;
        SetInteraction(Interactions.Drop);
        SetPhase(IsRefused ? InteractionPhase.Cancel : InteractionPhase.Success);
        ClearDragObject();
    }

    /// <summary>Ends a drag whose object or handler goes away.</summary>
    internal void CancelDrag()
    {
        if (CurrentInteraction != Interactions.Drag) return;
        FinishDrag(isCancelled: true);
        Guarded.Raise(_drags.Current.StartStop);
    }

    private static bool IsRefused => ActiveDragObject is { OverValid: false, CancelWithoutValidTarget: true };

    private void FinishDrag(bool isCancelled)
    {
        (_touch, Pressed) = (null, false);
        if (_drags.Current.Handler == this) _drags.Current.Handler = null;
        // Who hears how it ended may hide or destroy the object, which can't cancel the drag any more.
        bool isUnderWay = CurrentPhase < InteractionPhase.Success;
        if (isUnderWay) SetPhase(isCancelled || IsRefused ? InteractionPhase.Cancel : InteractionPhase.Success);
        SetInteraction(Interactions.Idle);
        // No target will take the dragged object any more.
        if (isCancelled && isUnderWay) ClearDragObject();
        // The pointer may have left during the drag.
        Over = PointerData?.Hovered.Contains(SceneObject) ?? false;
    }

    private void HoverAnew()
    {
        CloseMultiTap();
        SetInteraction(Interactions.Idle);
        SetInteraction(Interactions.Hover);
    }

    private sealed class DragState
    {
        public InteractionHandler? Handler;
        public InteractionDrag? Object;
        public Action? StartStop;
    }
}

/// <summary>Hands the drags of its object on. The handler adds it where a feature wants them: without one, a list around it can scroll.</summary>
public class InteractionDragHandler : ScriptBehaviour, IBeginDragHandler, IDragHandler, IEndDragHandler
{
    public InteractionHandler? InteractionHandler { get; set; }

    public void OnBeginDrag(PointerData data) => InteractionHandler?.BeginDrag(data);

    public void OnDrag(PointerData data) => InteractionHandler?.Drag(data);

    public void OnEndDrag(PointerData data) => InteractionHandler?.EndDrag(data);

    protected override void WhenDestroyed() => InteractionHandler = null;
}

/// <summary>Hands on what is dropped on its object.</summary>
public class InteractionDropHandler : ScriptBehaviour, IDropHandler
{
    public InteractionHandler? InteractionHandler { get; set; }

    public void OnDrop(PointerData data) => InteractionHandler?.Drop();

    protected override void WhenDestroyed() => InteractionHandler = null;
}
