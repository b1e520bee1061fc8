using System.Collections.Generic;
using System.Numerics;
using Stage.Input;

namespace Stage.UI;

/// <summary>
/// Sends what pointers do to the objects under them, before the updates of each frame. Without one that is enabled nothing is sent;
/// mouse, touches and keys can be read all the same.
/// </summary>
public sealed class EventSystem : Behaviour
{
    /// <summary>The one that is enabled; of several, the one that was first. It is never one that is in front.</summary>
    public static EventSystem? Current => Engine.Running?.UI.Pointers.System;

    /// <summary>The sources of hits. That of graphics is there already.</summary>
    public static IList<IHitSource> Sources => Engine.Current.UI.Pointers.Sources;

    /// <summary>Whether clicks and touches do anything: not for a moment after <see cref="SkipDoubleClick"/>.</summary>
    public static bool TakesPresses => Engine.Current.UI.Pointers.TakesPresses;

    /// <summary>How many pixels a pressed pointer moves before it drags.</summary>
    [Authored]
    public int DragThreshold { get => Read(field); set => Change(ref field, value); } = Gestures.DragThreshold;

    /// <summary>
    /// For something that lies above the program and is no part of it. While such a one is enabled, pointers and keys belong to what lies
    /// below its object: everything else is out of reach, and no key is pressed for it.
    /// </summary>
    [Authored]
    public bool IsInFront
    {
        get => Read(field);
        set
        {
            if (field == value) return;
            bool isOn = IsOn;
            if (isOn) Engine.Current.UI.Pointers.Remove(this);
            Change(ref field, value);
            if (isOn) Engine.Current.UI.Pointers.Add(this);
        }
    }

    /// <summary>The object that was selected last, by a press or by code.</summary>
    public SceneObject? Selected
    {
        get => Read(field) is { IsAlive: true } selected ? selected : null;
        private set;
    }

    /// <summary>The object under the pointer that was used last.</summary>
    public SceneObject? Focused => IsOn && Engine.Current.UI.Pointers is { Focused: { IsAlive: true } focused, Front: var front }
        && (front is null || front == this) ? focused : null;

    /// <summary>Whether a key was pressed in this frame, for those that the event system serves.</summary>
    public bool WentDown(Key key) => IsInFront
        ? IsOn && Engine.Current.UI.Pointers.Served == this && Engine.Current.Input.Keys.Down.Contains(key)
        : Keyboard.WentDown(key);

    /// <summary>
    /// For what a click has brought or uncovered: the second click of a double click isn't meant for it. Keys and the wheel work meanwhile,
    /// the mouse is seen where it is, and what is selected stays so.
    /// </summary>
    public static void SkipDoubleClick() => Engine.Current.UI.Pointers.SkipDoubleClick();

    /// <summary>Tells the object that was selected before, then this one. None selects nothing.</summary>
    public void Select(SceneObject? element) => Select(element, new PointerData());

    /// <summary>Adds everything under a point of the screen to a list, what lies in front first.</summary>
    public void FindHits(Vector2 screenPoint, List<Hit> hits) => Engine.Current.UI.Pointers.FindHits(screenPoint, hits);

    internal void Select(SceneObject? element, PointerData data)
    {
        if (Selected == element) return;
        SceneObject? before = Selected;
        Selected = element;
        PointerEvents.Send<IDeselectHandler>(before, data, static (handler, data) => handler.OnDeselect(data));
        if (Selected == element) PointerEvents.Send<ISelectHandler>(element, data, static (handler, data) => handler.OnSelect(data));
    }

    private protected override void SwitchOn()
    {
        Engine.Current.UI.Pointers.Add(this);
        base.SwitchOn();
    }

    private protected override void SwitchOff()
    {
        Engine.Current.UI.Pointers.Remove(this);
        base.SwitchOff();
    }
}
