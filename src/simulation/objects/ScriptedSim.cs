using System;
using System.Collections.Generic;
using CV.Core;
using CV.Core.Collections;
using CV.Praxel;

namespace CV.Ivra;

/// <summary>A simulation that content describes.</summary>
public class ScriptedSim : Simulation, ISimActionDispatcher, IGenerationModifier, SpawnEffect.Handler, SimCommandEffect.Handler
{
    private int _deserializedProtoID;
    private BindableList<QueuedActionCommand>? _queuedActions;
    private ValueCollection? _values;

    public static new readonly StoredMembers<ScriptedSim> Stored = new(Simulation.Stored)
    {
        { "_protoID", sim => sim.Proto?.ProtoID ?? ProtoIDResolver.InvalidProtoID, (sim, id) => sim._deserializedProtoID = id },
        { "QueuedActions", sim => ref sim._queuedActions },
        { "Values", "values", sim => ref sim._values },
        new ScriptMembers<ScriptedSim>()
            .Value("proto", sim => sim.Proto)
            .Value("queued_actions", sim => sim.GetOrCreateQueuedActions()),
    };

    /// <summary>A simulation to be read.</summary>
    public ScriptedSim() => TrackEventHierarchy = true;

    /// <param name="seed_">Without one, it follows from the time.</param>
    public ScriptedSim(ProtoSimulation protoSim_, DateTime now_, long? seed_ = null) =>
        throw new NotSupportedException("ScriptedSim is missing");

    /// <summary>Null for a simulation that was read, until it is completed.</summary>
    public ProtoSimulation? Proto { get; private set; }

    public ValueCollection? Values => _values;

    public override string ScriptName => Proto?.Name ?? "sim";

    public override string SimName => ScriptName;

    public override string ValueScope => ScriptName;

    public virtual BindableList<QueuedActionCommand>? QueuedActions => _queuedActions;

    protected override StoredMembers Members => Stored;

    protected override object? ScriptFallback => _values;

    /// <summary>Performs what the definition does with a new simulation.</summary>
    public void PerformCreateAction() => throw new NotSupportedException("ScriptedSim.PerformCreateAction is missing");

    /// <summary>Performs what the definition does before the simulation goes.</summary>
    public void PerformRemoveAction() => throw new NotSupportedException("ScriptedSim.PerformRemoveAction is missing");

    public void Remove() => PerformRemoveAction();

    /// <summary>Finds the definition of a simulation that was read.</summary>
    public void ResolveProto() => throw new NotSupportedException("ScriptedSim.ResolveProto is missing");

    public override bool TryResolveProtoSimCommandByName(string? name_, out ProtoSimCommand? command_)
    {
        command_ = Proto?.Commands.GetOrDefault(name_);
        return command_ is not null;
    }

    /// <summary>Dispatches the action to all roots.</summary>
    public virtual void DispatchAction(string actionName_, Dictionary<string, object?>? parameters_, Schedule? schedule_ = null) =>
        throw new NotSupportedException("ScriptedSim.DispatchAction is missing");

    /// <summary>Has all roots perform the action. False when one of them couldn't.</summary>
    public virtual bool? PerformAction(
        ProtoSimAction protoSimAction_, Dictionary<string, object?>? parameters_, List<LocalizedString>? errors_ = null,
        Schedule? schedule_ = null) =>
        throw new NotSupportedException("ScriptedSim.PerformAction is missing");

    /// <summary>Keeps the command. The callbacks aren't called.</summary>
    public virtual void ProcessCommand(string name_, Dictionary<string, object?>? params_, Action? onProcessed_, Action<object?>? onResponse_) =>
        throw new NotSupportedException("ScriptedSim.ProcessCommand is missing");

    /// <param name="data_">A definition or a template.</param>
    public virtual SimObject? Spawn(Schedule schedule_, object? data_, SimObject? parent_, Dictionary<string, object?>? params_) =>
        throw new NotSupportedException("ScriptedSim.Spawn is missing");

    public virtual void ModifyScriptedObjectGeneration(
        IScriptInspectable? context_, string effectName_, Dictionary<string, object?>? parameters_) =>
        throw new NotSupportedException("ScriptedSim.ModifyScriptedObjectGeneration is missing");

    /// <summary>The objects that take part when templates are made. Null when there are none.</summary>
    public IReadOnlyList<ScriptedObject>? GetGenerationModifiers(string name_) =>
        throw new NotSupportedException("ScriptedSim.GetGenerationModifiers is missing");

    public override void PostDeserialize() => throw new NotSupportedException("ScriptedSim.PostDeserialize is missing");

    internal BindableList<QueuedActionCommand> GetOrCreateQueuedActions() => _queuedActions ??= new BindableList<QueuedActionCommand>(1);

    protected override void InitContext() => throw new NotSupportedException("ScriptedSim.InitContext is missing");
}
