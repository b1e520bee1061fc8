using System;
using System.Collections.Generic;

namespace CV.Core;

/// <summary>
/// The base of both kinds of schedulers. The tasks take the scheduler as their clock; it passes on the time it was given.
/// </summary>
public abstract class TaskScheduler(ITimeProvider? time) : ITaskManager, ITimeProvider, IScriptInspectable
{
    public virtual DateTime Now => Time.Now;

    public virtual DateTime RealTime => Time.RealTime;

    public abstract IEnumerable<ITask> Tasks { get; }

    public abstract int Count { get; }

    public abstract bool IsSerial { get; }

    public bool IsDiscarded { get; private set; }

    /// <summary>The things that the tasks at work wait for at this moment. The tasks behind them don't wait yet.</summary>
    public abstract Awaited AwaitedNow { get; }

    public abstract void Add(ITask task_);

    public abstract void Remove(ITask task);

    public abstract void Update();

    public abstract void CancelAll();

    /// <summary>Refuses new tasks for good. Those it holds go on.</summary>
    public virtual void Discard() => IsDiscarded = true;

    public virtual bool ScriptTryGet(object? key, out object? result)
    {
        switch (key?.ToString())
        {
            case "count": result = Count; return true;
            case "is_serial": result = IsSerial; return true;
            case "now": result = Now; return true;
            case "real_now": result = RealTime; return true;
            default: result = null; return false;
        }
    }

    protected void CheckPending(ITask task)
    {
        if (task.State != TaskState.Pending)
        {
            throw new InvalidOperationException(
                $"Only Pending Tasks can be added to a {GetType().Name}.  Task ({task}) is {task.State}.");
        }
    }

    protected void CheckDiscarded(ITask task)
    {
        if (IsDiscarded) throw new InvalidOperationException($"Adding a task ({task}) to a discarded {GetType().Name}");
    }

    private ITimeProvider Time => time ?? throw new InvalidOperationException($"No TimeProvider for {GetType().Name}");
}
