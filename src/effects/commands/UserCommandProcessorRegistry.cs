using System;
using System.Collections.Generic;
using System.Linq;
using CV.Ivra;

namespace CV.Praxel;

/// <summary>The processors that take the player's commands, one for each simulation.</summary>
public class UserCommandProcessorRegistry
{
    private readonly Dictionary<Simulation, CommandProcessorEntry> _commandProcessorsBySim = [];

    public delegate void ProcessingDelegate(UserCommand command);

    /// <summary>Takes the commands that no simulation knows by a name.</summary>
    public Simulation? ActiveSim
    {
        get;
        set
        {
            if (value is not null && !_commandProcessorsBySim.ContainsKey(value))
                throw new InvalidOperationException($"Attempt to set an active sim that has no registered processor: {value}");
            field = value;
        }
    }

    /// <summary>A simulation has one processor: the latest.</summary>
    /// <param name="priority">Processors with a higher priority come first.</param>
    public void RegisterProcessor(Simulation sim, ProcessingDelegate cmdProcessor, int priority)
    {
        ArgumentNullException.ThrowIfNull(sim);
        ArgumentNullException.ThrowIfNull(cmdProcessor);
        _commandProcessorsBySim[sim] = new(priority, cmdProcessor);
    }

    public bool RemoveProcessor(Simulation? sim) => sim is not null && _commandProcessorsBySim.Remove(sim);

    public void ExecuteProcessorForActiveSim(UserCommand command) => _commandProcessorsBySim[
        ActiveSim ?? throw new InvalidOperationException("ActiveSim not set before attempting to process user commands")].ProcessCommand(command);

    /// <summary>The first that fails ends it. Processors may come and go meanwhile.</summary>
    public void ExecuteProcessorsWhere(UserCommand command, Func<Simulation, bool> predicate)
    {
        CommandProcessorEntry[] chosen =
            [.. _commandProcessorsBySim.Where(pair => predicate(pair.Key)).Select(pair => pair.Value).OrderByDescending(entry => entry.Priority)];
        foreach (CommandProcessorEntry entry in chosen) entry.ProcessCommand(command);
    }

    /// <summary>False where there is no simulation of that class.</summary>
    public bool TryExecuteProcessorBySimType(Type simType, UserCommand command)
    {
        foreach ((Simulation sim, CommandProcessorEntry entry) in _commandProcessorsBySim)
        {
            if (!simType.IsInstanceOfType(sim)) continue;
            entry.ProcessCommand(command);
            return true;
        }
        return false;
    }

    private readonly record struct CommandProcessorEntry(int Priority, ProcessingDelegate ProcessCommand);
}
