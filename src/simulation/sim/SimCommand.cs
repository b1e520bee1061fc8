using System;
using CV.Core;

namespace CV.Ivra;

/// <summary>Something that a simulation does at its time.</summary>
public class SimCommand : StoredObject
{
    public static readonly StoredMembers<SimCommand> Stored = new();

    protected override StoredMembers Members => Stored;

    public virtual void OnProcess(ISimCommandQueue sim_)
    {
    }
}

/// <summary>Takes what is to happen in a simulation at a later time.</summary>
public interface ISimCommandQueue
{
    void QueueCommand(SimCommand command_, DateTime time_);

    bool IsQueued(SimCommand command_);

    /// <summary>False when the command wasn't queued.</summary>
    bool RemoveQueuedCommand(SimCommand command_);
}
