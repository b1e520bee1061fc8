using System;
using System.Collections.Generic;

namespace CV.Core;

/// <summary>Starts every task at once, and updates all that run in each frame.</summary>
public class ParallelTaskScheduler(ITimeProvider? time) : TaskScheduler(time)
{
    private readonly CVLinkedList<ITask> _tasks = new();

    public override IEnumerable<ITask> Tasks => _tasks.ToList();

    public override int Count => _tasks.Count;

    public override bool IsSerial => false;

    public override Awaited AwaitedNow
    {
        get
        {
            var awaited = Awaited.Nothing;
            for (CVLinkedList<ITask>.NodeImpl? node = _tasks.First; node is not null; node = node.Next)
                awaited |= (node.Value as Task)?.AwaitedNow ?? Awaited.Nothing;
            return awaited;
        }
    }

    public override void Add(ITask task_)
    {
        CheckDiscarded(task_);
        ArgumentNullException.ThrowIfNull(task_);
        CheckPending(task_);
        task_.Start(this);
        if (task_.State != TaskState.Active) return;
        // The task's first step may have ended the owner of all these tasks.
        if (IsDiscarded) task_.Cancel();
        else _tasks.AddLast(task_, task_.ResetToken);
    }

    public override void Remove(ITask task)
    {
        if (!_tasks.Remove(task)) throw new InvalidOperationException();
    }

    /// <summary>An error of a task ends the round: those behind it are updated again in the next one.</summary>
    public override void Update()
    {
        for (CVLinkedList<ITask>.NodeImpl? node = _tasks.First, next; node is not null; node = next)
        {
            next = node.Next;
            try
            {
                if (node.Value.State == TaskState.Active) node.Value.Update();
            }
            finally
            {
                if (node.Value.State != TaskState.Active && node.List == _tasks) _tasks.Remove(node);
            }
        }
    }

    public override void CancelAll() => _tasks.Clear(static task => task.Cancel());
}
