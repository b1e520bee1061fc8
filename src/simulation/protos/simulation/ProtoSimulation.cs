using System.Collections.Generic;
using CV.Core;

namespace CV.Ivra;

/// <summary>The definition of a simulation. Scripts read its own values and its extensions as members.</summary>
public class ProtoSimulation : ProtoIdentifiable
{
    private IScriptInspectable? _scriptDefault;

    /// <summary>The commands that the player's side may ask for, by name.</summary>
    public Dictionary<string, ProtoSimCommand>? Commands;

    public ProtoSimAction? CreateAction;
    public Dictionary<string, ProtoBase>? Extensions;
    public Dictionary<string, ProtoEffect>? NamedEffects;

    /// <inheritdoc cref="ProtoScriptedObject.ProtoRoot"/>
    public IScriptInspectable? ProtoRoot;

    /// <summary>The values of the definition itself.</summary>
    public ProtoValueCollection? ProtoValues;

    public ProtoSimAction? RemoveAction;
    public Dictionary<string, Requirement>? Requirements;
    public bool RequiresSync;

    /// <summary>Performed for each object that the simulation gets.</summary>
    public ProtoSimAction? SimObjectAdded;

    public ProtoSimAction? SimObjectRemoved;

    /// <summary>The values of the running simulation.</summary>
    public ProtoValueCollection? Values;

    public static new readonly StoredMembers<ProtoSimulation> Stored = new(ProtoIdentifiable.Stored)
    {
        { "Commands", "commands", proto => ref proto.Commands },
        { "CreateAction", "create_action", proto => ref proto.CreateAction },
        { "Extensions", "extensions", proto => ref proto.Extensions },
        { "NamedEffects", "named_effects", proto => ref proto.NamedEffects },
        { "ProtoRoot", "proto_root", proto => ref proto.ProtoRoot },
        { "ProtoValues", "proto_values", proto => ref proto.ProtoValues },
        { "RemoveAction", "remove_action", proto => ref proto.RemoveAction },
        { "Requirements", "requirements", proto => ref proto.Requirements },
        { "RequiresSync", "requires_sync", proto => ref proto.RequiresSync },
        { "SimObjectAdded", "sim_object_added", proto => ref proto.SimObjectAdded },
        { "SimObjectRemoved", "sim_object_removed", proto => ref proto.SimObjectRemoved },
        { "Values", "values", proto => ref proto.Values },
    };

    public IScriptInspectable? ScriptDefault => _scriptDefault ??=
        ProtoValues?.CreateProtoValues(ProtoRoot, this, Extensions) ?? Extensions.AsScriptInspectable();

    protected override StoredMembers Members => Stored;

    protected override object? ScriptFallback => ScriptDefault;
}
