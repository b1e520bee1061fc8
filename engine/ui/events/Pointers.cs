using System;
using System.Collections.Generic;
using System.Numerics;
using System.Runtime.InteropServices;
using Stage.Device;
using Stage.Input;
using Stage.Platform;

namespace Stage.UI;

/// <summary>Follows the mouse and each finger, and finds out what they hit.</summary>
internal sealed class Pointers(InputState input, IPlatform platform)
{
    /// <summary>In seconds.</summary>
    private const double DoubleClick = 0.4;

    private readonly Pointer _mouse = new(0);
    private readonly List<Pointer> _fingers = [];
    private readonly List<Hit> _hits = [];

    private readonly List<EventSystem> _systems = [], _inFront = [];

    /// <summary>When something came or went that the second click of a double click isn't meant for.</summary>
    private double _turned = double.NegativeInfinity;

    /// <summary>The program's own.</summary>
    public EventSystem? System => _systems.Count > 0 ? _systems[0] : null;

    /// <summary>Takes all pointers and keys while it is there. Of several it is the one that is seen on top.</summary>
    public EventSystem? Front
    {
        get
        {
            EventSystem? front = null;
            foreach (EventSystem system in _inFront)
            {
                if (front is null || OrderOf(system) >= OrderOf(front)) front = system;
            }

            return front;
        }
    }

    /// <summary>The one that was in front when the frame began: it has the frame's keys.</summary>
    public EventSystem? Served { get; private set; }

    /// <summary>The one that pointers work for now.</summary>
    public EventSystem? Active => Front ?? System;

    /// <summary>What comes in a frame may have happened since the last one began, however long that took.</summary>
    public bool TakesPresses => Time.ExactRealNow - Time.RealDelta - _turned > DoubleClick;

    public List<IHitSource> Sources { get; } = [];

    public SceneObject? Focused { get; private set; }

    /// <summary>A field behind one that comes in front takes no more text.</summary>
    public void Add(EventSystem system)
    {
        EventSystem? before = Active;
        (system.IsInFront ? _inFront : _systems).Add(system);
        if (!system.IsInFront) return;
        if (Active != before) before?.Select(null);
        input.IsTaken = true;
    }

    public void Remove(EventSystem system) => (system.IsInFront ? _inFront : _systems).Remove(system);

    public void SkipDoubleClick() => _turned = Time.ExactRealNow;

    /// <summary>Whether pointers and keys can have to do with an object.</summary>
    public bool Reach(SceneObject element) => Front is not { } front || element.Transform.IsWithin(front.Transform);

    public void Run()
    {
        // The key that closes what was in front does nothing else in that frame.
        input.IsTaken = Front is not null;
        if (Served != Front) LeaveAll();
        Served = Front;
        if (Active is null)
        {
            LeaveAll();
            return;
        }

        if (!TakesPresses) LetGo();
        Touch? click = null;
        // What one finger presses may bring something that the next one isn't meant for.
        for (int i = 0; TakesPresses && i < input.Touches.All.Length; i++)
        {
            Touch touch = input.Touches.All[i];
            if (touch.Finger == TouchStates.MouseFinger) click = touch;
            else if (FindFinger(touch) is { } finger) Run(finger, touch.Position, touch, Vector2.Zero);
        }

        if (input.Mouse.IsPresent) Run(_mouse, input.Mouse.Position, click, input.Mouse.Wheel);
        else _mouse.Leave();
        ShowShape((_mouse.Data.Dragged ?? _mouse.Data.Hit.Object) is { IsAlive: true } target ? target.GetAbove<Control>() : null);
    }

    /// <summary>
    /// Adds all hits at a point, those in front first. Where nothing else tells hits apart, their order in the source counts.
    /// </summary>
    public void FindHits(Vector2 screenPoint, List<Hit> hits)
    {
        if (!new Rect(0, 0, Screen.Width, Screen.Height).Contains(screenPoint)) return;
        int first = hits.Count;
        foreach (IHitSource source in Sources) source.Find(screenPoint, hits);
        Span<Hit> found = CollectionsMarshal.AsSpan(hits)[first..];
        for (int i = 1; i < found.Length; i++)
        {
            Hit hit = found[i];
            int index = i;
            for (; index > 0 && hit.CompareTo(found[index - 1]) < 0; index--) found[index] = found[index - 1];
            found[index] = hit;
        }
    }

    /// <summary>A dragged object lies under its own pointer: it steps aside by making its canvas group not interactable.</summary>
    public bool IsOutOfTheWay(SceneObject element)
    {
        bool isDragged = _mouse.IsDragging(element);
        foreach (Pointer finger in _fingers) isDragged |= finger.IsDragging(element);
        return isDragged && !CanvasGroup.AllowsInteraction(element);
    }

    private static int OrderOf(EventSystem system) => system.SceneObject.Get<Canvas>()?.SortingOrder ?? 0;

    private void Run(Pointer pointer, Vector2 position, Touch? touch, Vector2 wheel)
    {
        _hits.Clear();
        FindHits(position, _hits);
        Hit hit = default;
        for (int i = 0; i < _hits.Count && hit.Object is null; i++)
        {
            if (Reach(_hits[i].Object!)) hit = _hits[i];
        }

        if (position != pointer.Data.Position || touch is { Phase: TouchPhase.Began }) Focused = hit.Object;
        pointer.Run(this, position, hit, touch, wheel);
        if (pointer == _mouse || touch is not { IsOver: true }) return;
        pointer.Leave();
        _fingers.Remove(pointer);
    }

    /// <summary>A finger that came while no event system was enabled is left alone.</summary>
    private Pointer? FindFinger(Touch touch)
    {
        foreach (Pointer finger in _fingers)
        {
            if (finger.Data.TouchId == touch.Id) return finger;
        }

        if (touch.Phase != TouchPhase.Began) return null;
        var added = new Pointer(touch.Id);
        _fingers.Add(added);
        return added;
    }

    /// <summary>A drag keeps the shape of what it began on.</summary>
    private void ShowShape(Control? target)
    {
        PointerShape shape = target?.PointerShape ?? PointerShape.Arrow;
        if (platform.PointerShape != shape) platform.PointerShape = shape;
    }

    private void LeaveAll()
    {
        ShowShape(null);
        LetGo();
        _mouse.Leave();
    }

    /// <summary>Nothing is pressed any more. The mouse stays where it is.</summary>
    private void LetGo()
    {
        _mouse.Cancel();
        foreach (Pointer finger in _fingers) finger.Leave();
        _fingers.Clear();
    }
}
