using System;
using System.Collections.Concurrent;

namespace CV.Core;

/// <summary>
/// Waits for frames, a time, a condition, a callback and an event, whichever are set, and completes when all of them have come. With
/// nothing to wait for it completes as it starts.
/// </summary>
public class WaitTask : Task, IEventHandler
{
    private static readonly ConcurrentQueue<WaitTask> _pool_ = new();

    private IEventDispatcher? _eventDispatcher;
    private IEventSubscription? _eventSubscription;

    /// <summary>Updates to let pass. The one within the start doesn't count.</summary>
    public int MinUpdates;

    public TimeSpan Duration;

    /// <summary>Asked only when everything else has come.</summary>
    public Func<bool>? Until;

    /// <summary>Holds the task until <see cref="Callback"/> is called.</summary>
    public bool WaitForCallback;

    protected WaitTask(object? instigator, ITimeProvider? time) : base(instigator, time)
    {
    }

    /// <summary>The event that ended the wait for one.</summary>
    public Event? Event { get; private set; }

    public int Updates { get; private set; }

    /// <summary>Takes a task from the pool. It comes back to the pool when it ends, so it has to be started.</summary>
    public static WaitTask Get(object? instigator, ITimeProvider? time = null)
    {
        if (!_pool_.TryDequeue(out WaitTask? task)) return new WaitTask(instigator, time);
        task.State = TaskState.Pending;
        task.Time = time;
        return task;
    }

    /// <summary>Waits for one event. The subscription is made when the task starts.</summary>
    public void WaitForEvent(IEventDispatcher dispatcher_, IEventSubscription subscription_)
    {
        if (_eventDispatcher is not null) throw new InvalidOperationException("Cannot wait for multiple events");
        ArgumentNullException.ThrowIfNull(dispatcher_);
        ArgumentNullException.ThrowIfNull(subscription_);
        _eventDispatcher = dispatcher_;
        _eventSubscription = subscription_;
    }

    public override void Start(ITimeProvider? time)
    {
        base.Start(time);
        if (State != TaskState.Active) return;
        Updates = 0;
        _eventDispatcher?.AddSubscription(this, _eventSubscription!);
    }

    public override void Update()
    {
        base.Update();
        if (State != TaskState.Active || Updates++ < MinUpdates) return;
        if (Elapsed < Duration || WaitForCallback || _eventDispatcher is not null) return;
        bool isDone = Until is null || Until();
        if (isDone && State == TaskState.Active) State = TaskState.Complete;
    }

    public virtual void Callback() => WaitForCallback = false;

    public virtual void OnEvent(IEventScope?[] scopes, Event happened)
    {
        // A handler that is removed during a delivery still gets that event.
        if (_eventDispatcher is null) return;
        StopListening();
        Event = happened;
    }

    public override bool ScriptTryGet(object? key, out object? result)
    {
        switch (key?.ToString())
        {
            case "updates": result = Updates; return true;
            case "min_updates": result = MinUpdates; return true;
            case "duration": result = Duration; return true;
            case "wait_for_callback": result = WaitForCallback; return true;
            case "until": result = Until; return true;
            case "event": result = Event; return true;
            default: return base.ScriptTryGet(key, out result);
        }
    }

    protected override void Reset()
    {
        // A task may be cancelled out of a call of its own, and a dispatcher may still call one that listens: neither is used again.
        bool isFree = State != TaskState.Cancelled && _eventDispatcher is null;
        base.Reset();
        MinUpdates = 0;
        Duration = TimeSpan.Zero;
        Until = null;
        WaitForCallback = false;
        Updates = 0;
        StopListening();
        Event = null;
        if (isFree) Pool();
        else State = TaskState.Pooled;
    }

    protected virtual void Pool()
    {
        State = TaskState.Pooled;
        _pool_.Enqueue(this);
    }

    private void StopListening()
    {
        _eventDispatcher?.RemoveHandler(this);
        _eventDispatcher = null;
        _eventSubscription = null;
    }
}
