namespace CV.Core;

/// <summary>Takes the members of an object that is being written or copied.</summary>
public interface ICVMemberSerializer
{
    void SerializeMember(string member_, object? object_);
}
