using CV.Core;

namespace CV.Ivra;

/// <summary>A collection that is also worth something as a value: what its definition's expression gives.</summary>
public class GettableValueCollection : ValueCollection, IGettable
{
    public virtual object? Get() => Evaluate();

    public override string ToString() => this.UnwrapGettable()?.ToString() ?? "<null>";

    protected override bool TryGet(object? key, out object? result) =>
        base.TryGet(key, out result) || Get().ScriptTryGet(key, out result);
}
