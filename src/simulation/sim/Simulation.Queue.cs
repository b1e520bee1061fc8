using System;
using System.Collections.Generic;
using CV.Core;
using CommandNode = CV.Core.CVLinkedList<CV.Ivra.TimeStampedCommand<CV.Ivra.SimCommand>>.NodeImpl;

namespace CV.Ivra;

/// <remarks>The queue of commands, in the order of their times, and how they are carried out.</remarks>
public partial class Simulation
{
    private const int MaxCommandsOfOneMoment = 100_000;

    private static readonly string[] _beginCommand = ["begin_command"];
    private static readonly string[] _endCommand = ["end_command"];

    private CVLinkedList<TimeStampedCommand<SimCommand>> _simCommands = new();
    private BlockingCommand? _blockingCommand;
    private DateTime _now;
    private bool _processing;

    public DateTime Now => _now;

    public DateTime RealTime => _now;

    /// <summary>Whether a command or an action is under way. Only then the simulation may change.</summary>
    public virtual bool Processing => _processing;

    public bool IsBlocked => _blockingCommand is not null;

    public DateTime? NextCommandTime => _simCommands.First?.Value.Time;

    /// <summary>A time before now is an error. Commands of the same time run in the order in which they were queued.</summary>
    public void QueueCommand(SimCommand command_, DateTime time)
    {
        ArgumentNullException.ThrowIfNull(command_);
        if (time < _now)
        {
            throw new ArgumentException(
                $"{command_.GetName()} sim command has invalid command time ({time:O}), before now ({_now:O}).");
        }
        command_.TakePlace(Insert(new TimeStampedCommand<SimCommand>(time, command_)));
    }

    public bool IsQueued(SimCommand command_)
    {
        ArgumentNullException.ThrowIfNull(command_);
        return command_.Place?.List == _simCommands || command_.HadMorePlaces && _simCommands.Any(entry => entry.Command == command_);
    }

    public bool RemoveQueuedCommand(SimCommand command_)
    {
        ArgumentNullException.ThrowIfNull(command_);
        return Processing
            ? Withdraw(command_)
            : throw new InvalidOperationException($"Removing a Queued command while not processing! ({command_.GetName()})");
    }

    public bool Withdraw(SimCommand command_)
    {
        ArgumentNullException.ThrowIfNull(command_);
        if (command_.HadMorePlaces) return _simCommands.Remove(entry => entry.Command == command_);
        if (command_.Place?.List != _simCommands) return false;
        _simCommands.Remove(command_.Place);
        return true;
    }

    /// <summary>Runs what is due until then, and makes that the current time. An error leaves the rest in the queue.</summary>
    public virtual void UpdateTo(DateTime until)
    {
        BeginProcessing();
        try
        {
            if (until < _now) until = _now;
            int ofThisMoment = 0;
            while (_simCommands.First is { } first && first.Value.Time <= until)
            {
                // A damaged save may hold one of long ago.
                (DateTime time, SimCommand command) = (first.Value.Time > _now ? first.Value.Time : _now, first.Value.Command);
                _simCommands.Remove(first);
                ofThisMoment = time == _now ? ofThisMoment + 1 : 1;
                _now = time;
                if (ofThisMoment > MaxCommandsOfOneMoment)
                {
                    throw new InvalidOperationException(
                        $"{command.GetName()} is not run: {MaxCommandsOfOneMoment} commands ran at {time:O}, and there are still more");
                }
                ProcessCommand(command);
            }
            _now = until;
        }
        finally
        {
            _processing = false;
        }
    }

    public virtual void ProcessCommand(SimCommand command_)
    {
        ArgumentNullException.ThrowIfNull(command_);
        var parameters = new Dictionary<string, object?> { ["command"] = command_ };
        Publish(new NamedEvent(_beginCommand, parameters));
        command_.OnProcess(this);
        Publish(new NamedEvent(_endCommand, parameters));
        command_.Processed = true;
    }

    /// <summary>Gives the time at which the command ran. From within another command it is an error, and the command stays queued.</summary>
    public DateTime ProcessCommandNow(SimCommand command)
    {
        DateTime now = _now;
        QueueCommand(command, now);
        UpdateTo(now);
        return now;
    }

    /// <summary>Runs the action as if it were a command, and then what is due.</summary>
    public void Process(Action action)
    {
        RunProcessing(action);
        UpdateTo(_now);
    }

    /// <summary>Keeps a command, and saves it with the simulation, until <see cref="Continue"/>.</summary>
    public void Block(SimCommand command_)
    {
        if (!Processing) throw new InvalidOperationException("!Processing");
        ArgumentNullException.ThrowIfNull(command_);
        if (IsBlocked) throw new InvalidOperationException("IsBlocked");
        _blockingCommand = new BlockingCommand { Command = command_ };
    }

    /// <summary>Lets go of the command, and says that it is done. It isn't run.</summary>
    public void Continue()
    {
        if (_blockingCommand is not { } holder) throw new InvalidOperationException("!IsBlocked");
        if (Processing) throw new InvalidOperationException("Processing");
        _blockingCommand = null;
        Process(() => ProcessCommand(holder));
    }

    private void RunProcessing(Action action_)
    {
        ArgumentNullException.ThrowIfNull(action_);
        BeginProcessing();
        try
        {
            action_();
        }
        finally
        {
            _processing = false;
        }
    }

    private void BeginProcessing()
    {
        if (Processing) throw new InvalidOperationException("Processing");
        _processing = true;
        // Events that still wait belong to a command that failed. A save wouldn't have them.
        DropPending();
    }

    /// <summary>Searches from both ends: timers mostly end late, and what players do comes first.</summary>
    private CommandNode Insert(TimeStampedCommand<SimCommand> entry)
    {
        CommandNode? fromStart = _simCommands.First, fromEnd = _simCommands.Last;
        while (fromEnd is not null)
        {
            if (fromEnd.Value.Time <= entry.Time) return _simCommands.AddAfter(fromEnd, entry);
            if (fromStart!.Value.Time > entry.Time) return _simCommands.AddBefore(fromStart, entry);
            (fromStart, fromEnd) = (fromStart.Next, fromEnd.Previous);
        }
        return _simCommands.AddFirst(entry);
    }

    /// <summary>Holds the command that waits for <see cref="Continue"/>.</summary>
    public class BlockingCommand : SimCommand, IScriptInspectable
    {
        public SimCommand? Command;

        public static new readonly StoredMembers<BlockingCommand> Stored = new(SimCommand.Stored)
        {
            { "Command", "command", holder => ref holder.Command },
            new ScriptMembers<BlockingCommand>().Value("processed", holder => holder.Processed),
        };

        protected override StoredMembers Members => Stored;

        public bool ScriptTryGet(object? key, out object? result) => Members.Script.TryGet(this, key, out result);
    }
}
