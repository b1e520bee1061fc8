using System.Collections;

namespace CV.Core;

/// <summary>A run of a list's elements, forwards or backwards.</summary>
public sealed class ListSlice(IList list_, ScriptMath.Range range_) : ListOp(CountOf(range_), list_)
{
    public IList List => list_;

    public ScriptMath.Range Range => range_;

    protected override object? GetItem(int index_) => list_[range_[index_]];

    /// <summary>Knows only the first place of an element in the whole list.</summary>
    public override int IndexOf(object? item) => range_.IndexOf(list_.IndexOf(item));
}
