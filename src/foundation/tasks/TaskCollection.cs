using System;
using System.Collections.Generic;

namespace CV.Core;

/// <summary>Tasks by the ids under which they can be cancelled. A task leaves when it ends.</summary>
public sealed class TaskCollection : IScriptInspectable
{
    private readonly Dictionary<string, CVLinkedList<Task>> _tasks = [];

    public IReadOnlyDictionary<string, CVLinkedList<Task>> Tasks => _tasks;

    public void Add(string id, Task task_)
    {
        CheckId(id);
        ArgumentNullException.ThrowIfNull(task_);
        if (task_.State is not (TaskState.Pending or TaskState.Active))
        {
            throw new InvalidOperationException(
                $"Only Pending or Active Tasks can be added to a TaskCollection: {task_} ({task_.State})");
        }
        _tasks.GetOrCreate(id).AddLast(task_, task_.ResetToken);
    }

    public void ForEach(string id, Action<Task> action_)
    {
        CheckId(id);
        ArgumentNullException.ThrowIfNull(action_);
        _tasks.GetOrDefault(id)?.ForEach(action_);
    }

    public void ForEach(Action<Task> action_)
    {
        ArgumentNullException.ThrowIfNull(action_);
        _tasks.Values.SafeForEach(tasks => tasks.ForEach(action_));
    }

    /// <summary>Cancels the active tasks of an id. Those that wait to be started stay.</summary>
    public void Cancel(string id) => ForEach(id, CancelActive);

    /// <summary>Cancels all active tasks and forgets the others.</summary>
    public void Cancel()
    {
        ForEach(CancelActive);
        _tasks.Clear();
    }

    public bool ScriptTryGet(object? key, out object? result)
    {
        if (key?.ToString() != "count") return _tasks.ScriptTryGet(key, out result);
        int count = 0;
        foreach (CVLinkedList<Task> tasks in _tasks.Values) count += tasks.Count;
        result = count;
        return true;
    }

    private static void CancelActive(Task task)
    {
        if (task.State == TaskState.Active) task.Cancel();
    }

    private static void CheckId(string? id_)
    {
        if (string.IsNullOrEmpty(id_)) throw new ArgumentNullException(nameof(id_));
    }
}
