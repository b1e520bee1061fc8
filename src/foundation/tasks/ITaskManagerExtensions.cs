using System;
using System.Runtime.CompilerServices;

namespace CV.Core;

/// <summary>Queues callbacks, waits and groups of tasks.</summary>
public static class ITaskManagerExtensions
{
    /// <summary>The manager that runs a script's work one after the other.</summary>
    public static ITaskManager? TaskManager(this IScriptInspectable? context_) => Find(context_, "task_manager");

    /// <summary>The manager that runs a script's work side by side.</summary>
    public static ITaskManager? AsyncTaskManager(this IScriptInspectable? context_) => Find(context_, "async_task_manager");

    /// <summary>
    /// For scripts, which can end the object that they belong to: what they begin after that is cancelled, as it would have been with the object.
    /// </summary>
    public static void AddOrCancel(this ITaskManager taskManager_, ITask task_)
    {
        if (taskManager_ is TaskScheduler { IsDiscarded: true }) task_.Cancel();
        else taskManager_.Add(task_);
    }

    /// <summary>Runs the callback in its turn: at once, unless a serial manager is busy.</summary>
    public static void Invoke(this ITaskManager taskManager_, Action callback_, object? instigator_)
    {
        WaitTask task = WaitTask.Get(instigator_);
        task.OnComplete = callback_;
        taskManager_.Add(task);
    }

    /// <summary>Runs the callback in its turn on the scope's manager; at once where there is none.</summary>
    [OverloadResolutionPriority(-1)]
    public static void Invoke(this IScriptInspectable? context_, Action callback_, object? instigator_)
    {
        if (context_.TaskManager() is { } taskManager) taskManager.Invoke(callback_, instigator_);
        else callback_();
    }

    /// <summary>Queues a group of tasks that run one after the other. The callback fills it.</summary>
    public static void Serial(this ITaskManager taskManager_, Action<ITaskManager> callback_, object? instigator_) =>
        Nest(taskManager_, new SerialTaskScheduler(taskManager_ as ITimeProvider), callback_, instigator_);

    /// <summary>Queues a group of tasks that run side by side. The callback fills it.</summary>
    public static void Parallel(this ITaskManager taskManager_, Action<ITaskManager> callback_, object? instigator_) =>
        Nest(taskManager_, new ParallelTaskScheduler(taskManager_ as ITimeProvider), callback_, instigator_);

    /// <summary>Queues a wait. With nothing to wait for it queues none and calls back at once.</summary>
    public static void Wait(
        this ITaskManager taskManager_, TimeSpan? duration_, int? frames_ = null, Func<bool>? until_ = null,
        Action? onComplete_ = null, Action? onCancel_ = null, object? instigator_ = null)
    {
        if (!(duration_ > TimeSpan.Zero || frames_ >= 1) && until_ is null && onCancel_ is null)
        {
            onComplete_?.Invoke();
            return;
        }
        WaitTask task = WaitTask.Get(instigator_);
        task.Duration = duration_ ?? TimeSpan.Zero;
        task.MinUpdates = frames_ ?? 0;
        task.Until = until_;
        task.OnComplete = onComplete_;
        task.OnCancel = onCancel_;
        taskManager_.Add(task);
    }

    public static void Wait(this ITaskManager taskManager_, float seconds_, object? instigator_)
    {
        if (seconds_ > 0) taskManager_.Wait(TimeSpan.FromSeconds(seconds_), instigator_: instigator_);
    }

    /// <summary>Holds a serial queue until the result is called. Null on any other manager, which has no queue to hold.</summary>
    public static Action? WaitForCallback(this ITaskManager? taskManager_, Action? onCancel_, object? instigator_)
    {
        if (taskManager_ is not SerialTaskScheduler) return null;
        Hold hold = Hold.Start(taskManager_, instigator_, onCancel_: onCancel_);
        return hold.Release;
    }

    public static Action? WaitForCallback(this ITaskManager? taskManager_, object? instigator_) =>
        taskManager_.WaitForCallback(null, instigator_);

    private static ITaskManager? Find(IScriptInspectable? context_, string key_) =>
        context_ is not null && context_.ScriptTryGet(key_, out object? manager) ? manager as ITaskManager : null;

    private static void Nest(ITaskManager taskManager_, ITaskManager nested_, Action<ITaskManager> callback_, object? instigator_)
    {
        callback_(nested_);
        taskManager_.Add(TaskManagerTask.Get(instigator_, nested_, false));
    }
}
