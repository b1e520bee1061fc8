/*
 * Turns one pointer's position, hit and touch in a frame into enter, exit, press, click, drag,
 * drop and scroll events. Pointers calls Run with what it found, and Leave when the pointer goes
 * away. Within Run the order is fixed: what is gone or cancelled ends first, then a drag may
 * begin, then hovering is updated, and only then come press, drag, release and wheel. The lists of
 * told components let the ending events reach those that were disabled in between.
 */
using System;
using System.Collections.Generic;
using System.Numerics;
using Stage.Input;

namespace Stage.UI;

/// <summary>
/// One pointer, and the components that it has told. The order of the events counts: a drag begins before the pointer leaves the
/// object, and ends after the drop.
/// </summary>
internal sealed class Pointer
{
    /// <summary>
    /// Holds the previous Hovered while Hover compares; it is filled anew on each call.
    /// </summary>
    private readonly List<SceneObject> _before = [];

    /// <summary>The components that have to be told when it ends.</summary>
    private readonly List<Component> _entered = [], _pressed = [], _dragging = [];

    /// <summary>The object that gets the click if the pointer is still over it at the end.</summary>
    private SceneObject? _clicked;

    /// <summary>An object that lost its press to a drag: until the end of that, the pointer isn't over it.</summary>
    private SceneObject? _lost;

    public Pointer(int touchId) => Data.TouchId = touchId;

    public PointerData Data { get; } = new();

    /// <summary>
    /// False while a drag is only possible: Dragged is set from the press on, IsDragging when the
    /// drag begins.
    /// </summary>
    public bool IsDragging(SceneObject element) => Data.IsDragging && Data.Dragged == element;

    public void Run(Pointers pointers, Vector2 position, Hit hit, Touch? touch, Vector2 wheel)
    {
        (Data.Delta, Data.Position, Data.Hit, Data.Wheel) = (position - Data.Position, position, hit, wheel);
        // A new finger's Position is still zero, so a touch at (300, 200) would otherwise report
        // that as its movement.
        if (touch is { Phase: TouchPhase.Began }) Data.Delta = Vector2.Zero;
        LetGoOfWhatIsGone();
        if (touch is { Phase: TouchPhase.Cancelled }) Cancel();
        // Comes before Hover, so that OnBeginDrag runs before the exits that the same movement
        // causes.
        if (IsDragDue(pointers)) BeginDrag();
        Hover(hit.Object);
        if (touch is { Phase: TouchPhase.Began } press) Press(pointers, press);
        if (Data.IsDragging && Data.Delta != Vector2.Zero)
            PointerEvents.Send<IDragHandler>(Data.Dragged, Data, static (handler, data) => handler.OnDrag(data));
        if (touch is { Phase: TouchPhase.Ended }) Release(pointers);
        if (wheel != Vector2.Zero) PointerEvents.SendUp<IScrollHandler>(hit.Object, Data, static (handler, data) => handler.OnScroll(data));
    }

    /// <summary>No event system is enabled any more, or the finger is gone.</summary>
    public void Leave()
    {
        Cancel();
        Hover(null);
    }

    private bool IsDragDue(Pointers pointers)
    {
        // A pointer that hasn't moved begins no drag, even with a threshold of zero, which any
        // distance would meet.
        if (Data.IsDragging || Data.Dragged == null || Data.Position == Data.PressPosition) return false;
        float threshold = Data.HasThreshold ? pointers.Active?.DragThreshold ?? 0 : 0;
        // Compares squares to spare the root: with a threshold of 10, a move by (6, 8) gives 36 +
        // 64 = 100 and just begins the drag.
        return Vector2.DistanceSquared(Data.Position, Data.PressPosition) >= threshold * threshold;
    }

    /// <summary>Begins a drag. If the pressed object doesn't take it itself, its press ends.</summary>
    private void BeginDrag()
    {
        (Data.IsDragging, _clicked) = (true, null);
        PointerEvents.Send<IBeginDragHandler>(Data.Dragged, Data, static (handler, data) => handler.OnBeginDrag(data), _dragging);
        if (Data.Pressed == null || Data.Pressed == Data.Dragged) return;
        _lost = Data.Pressed;
        // Taking it out of Hovered first keeps the following Hover from sending a second exit.
        if (Data.Hovered.Remove(_lost)) Exit(_lost);
        EndPress();
    }

    private void Hover(SceneObject? target)
    {
        _before.Clear();
        _before.AddRange(Data.Hovered);
        Data.Hovered.Clear();
        for (Transform? at = target == null ? null : target.Transform; at is not null; at = at.Parent)
        {
            // The object that lost its press counts as not hovered, though the objects above it
            // still do.
            if (at.SceneObject != _lost) Data.Hovered.Add(at.SceneObject);
        }

        foreach (SceneObject left in _before)
        {
            if (!Data.Hovered.Contains(left)) Exit(left);
        }

        // Enters go from the top of the hierarchy down, exits from the bottom up. Moving from one
        // child to its sibling tells only these two, as their parent is in both lists.
        for (int i = Data.Hovered.Count - 1; i >= 0; i--)
        {
            if (!_before.Contains(Data.Hovered[i]))
                PointerEvents.Send<IEnterHandler>(Data.Hovered[i], Data, static (handler, data) => handler.OnPointerEnter(data), _entered);
        }
    }

