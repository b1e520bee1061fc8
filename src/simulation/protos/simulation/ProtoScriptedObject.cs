using System.Collections.Generic;
using CV.Core;

namespace CV.Ivra;

/// <summary>The definition of an object that scripts act on. Scripts read its own values and its extensions as members.</summary>
public class ProtoScriptedObject : ProtoSimObject
{
    private ProtoUX? _ux;
    private IScriptInspectable? _scriptDefault;

    /// <summary>The actions of an object, by name.</summary>
    public Dictionary<string, ProtoSimAction>? Actions;

    public ProtoSimAction? CreateAction;

    /// <summary>Takes those dispatched actions that its own <see cref="ProtoSimAction.Dispatch"/> lists.</summary>
    public ProtoSimAction? DefaultActionHandler;

    /// <summary>Whether an object also gets the actions that are dispatched to its parent.</summary>
    public bool DispatchParentActions;

    public ProtoSimActionHandlers? EventHandlers;
    public Dictionary<string, ProtoBase>? Extensions;

    /// <summary>The values of each template that is generated.</summary>
    public ProtoValueCollection? GeneratedValues;

    public ProtoEffect? GenerateEffects;
    public Dictionary<string, ProtoEffect>? NamedEffects;
    public Dictionary<string, TagCollection>? NamedTags;

    /// <summary>The parameters that are saved with an object.</summary>
    public string[]? PersistedParams;

    public ProtoPreloads? Preloads;

    /// <summary>The scope that the expressions of <see cref="ProtoValues"/> see, under its script names.</summary>
    public IScriptInspectable? ProtoRoot;

    /// <summary>The values of the definition itself.</summary>
    public ProtoValueCollection? ProtoValues;

    public ProtoSimAction? RemoveAction;
    public Dictionary<string, Requirement>? Requirements;

    /// <summary>The name by which an object's scripts know it: "object" if not said.</summary>
    public string? ScriptName;

    public ProtoSimAction? StartSession;
    public Dictionary<string, Expression>? Strings;
    public Dictionary<string, ProtoRandomItem>? Tables;
    public TagCollection? Tags;

    /// <summary>The values of each object.</summary>
    public ProtoValueCollection? Values;

    public static new readonly StoredMembers<ProtoScriptedObject> Stored = new(ProtoSimObject.Stored)
    {
        { "Actions", "actions", proto => ref proto.Actions },
        { "CreateAction", "create_action", proto => ref proto.CreateAction },
        { "DefaultActionHandler", "default_action_handler", proto => ref proto.DefaultActionHandler },
        { "DispatchParentActions", "dispatch_parent_actions", proto => ref proto.DispatchParentActions },
        { "EventHandlers", "event_handlers", proto => ref proto.EventHandlers },
        { "Extensions", "extensions", proto => ref proto.Extensions },
        { "GeneratedValues", "generated_values", proto => ref proto.GeneratedValues },
        { "GenerateEffects", "generate_effects", proto => ref proto.GenerateEffects },
        { "NamedEffects", "named_effects", proto => ref proto.NamedEffects },
        { "NamedTags", "named_tags", proto => ref proto.NamedTags },
        { "PersistedParams", "persisted_params", proto => ref proto.PersistedParams },
        { "Preloads", "preloads", proto => ref proto.Preloads },
        { "ProtoRoot", "proto_root", proto => ref proto.ProtoRoot },
        { "ProtoValues", "proto_values", proto => ref proto.ProtoValues },
        { "RemoveAction", "remove_action", proto => ref proto.RemoveAction },
        { "Requirements", "requirements", proto => ref proto.Requirements },
        { "ScriptName", "script_name", proto => ref proto.ScriptName },
        { "StartSession", proto => ref proto.StartSession },
        { "Strings", "strings", proto => ref proto.Strings },
        { "Tables", "tables", proto => ref proto.Tables },
        { "Tags", "tags", proto => ref proto.Tags },
        { "UX", "ux", proto => ref proto._ux },
        { "Values", "values", proto => ref proto.Values },
    };

    /// <summary>How the objects are presented.</summary>
    public virtual ProtoUX? UX { get => _ux; set => _ux = value; }

    public IScriptInspectable? ScriptDefault => _scriptDefault ??=
        ProtoValues?.CreateProtoValues(ProtoRoot, this, Extensions) ?? Extensions.AsScriptInspectable();

    protected override StoredMembers Members => Stored;

    protected override object? ScriptFallback => ScriptDefault;

    public override SimObject Instantiate(SimObject? parent, Simulation sim, Dictionary<string, object?>? parameters) =>
        ScriptedObject.Create(null, this, parent, sim, parameters);

    /// <summary>An empty template. Null for definitions that make none.</summary>
    public virtual GeneratedScriptedObject? Generate() => new();

    /// <summary>A template that is ready for use.</summary>
    public virtual GeneratedScriptedObject? Generate(
        IScriptInspectable? context, GeneratedScriptedObject? parent, Dictionary<string, object?>? parameters)
    {
        GeneratedScriptedObject? generated = Generate();
        generated?.Initialize(parent, this, parameters, context);
        return generated;
    }
}
