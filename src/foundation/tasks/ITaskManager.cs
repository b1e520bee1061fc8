using System.Collections.Generic;

namespace CV.Core;

/// <summary>Shows the tasks that a scheduler or a composite task holds at the moment.</summary>
public interface ITaskParent
{
    IEnumerable<ITask> Tasks { get; }
}

/// <summary>Runs tasks frame by frame.</summary>
public interface ITaskManager : ITaskParent
{
    /// <summary>True while what is added has to wait for its turn.</summary>
    bool IsSerial { get; }

    void Add(ITask task_);

    void Update();

    int Count { get; }

    void Remove(ITask task);

    void CancelAll();

    void Discard();
}
