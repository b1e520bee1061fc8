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
        { "_params", "params", command => ref command._params },
        { "_scopeID", command => ref command._scopeID, SimObject.InvalidSimObjectID },
        { "_time", "time", command => ref command._time },
    };

    /// <summary>A command to be read.</summary>
    public QueuedActionCommand()
    {
    }

    /// <summary>Queues the command. Its owner adds it to its queued actions.</summary>
    public QueuedActionCommand(Simulation sim_, string actionName_, Dictionary<string, object?>? params_, Schedule schedule_) =>
        throw new NotSupportedException("QueuedActionCommand is missing");

    /// <inheritdoc cref="QueuedActionCommand(Simulation, string, Dictionary{string, object}, Schedule)"/>
    public QueuedActionCommand(Simulation sim_, ProtoSimAction protoSimAction_, Dictionary<string, object?>? params_, Schedule schedule_) =>
        throw new NotSupportedException("QueuedActionCommand is missing");

    /// <inheritdoc cref="QueuedActionCommand(Simulation, string, Dictionary{string, object}, Schedule)"/>
    public QueuedActionCommand(ScriptedObject scope_, string actionName_, Dictionary<string, object?>? params_, Schedule schedule_) =>
        throw new NotSupportedException("QueuedActionCommand is missing");

    /// <inheritdoc cref="QueuedActionCommand(Simulation, string, Dictionary{string, object}, Schedule)"/>
    public QueuedActionCommand(ScriptedObject scope_, ProtoSimAction protoSimAction_, Dictionary<string, object?>? params_, Schedule schedule_) =>
        throw new NotSupportedException("QueuedActionCommand is missing");

    public DateTime Time => _time;

    protected override StoredMembers Members => Stored;

    public override void OnProcess(ISimCommandQueue sim_) => throw new NotSupportedException("QueuedActionCommand.OnProcess is missing");

    /// <summary>Takes the command back at once, whatever the time.</summary>
    /// <param name="context_">Knows the simulation as "sim".</param>
    public void Remove(IScriptInspectable? context_, DateTime? specificTime_, TimeSpan? delay_) =>
        throw new NotSupportedException("QueuedActionCommand.Remove is missing");

    public bool ScriptTryGet(object? key, out object? result) =>
        Members.Script.TryGet(this, key, out result) || _params.ScriptTryGet(key, out result);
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

    public readonly DateTime? Start(DateTime now_) => At ?? now_ + In;

    public readonly DateTime? End(DateTime now_) => Until ?? (Start(now_) ?? now_) + For;

    public readonly TimeSpan? Duration(DateTime now_) => For ?? End(now_) - Start(now_);
}
