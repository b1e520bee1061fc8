using CV.Core;

namespace CV.Ivra;

/// <summary>The definition of a value that is either stored, with an initial content, or calculated by an expression.</summary>
public abstract class ProtoStoredOrCalculatedValue : ProtoValue
{
    /// <summary>The initial content.</summary>
    public Expression? Value;

    public Expression? Exp;

    /// <summary>Whether a calculated value keeps its result until something that it depends on changes.</summary>
    public bool Cached = true;

    /// <summary>Further bindables that a calculated value depends on, asked for anew with each result.</summary>
    public Expression? DynamicDependencies;

    public static new readonly StoredMembers<ProtoStoredOrCalculatedValue> Stored = new(ProtoValue.Stored)
    {
        { "Cached", "cached", proto => ref proto.Cached, true },
        { "DynamicDependencies", "dynamic_dependencies", proto => ref proto.DynamicDependencies },
        { "Exp", "exp", proto => ref proto.Exp },
        { "Value", "value", proto => ref proto.Value },
    };

    protected override StoredMembers Members => Stored;
}
