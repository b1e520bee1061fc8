using System.Collections;

namespace CV.Core;

/// <summary>Two lists in a row.</summary>
public sealed class ListConcat(IList first_, IList second_) : ListOp(CountOf(first_) + CountOf(second_), first_, second_)
{
    protected override object? GetItem(int index_) => index_ < first_.Count ? first_[index_] : second_[index_ - first_.Count];

    public override int IndexOf(object? item) =>
        first_.IndexOf(item) is >= 0 and var index ? index
        : second_.IndexOf(item) is >= 0 and var next ? first_.Count + next
        : -1;
}
