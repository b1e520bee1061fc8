using System;

namespace CV.Core;

/// <summary>Work that goes on frame by frame. The four callbacks belong to the current run.</summary>
public interface ITask
{
    void Start(ITimeProvider? time);

    void Update();

    void Cancel();

    TaskState State { get; }

    /// <summary>Fired at every reset; the same object for the task's whole life.</summary>
    CallbackToken ResetToken { get; }

    Action? OnStart { get; set; }

    Action? OnComplete { get; set; }

    Action? OnCancel { get; set; }

    Action? OnExpire { get; set; }
}

public enum TaskState
{
    /// <summary>Not started: the only state in which a task may be started, scheduled or pooled.</summary>
    Pending = 0,
    Active = 1,
    Complete = 2,
    Cancelled = 3,
    Expired = 4,
    Pooled = 5,
}
