using System;

namespace CV.Core;

/// <summary>
/// Keeps a task manager waiting for an answer from outside: a queue goes on, and a block ends, only when the answer has come. An answer
/// that comes after the wait was cancelled frees nobody else.
/// </summary>
public readonly struct Hold
{
    private readonly Task? _task;
    private readonly int _run;

    private Hold(Task task) => (_task, _run) = (task, task.Runs);

    /// <summary>Whether the answer is still awaited.</summary>
    public bool IsHeld =>
        _task is not null && _task.Runs == _run && _task is not (WaitTask { WaitForCallback: false } or TaskManagerTask { Persist: false });

    /// <summary>Whether an answer comes too late: the wait was cancelled, or has its answer.</summary>
    public bool IsOver => _task is not null && !IsHeld;

    /// <summary>Asks for the answer. Where that fails, or where there is no manager, nothing waits.</summary>
    /// <param name="ask">Gets the hold, to release it when the answer is there. That may be at once.</param>
    /// <param name="awaited">The part of the player's side that brings the answer, and so must go on meanwhile.</param>
    public static Hold Wait(
        ITaskManager? taskManager, Action<Hold> ask, object? instigator, Awaited awaited = Awaited.Nothing, Action? onCancel = null)
    {
        Hold hold = Start(taskManager, instigator, awaited, onCancel);
        bool succeeds = false;
        try
        {
            ask(hold);
            succeeds = true;
        }
        finally
        {
            if (!succeeds) hold.Release();
        }
        return hold;
    }

    /// <summary>The caller must release the hold in any case.</summary>
    public static Hold Start(
        ITaskManager? taskManager, object? instigator, Awaited awaited = Awaited.Nothing, Action? onCancel = null)
    {
        if (taskManager is null) return default;
        WaitTask task = WaitTask.Get(instigator);
        (task.WaitForCallback, task.Awaits, task.OnCancel) = (true, awaited, onCancel);
        var hold = new Hold(task);
        taskManager.AddOrCancel(task);
        return hold;
    }

    /// <summary>
    /// Waits for a dialog, and runs what it calls back in the place of the wait: behind that it would come too late for what follows. After
    /// the release it goes on to its end.
    /// </summary>
    /// <param name="awaited">Tells what the dialog's own scripts are waiting for.</param>
    public static Hold Host(
        ITaskManager taskManager, ITimeProvider time, object? instigator, out ITaskManager scripts, Func<Awaited>? awaited = null)
    {
        scripts = new SerialTaskScheduler(time);
        TaskManagerTask task = TaskManagerTask.Get(instigator, scripts, persist: true);
        (task.Awaits, task.AwaitedBeside) = (Awaited.Dialog, awaited);
        var hold = new Hold(task);
        taskManager.AddOrCancel(task);
        return hold;
    }

    /// <summary>Adds things that the task turns out to wait for.</summary>
    public void Await(Awaited awaited)
    {
        if (IsHeld) _task!.Awaits |= awaited;
    }

    public void Release()
    {
        if (!IsHeld) return;
        if (_task is TaskManagerTask host) host.Persist = false;
        else ((WaitTask)_task!).Callback();
    }

    /// <summary>Ends the hold and runs the action ahead of all that waits behind it. Without a hold, the action runs at once.</summary>
    public void Release(Action then)
    {
        if (_task is null) then();
        if (!IsHeld) return;
        _task!.OnComplete = then;
        Release();
    }
}

/// <summary>
/// Things that a task waits for and that can come only while the player's side goes on. A task that holds the queue of that side must name
/// them: else both wait for each other.
/// </summary>
[Flags]
public enum Awaited
{
    Nothing = 0,
    Command = 1,
    Dialog = 2,
    Event = 4,
    Condition = 8,

    /// <summary>The task goes on until something stops it.</summary>
    Stop = 16,
}
