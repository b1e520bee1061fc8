using System;
using System.Collections.Generic;
using CV.Core;

namespace CV.Ivra;

/// <summary>An action that an object, or the simulation itself, performs later. Until then it stands among the queued actions of that.</summary>
public class QueuedActionCommand : SimCommand, IDelayedRemovable, IScriptInspectable
{
    private int _actionID;
    private string? _actionName;
    private Dictionary<string, object?>? _params;

    /// <summary>The object's id.</summary>
    private int _scopeID = SimObject.InvalidSimObjectID;

    private DateTime _time;

    public static new readonly StoredMembers<QueuedActionCommand> Stored = new(SimCommand.Stored)
    {
        { "_actionID", "action_id", command => ref command._actionID },
        { "_actionName", "action_name", command => ref command._actionName },
        { "_params", "params", command => Simulation.GetStorable(command._params), (command, parameters) => command._params = parameters },
        { "_scopeID", command => ref command._scopeID, SimObject.InvalidSimObjectID },
        { "_time", "time", command => ref command._time },
    };

    /// <summary>A command to be read.</summary>
    public QueuedActionCommand()
    {
    }

    /// <summary>Queues the command. Its owner adds it to its queued actions.</summary>
    public QueuedActionCommand(Simulation sim, string actionName, Dictionary<string, object?>? parameters, Schedule schedule)
        : this(sim, SimObject.InvalidSimObjectID, parameters, schedule) => Queue(sim, actionName);

    /// <inheritdoc cref="QueuedActionCommand(Simulation, string, Dictionary{string, object}, Schedule)"/>
    public QueuedActionCommand(Simulation sim, ProtoSimAction protoSimAction, Dictionary<string, object?>? parameters, Schedule schedule)
        : this(sim, SimObject.InvalidSimObjectID, parameters, schedule) => Queue(sim, protoSimAction);

    /// <inheritdoc cref="QueuedActionCommand(Simulation, string, Dictionary{string, object}, Schedule)"/>
    public QueuedActionCommand(ScriptedObject scope, string actionName, Dictionary<string, object?>? parameters, Schedule schedule)
        : this(scope.Sim, IDOf(scope), parameters, schedule) => Queue(scope.Sim!, actionName);

    /// <inheritdoc cref="QueuedActionCommand(Simulation, string, Dictionary{string, object}, Schedule)"/>
    public QueuedActionCommand(ScriptedObject scope, ProtoSimAction protoSimAction, Dictionary<string, object?>? parameters, Schedule schedule)
        : this(scope.Sim, IDOf(scope), parameters, schedule) => Queue(scope.Sim!, protoSimAction);

    private QueuedActionCommand(Simulation? sim_, int scopeID, Dictionary<string, object?>? parameters, Schedule schedule_)
    {
        ArgumentNullException.ThrowIfNull(sim_);
        _time = schedule_.Start(sim_.Now) ?? throw new ArgumentException("schedule_");
        _scopeID = scopeID;
        _params = parameters.CopyOrNull();
        // The action that asks for this one has ended by then.
        _params?.Remove("action");
        _params?.Remove("action_stack");
        if (_params is { Count: 0 }) _params = null;
        Simulation.SanitizeParams(_params, true);
    }

    public DateTime Time => _time;

    protected override StoredMembers Members => Stored;

    /// <summary>Performs the action, unless the object or the definition has gone.</summary>
    public override void OnProcess(ISimCommandQueue queue)
    {
        var sim = (Simulation)queue;
        if (FindTarget(sim) is not { } target) return;
        target.QueuedActions?.Remove(this);
        if (!string.IsNullOrEmpty(_actionName)) target.DispatchAction(_actionName, _params, null);
        else if (sim.Context.ScriptGetOrDefault<IProtoIDResolver>("proto_data")?.GetOrDefaultProtoByID(_actionID) is ProtoSimAction action)
            target.PerformAction(action, _params, null, null);
    }

    /// <summary>Takes the command back at once, whatever the time.</summary>
    /// <param name="context">Knows the simulation as "sim".</param>
    public void Remove(IScriptInspectable? context, DateTime? specificTime, TimeSpan? delay)
    {
        if (context.ScriptGetOrDefault<Simulation>("sim") is not { } sim || FindTarget(sim) is not { } target) return;
        sim.RemoveQueuedCommand(this);
        target.QueuedActions?.Remove(this);
    }

    public bool ScriptTryGet(object? key, out object? result) =>
        Members.Script.TryGet(this, key, out result) || _params.TryGetNamed(key, out result);

    private void Queue(Simulation sim, string actionName_)
    {
        if (string.IsNullOrEmpty(actionName_)) throw new ArgumentNullException(nameof(actionName_));
        _actionName = actionName_;
        sim.QueueCommand(this, _time);
    }

    private void Queue(Simulation sim, ProtoSimAction protoSimAction_)
    {
        ArgumentNullException.ThrowIfNull(protoSimAction_);
        if (protoSimAction_.ProtoID is 0 or ProtoIDResolver.InvalidProtoID)
            throw new InvalidOperationException($"Unable to perform {protoSimAction_.Name ?? "<unnamed>"} later: the definition has no id");
        _actionID = protoSimAction_.ProtoID;
        sim.QueueCommand(this, _time);
    }

    private ISimActionDispatcher? FindTarget(Simulation sim) => _scopeID == SimObject.InvalidSimObjectID
        ? sim as ISimActionDispatcher
        : sim.GetOrDefaultSimObjectByIDAs<ScriptedObject>(_scopeID);

    private static int IDOf(ScriptedObject scope_) => scope_.Sim is null || scope_.InstanceID != SimObject.InvalidSimObjectID
        ? scope_.InstanceID
        : throw new ArgumentNullException(nameof(scope_));
}

/// <summary>When something begins, and when it ends. All of it may be left open.</summary>
public struct Schedule
{
    public DateTime? At;

    /// <summary>Counts from now, for a beginning without a date.</summary>
    public TimeSpan? In;

    public DateTime? Until;

    /// <summary>Counts from the beginning, for an end without a date.</summary>
    public TimeSpan? For;

    public readonly bool HasValue => At is not null || In is not null || Until is not null || For is not null;

    public readonly DateTime? Start(DateTime now) => At ?? now + In;

    public readonly DateTime? End(DateTime now) => Until ?? (Start(now) ?? now) + For;

    public readonly TimeSpan? Duration(DateTime now) => For ?? End(now) - Start(now);
}
