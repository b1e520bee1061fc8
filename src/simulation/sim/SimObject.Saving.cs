using System;
using CV.Core;

namespace CV.Ivra;

/// <remarks>What is saved of an object, and how one that was read is completed.</remarks>
public partial class SimObject
{
    private int _deserializedProtoID;

    public static readonly StoredMembers<SimObject> Stored = new()
    {
        { "_children", "children", o => o._children is { Count: > 0 } children ? children : null, (o, children) => o._children = children },
        { "_instanceID", "id", o => ref o._instanceID },
        { "_parent", "parent", o => ref o._parent },
        { "_persistedParams", o => ref o._persistedParams },
        { "_protoID", o => o.Proto?.ProtoID ?? ProtoIDResolver.InvalidProtoID, (o, id) => o._deserializedProtoID = id },
        { "_sim", "sim", o => ref o._sim },
        { "Token", "token", o => ref o.Token },
        new ScriptMembers<SimObject>()
            .Value("children", o => o.Children)
            .Value("context", o => o.Context)
            .Value("params", o => o.Params)
            .Value("proto", o => o.Proto),
    };

    /// <summary>Whether an object that was read has been completed.</summary>
    public bool HasBeenPostDeserialized { get; private set; }

    protected override StoredMembers Members => Stored;

    public override void PreObjectSerialize() => throw new NotSupportedException("SimObject.PreObjectSerialize is missing");

    /// <summary>Completes an object that was read, and its children before itself.</summary>
    public void PostDeserialize() => throw new NotSupportedException("SimObject.PostDeserialize is missing");

    protected virtual void OnPreSerialize()
    {
    }

    protected virtual void OnPostDeserialize() => InitNonSerialized();

    protected virtual void OnPostChildrenDeserialized()
    {
    }

    /// <summary>Called for a child that can't be completed. Returning accepts that.</summary>
    protected virtual void OnChildPostDeserializeFailure(SimObject child_, Exception error_) =>
        throw new InvalidOperationException($"Failed to PostDeserialize: {child_}", error_);
}
