using System;
using System.Collections.Generic;
using CV.Core;
using CV.Ivra;

namespace CV.Praxel;

/// <summary>Publishes events at their times, and runs the effects that wait for each.</summary>
public class SequenceEffect : Effect
{
    /// <summary>Stands before the names of the events.</summary>
    public Expression? Name;

    public Expression? Scope;

    /// <summary>When the "end" comes, if not with the last event.</summary>
    public Expression? Duration;

    public Expression? TaskManager, AsyncTaskManager, TimeProvider, EventDispatcher;

    /// <summary>The event at which the caller goes on, if not at the end.</summary>
    public Expression? BlockUntil;

    /// <summary>The time of each event, in seconds.</summary>
    public Dictionary<string, Expression>? Events;

    public Dictionary<string, List<Effect>>? EventHandlers;
    public Expression? TaskID;

    public static new readonly StoredMembers<SequenceEffect> Stored = new(Effect.Stored)
    {
        { "AsyncTaskManager", effect => ref effect.AsyncTaskManager },
        { "BlockUntil", effect => ref effect.BlockUntil },
        { "Duration", effect => ref effect.Duration },
        { "EventDispatcher", effect => ref effect.EventDispatcher },
        { "EventHandlers", effect => ref effect.EventHandlers },
        { "Events", effect => ref effect.Events },
        { "Name", effect => ref effect.Name },
        { "Scope", effect => ref effect.Scope },
        { "TaskID", effect => ref effect.TaskID },
        { "TaskManager", effect => ref effect.TaskManager },
        { "TimeProvider", effect => ref effect.TimeProvider },
    };

    protected override StoredMembers Members => Stored;

    public override void Execute(IScriptInspectable? context)
    {
        base.Execute(context);
        ITaskManager? serial = TaskManager is null ? context.TaskManager() : TaskManager.Evaluate<ITaskManager?>(context);
        ITaskManager? parallel = AsyncTaskManager is null ? context.AsyncTaskManager() : AsyncTaskManager.Evaluate<ITaskManager?>(context);
        if (CreateSequence(context) is not { } sequence) return;
        int run = sequence.Runs;
        sequence.Begin(serial, parallel);
        if (sequence.Runs == run) RegisterTask(context, sequence, TaskID.EvaluateAs<string>(context));
    }

    /// <summary>Null where nothing has to run.</summary>
    protected virtual EventSequence? CreateSequence(IScriptInspectable? context)
    {
        var times = new Dictionary<string, FixedPointNumber>();
        FixedPointNumber latest = FixedPointNumber.Zero;
        foreach ((string name, Expression time) in Events ?? [])
        {
            times[name] = time.EvaluateAs<FixedPointNumber>(context);
            latest = FixedPointNumber.Max(latest, times[name]);
        }
        return CreateSequence(
            context, Name.EvaluateAs<string>(context), Scope.EvaluateAs<IEventScope>(context), Duration.EvaluateAs(context, latest), times);
    }

    protected EventSequence CreateSequence(
        IScriptInspectable? context, string? name, IEventScope? scope, FixedPointNumber duration, Dictionary<string, FixedPointNumber> times) =>
        EventSequence.Get(
            this, TimeProvider.EvaluateAs<ITimeProvider>(context) ?? context.ScriptGet("time_provider") as ITimeProvider, name, duration,
            EventDispatcher.EvaluateAs<IEventDispatcher>(context) ?? context.ScriptGet("event_dispatcher") as IEventDispatcher, scope, times,
            EventHandlers, context, BlockUntil.EvaluateAs<string>(context));
}
