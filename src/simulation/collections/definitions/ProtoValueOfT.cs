using CV.Core;

namespace CV.Ivra;

/// <summary>The definition of a value of type T, which may have bounds. Without them, and when it isn't calculated, it is a V.</summary>
public abstract class ProtoValue<T, V> : ProtoStoredOrCalculatedValue where V : IValue, IScoped, new()
{
    public Expression? MinAttrib;
    public Expression? MaxAttrib;

    /// <summary>The definition of the lower bound; it comes before <see cref="MinAttrib"/>.</summary>
    public ProtoValue? MinChild;

    /// <inheritdoc cref="MinChild"/>
    public ProtoValue? MaxChild;

    public static new readonly StoredMembers<ProtoValue<T, V>> Stored = new(ProtoValue.Stored)
    {
        ProtoStoredOrCalculatedValue.Stored["Cached"],
        ProtoStoredOrCalculatedValue.Stored["DynamicDependencies"],
        ProtoStoredOrCalculatedValue.Stored["Exp"],
        { "MaxAttrib", "@max", proto => ref proto.MaxAttrib },
        { "MaxChild", "max_child", proto => ref proto.MaxChild },
        { "MinAttrib", "@min", proto => ref proto.MinAttrib },
        { "MinChild", "min_child", proto => ref proto.MinChild },
        ProtoStoredOrCalculatedValue.Stored["Value"],
    };

    protected override StoredMembers Members => Stored;
}

public abstract class ProtoValue<T> : ProtoValue<T, VarValue<T>>;

public abstract class ProtoNonClampedValue<T, V> : ProtoValue<T, V> where V : IValue, IScoped, new();
