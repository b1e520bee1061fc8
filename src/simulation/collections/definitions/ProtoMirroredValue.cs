using CV.Core;

namespace CV.Ivra;

/// <summary>
/// Says that a view shows a value of its simulation object under the same name. The view makes the copy; the definition makes nothing.
/// </summary>
public class ProtoMirroredValue : ProtoValue
{
    /// <summary>The bindable to copy, when it isn't the member of that name.</summary>
    public Expression? Value;

    /// <summary>Turns each value into what is shown: a function, or an expression over "value".</summary>
    public Expression? As;

    public static new readonly StoredMembers<ProtoMirroredValue> Stored = new(ProtoValue.Stored)
    {
        { "As", "as", proto => ref proto.As },
        { "Value", "value", proto => ref proto.Value },
    };

    public override bool Lazy => true;

    protected override StoredMembers Members => Stored;

    public override IGettable? CreateValueInstance(IScriptInspectable? context, string? scope, CallbackToken dependencyToken_) => null;
}
