using System;
using System.Collections.Concurrent;
using System.Collections.Generic;
using CV.Core;
using CV.Ivra;

namespace CV.Praxel;

/// <summary>Publishes named events at fixed times after its start, and runs the effects that wait for each.</summary>
public sealed class EventSequence : Task
{
    private static readonly ConcurrentQueue<EventSequence> _pool_ = new();

    private readonly List<TimedEvent> _timeline = [];

    /// <summary>Effects of events that are still running. The caller waits for them.</summary>
    private readonly List<(Task Task, int Run)> _running = [];

    private int _next;
    private IEventDispatcher? _eventDispatcher;
    private Dictionary<string, List<Effect>>? _eventHandlers;
    private IScriptInspectable? _context;
    private ITaskManager? _asyncManager;
    private TimeSpan _duration, _blockDuration;
    private bool _waitsForEffects;

    private EventSequence(object? instigator, ITimeProvider? time) : base(instigator, time)
    {
    }

    /// <summary>Stands before the names of the events.</summary>
    public string? Name { get; private set; }

    /// <summary>The time of each event, in seconds.</summary>
    public Dictionary<string, FixedPointNumber>? Events { get; private set; }

    public IEventScope? Scope { get; private set; }

    public override Awaited AwaitedNow
    {
        get
        {
            Awaited awaited = base.AwaitedNow;
            foreach ((Task task, int run) in _running)
            {
                if (task.Runs == run) awaited |= task.AwaitedNow;
            }
            return awaited;
        }
    }

    /// <summary>Takes a sequence from the pool. It comes back to the pool when it ends, so it has to be begun.</summary>
    /// <param name="duration">When the "end" comes, if not after a later event.</param>
    /// <param name="blockUntil">The event at which the caller goes on. Without one, it waits for the end, and for the effects of all events.</param>
    public static EventSequence Get(
        object? instigator, ITimeProvider? time, string? name, FixedPointNumber duration, IEventDispatcher? eventDispatcher,
        IEventScope? scope, Dictionary<string, FixedPointNumber> events, Dictionary<string, List<Effect>>? eventHandlers,
        IScriptInspectable? context, string? blockUntil)
    {
        if (_pool_.TryDequeue(out EventSequence? sequence)) sequence.State = TaskState.Pending;
        else sequence = new EventSequence(instigator, time);
        (sequence.Time, sequence.Name, sequence.Scope, sequence.Events) = (time, name, scope, events);
        (sequence._eventDispatcher, sequence._eventHandlers) = (eventDispatcher, eventHandlers);
        sequence._context = context.With("task", sequence);
        sequence._duration = duration.ToTimeSpan();
        sequence._waitsForEffects = string.IsNullOrEmpty(blockUntil);
        sequence._blockDuration = !sequence._waitsForEffects && events.TryGetValue(blockUntil!, out FixedPointNumber until)
            ? until.ToTimeSpan()
            : sequence._duration;
        sequence.FillTimeline();
        return sequence;
    }

    /// <summary>Runs the sequence on the manager that it holds: to its end, or with a wait in its place while it runs on the other one.</summary>
    public void Begin(ITaskManager? serial, ITaskManager? asyncManager)
    {
        ArgumentNullException.ThrowIfNull(serial);
        ArgumentNullException.ThrowIfNull(asyncManager);
        _asyncManager = asyncManager;
        if (_blockDuration > TimeSpan.Zero && _blockDuration >= _duration)
        {
            serial.AddOrCancel(this);
            return;
        }
        if (_blockDuration > TimeSpan.Zero)
        {
            WaitTask wait = WaitTask.Get(this, Time);
            wait.Duration = _blockDuration;
            ResetToken.OnInvoke(wait.Cancel, wait.ResetToken);
            serial.AddOrCancel(wait);
        }
        asyncManager.AddOrCancel(this);
    }

    public override void Update()
    {
        base.Update();
        // The effects of an event may cancel the sequence.
        while (State == TaskState.Active && _next < _timeline.Count && _timeline[_next].Time.ToTimeSpan() <= Elapsed)
            RaiseEvent(_timeline[_next++]);
        if (State != TaskState.Active || _next < _timeline.Count) return;
        _running.RemoveAll(static entry => entry.Task.Runs != entry.Run);
        if (_running.Count == 0) State = TaskState.Complete;
    }

    protected override void Reset()
    {
        // A sequence that was cancelled may still be at work: it isn't used again.
        bool isFree = State != TaskState.Cancelled;
        base.Reset();
        (Name, Events, Scope, _eventDispatcher, _eventHandlers, _context, _asyncManager) = (null, null, null, null, null, null, null);
        (_duration, _blockDuration, _next) = (TimeSpan.Zero, TimeSpan.Zero, 0);
        _timeline.Clear();
        _running.Clear();
        State = TaskState.Pooled;
        if (isFree) _pool_.Enqueue(this);
    }

    /// <summary>Events of the same time keep their order.</summary>
    private void FillTimeline()
    {
        _timeline.Add(new TimedEvent("begin", FixedPointNumber.Zero));
        foreach ((string name, FixedPointNumber time) in Events!)
        {
            int at = _timeline.Count;
            while (at > 0 && _timeline[at - 1].Time > time) at--;
            _timeline.Insert(at, new TimedEvent(name, time));
        }
        _timeline.Add(new TimedEvent("end", _duration.ToFixedPointNumber()));
    }

    private void RaiseEvent(TimedEvent due)
    {
        var raised = new SequenceEvent(this, due.Name);
        (IEventDispatcher? dispatcher, IEventScope? scope) = (_eventDispatcher, Scope);
        if (_eventHandlers?.GetValueOrDefault(due.Name) is { Count: > 0 } effects)
        {
            // As long as the sequence holds the caller's queue, its effects would have to wait there for its end.
            if (_blockDuration > TimeSpan.Zero && due.Time.ToTimeSpan() <= _blockDuration) RunBeside(effects);
            else effects.QueueAll(_context = _context.WhenLate());
        }
        dispatcher?.Publish(raised, scope);
    }

    private void RunBeside(List<Effect> effects)
    {
        ITaskManager asyncManager = _asyncManager!;
        var nested = new SerialTaskScheduler(Time);
        effects.QueueAll(_context.With("task_manager", nested), nested);
        if (nested.Count == 0) return;
        TaskManagerTask task = TaskManagerTask.Get(this, nested, false);
        int run = task.Runs;
        asyncManager.AddOrCancel(task);
        if (_waitsForEffects && State == TaskState.Active && task.Runs == run) _running.Add((task, run));
    }

    /// <param name="Time">In seconds.</param>
    public readonly record struct TimedEvent(string Name, FixedPointNumber Time);
}

/// <summary>Tells of an event of a sequence, under the names of both.</summary>
public class SequenceEvent(EventSequence sequence, string name) : Event, IScriptInspectable
{
    public override string[] Names { get; } = [$"{sequence.Name}_{name}"];

    public EventSequence Sequence { get; } = sequence;

    public bool ScriptTryGet(object? key, out object? result)
    {
        switch (key?.ToString())
        {
            case "parent": result = Parent; return true;
            case "sequence": result = Sequence; return true;
            default: result = null; return false;
        }
    }
}
