using System;
using System.Collections.Generic;
using CV.Core;

namespace CV.Ivra;

/// <summary>An object that players share through the server: a collection of values with a scope and named effects of its own.</summary>
public class SharedObject : WrappedValueCollection
{
    private static readonly ScriptMembers<SharedObject> _members = new ScriptMembers<SharedObject>()
        .Value("context", value => value._context)
        .Value("proto", value => value.Proto);

    private readonly Context _context = Context.Create();
    private SharedIdentity? _identity;

    public SharedObject(ProtoSharedObject proto_) : base(new ValueCollection())
    {
        ArgumentNullException.ThrowIfNull(proto_);
        if (proto_.SharedKey is null) throw new InvalidOperationException("Shared key not defined for shared_object");
        Proto = proto_;
    }

    public ProtoSharedObject Proto { get; set; }

    public override int SharedSchemaID => Proto.ProtoID;

    /// <summary>0 as long as the object isn't shared.</summary>
    public override int SharedInstanceID => _identity?.InstanceID ?? 0;

    public override Dictionary<string, object?>? SharedKeyParams => _identity?.KeyParams;

    /// <summary>For an object that is a value of a simulation: it looks the same wherever it is, so it sees nothing of its owner.</summary>
    public void InitializeSim(IScriptInspectable? createContext)
    {
        _context.Import(ScriptFunctions.Context);
        InitializeCommon(createContext, "SHARED");
    }

    /// <summary>For an object that an effect works with.</summary>
    public void InitializeShared(IScriptInspectable? createContext, string? scope)
    {
        _context.Import(createContext);
        InitializeCommon(createContext, scope);
    }

    /// <summary>Does nothing: effects of changes don't run in the scope of an owner that comes by later.</summary>
    public override void SetOnChangeContext(IScriptInspectable? context)
    {
    }

    public override bool ScriptTryGet(object? key, out object? result) =>
        _members.TryGet(this, key, out result) || base.ScriptTryGet(key, out result);

    private void InitializeCommon(IScriptInspectable? createContext, string? scope)
    {
        SharedIdentity.EnsureNotNested(createContext);
        GameProtoData? data = GameProtoData.LoadedData;
        _context.Set(data?.ScriptNames ?? [], data)
            .Set("SHARED", true)
            .Set("value_scope", scope)
            .Set("shared_object", this)
            .MergeNamedEffects(Proto.NamedEffects);
        Get().Initialize(Proto.Values, _context, scope);
        _identity = SharedIdentity.Register(createContext, Proto.ProtoID, Proto.SharedKeyParams, Get());
    }
}
