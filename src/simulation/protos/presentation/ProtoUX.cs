using System.Collections.Generic;
using CV.Core;
using CV.Praxel;

namespace CV.Ivra;

/// <summary>The definition of an object on the stage. Scripts read its own values and its extensions as members.</summary>
[ProtoName("proto_ux", "ux_object")]
public class ProtoUX : ProtoIdentifiable, IAssetQueryable
{
    private IScriptInspectable? _scriptDefault;

    /// <summary>The library of the object's sound events.</summary>
    public string? AudioEvents;

    public string[]? AudioEventsMulti;

    /// <summary>Asked of an object in the simulation: whether it is presented without being told.</summary>
    public Expression? AutoCreate;

    /// <summary>Whether the presentation ends with the object in the simulation, and never before.</summary>
    public Expression? AutoDestroy;

    public ProtoEffect? CreateEffect;
    public ProtoEffect? DestroyEffect;
    public ProtoEffectHandlers? EventHandlers;
    public Dictionary<string, ProtoBase>? Extensions;
    public Dictionary<string, string>? FX;
    public string? Layer;
    public Dictionary<string, ProtoLight>? Lights;

    /// <summary>Gives the object a body in the scene.</summary>
    public ProtoModel? Model;

    public Dictionary<string, ProtoEffect>? NamedEffects;
    public Dictionary<string, ProtoOffset>? Offsets;

    /// <summary>Gives the parameters that the creator of an object leaves out.</summary>
    public Dictionary<string, Expression>? Params;

    public string[]? PreloadPrefabs;
    public ProtoPreloads? Preloads;

    /// <inheritdoc cref="ProtoScriptedObject.ProtoRoot"/>
    public IScriptInspectable? ProtoRoot;

    /// <summary>The values of the definition itself.</summary>
    public ProtoValueCollection? ProtoValues;

    /// <summary>Reports the assets that only the object's scripts know.</summary>
    public ProtoEffect? QueryAssetsEffect;

    public Dictionary<string, Requirement>? Requirements;

    /// <summary>The name by which the object's scripts know it.</summary>
    public string? ScriptName;

    /// <summary>The value of each group of sounds that is switched.</summary>
    public Dictionary<string, string>? Sounds;

    public Dictionary<string, Expression>? Strings;
    public Dictionary<string, ProtoRandomTable>? Tables;
    public TagCollection? Tags;

    /// <summary>The values of each object.</summary>
    public ProtoValueCollection? Values;

    public static new readonly StoredMembers<ProtoUX> Stored = new(ProtoIdentifiable.Stored)
    {
        { "AudioEvents", "audio_events", proto => ref proto.AudioEvents },
        { "AudioEventsMulti", proto => ref proto.AudioEventsMulti },
        { "AutoCreate", "auto_create", proto => ref proto.AutoCreate },
        { "AutoDestroy", "auto_destroy", proto => ref proto.AutoDestroy },
        { "CreateEffect", "create_effect", proto => ref proto.CreateEffect },
        { "DestroyEffect", "destroy_effect", proto => ref proto.DestroyEffect },
        { "EventHandlers", "event_handlers", proto => ref proto.EventHandlers },
        { "Extensions", "extensions", proto => ref proto.Extensions },
        { "FX", "fx", proto => ref proto.FX },
        { "Layer", "layer", proto => ref proto.Layer },
        { "Lights", "lights", proto => ref proto.Lights },
        { "Model", "model", proto => ref proto.Model },
        { "NamedEffects", "named_effects", proto => ref proto.NamedEffects },
        { "Offsets", "offsets", proto => ref proto.Offsets },
        { "Params", "params", proto => ref proto.Params },
        { "PreloadPrefabs", proto => ref proto.PreloadPrefabs },
        { "Preloads", "preloads", proto => ref proto.Preloads },
        { "ProtoRoot", "proto_root", proto => ref proto.ProtoRoot },
        { "ProtoValues", "proto_values", proto => ref proto.ProtoValues },
        { "QueryAssetsEffect", "query_assets_effect", proto => ref proto.QueryAssetsEffect },
        { "Requirements", "requirements", proto => ref proto.Requirements },
        { "ScriptName", "script_name", proto => ref proto.ScriptName },
        { "Sounds", "sounds", proto => ref proto.Sounds },
        { "Strings", "strings", proto => ref proto.Strings },
        { "Tables", "tables", proto => ref proto.Tables },
        { "Tags", "tags", proto => ref proto.Tags },
        { "Values", "values", proto => ref proto.Values },
    };

    public IScriptInspectable? ScriptDefault => _scriptDefault ??=
        ProtoValues?.CreateProtoValues(ProtoRoot, this, Extensions) ?? Extensions.AsScriptInspectable();

    protected override StoredMembers Members => Stored;

    protected override object? ScriptFallback => ScriptDefault;

    /// <summary>Makes the object. A definition with a model gives it a body in the scene.</summary>
    public virtual UXObject Instantiate(
        ScriptedObject? scriptedObject, UXObject? parent, UXManager? manager, Dictionary<string, object?>? parameters) => Model is null
        ? UXObject.Create(manager, parent, this, scriptedObject, parameters)
        : ScriptableUXObject.Create(manager, parent, this, scriptedObject, parameters);

    public void QueryAssets(IAssetQueryReport report) => DoQueryAssets(report);

    /// <summary>
    /// Reports the model's assets and runs the effect that reports others. Its scripts find the definition as "proto_ux".
    /// </summary>
    public virtual void DoQueryAssets(IAssetQueryReport report)
    {
        report.QueryProtoForAssetReferences(Model);
        QueryAssetsEffect?.Execute(report.QueryContext.With("proto_ux", this));
    }

    /// <summary>Without libraries, "audio_events_multi" is a name like any other.</summary>
    public override bool ScriptTryGet(object? key, out object? result)
    {
        if (AudioEventsMulti is null || key?.ToString() != "audio_events_multi") return base.ScriptTryGet(key, out result);
        result = AudioEventsMulti;
        return true;
    }
}
