using System;
using System.Collections.Generic;
using CV.Core;

namespace CV.Ivra;

/// <summary>
/// The state of a story that is played. It never goes on by itself: its owner moves it on in time, and it does, one after the other, what was
/// queued for that time. Only then it changes, so that the same commands at the same times give the same state.
/// </summary>
public partial class Simulation : EventDispatcher, ISimCommandQueue, ITimeProvider, IDelayedInvokeScheduler, IScriptInspectable
{
    private readonly List<string> _simErrors = [];
    private object?[]? _kept;
    private DateTime _now;
    private CVLinkedList<TimeStampedCommand<SimCommand>> _simCommands = new();
    private SimRand? _rand;
    private BlockingCommand? _blockingCommand;
    private bool _processing;

    public Simulation()
    {
        _nextInvokableKey = InvokableKey.GenerateTimeBasedKey();
        Context = Context.Create(ScriptFunctions.Context)
            .Set("sim", this)
            .Set("action_stack", ActionStack)
            .Set(SimName, this)
            .Set("value_scope", ValueScope)
            .Set("time_provider", this)
            .Set("event_dispatcher", this)
            .Set("env", EnvSettings)
            .Set("delayed_invoke_scheduler", this)
            .SetFunction("b64_encode", Base64Encode)
            .SetFunction("b64_decode", Base64Decode)
            .SetFunction("rng", RNG);
    }

    /// <summary>Set by the session when its server allows that.</summary>
    public static bool DebugEnv { get; set; }

    /// <summary>What the scripts of all simulations know about the program.</summary>
    public static Dictionary<string, object?> EnvSettings { get; } =
        new() { ["debug_build"] = DebugEnv, ["engine_editor"] = false, ["run_offline"] = false };

    public virtual string ScriptName => "sim";

    public virtual string SimName => "sim";

    /// <summary>The layer that owns the simulation's values.</summary>
    public virtual string ValueScope => "Sim";

    /// <summary>The scope that all scripts of the simulation see.</summary>
    public Context Context { get; }

    public DateTime Now => _now;

    public DateTime RealTime => _now;

    /// <summary>Whether a command or an action is under way. Only then the simulation may change.</summary>
    public virtual bool Processing => _processing;

    public bool IsBlocked => _blockingCommand is not null;

    public DateTime? NextCommandTime => _simCommands.First?.Value.Time;

    /// <summary>Null until <see cref="SetupRandomSeed"/>.</summary>
    public SimRand? Rand => _rand;

    /// <summary>Whether a replay will draw here again.</summary>
    public virtual bool RandChangesAreValid => Processing && !_postDeserializing;

    public SimActionStack ActionStack { get; } = new();

    public IReadOnlyList<string> SimErrors => _simErrors;

    public void SimError(string format_, params object?[] args_) => throw new NotSupportedException("Simulation.SimError is missing");

    /// <summary>A time before now is an error. Commands of the same time run in the order in which they were queued.</summary>
    public void QueueCommand(SimCommand command_, DateTime time_) => throw new NotSupportedException("Simulation.QueueCommand is missing");

    public bool IsQueued(SimCommand command_) => throw new NotSupportedException("Simulation.IsQueued is missing");

    public bool RemoveQueuedCommand(SimCommand command_) => throw new NotSupportedException("Simulation.RemoveQueuedCommand is missing");

    public bool Withdraw(SimCommand command_) => throw new NotSupportedException("Simulation.Withdraw is missing");

    /// <summary>Runs what is due until then, and makes that the current time. An error leaves the rest in the queue.</summary>
    public virtual void UpdateTo(DateTime time_) => throw new NotSupportedException("Simulation.UpdateTo is missing");

    public virtual void ProcessCommand(SimCommand command_) => throw new NotSupportedException("Simulation.ProcessCommand is missing");

    /// <summary>Gives the time at which the command ran.</summary>
    public DateTime ProcessCommandNow(SimCommand command_) => throw new NotSupportedException("Simulation.ProcessCommandNow is missing");

    /// <summary>Runs the action as if it were a command, and then what is due.</summary>
    public void Process(Action action_) => throw new NotSupportedException("Simulation.Process is missing");

    /// <summary>Keeps a command, and saves it with the simulation, until <see cref="Continue"/>.</summary>
    public void Block(SimCommand command_) => throw new NotSupportedException("Simulation.Block is missing");

    public void Continue() => throw new NotSupportedException("Simulation.Continue is missing");

    /// <summary>Seeds the generator. That happens once.</summary>
    public virtual void SetupRandomSeed(long seed_) => throw new NotSupportedException("Simulation.SetupRandomSeed is missing");

    /// <summary>False for a name that the simulation's definition doesn't know.</summary>
    public virtual bool TryResolveProtoSimCommandByName(string? name_, out ProtoSimCommand? command_)
    {
        command_ = null;
        return false;
    }

    public override bool Publish(Event event_, params IEventScope?[] scopes_) => Processing
        ? base.Publish(event_, scopes_)
        : throw new InvalidOperationException("Publishing a Sim Event while not Processing a Command");

    public virtual void OnEvent(IEventScope?[] scopes_, Event event_)
    {
    }

    public bool ScriptTryGet(object? key, out object? result) =>
        Members.Script.TryGet(this, ref _kept, key, out result) || ScriptFallback.ScriptTryGet(key, out result);

    /// <summary>Answers scripts that ask for none of the members.</summary>
    protected virtual object? ScriptFallback => null;

    /// <summary>Fills the scope, in a new simulation as in one that was loaded.</summary>
    protected virtual void InitContext()
    {
    }

    /// <summary>Null for what can't be stored.</summary>
    private static string? Base64Encode(object? value_)
    {
        try
        {
            return ScriptFunctions.B64Encode(value_.UnwrapGettable());
        }
        catch (Exception)
        {
            return null;
        }
    }

    /// <summary>Null for a text that holds nothing stored.</summary>
    private static object? Base64Decode(string? text_)
    {
        try
        {
            return ScriptFunctions.B64Decode(text_);
        }
        catch (Exception)
        {
            return null;
        }
    }

    /// <summary>A generator of a script's own, which obeys the same rule.</summary>
    private SimRand RNG(long seed_ = 0) => new(this, seed_);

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

    /// <summary>The actions that are under way, each within the one before it.</summary>
    public class SimActionStack : IScriptInspectable
    {
        public int Count => throw new NotSupportedException("SimActionStack.Count is missing");

        /// <summary>Below zero it counts from the end. Null out of range.</summary>
        public SimAction? this[int index_] => throw new NotSupportedException("SimActionStack.this is missing");

        /// <summary>The last one of that name. Null when there is none.</summary>
        public SimAction? this[string name_] => throw new NotSupportedException("SimActionStack.this is missing");

        public void Push(SimAction action_) => throw new NotSupportedException("SimActionStack.Push is missing");

        public void Pop() => throw new NotSupportedException("SimActionStack.Pop is missing");

        public SimActionStack Snapshot() => throw new NotSupportedException("SimActionStack.Snapshot is missing");

        public bool ScriptTryGet(object? key, out object? result) => throw new NotSupportedException("SimActionStack.ScriptTryGet is missing");
    }
}
