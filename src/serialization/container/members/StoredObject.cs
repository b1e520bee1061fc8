using System;

namespace CV.Core;

/// <summary>
/// An object that is stored member by member, as its class lists them in a <see cref="StoredMembers{T}"/>. Classes with another base
/// class, and structs, implement <see cref="ICVSerializable"/> themselves. None of them may have an equality of its own (as records
/// do): objects that are equal are stored as one.
/// </summary>
public abstract class StoredObject : ICVSerializable
{
    public virtual byte VERSION => 0;

    /// <summary>The list of the object's own class, made once for all its instances.</summary>
    protected abstract StoredMembers Members { get; }

    public virtual void PreObjectSerialize() { }

    public virtual void Serialize(ICVMemberSerializer serializer) => Members.Serialize(this, serializer);

    public virtual void Deserialize(byte version, string member, object? value) => Members.Deserialize(this, member, value);

    public virtual void PostObjectDeserialize() { }

    public virtual bool MemberDeserializationError(string member, Exception exception) => false;
}

/// <summary>A stored object that refuses members it doesn't know, instead of ignoring them.</summary>
public abstract class StrictStoredObject : StoredObject
{
    public override void Deserialize(byte version, string member, object? value)
    {
        if (!Members.Deserialize(this, member, value)) throw new InvalidOperationException($"unexpected member '{member}'");
    }
}
