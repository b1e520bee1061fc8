using System;
using System.Collections.Generic;
using System.Linq;
using CV.Core;
using CV.Ivra;

namespace CV.Praxel;

/// <summary>Runs effects on a task manager of their own, which is one task of another one.</summary>
public abstract class BlockEffect : Effect
{
    public List<Effect>? Effects;

    /// <summary>The manager that runs the block, where it isn't the scope's.</summary>
    public Expression? TaskManager;

    /// <summary>The clock of the effects, where it isn't the scope's.</summary>
    public Expression? TimeProvider;

    /// <summary>Names the block in the scope's index of tasks.</summary>
    public Expression? TaskID;

    public Expression? CancelToken;

    public static new readonly StoredMembers<BlockEffect> Stored = new(Effect.Stored)
    {
        { "CancelToken", effect => ref effect.CancelToken },
        { "Effects", effect => ref effect.Effects },
        { "TaskID", effect => ref effect.TaskID },
        { "TaskManager", effect => ref effect.TaskManager },
        { "TimeProvider", effect => ref effect.TimeProvider },
    };

    protected override StoredMembers Members => Stored;

    /// <summary>Effects that end at once do so before the block becomes a task.</summary>
    protected void Run(
        IScriptInspectable? context, ITaskManager taskManager, Func<ITimeProvider, TaskScheduler> makeNested, bool persists = false)
    {
        TaskScheduler nested = makeNested(this.FindTimeProvider(context, TimeProvider.EvaluateAs<ITimeProvider>(context), taskManager));
        Context block = context.With("task_manager", nested);
        Effects.QueueAll(block, nested);
        TaskManagerTask task = TaskManagerTask.Get(this, nested, persists);
        if (persists) task.Awaits = Awaited.Stop;
        taskManager.Run(task, context, TaskID.EvaluateAs<string>(block), CancelToken?.Evaluate<CallbackToken?>(context));
    }
}

/// <summary>Runs effects one after the other. The caller's queue waits for the last of them.</summary>
public class SerialEffect : BlockEffect
{
    /// <summary>The block stays when it is empty, and later ones of its id add their effects to it.</summary>
    public bool Persist;

    public static new readonly StoredMembers<SerialEffect> Stored = new(BlockEffect.Stored, joinsBase: true)
    {
        { "Persist", effect => ref effect.Persist },
    };

    protected override StoredMembers Members => Stored;

    public override void Execute(IScriptInspectable? context)
    {
        base.Execute(context);
        ITaskManager taskManager = this.FindTaskManager(context, TaskManager.EvaluateAs<ITaskManager>(context));
        if (Persist && FindRunning(context) is { } running) Effects.QueueAll(context.With("task_manager", running), running);
        else Run(context, taskManager, time => new SerialTaskScheduler(time) { ForcedSerial = TaskID is not null }, Persist);
    }

    private ITaskManager? FindRunning(IScriptInspectable? context)
    {
        string? id = TaskID.EvaluateAs<string>(context);
        if (string.IsNullOrEmpty(id)) throw new InvalidOperationException("id must not be null or empty with persist=true");
        if (context.ScriptGet("task_index") is not TaskCollection index) throw new InvalidOperationException("reuse requires a task_index");
        return index.Tasks.GetOrDefault(id)?.OfType<TaskManagerTask>().FirstOrDefault(task => task.Persist)?.TaskManager;
    }
}

/// <summary>Runs effects side by side. The caller's queue waits until all are over.</summary>
public class ParallelEffect : BlockEffect
{
    public override void Execute(IScriptInspectable? context)
    {
        base.Execute(context);
        ITaskManager taskManager = this.FindTaskManager(context, TaskManager.EvaluateAs<ITaskManager>(context));
        Run(context, taskManager, static time => new ParallelTaskScheduler(time));
    }
}

/// <summary>Runs effects without making the caller wait.</summary>
public class AsyncEffect : BlockEffect
{
    public override void Execute(IScriptInspectable? context)
    {
        base.Execute(context);
        ITaskManager? taskManager = TaskManager.EvaluateAs<ITaskManager>(context) ?? context.AsyncTaskManager();
        // Only a block that something can cancel needs to be a task.
        if (TaskID is null && CancelToken is null) Effects.ExecuteAll(context.With("task_manager", taskManager));
        else Run(context, this.FindTaskManager(null, taskManager), static time => new ParallelTaskScheduler(time));
    }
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

    public override void Execute(IScriptInspectable? context)
    {
        base.Execute(context);
        Effects.ExecuteAll(context);
    }
}

/// <summary>Evaluates an expression for what it does.</summary>
public class InvokeEffect : Effect
{
    public Expression? Exp;

    public static new readonly StoredMembers<InvokeEffect> Stored = new(Effect.Stored)
    {
        { "Exp", effect => ref effect.Exp },
    };

    protected override StoredMembers Members => Stored;

    public override void Execute(IScriptInspectable? context)
    {
        base.Execute(context);
        Exp?.Evaluate(context);
    }
}
