using System;
using System.Collections.Generic;
using CV.Core;

namespace CV.Ivra;

/// <summary>The definition of a collection of named values, which may itself be a value of another.</summary>
public class ProtoValueCollection : ProtoBase, IProtoValue, IProtoSharedValue, IScriptInspectable
{
    private static readonly ProtoDataScope _protoContext = new(BuildProtoContext);

    private string? _name;
    private bool _isLazy;

    public Dictionary<string, IProtoValue>? Values;
    public TagCollection? Tags;

    /// <summary>Gives the value of the collection itself.</summary>
    public Expression? Value;

    /// <summary>Names that the definitions of the values can use.</summary>
    public Dictionary<string, Expression>? Params;

    public int SharedSchemaID;

    /// <summary>Makes the collection one that players share through the server.</summary>
    public Expression? SharedKey;

    public Expression? SharedLifetime;
    public Dictionary<string, Expression>? SharedKeyFetch;

    /// <summary>The parameters that tell the collection from others of its schema.</summary>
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

    public virtual string? Name { get => _name; set => _name = value; }

    public virtual bool Lazy => _isLazy;

    protected override StoredMembers Members => Stored;

    protected override object? ScriptFallback => Values;

    /// <summary>The root functions and the current definitions, with their global functions.</summary>
    public static IScriptInspectable ProtoContext => _protoContext.Value;

    public virtual IGettable? CreateValueInstance(IScriptInspectable? context_, string? scope_, CallbackToken dependencyToken_)
    {
        ValueCollection values = Value is null ? new ValueCollection() : new GettableValueCollection();
        values.Initialize(this, context_, scope_);
        return new NestedValueCollection(values);
    }

    public virtual IGettable? CreateValueInstance<T>(IScriptInspectable? context_, string? scope_, CallbackToken dependencyToken_) =>
        CreateValueInstance(context_, scope_, dependencyToken_);

    /// <summary>The values alone: they aren't registered, and see the scope that is given here.</summary>
    public virtual ISharedValue CreateSharedInstance(
        IScriptInspectable? context_, string? scope_, Dictionary<string, object?>? serializedPayload_)
    {
        var values = new ValueCollection(context_, scope_, null);
        values.LoadSerializedValues(serializedPayload_);
        values.Initialize(Values, context_, scope_);
        return values;
    }

    public virtual string? EvaluateSharedKey(IScriptInspectable? context_) => SharedKey?.Evaluate<string?>(context_);

    public virtual TimeSpan EvaluateSharedLifetime(IScriptInspectable? context_) => SharedLifetime?.Evaluate<TimeSpan>(context_) ?? default;

    /// <summary>Values that are computed on a definition itself. Nothing changes them.</summary>
    /// <param name="protoRoot_">The definitions, which expressions find under their script names.</param>
    /// <param name="this_">The definition, which expressions find as "this".</param>
    /// <param name="fallback_">Answers the names that are not among the values.</param>
    public ValueCollection CreateProtoValues(object? protoRoot_, object? this_, object? fallback_)
    {
        Context context = Context.Create(ScriptFunctions.Context).Set("this", this_);
        if (protoRoot_ is IScriptNameProvider provider) context.Set(provider.ScriptNames, provider);
        else if (protoRoot_ is not null) context.Set(protoRoot_.ToString().Scriptify(), protoRoot_);
        var values = new ValueCollection(context, "READONLY", null);
        values.Initialize(this, context);
        values.SetFallback(fallback_.AsScriptInspectable());
        return values;
    }

    /// <summary>The descriptions of those values that have one, by name. Null when none has.</summary>
    public Dictionary<string, object?>? GetAdmins(IScriptInspectable? context_)
    {
        Dictionary<string, object?>? admins = null;
        foreach ((string name, IProtoValue proto) in Values ?? [])
        {
            if (proto is ProtoValue { Admin: { } admin }) (admins ??= [])[name] = admin.Evaluate(name, context_);
        }
        return admins;
    }

    /// <summary>Finds a definition here or, depth first, in the collections inside.</summary>
    public IProtoValue? FindValue(string name_)
    {
        foreach ((string name, IProtoValue proto) in Values ?? [])
        {
            if (name == name_) return proto;
            if ((proto as ProtoValueCollection)?.FindValue(name_) is { } found) return found;
        }
        return null;
    }

    private static Context BuildProtoContext(GameProtoData? data)
    {
        Context context = Context.Create(ScriptFunctions.Context);
        if (data is null) return context;
        context.Set(data.ScriptNames, data);
        if (data.GlobalFunctionValues is null) return context;
        var functions = new ValueCollection();
        functions.Initialize(data.GlobalFunctionValues, ScriptFunctions.Context);
        return context.Import(functions);
    }
}
