using System;
using System.Collections.Generic;

namespace CV.Core;

/// <summary>
/// Records what a dispatcher publishes, each event below its <see cref="Event.Parent"/>, for a replay with actions put in between.
/// </summary>
public class EventTree : IEventHandler
{
    private const int TopDepth = 2;

    // In the order of the replay: each event is followed by all that stands below it.
    private readonly List<EventPublish> _items = [];
    private readonly Dictionary<Event, List<Action>> _pendingActionInserts = [];

    /// <summary>Null when nothing is being recorded.</summary>
    public EventDispatcher? Dispatcher { get; private set; }

    public bool Empty => _items.Count == 0;

    public void Subscribe(EventDispatcher dispatcher_)
    {
        if (Dispatcher is not null) throw new InvalidOperationException("_dispatcher != null");
        ArgumentNullException.ThrowIfNull(dispatcher_);
        Dispatcher = dispatcher_;
        dispatcher_.AddSubscriber(this);
    }

    public void OnEvent(IEventScope?[] scopes, Event happened)
    {
        // A tree that is cancelled during a delivery may still get that event.
        if (Dispatcher is not null) Append(happened.Parent, happened, null, scopes);
    }

    /// <summary>Puts the action behind an event and all that stands below it. Without effect when the event was not recorded.</summary>
    public void Insert(Action action_, Event parent_)
    {
        ArgumentNullException.ThrowIfNull(action_);
        ArgumentNullException.ThrowIfNull(parent_);
        _pendingActionInserts.GetOrCreate(parent_).Add(action_);
    }

    /// <summary>
    /// Hands the recording out between two marking events, and ends it. Reading does the work: read it whole before publishing.
    /// Nothing comes when nothing was recorded.
    /// </summary>
    public IEnumerable<EventPublish> Unsubscribe(string begin = "event_tree_begin", string end = "event_tree_end")
    {
        if (Dispatcher is null) throw new InvalidOperationException("_dispatcher == null");
        try
        {
            foreach ((Event parent, List<Action> actions) in _pendingActionInserts) Append(parent, null, actions, []);
            if (Empty) yield break;
            yield return new EventPublish(0, new NamedEvent(begin), null, []);
            for (int i = 0; i < _items.Count; i++) yield return _items[i];
            yield return new EventPublish(0, new NamedEvent(end), null, []);
        }
        finally
        {
            Cancel();
        }
    }

    public void Cancel()
    {
        Dispatcher?.RemoveHandler(this);
        Dispatcher = null;
        _items.Clear();
        _pendingActionInserts.Clear();
    }

    private void Append(Event? cause, Event? happened, List<Action>? actions, IEventScope?[] scopes)
    {
        int depth = TopDepth;
        int index = _items.Count;
        if (cause is not null)
        {
            int parent = _items.FindIndex(item => item.Event == cause);
            if (parent < 0) return;
            depth = _items[parent].Depth + 1;
            index = parent + 1;
            while (index < _items.Count && _items[index].Depth >= depth) index++;
        }
        _items.Insert(index, new EventPublish(depth, happened, actions, scopes));
    }

    /// <summary>One step of the replay: an event to publish, or actions to run.</summary>
    public readonly record struct EventPublish(int Depth, Event? Event, List<Action>? Actions, IEventScope?[] Scopes)
    {
        public override string ToString() => new string(' ', 2 * Depth) + string.Join(", ", Event?.Names ?? []);
    }
}
