using System;
using System.Collections.Concurrent;
using System.Collections.Generic;

namespace CV.Core;

/// <summary>Runs a task manager inside another one, until it runs empty. At the end it cancels what is left.</summary>
public class TaskManagerTask : Task, ITaskParent
{
    private static readonly ConcurrentQueue<TaskManagerTask> _pool_ = new();

    private ITaskManager? _taskManager;

    private TaskManagerTask() : base(null, null)
    {
    }

    /// <summary>The task goes on when its manager is empty.</summary>
    public bool Persist { get; internal set; }

    public ITaskManager? TaskManager
    {
        get => _taskManager;
        protected set => _taskManager ??= value;
    }

    public IEnumerable<ITask> Tasks => _taskManager?.Tasks ?? [];

    public override Awaited AwaitedNow =>
        base.AwaitedNow | ((_taskManager as TaskScheduler)?.AwaitedNow ?? Awaited.Nothing) | (AwaitedBeside?.Invoke() ?? Awaited.Nothing);

    /// <summary>Gives what the tasks that this one waits for are waiting for.</summary>
    internal Func<Awaited>? AwaitedBeside { get; set; }

    /// <summary>Takes a task from the pool. It comes back to the pool when it ends, so it has to be started.</summary>
    public static TaskManagerTask Get(object? instigator, ITaskManager taskManager, bool persist)
    {
        if (_pool_.TryDequeue(out TaskManagerTask? task)) task.State = TaskState.Pending;
        else task = new TaskManagerTask();
        task.TaskManager = taskManager;
        task.Persist = persist;
        return task;
    }

    public override void Update()
    {
        base.Update();
        if (State != TaskState.Active) return;
        _taskManager?.Update();
        if (!Persist && State == TaskState.Active && _taskManager is null or { Count: 0 }) State = TaskState.Complete;
    }

    public override bool ScriptTryGet(object? key, out object? result)
    {
        switch (key?.ToString())
        {
            case "task_manager": result = _taskManager; return true;
            case "persist": result = Persist; return true;
            default: return base.ScriptTryGet(key, out result);
        }
    }

    protected override void Reset()
    {
        // A task of the manager may have cancelled this one, which is then still at work: it isn't used again.
        bool isFree = State != TaskState.Cancelled;
        base.Reset();
        _taskManager?.CancelAll();
        _taskManager?.Discard();
        _taskManager = null;
        Persist = false;
        AwaitedBeside = null;
        State = TaskState.Pooled;
        if (isFree) _pool_.Enqueue(this);
    }
}
