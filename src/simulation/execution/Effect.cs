using System.Collections.Generic;
using System.Runtime.CompilerServices;
using CV.Core;

namespace CV.Ivra;

/// <summary>A statement of the content's scripts: it says what to do, and does it in the scope that it is given.</summary>
public abstract class Effect : ProtoBreakIf, IExecutable, IDebugDesc
{
    /// <summary>Parameters don't hide what the scope knows already.</summary>
    public void Execute(IScriptInspectable? context, Dictionary<string, object?>? parameters)
    {
        RuntimeHelpers.EnsureSufficientExecutionStack();
        Execute(parameters is null ? context : Context.Create(context, parameters));
    }

    public virtual void Execute(IScriptInspectable? context)
    {
    }

    public virtual string? DebugDesc() => ToString();

    /// <summary>Lets scripts find a task by an id, where their scope keeps an index of tasks.</summary>
    public static void RegisterTask(IScriptInspectable? context, Task? task, string? id)
    {
        if (string.IsNullOrEmpty(id) || task is not { State: TaskState.Pending or TaskState.Active }) return;
        (context.ScriptGet("task_index") as TaskCollection)?.Add(id, task);
    }
}

public abstract class ProtoBreakIf : ProtoBase;

/// <summary>A step of a script.</summary>
public interface IExecutable
{
    void Execute(IScriptInspectable? context, Dictionary<string, object?>? parameters);
}

/// <summary>Marks what runs at once, even where the scope's task manager is busy.</summary>
public interface INonQueueable;

public interface IDebugDesc
{
    /// <summary>Names the object in error messages.</summary>
    string? DebugDesc();
}
