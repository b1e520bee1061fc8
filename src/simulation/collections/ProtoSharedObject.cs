using System;
using System.Collections.Generic;
using CV.Core;

namespace CV.Ivra;

/// <summary>The definition of an object that players share through the server.</summary>
public class ProtoSharedObject : ProtoIdentifiable, IProtoValue, IProtoSharedValue
{
    public Expression? SharedKey;
    public Expression? SharedLifetime;
    public Dictionary<string, Expression>? SharedKeyParams;
    public ProtoValueCollection? Values;
    public Dictionary<string, ProtoEffect>? NamedEffects;

    public static new readonly StoredMembers<ProtoSharedObject> Stored = new(ProtoIdentifiable.Stored)
    {
        { "NamedEffects", "named_effects", proto => ref proto.NamedEffects },
        { "SharedKey", "shared_key", proto => ref proto.SharedKey },
        { "SharedKeyParams", "shared_key_params", proto => ref proto.SharedKeyParams },
        { "SharedLifetime", "shared_lifetime", proto => ref proto.SharedLifetime },
        { "Values", "values", proto => ref proto.Values },
        new ScriptMembers<ProtoSharedObject>().Value("lazy", proto => proto.Lazy),
    };

    public bool Lazy => Values is null || Values.Lazy;

    protected override StoredMembers Members => Stored;

    /// <summary>The object's values belong to the shared layer, not to the scope given here.</summary>
    public IGettable? CreateValueInstance(IScriptInspectable? context, string? scope, CallbackToken dependencyToken_)
    {
        var value = new SharedObject(this);
        value.InitializeSim(context);
        return value;
    }

    public IGettable? CreateValueInstance<T>(IScriptInspectable? context, string? scope, CallbackToken dependencyToken) =>
        CreateValueInstance(context, scope, dependencyToken);

    public ISharedValue CreateSharedInstance(
        IScriptInspectable? context, string? scope, Dictionary<string, object?>? serializedPayload)
    {
        var value = new SharedObject(this);
        value.InitializeShared(context, scope);
        value.SetPayload(serializedPayload);
        return value;
    }

    public string? EvaluateSharedKey(IScriptInspectable? context) => SharedKey?.Evaluate<string?>(context);

    public TimeSpan EvaluateSharedLifetime(IScriptInspectable? context) => SharedLifetime?.Evaluate<TimeSpan>(context) ?? default;
}
