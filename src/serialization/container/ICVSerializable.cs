using System;
using System.Collections.Generic;
using System.IO;

namespace CV.Core;

/// <summary>An object that is stored member by member, under names that stored data keep for good.</summary>
public interface ICVSerializable
{
    /// <summary>Version of the stored form; every instance of a type reports the same one.</summary>
    byte VERSION => 0;

    /// <summary>Called once before <see cref="Serialize"/>, to bring derived state into its stored form.</summary>
    void PreObjectSerialize()
    {
    }

    /// <summary>Hands over each member that differs from its default.</summary>
    void Serialize(ICVMemberSerializer serializer);

    /// <summary>Takes one stored member. Unknown names are left to the base class and ignored there.</summary>
    void Deserialize(byte version, string member, object? value);

    /// <summary>Called when the members have been delivered.</summary>
    void PostObjectDeserialize()
    {
    }

    /// <summary>True accepts the loss of a member that could not be read; false makes the failure fatal.</summary>
    bool MemberDeserializationError(string member, Exception exception) => false;
}

/// <summary>The object of a container that wants to know all others in it. It is told when everything was read.</summary>
internal interface IContainerRoot
{
    void OnRead(IReadOnlyList<object?> objects);
}

/// <summary>An object that can be written only at times. Ask it first: one that can't makes the whole container fail.</summary>
public interface IStorable
{
    bool CanBeStored { get; }
}

/// <summary>
/// Takes the members of an object that is being written or copied. It looks into them only after the object has handed over the last:
/// a list that goes back to a pool meanwhile is lost.
/// </summary>
public interface ICVMemberSerializer
{
    void SerializeMember(string member, object? instance);
}

/// <summary>A value that writes and reads its own raw bytes. Reading consumes exactly what writing wrote.</summary>
public interface ICVSerializableValue
{
    void Serialize(BinaryWriter writer);

    void Deserialize(BinaryReader reader);
}

/// <summary>Tells which types a container holds.</summary>
public interface ICVSerializedTypes
{
    /// <summary>In the order of their ids; null stands for a type that the registry doesn't know.</summary>
    IEnumerable<Type?> GetSerializedTypes();
}
