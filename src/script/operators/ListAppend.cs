using System;
using System.Collections;

namespace CV.Core;

/// <summary>A list and one element behind it.</summary>
public sealed class ListAppend(IList list_, object? item_) : ListOp(CountOf(list_) + 1, list_)
{
    protected override object? GetItem(int index_) =>
        index_ < list_.Count ? list_[index_] : index_ == list_.Count ? item_ : throw new IndexOutOfRangeException();

    public override int IndexOf(object? item) =>
        list_.IndexOf(item) is >= 0 and var index ? index : ScriptMath.EqualTo.Apply(item, item_) ? list_.Count : -1;
}
