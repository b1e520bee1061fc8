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
public sealed class EventTrigger : ScriptBehaviour
{
    public List<TriggerEntry> Entries = [];

    public void Add(PointerEventKind kind, Action<PointerData> listener)
    {
    }
}
