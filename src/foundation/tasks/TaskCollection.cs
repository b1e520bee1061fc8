using System;
using System.Collections.Generic;

namespace CV.Core;

/// <summary>Tasks by the ids under which they can be cancelled. A task leaves when it ends.</summary>
public sealed class TaskCollection : IScriptInspectable
{
    private readonly Dictionary<string, CVLinkedList<Task>> _tasks = [];

    public IReadOnlyDictionary<string, CVLinkedList<Task>> Tasks => _tasks;

    public void Add(string id_, Task task_)
    {
        CheckId(id_);
        ArgumentNullException.ThrowIfNull(task_);
        if (task_.State is not (TaskState.Pending or TaskState.Active))
        {
            throw new InvalidOperationException(
                $"Only Pending or Active Tasks can be added to a TaskCollection: {task_} ({task_.State})");
        }
        _tasks.GetOrCreate(id_).AddLast(task_, task_.ResetToken);
    }

    public void ForEach(string id_, Action<Task> action_)
    {
        CheckId(id_);
        ArgumentNullException.ThrowIfNull(action_);
        _tasks.GetOrDefault(id_)?.ForEach(action_);
    }

    public void ForEach(Action<Task> action_)
    {
        ArgumentNullException.ThrowIfNull(action_);
        _tasks.Values.SafeForEach(tasks => tasks.ForEach(action_));
    }

    /// <summary>Cancels the active tasks of an id. Those that wait to be started stay.</summary>
    public void Cancel(string id_) => ForEach(id_, CancelActive);

    /// <summary>Cancels all active tasks and forgets the others.</summary>
    public void Cancel()
    {
        ForEach(CancelActive);
        _tasks.Clear();
    }

    public bool ScriptTryGet(object? key_, out object? result_)
    {
        if (key_?.ToString() != "count") return _tasks.ScriptTryGet(key_, out result_);
        int count = 0;
        foreach (CVLinkedList<Task> tasks in _tasks.Values) count += tasks.Count;
        result_ = count;
        return true;
    }

    private static void CancelActive(Task task_)
    {
        if (task_.State == TaskState.Active) task_.Cancel();
    }

    private static void CheckId(string? id_)
    {
        if (string.IsNullOrEmpty(id_)) throw new ArgumentNullException(nameof(id_));
    }
}
