using System;
using System.Collections.Generic;
using CV.Core;
using CV.Ivra;

namespace CV.Praxel;

/// <summary>Runs effects one after the other. The caller's queue waits for the last of them.</summary>
public class SerialEffect : Effect
{
    public List<Effect>? Effects;

    /// <summary>The manager that waits, where it isn't the scope's.</summary>
    public Expression? TaskManager;

    /// <summary>The clock of the effects, where it isn't the scope's.</summary>
    public Expression? TimeProvider;

    /// <summary>Names the block in the scope's index of tasks.</summary>
    public Expression? TaskID;

    /// <summary>The block stays when it is empty, and later ones of its id add their effects to it.</summary>
    public bool Persist;

    public Expression? CancelToken;

    public static new readonly StoredMembers<SerialEffect> Stored = new(Effect.Stored)
    {
        { "CancelToken", effect => ref effect.CancelToken },
        { "Effects", effect => ref effect.Effects },
        { "Persist", effect => ref effect.Persist },
        { "TaskID", effect => ref effect.TaskID },
        { "TaskManager", effect => ref effect.TaskManager },
        { "TimeProvider", effect => ref effect.TimeProvider },
    };

    protected override StoredMembers Members => Stored;

    public override void Execute(IScriptInspectable? context) => throw new NotSupportedException("SerialEffect.Execute is missing");
}

/// <summary>Runs effects side by side. The caller's queue waits until all are over.</summary>
public class ParallelEffect : Effect
{
    public List<Effect>? Effects;
    public Expression? TaskManager, TimeProvider, TaskID, CancelToken;

    public static new readonly StoredMembers<ParallelEffect> Stored = new(Effect.Stored)
    {
        { "CancelToken", effect => ref effect.CancelToken },
        { "Effects", effect => ref effect.Effects },
        { "TaskID", effect => ref effect.TaskID },
        { "TaskManager", effect => ref effect.TaskManager },
        { "TimeProvider", effect => ref effect.TimeProvider },
    };

    protected override StoredMembers Members => Stored;

    public override void Execute(IScriptInspectable? context) => throw new NotSupportedException("ParallelEffect.Execute is missing");
}

/// <summary>Runs effects without making the caller wait.</summary>
public class AsyncEffect : Effect
{
    public Expression? TaskManager, TimeProvider;
    public List<Effect>? Effects;
    public Expression? TaskID, CancelToken;

    public static new readonly StoredMembers<AsyncEffect> Stored = new(Effect.Stored)
    {
        { "CancelToken", effect => ref effect.CancelToken },
        { "Effects", effect => ref effect.Effects },
        { "TaskID", effect => ref effect.TaskID },
        { "TaskManager", effect => ref effect.TaskManager },
        { "TimeProvider", effect => ref effect.TimeProvider },
    };

    protected override StoredMembers Members => Stored;

    public override void Execute(IScriptInspectable? context) => throw new NotSupportedException("AsyncEffect.Execute is missing");
}

/// <summary>Runs effects at once, even where they would have to wait.</summary>
public class ImmediateEffect : Effect, INonQueueable
{
    public List<Effect>? Effects;

    public static new readonly StoredMembers<ImmediateEffect> Stored = new(Effect.Stored)
    {
        { "Effects", effect => ref effect.Effects },
    };

    protected override StoredMembers Members => Stored;

    public override void Execute(IScriptInspectable? context) => throw new NotSupportedException("ImmediateEffect.Execute is missing");
}
