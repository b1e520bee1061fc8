using System;
using System.Collections.Generic;
using CV.Core;

namespace CV.Ivra;

/// <summary>One run of an action. It lives as long as it is under way, or as long as events tell of it.</summary>
public class SimAction : ScriptedObject
{
    public const string CREATED_EVENT = "SimAction Created";

    private Simulation.SimActionStack? _stack;
    private string? _name;

    public static new readonly StoredMembers<SimAction> Stored = new(ScriptedObject.Stored)
    {
        new ScriptMembers<SimAction>()
            .Value("action_stack", action => action._stack)
            .Value("has_been_post_deserialized", action => action.HasBeenPostDeserialized)
            .Value("name", action => action.Name)
            .Value("proto_scripted", action => action.ProtoScripted)
            .Value("proto_sim_action", action => action.ProtoSimAction)
            .Value("transient", action => action.Transient)
            .Value("trigger", action => action.Trigger),
    };

    /// <summary>An action of the simulation itself.</summary>
    /// <param name="trigger_">The event that caused the action.</param>
    public SimAction(Simulation sim_, ProtoSimAction proto_, Dictionary<string, object?>? params_, Event? trigger_) =>
        throw new NotSupportedException("SimAction is missing");

    /// <inheritdoc cref="SimAction(Simulation, ProtoSimAction, Dictionary{string, object}, Event)"/>
    public SimAction(ScriptedObject parent_, ProtoSimAction proto_, Dictionary<string, object?>? params_, Event? trigger_) =>
        throw new NotSupportedException("SimAction is missing");

    /// <summary>Code that runs as an action of that name.</summary>
    private SimAction(SimObject parent_, string name_, Dictionary<string, object?>? params_) =>
        throw new NotSupportedException("SimAction is missing");

    /// <inheritdoc cref="SimAction(Simulation, ProtoSimAction, Dictionary{string, object}, Event)"/>
    public static SimAction Create(Simulation sim_, ProtoSimAction proto_, Dictionary<string, object?>? params_, Event? trigger_)
    {
        var action = new SimAction(sim_, proto_, params_, trigger_);
        action.Initialize();
        return action;
    }

    /// <inheritdoc cref="SimAction(Simulation, ProtoSimAction, Dictionary{string, object}, Event)"/>
    public static SimAction Create(ScriptedObject parent_, ProtoSimAction proto_, Dictionary<string, object?>? params_, Event? trigger_)
    {
        var action = new SimAction(parent_, proto_, params_, trigger_);
        action.Initialize();
        return action;
    }

    public override bool Transient => true;

    public override string ScriptName => "action";

    public ProtoSimAction? ProtoSimAction => Proto as ProtoSimAction;

    public string? Name => _name ?? Param<string>("stack_name") ?? Proto?.Name;

    /// <summary>The event that caused the action.</summary>
    public Event? Trigger { get; private set; }

    public Dictionary<string, object?>? ScriptParams => Params;

    protected override StoredMembers Members => Stored;

    protected override object? ScriptFallback => Params;

    /// <summary>Pays the costs, and runs the effects in their turn. That happens once.</summary>
    public void Execute(IScriptInspectable? context_) => throw new NotSupportedException("SimAction.Execute is missing");

    /// <summary>Runs code as an action of that name. Nothing happens for a parent that is in no simulation.</summary>
    public static void Execute(SimObject? parent_, string name_, Dictionary<string, object?>? params_, Action action_) =>
        throw new NotSupportedException("SimAction.Execute is missing");

    /// <inheritdoc cref="Execute(SimObject, string, Dictionary{string, object}, Action)"/>
    public static void Execute(SimObject? parent_, string name_, Action action_) => Execute(parent_, name_, null, action_);

    /// <summary>Tells those scopes that the action begins or ends. Without scopes nobody hears it.</summary>
    /// <param name="dispatcher_">Takes the place of the simulation.</param>
    public void PublishEvent(string name_, IEventScope?[]? scopes_, IEventDispatcher? dispatcher_ = null) =>
        throw new NotSupportedException("SimAction.PublishEvent is missing");
}
