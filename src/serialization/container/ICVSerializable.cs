using System;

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
    void Serialize(ICVMemberSerializer serializer_);

    /// <summary>Takes one stored member. Unknown names are left to the base class and ignored there.</summary>
    void Deserialize(byte version_, string member_, object? value_);

    /// <summary>Called when the members have been delivered.</summary>
    void PostObjectDeserialize()
    {
    }

    /// <summary>True accepts the loss of a member that could not be read; false makes the failure fatal.</summary>
    bool MemberDeserializationError(string member_, Exception exception_) => false;
}
