using System.Collections.Generic;
using CV.Core;

namespace CV.Ivra;

/// <summary>
/// The definition of a family of collections: one for each id, definition or name that an expression gives. Without any of these
/// expressions there is one for each key that is asked for.
/// </summary>
public class ProtoValueCollectionsByID : ProtoValue
{
    private bool _isLazy;
    private bool _isSerializable;

    public Expression? IDs;

    /// <summary>Gives the id of "name".</summary>
    public Expression? FromName;

    /// <summary>Gives the id of "object".</summary>
    public Expression? FromObject;

    public Expression? ProtoObjects;
    public Expression? Names;

    /// <summary>Gives the value of each collection itself.</summary>
    public Expression? Value;

    /// <summary>The values of each collection.</summary>
    public Dictionary<string, IProtoValue>? Values;

    public static new readonly StoredMembers<ProtoValueCollectionsByID> Stored = new(ProtoValue.Stored)
    {
        { "_isLazy", proto => ref proto._isLazy },
        { "_isSerializable", proto => ref proto._isSerializable },
        { "FromName", "from_name", proto => ref proto.FromName },
        { "FromObject", "from_object", proto => ref proto.FromObject },
        { "IDs", "ids", proto => ref proto.IDs },
        { "Names", "names", proto => ref proto.Names },
        { "ProtoObjects", "proto_objects", proto => ref proto.ProtoObjects },
        { "Value", "value", proto => ref proto.Value },
        { "Values", "values", proto => ref proto.Values },
    };

    public override bool Lazy => _isLazy;

    protected override StoredMembers Members => Stored;

    protected override object? ScriptFallback => Values;

    public override IGettable CreateValueInstance(IScriptInspectable? context, string? scope, CallbackToken dependencyToken_) =>
        new ValueCollectionsByID(this, context).Wrapper;

    public static void RegisterTypes(CVSerializableTypeRegistry typeRegistry) => typeRegistry.RegisterDictionaryType<long, object>();
}
