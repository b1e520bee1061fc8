using System;
using System.Collections.Generic;
using CV.Core;

namespace CV.Ivra;

/// <summary>The definition of a collection of named values, which may itself be a value of another.</summary>
public class ProtoValueCollection : ProtoBase, IProtoValue, IProtoSharedValue, IScriptInspectable
{
    private string? _name;
    private bool _isLazy;

    public Dictionary<string, IProtoValue>? Values;
    public TagCollection? Tags;

    /// <summary>What the collection is worth as a value.</summary>
    public Expression? Value;

    /// <summary>Names that the definitions of the values can use.</summary>
    public Dictionary<string, Expression>? Params;

    public int SharedSchemaID;

    /// <summary>Makes the collection one that players share through the server.</summary>
    public Expression? SharedKey;

    public Expression? SharedLifetime;
    public Dictionary<string, Expression>? SharedKeyFetch;

    /// <summary>What tells the collection from others of its schema.</summary>
    public Dictionary<string, Expression>? SharedKeyParams;

    public static new readonly StoredMembers<ProtoValueCollection> Stored = new(ProtoBase.Stored)
    {
        { "_isLazy", "lazy", proto => ref proto._isLazy },
        { "Name", "name", proto => ref proto._name },
        { "Params", "params", proto => ref proto.Params },
        { "SharedKey", "shared_key", proto => ref proto.SharedKey },
        { "SharedKeyFetch", "shared_key_fetch", proto => ref proto.SharedKeyFetch },
        { "SharedKeyParams", "shared_key_params", proto => ref proto.SharedKeyParams },
        { "SharedLifetime", "shared_lifetime", proto => ref proto.SharedLifetime },
        { "SharedSchemaID", "shared_schema_id", proto => ref proto.SharedSchemaID },
        { "Tags", "tags", proto => ref proto.Tags },
        { "Value", "value", proto => ref proto.Value },
        { "Values", proto => ref proto.Values },
    };

    public virtual string? Name
    {
        get => _name;
        set => _name = value;
    }

    public virtual bool Lazy => _isLazy;

    protected override StoredMembers Members => Stored;

    public virtual IGettable? CreateValueInstance(IScriptInspectable? context_, string? scope_, CallbackToken dependencyToken_) =>
        throw new NotImplementedException();

    public virtual IGettable? CreateValueInstance<T>(IScriptInspectable? context_, string? scope_, CallbackToken dependencyToken_) =>
        CreateValueInstance(context_, scope_, dependencyToken_);

    public virtual ISharedValue CreateSharedInstance(
        IScriptInspectable? context_, string? scope_, Dictionary<string, object?>? serializedPayload_) =>
        throw new NotImplementedException();

    public virtual string? EvaluateSharedKey(IScriptInspectable? context_) => SharedKey?.Evaluate<string?>(context_);

    public virtual TimeSpan EvaluateSharedLifetime(IScriptInspectable? context_) => SharedLifetime?.Evaluate<TimeSpan>(context_) ?? default;

    public virtual bool ScriptTryGet(object? key, out object? result) =>
        Members.Script.TryGet(this, key, out result) || Values.ScriptTryGet(key, out result);
}
