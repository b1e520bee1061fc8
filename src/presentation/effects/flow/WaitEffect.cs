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

    public override void Execute(IScriptInspectable? context) => throw new NotSupportedException("WaitEffect.Execute is missing");
}
