namespace CV.Core;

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
