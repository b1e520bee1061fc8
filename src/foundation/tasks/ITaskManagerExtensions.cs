using System;
using System.Runtime.CompilerServices;

namespace CV.Core;

/// <summary>Queues callbacks, waits and groups of tasks.</summary>
public static class ITaskManagerExtensions
{
    /// <summary>The manager that runs a script's work one after the other.</summary>
    public static ITaskManager? TaskManager(this IScriptInspectable? context) => Find(context, "task_manager");

    /// <summary>The manager that runs a script's work side by side.</summary>
    public static ITaskManager? AsyncTaskManager(this IScriptInspectable? context) => Find(context, "async_task_manager");

    /// <summary>
    /// For scripts, which can end the object that they belong to: what they begin after that is cancelled, as it would have been with the object.
    /// </summary>
    public static void AddOrCancel(this ITaskManager taskManager, ITask task)
    {
        if (taskManager is TaskScheduler { IsDiscarded: true }) task.Cancel();
        else taskManager.Add(task);
    }

    /// <summary>Runs the callback in its turn: at once, unless a serial manager is busy.</summary>
    public static void Invoke(this ITaskManager taskManager, Action callback, object? instigator)
    {
        WaitTask task = WaitTask.Get(instigator);
        task.OnComplete = callback;
        taskManager.Add(task);
    }

    /// <summary>Runs the callback in its turn on the scope's manager; at once where there is none.</summary>
    [OverloadResolutionPriority(-1)]
    public static void Invoke(this IScriptInspectable? context, Action callback, object? instigator)
    {
        if (context.TaskManager() is { } taskManager) taskManager.Invoke(callback, instigator);
        else callback();
    }

    /// <summary>Queues a group of tasks that run one after the other. The callback fills it.</summary>
    public static void Serial(this ITaskManager taskManager, Action<ITaskManager> callback, object? instigator) =>
        Nest(taskManager, new SerialTaskScheduler(taskManager as ITimeProvider), callback, instigator);

    /// <summary>Queues a group of tasks that run side by side. The callback fills it.</summary>
    public static void Parallel(this ITaskManager taskManager, Action<ITaskManager> callback, object? instigator) =>
        Nest(taskManager, new ParallelTaskScheduler(taskManager as ITimeProvider), callback, instigator);

    /// <summary>Queues a wait. With nothing to wait for it queues none and calls back at once.</summary>
    public static void Wait(
        this ITaskManager taskManager, TimeSpan? duration, int? frames = null, Func<bool>? until = null,
        Action? onComplete = null, Action? onCancel = null, object? instigator = null)
    {
        if (!(duration > TimeSpan.Zero || frames >= 1) && until is null && onCancel is null)
        {
            onComplete?.Invoke();
            return;
        }
        WaitTask task = WaitTask.Get(instigator);
        task.Duration = duration ?? TimeSpan.Zero;
        task.MinUpdates = frames ?? 0;
        task.Until = until;
        task.OnComplete = onComplete;
        task.OnCancel = onCancel;
        taskManager.Add(task);
    }

    public static void Wait(this ITaskManager taskManager, float seconds, object? instigator)
    {
        if (seconds > 0) taskManager.Wait(TimeSpan.FromSeconds(seconds), instigator: instigator);
    }

    /// <summary>Holds a serial queue until the result is called. Null on any other manager, which has no queue to hold.</summary>
    public static Action? WaitForCallback(this ITaskManager? taskManager, Action? onCancel, object? instigator)
    {
        if (taskManager is not SerialTaskScheduler) return null;
        Hold hold = Hold.Start(taskManager, instigator, onCancel: onCancel);
        return hold.Release;
    }

    public static Action? WaitForCallback(this ITaskManager? taskManager, object? instigator) =>
        taskManager.WaitForCallback(null, instigator);

    private static ITaskManager? Find(IScriptInspectable? context, string key) =>
        context is not null && context.ScriptTryGet(key, out object? manager) ? manager as ITaskManager : null;

    private static void Nest(ITaskManager taskManager, ITaskManager nested, Action<ITaskManager> callback, object? instigator)
    {
        callback(nested);
        taskManager.Add(TaskManagerTask.Get(instigator, nested, false));
    }
}
