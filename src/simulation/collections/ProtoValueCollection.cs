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

    public virtual IGettable? CreateValueInstance(IScriptInspectable? context, string? scope, CallbackToken dependencyToken_)
    {
        ValueCollection values = Value is null ? new ValueCollection() : new GettableValueCollection();
        // Timers and others that are made at once begin with what was saved of them, which the collection gets later.
        values.WaitsForReaders = true;
        values.Initialize(this, context, scope);
        return new NestedValueCollection(values);
    }

    public virtual IGettable? CreateValueInstance<T>(IScriptInspectable? context, string? scope, CallbackToken dependencyToken) =>
        CreateValueInstance(context, scope, dependencyToken);

    /// <summary>The values alone: they aren't registered, and see the scope that is given here.</summary>
    public virtual ISharedValue CreateSharedInstance(
        IScriptInspectable? context, string? scope, Dictionary<string, object?>? serializedPayload)
    {
        var values = new ValueCollection(context, scope, null);
        values.LoadSerializedValues(serializedPayload);
        values.Initialize(Values, context, scope);
        return values;
    }

    public virtual string? EvaluateSharedKey(IScriptInspectable? context) => SharedKey?.Evaluate<string?>(context);

    public virtual TimeSpan EvaluateSharedLifetime(IScriptInspectable? context) => SharedLifetime?.Evaluate<TimeSpan>(context) ?? default;

    /// <summary>Values that are computed on a definition itself. Nothing changes them.</summary>
    /// <param name="protoRoot">The definitions, which expressions find under their script names.</param>
    /// <param name="self">The definition, which expressions find as "this".</param>
    /// <param name="fallback">Answers the names that are not among the values.</param>
    public ValueCollection CreateProtoValues(object? protoRoot, object? self, object? fallback)
    {
        Context context = Context.Create(ScriptFunctions.Context).Set("this", self);
        if (protoRoot is IScriptNameProvider provider) context.Set(provider.ScriptNames, provider);
        else if (protoRoot is not null) context.Set(protoRoot.ToString().Scriptify(), protoRoot);
        var values = new ValueCollection(context, "READONLY", null);
        values.Initialize(this, context);
        values.SetFallback(fallback.AsScriptInspectable());
        return values;
    }

    /// <summary>The descriptions of those values that have one, by name. Null when none has.</summary>
    public Dictionary<string, object?>? GetAdmins(IScriptInspectable? context)
    {
        Dictionary<string, object?>? admins = null;
        foreach ((string name, IProtoValue proto) in Values ?? [])
        {
            if (proto is ProtoValue { Admin: { } admin }) (admins ??= [])[name] = admin.Evaluate(name, context);
        }
        return admins;
    }

    /// <summary>Finds a definition here or, depth first, in the collections inside.</summary>
    public IProtoValue? FindValue(string wanted)
    {
        foreach ((string name, IProtoValue proto) in Values ?? [])
        {
            if (name == wanted) return proto;
            if ((proto as ProtoValueCollection)?.FindValue(wanted) is { } found) return found;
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
