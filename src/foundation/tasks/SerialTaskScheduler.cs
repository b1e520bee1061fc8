/*
 * Keeps one active task and two queues behind it: one for what is added during a start or update,
 * and one for the rest. Add starts a task at once when none is active. A task that ends fires its
 * reset token, which leads to Remove and from there to StartNext, so a successor can start in the
 * same frame. Two flags steer this: _updating picks the queue, and _removing keeps StartNext from
 * being entered again.
 */
using System;
using System.Collections.Generic;

namespace CV.Core;

/// <summary>
/// Runs one task at a time. What is added while a task starts or updates runs next, ahead of the tasks that wait already.
/// </summary>
public class SerialTaskScheduler(ITimeProvider? time) : TaskScheduler(time)
{
    private readonly CVLinkedList<ITask> _subTasks = new();
    private readonly CVLinkedList<ITask> _pendingTasks = new();
    private bool _removing;
    private bool _updating;

    /// <summary>Makes <see cref="IsSerial"/> true even when idle, so that callers queue their work.</summary>
    public bool ForcedSerial;

    public ITask? ActiveTask { get; private set; }

    public IEnumerable<ITask> SubTasks => _subTasks;

    public IEnumerable<ITask> PendingTasks => _pendingTasks;

    /// <summary>
    /// Builds a new list at each call, in the order of running, whereas SubTasks and PendingTasks
    /// hand out the live queues.
    /// </summary>
    public override IEnumerable<ITask> Tasks =>
        ActiveTask is null ? [.. _subTasks, .. _pendingTasks] : [ActiveTask, .. _subTasks, .. _pendingTasks];

    public override int Count => (ActiveTask is null ? 0 : 1) + _subTasks.Count + _pendingTasks.Count;

    public override bool IsSerial => ForcedSerial || ActiveTask is not null;

    /// <summary>
    /// Queued tasks haven't started, so only the active one can be waiting for something.
    /// </summary>
    public override Awaited AwaitedNow => (ActiveTask as Task)?.AwaitedNow ?? Awaited.Nothing;

    public override void Add(ITask task_)
    {
        ArgumentNullException.ThrowIfNull(task_);
        CheckPending(task_);
        CheckDiscarded(task_);
        // While an end callback runs, the ended task is still the active one, so what the callback
        // adds is queued. If A adds X during its update while B waits, X runs before B; added
        // between updates, X would run after B.
        if (ActiveTask is null) Start(task_);
        else (_updating ? _subTasks : _pendingTasks).AddLast(task_, task_.ResetToken);
    }

    public override void Remove(ITask task)
    {
        // Lets go of the task without cancelling it.
        if (task == ActiveTask) ActiveTask = null;
        else if (!_pendingTasks.Remove(task)) _subTasks.Remove(task);
        if (!_removing) StartNext();
    }

    public override void Update()
    {
        if (ActiveTask is null)
        {
            // The start of a task may have failed. Those behind it go on.
            if (!_removing) StartNext();
            return;
        }
        _updating = true;
        try
        {
            // A task whose start threw may still be pending here; it isn't updated, but removed
            // below.
            if (ActiveTask.State == TaskState.Active) ActiveTask.Update();
        }
        finally
        {
            try
            {
                RemoveEnded();
            }
            finally
            {
                _updating = false;
            }
        }
    }

    public override void CancelAll()
    {
        // CancelAll may be called by a task that StartNext is just starting. The old value is put
        // back so that the outer loop, not a nested one, goes on.
        bool removing = _removing;
        _removing = true;
        try
        {
            ActiveTask?.Cancel();
            // Cancel does nothing on a task that is already complete, as when its own OnComplete
            // calls CancelAll.
            ActiveTask = null;
            _subTasks.Clear(static task => task.Cancel());
            _pendingTasks.Clear(static task => task.Cancel());
        }
        finally
        {
            _removing = removing;
        }
        // A callback may have added tasks while the queue stood still.
        if (!_removing) StartNext();
    }

    public override bool ScriptTryGet(object? key, out object? result)
    {
        if (key?.ToString() != "forced_serial") return base.ScriptTryGet(key, out result);
        result = ForcedSerial;
        return true;
    }

    private void Start(ITask task)
    {
        ActiveTask = task;
        // Has to come before the start, since a task can end, and be reset for its next use,
        // within Start.
        task.ResetToken.OnInvoke(() => Remove(task));
        _updating = true;
        try
        {
            task.Start(this);
        }
        finally
        {
            _updating = false;
        }
        RemoveEnded();
    }

    private void StartNext()
    {
        _removing = true;
        try
        {
            // Tasks that end in their start are followed at once by the next one, in this loop
            // rather than by recursion; it stops at the first that stays active.
            while (ActiveTask is null && _subTasks.Count + _pendingTasks.Count > 0)
            {
                // Done in every round, so that what a task added in its start still goes ahead of
                // the older ones.
                _pendingTasks.PrependAndClear(_subTasks, static task => task.ResetToken);
                ITask next = _pendingTasks.PopFirst();
                if (next.State == TaskState.Pending) Start(next);
            }
        }
        finally
        {
            _removing = false;
        }
    }

    private void RemoveEnded()
    {
        // Catches a task that ended without firing its token, as when its end callback threw
        // before the reset.
        if (ActiveTask is { } task && task.State != TaskState.Active) Remove(task);
    }
}
