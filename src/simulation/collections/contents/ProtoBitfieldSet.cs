using CV.Core;

namespace CV.Ivra;

/// <summary>The definition of a set that keeps one bit for each thing that it may hold.</summary>
public class ProtoBitfieldSet : ProtoValue
{
    private int _maxIndex;

    /// <summary>All objects that the set may hold.</summary>
    public Expression? Protos;

    /// <summary>Gives the index of the bit that stands for "_".</summary>
    public Expression? BitIndexMapping;

    public static new readonly StoredMembers<ProtoBitfieldSet> Stored = new(ProtoValue.Stored)
    {
        { "_maxIndex", "max_index", proto => ref proto._maxIndex },
        { "BitIndexMapping", "bit_index_mapping", proto => ref proto.BitIndexMapping },
        { "Protos", "protos", proto => ref proto.Protos },
    };

    /// <summary>The index of the last bit.</summary>
    public int MaxIndex => _maxIndex;

    public override bool Lazy => false;

    protected override StoredMembers Members => Stored;

    public override IGettable CreateValueInstance(IScriptInspectable? context, string? scope, CallbackToken dependencyToken_)
    {
        IGettable value = new BitfieldSet(this, context).Wrapper;
        ((IScoped)value).Scope = scope;
        return value;
    }

    public static void RegisterTypes(CVSerializableTypeRegistry typeRegistry) => typeRegistry.RegisterArrayType<ulong>();
}
