using System;
using System.Collections.Generic;
using CV.Core;
using CV.Ivra;

namespace CV.Praxel;

/// <summary>Holds the caller's queue for frames, a time, a condition, and an event or a change.</summary>
public class WaitEffect : Effect
{
    public Expression? Frames, Duration;

    /// <summary>A condition that is asked in each frame.</summary>
    public Expression? Until;

    public Expression? EventName;

    /// <summary>A value whose next change ends the wait. An event to wait for takes its place.</summary>
    public Expression? OnChange;

    /// <summary>Where the event has to be published.</summary>
    public Expression? EventScope;

    /// <summary>Run when the wait is over, but not when it was cancelled or took too long.</summary>
    public List<IExecutable>? Effects;

    public Expression? TaskManager, TimeProvider, EventDispatcher, Timeout;

    /// <summary>Measures on the real clock.</summary>
    public bool RealTime;

    public Expression? TaskID;

    /// <summary>The caller goes on meanwhile.</summary>
    public bool Async;

    public static new readonly StoredMembers<WaitEffect> Stored = new(Effect.Stored)
    {
        { "Async", effect => ref effect.Async },
        { "Duration", effect => ref effect.Duration },
        { "Effects", effect => ref effect.Effects },
        { "EventDispatcher", effect => ref effect.EventDispatcher },
        { "EventName", effect => ref effect.EventName },
        { "EventScope", effect => ref effect.EventScope },
        { "Frames", effect => ref effect.Frames },
        { "OnChange", effect => ref effect.OnChange },
        { "RealTime", effect => ref effect.RealTime },
        { "TaskID", effect => ref effect.TaskID },
        { "TaskManager", effect => ref effect.TaskManager },
        { "Timeout", effect => ref effect.Timeout },
        { "TimeProvider", effect => ref effect.TimeProvider },
        { "Until", effect => ref effect.Until },
    };

    protected override StoredMembers Members => Stored;

    public override void Execute(IScriptInspectable? context)
    {
        base.Execute(context);
        ITaskManager taskManager = this.FindTaskManager(
            TaskManager is null ? context : null, TaskManager?.Evaluate<ITaskManager?>(context), Async ? "async_task_manager" : "task_manager");
        WaitTask task = WaitTask.Get(this, this.FindTimeProvider(context, TimeProvider?.Evaluate<ITimeProvider?>(context), taskManager));
        // Without anything to wait for, the caller goes on in the next frame.
        task.MinUpdates = Frames?.Evaluate<int>(context) ?? (Duration is null && Until is null && EventName is null ? 1 : 0);
        task.Timeout = Timeout?.Evaluate<TimeSpan>(context) ?? TimeSpan.Zero;
        task.Duration = Duration?.Evaluate<TimeSpan>(context) ?? TimeSpan.Zero;
        task.RealTime = RealTime;
        if (Until is not null)
        {
            task.Until = () => Until.Evaluate<bool>(context);
            task.Awaits |= Awaited.Condition;
        }
        if (EventName is not null) AwaitEvent(task, context, taskManager);
        else if (OnChange is not null) AwaitChange(task, context);
        if (Effects is not null)
            task.OnComplete = () => Effects.QueueAll(task.Event is null ? context.WhenLate() : context.WhenLate().With("event", task.Event));
        taskManager.Run(task, context, TaskID.EvaluateAs<string>(context));
    }

    private void AwaitEvent(WaitTask task, IScriptInspectable? context, ITaskManager taskManager)
    {
        string name = EventName!.Evaluate<string>(context);
        IEventDispatcher? dispatcher = EventDispatcher?.Evaluate<IEventDispatcher?>(context)
            ?? taskManager as IEventDispatcher ?? context.ScriptGet("event_dispatcher") as IEventDispatcher;
        task.WaitForEvent(dispatcher!, EventScope is null
            ? new NamedSubscription(name)
            : new NamedScopedSubscription(name, EventScope.Evaluate<IEventScope>(context.With("global", GlobalScope.Instance))));
        task.Awaits |= Awaited.Event;
    }

    /// <summary>The task holds the handler, which the value doesn't.</summary>
    private void AwaitChange(WaitTask task, IScriptInspectable? context)
    {
        if (OnChange!.Evaluate<IBindable?>(context)?.OnChange is not { } change)
        {
            if (OnChange is OptionalExpression) return;
            throw new InvalidOperationException($"Unable to wait for a change of {OnChange}");
        }
        task.WaitForCallback = true;
        task.Awaits |= Awaited.Condition;
        int run = task.Runs;
        Action handler = () =>
        {
            if (task.Runs == run) task.Callback();
        };
        change.Add(handler);
        task.ResetToken.OnInvoke(() => change.Remove(handler));
    }
}
