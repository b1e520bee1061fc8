/*
 * Pairs a definition with its id, so that saving writes a number and reading finds the definition
 * again. Reading goes from Deserialize through the SerializedID setter to ProtoIDResolver, so a
 * data set must be current by then. Scripts that ask the reference are answered by the definition.
 */
using System;
using CV.Core;

namespace CV.Ivra;

/// <summary>Stands for a definition in saved state, where only its id is kept.</summary>
public struct SerializableProtoReference : IScriptInspectable, IGettable<IProtoIdentifiable?>, ICVSerializable
{
    private int _serializedID;

    /// <summary>
    /// Takes the definition as given, with no lookup, so this works without a current data set. The
    /// id is copied once and doesn't follow a later change of ProtoID.
    /// </summary>
    public SerializableProtoReference(IProtoIdentifiable proto_)
    {
        ArgumentNullException.ThrowIfNull(proto_);
        Proto = proto_;
        _serializedID = proto_.ProtoID;
    }

    /// <summary>Null when the data set that was current at the reading has no such definition. The id stays all the same.</summary>
    public IProtoIdentifiable? Proto { get; private set; }

    public int SerializedID
    {
        readonly get => _serializedID;
        set
        {
            _serializedID = value;
            // Resolved only here, so a later change of the current set leaves Proto as it is. With
            // no current set the resolver throws, after the id has been stored.
            Proto = ProtoIDResolver.GetOrDefaultProtoByID<IProtoIdentifiable>(value);
        }
    }

    public readonly IProtoIdentifiable? Get() => Proto;

    readonly object? IGettable.Get() => Proto;

    public readonly bool ScriptTryGet(object? key, out object? result) => Proto.ScriptTryGet(key, out result);

    readonly void ICVSerializable.Serialize(ICVMemberSerializer serializer)
    {
        // An id of 0 means none and is left out, so reading it back never calls the setter and
        // Proto stays null.
        if (_serializedID != 0) serializer.SerializeMember("SerializedID", _serializedID);
    }

    void ICVSerializable.Deserialize(byte version, string member, object? value)
    {
        if (member == "SerializedID") SerializedID = StoredMember.Convert<int>(value);
    }

    /// <summary>Equals the definition itself, too.</summary>
    public override readonly bool Equals(object? obj) => obj switch
    {
        SerializableProtoReference other => this == other,
        IProtoIdentifiable proto => proto == Proto,
        _ => false,
    };

    /// <summary>
    /// Built from Proto alone to agree with ==, which compares the definitions and not the ids. It
    /// therefore changes when SerializedID is set to another definition.
    /// </summary>
    public override readonly int GetHashCode() => Proto?.GetHashCode() ?? 0;

    public override readonly string ToString() => $"SerializableProtoReference: {Proto?.ToString() ?? "null"}";

    public static bool operator ==(SerializableProtoReference a, SerializableProtoReference b) => a.Proto == b.Proto;

    public static bool operator !=(SerializableProtoReference a, SerializableProtoReference b) => !(a == b);
}
