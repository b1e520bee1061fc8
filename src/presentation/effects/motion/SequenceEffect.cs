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

    public override void Execute(IScriptInspectable? context) => throw new NotSupportedException("SequenceEffect.Execute is missing");
}
