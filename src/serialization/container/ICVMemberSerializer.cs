namespace CV.Core;

/// <summary>
/// Takes the members of an object that is being written or copied. It looks into them only after the object has handed over the last:
/// a list that goes back to a pool meanwhile is lost.
/// </summary>
public interface ICVMemberSerializer
{
    void SerializeMember(string member_, object? object_);
}
