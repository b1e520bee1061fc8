using System;
using CV.Core;
using CommandNode = CV.Core.CVLinkedList<CV.Ivra.TimeStampedCommand<CV.Ivra.SimCommand>>.NodeImpl;

namespace CV.Ivra;

/// <summary>Something that a simulation does at its time.</summary>
public class SimCommand : StoredObject
{
    public static readonly StoredMembers<SimCommand> Stored = new();

    /// <summary>Whether it was done. That isn't saved.</summary>
    public bool Processed { get; internal set; }

    /// <summary>The place in a queue that the command got last.</summary>
    internal CommandNode? Place { get; private set; }

    /// <summary>Whether it was ever queued again while it still stood in a queue. Then it has to be searched for.</summary>
    internal bool HadMorePlaces { get; private set; }

    protected override StoredMembers Members => Stored;

    public static void RegisterSimCommandTypes(CVSerializableTypeRegistry typeRegistry)
    {
        typeRegistry.RegisterObjectType<TimeStampedCommand<SimCommand>>();
        typeRegistry.RegisterListType<TimeStampedCommand<SimCommand>>();
        typeRegistry.RegisterObjectType<CVLinkedList<TimeStampedCommand<SimCommand>>>();
        CVLinkedList<TimeStampedCommand<SimCommand>>.RegisterTypes(typeRegistry);
    }

    /// <param name="queue">The simulation itself, where the command needs more of it than its queue.</param>
    public virtual void OnProcess(ISimCommandQueue queue)
    {
    }

    public virtual string GetName() => GetType().Name;

    internal void TakePlace(CommandNode place)
    {
        HadMorePlaces |= Place?.List is not null;
        Place = place;
    }
}

/// <summary>A place in the queue of a simulation.</summary>
public struct TimeStampedCommand<T> : ICVSerializable, IComparable<TimeStampedCommand<T>> where T : SimCommand
{
    public TimeStampedCommand(DateTime time, T command_)
    {
        ArgumentNullException.ThrowIfNull(command_);
        (Time, Command) = (time, command_);
    }

    public DateTime Time { get; private set; }

    public T Command { get; private set; }

    public readonly int CompareTo(TimeStampedCommand<T> other) => Time.CompareTo(other.Time);

    readonly void ICVSerializable.Serialize(ICVMemberSerializer serializer)
    {
        if (Command is not null) serializer.SerializeMember("Command", Command);
        if (Time != default) serializer.SerializeMember("Time", Time);
    }

    void ICVSerializable.Deserialize(byte version, string member, object? value)
    {
        if (member == "Command") Command = StoredMember.Convert<T>(value);
        else if (member == "Time") Time = StoredMember.Convert<DateTime>(value);
    }
}

/// <summary>Takes what is to happen in a simulation at a later time.</summary>
public interface ISimCommandQueue
{
    void QueueCommand(SimCommand command_, DateTime time);

    bool IsQueued(SimCommand command_);

    /// <summary>False when the command wasn't queued. Content calls this, and only while the simulation is at work.</summary>
    bool RemoveQueuedCommand(SimCommand command_);

    /// <summary>Removes a queued command at any time, for its owner.</summary>
    bool Withdraw(SimCommand command_);
}
