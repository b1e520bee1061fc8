using System;

namespace CV.Ivra;

/// <summary>Takes what is to happen in a simulation at a later time.</summary>
public interface ISimCommandQueue
{
    void QueueCommand(SimCommand command_, DateTime time_);

    bool IsQueued(SimCommand command_);

    /// <summary>False when the command wasn't queued.</summary>
    bool RemoveQueuedCommand(SimCommand command_);
}
