using System.Collections;

namespace CV.Core;

/// <summary>One element and a list behind it.</summary>
public sealed class ListPrepend(object? item_, IList list_) : ListOp(CountOf(list_) + 1, list_)
{
    protected override object? GetItem(int index_) => index_ == 0 ? item_ : list_[index_ - 1];

    public override int IndexOf(object? item) =>
        ScriptMath.EqualTo.Apply(item, item_) ? 0 : list_.IndexOf(item) is >= 0 and var index ? index + 1 : -1;
}
