using System;
using System.Collections.Generic;

namespace Stage.UI;

/// <summary>Listeners for one kind of pointer event.</summary>
[Authored]
public sealed class TriggerEntry
{
    public PointerEventKind Kind;

    public SceneEvent<PointerData> OnEvent = new();
}

/// <summary>Handles just the kinds of pointer events that it has entries for; the others go on to the objects above.</summary>
public sealed class EventTrigger : ScriptBehaviour, IClickHandler, IDownHandler, IUpHandler, IEnterHandler, IExitHandler,
    IPotentialDragHandler, IBeginDragHandler, IDragHandler, IEndDragHandler, IDropHandler, IScrollHandler, ISelectHandler, IDeselectHandler
{
    private static readonly Dictionary<Type, PointerEventKind> _kinds = new()
    {
        [typeof(IClickHandler)] = PointerEventKind.Click,
        [typeof(IDownHandler)] = PointerEventKind.Down,
        [typeof(IUpHandler)] = PointerEventKind.Up,
        [typeof(IEnterHandler)] = PointerEventKind.Enter,
        [typeof(IExitHandler)] = PointerEventKind.Exit,
        [typeof(IPotentialDragHandler)] = PointerEventKind.PotentialDrag,
        [typeof(IBeginDragHandler)] = PointerEventKind.BeginDrag,
        [typeof(IDragHandler)] = PointerEventKind.Drag,
        [typeof(IEndDragHandler)] = PointerEventKind.EndDrag,
        [typeof(IDropHandler)] = PointerEventKind.Drop,
        [typeof(IScrollHandler)] = PointerEventKind.Scroll,
        [typeof(ISelectHandler)] = PointerEventKind.Select,
        [typeof(IDeselectHandler)] = PointerEventKind.Deselect,
    };

    public List<TriggerEntry> Entries = [];

    public void Add(PointerEventKind kind, Action<PointerData> listener)
    {
        var entry = new TriggerEntry { Kind = kind };
        entry.OnEvent.Add(listener);
        Entries.Add(entry);
    }

    void IClickHandler.OnPointerClick(PointerData data) => Raise(PointerEventKind.Click, data);

    void IDownHandler.OnPointerDown(PointerData data) => Raise(PointerEventKind.Down, data);

    void IUpHandler.OnPointerUp(PointerData data) => Raise(PointerEventKind.Up, data);

    void IEnterHandler.OnPointerEnter(PointerData data) => Raise(PointerEventKind.Enter, data);

    void IExitHandler.OnPointerExit(PointerData data) => Raise(PointerEventKind.Exit, data);

    void IPotentialDragHandler.OnPotentialDrag(PointerData data) => Raise(PointerEventKind.PotentialDrag, data);

    void IBeginDragHandler.OnBeginDrag(PointerData data) => Raise(PointerEventKind.BeginDrag, data);

    void IDragHandler.OnDrag(PointerData data) => Raise(PointerEventKind.Drag, data);

    void IEndDragHandler.OnEndDrag(PointerData data) => Raise(PointerEventKind.EndDrag, data);

    void IDropHandler.OnDrop(PointerData data) => Raise(PointerEventKind.Drop, data);

    void IScrollHandler.OnScroll(PointerData data) => Raise(PointerEventKind.Scroll, data);

    void ISelectHandler.OnSelect(PointerData data) => Raise(PointerEventKind.Select, data);

    void IDeselectHandler.OnDeselect(PointerData data) => Raise(PointerEventKind.Deselect, data);

    /// <summary>Whether there is an entry for events of a handler interface.</summary>
    internal bool Handles(Type handler)
    {
        foreach (TriggerEntry entry in Entries)
        {
            if (_kinds[handler] == entry.Kind) return true;
        }

        return false;
    }

    private void Raise(PointerEventKind kind, PointerData data)
    {
        for (int i = 0; i < Entries.Count; i++)
        {
            if (Entries[i].Kind == kind) Entries[i].OnEvent.Raise(data);
        }
    }
}

public enum PointerEventKind
{
    Click,
    Down,
    Up,
    Enter,
    Exit,
    PotentialDrag,
    BeginDrag,
    Drag,
    EndDrag,
    Drop,
    Scroll,
    Select,
    Deselect,
}