    private void Exit(SceneObject left)
    {
        PointerEvents.SendEnd<IExitHandler>(left, Data, static (handler, data) => handler.OnPointerExit(data), _entered);
        // Runs backwards because RemoveAt shifts the later entries. Dead components go too,
        // whichever object they were on.
        for (int i = _entered.Count - 1; i >= 0; i--)
        {
            if (!_entered[i].IsAlive || _entered[i].SceneObject == left) _entered.RemoveAt(i);
        }
    }

    private void Press(Pointers pointers, Touch touch)
    {
        SceneObject? hit = Data.Hit.Object;
        (Data.TouchId, Data.PressPosition, Data.PressCamera) = (touch.Id, touch.StartPosition, Data.Hit.Camera);
        (Data.HasThreshold, Data.IsCancelled) = (true, false);
        pointers.Active?.Select(PointerEvents.FindHandler<ISelectHandler>(hit), Data);
        _clicked = PointerEvents.FindHandler<IClickHandler>(hit);
        // An object that only handles clicks still becomes the pressed one, so its press can be
        // cancelled and its up handlers are told.
        Data.Pressed = PointerEvents.FindHandler<IDownHandler>(hit) ?? _clicked;
        PointerEvents.Send<IDownHandler>(Data.Pressed, Data, static (handler, data) => handler.OnPointerDown(data), _pressed);
        Data.Dragged = FindDragged(hit);
        // HasThreshold was set to true above, so a handler that sets it to false here decides for
        // this press.
        PointerEvents.Send<IPotentialDragHandler>(Data.Dragged, Data, static (handler, data) => handler.OnPotentialDrag(data));
    }

    /// <summary>The receivers of the click and the drop are settled before any handler runs: handlers may change what lies where.</summary>
    private void Release(Pointers pointers)
    {
        SceneObject? click = Data.IsDragging ? null : PointerEvents.FindHandler<IClickHandler>(Data.Hit.Object);
        SceneObject? drop = Data.IsDragging ? PointerEvents.FindHandler<IDropHandler>(Data.Hit.Object) : null;
        // The click needs the same handler object at press and release; BeginDrag clears _clicked,
        // so a drag never ends in a click.
        bool isClicked = click != null && click == _clicked;
        TellUp();
        // An up handler may have removed the last event system; then neither click nor drop is
        // sent.
        Data.IsCancelled = pointers.Active is null;
        if (isClicked && !Data.IsCancelled)
            PointerEvents.Send<IClickHandler>(click, Data, static (handler, data) => handler.OnPointerClick(data));
        if (!Data.IsCancelled) PointerEvents.Send<IDropHandler>(drop, Data, static (handler, data) => handler.OnDrop(data));
        EndDrag();
        (Data.Pressed, _clicked) = (null, null);
    }

    public void Cancel()
    {
        // An idle pointer is left as it is. Otherwise IsCancelled is set before the handlers run,
        // so they can tell this from a release, and it stays set until the next press.
        if (Data.Pressed is null && Data.Dragged is null) return;
        Data.IsCancelled = true;
        EndPress();
        EndDrag();
    }

    private void LetGoOfWhatIsGone()
    {
        // Both are read before any handler runs. They are judged apart, because a drag can go on
        // after the pressed object has gone.
        bool isPressGone = Data.Pressed is { IsActiveInHierarchy: false }, isDragGone = Data.Dragged is { IsActiveInHierarchy: false };
        if (!isPressGone && !isDragGone) return;
        Data.IsCancelled = true;
        if (isPressGone) EndPress();
        if (isDragGone) EndDrag();
        // What is left of the press or drag continues, so its later events mustn't look cancelled.
        Data.IsCancelled = false;
    }

    private void EndPress()
    {
        TellUp();
        (Data.Pressed, _clicked) = (null, null);
    }

    private void TellUp()
    {
        PointerEvents.SendEnd<IUpHandler>(Data.Pressed, Data, static (handler, data) => handler.OnPointerUp(data), _pressed);
        // Emptied so that a component disabled later isn't called for a press that has already
        // ended.
        _pressed.Clear();
    }

    private void EndDrag()
    {
        // A press that never became a drag only forgets its object, without OnEndDrag. Clearing
        // _lost lets the next Hover enter that object again.
        if (Data.IsDragging)
            PointerEvents.SendEnd<IEndDragHandler>(Data.Dragged, Data, static (handler, data) => handler.OnEndDrag(data), _dragging);
        (Data.Dragged, Data.IsDragging, _lost) = (null, false, null);
        _dragging.Clear();
    }

    /// <summary>The nearest object that wants to know anything of a drag.</summary>
    private static SceneObject? FindDragged(SceneObject? from)
    {
        SceneObject? found = PointerEvents.FindHandler<IDragHandler>(from);
        foreach (SceneObject? other in (ReadOnlySpan<SceneObject?>)
            [PointerEvents.FindHandler<IBeginDragHandler>(from), PointerEvents.FindHandler<IEndDragHandler>(from)])
        {
            // Takes the lowest of the three: if a panel handles drags and an icon in it only their
            // beginning, the icon is chosen, and the panel gets no OnDrag, as Send doesn't go
            // upwards.
            if (found == null || other != null && other.Transform.IsWithin(found.Transform)) found = other;
        }

        return found;
    }
}
