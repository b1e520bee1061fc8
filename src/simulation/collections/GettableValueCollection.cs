using CV.Core;

namespace CV.Ivra;

/// <summary>A collection that is also worth something as a value: what its definition's expression gives.</summary>
public class GettableValueCollection : ValueCollection, IGettable
{
    public virtual object? Get() => Evaluate();

    public override string ToString() => this.UnwrapGettable()?.ToString() ?? "<null>";

    protected override bool TryGet(object? key_, out object? result_) =>
        base.TryGet(key_, out result_) || Get().ScriptTryGet(key_, out result_);
}
