using CV.Core;

namespace CV.Ivra;

/// <summary>A definition: what an episode's content says about a thing. It is read once and then never changes.</summary>
public abstract class ProtoBase : StoredObject
{
    public bool IsBase;

    public static readonly StoredMembers<ProtoBase> Stored = new() { { "IsBase", "is_base", proto => ref proto.IsBase } };

    protected override StoredMembers Members => Stored;
}
