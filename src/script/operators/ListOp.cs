using System;
using System.Collections;
using System.Runtime.CompilerServices;

namespace CV.Core;

/// <summary>
/// A read-only list made of others, whose elements it reads anew each time. It keeps the count that it had in the beginning.
/// </summary>
public abstract class ListOp : BaseList<object?>
{
    /// <summary>How many views may stand on each other before the elements are copied: each costs stack and time to read through.</summary>
    private const int MaxDepth = 64;

    private readonly int _depth;

    protected ListOp(int count, params ReadOnlySpan<IList> lists)
    {
        Count = count;
        foreach (IList list in lists)
        {
            if (list is ListOp view) _depth = Math.Max(_depth, view._depth);
        }
        _depth++;
    }

    public override int Count { get; }

    public abstract override int IndexOf(object? item);

    protected static int CountOf(IList list, [CallerArgumentExpression(nameof(list))] string? name = null) =>
        list?.Count ?? throw new ArgumentNullException(name);

    /// <summary>This view or, if it is built on too many others, a copy.</summary>
    internal IList Settled()
    {
        if (_depth <= MaxDepth) return this;
        var copy = new object?[Count];
        CopyTo(copy, 0);
        return copy;
    }
}

/// <summary>A list and one element behind it.</summary>
public sealed class ListAppend(IList list_, object? added) : ListOp(CountOf(list_) + 1, list_)
{
    protected override object? GetItem(int index) =>
        index < list_.Count ? list_[index]
        : index == list_.Count ? added
        : throw new IndexOutOfRangeException();

    public override int IndexOf(object? item) =>
        list_.IndexOf(item) is >= 0 and var index ? index
        : ScriptMath.EqualTo.Apply(item, added) ? list_.Count
        : -1;
}

/// <summary>Two lists in a row.</summary>
public sealed class ListConcat(IList first_, IList second_) : ListOp(CountOf(first_) + CountOf(second_), first_, second_)
{
    protected override object? GetItem(int index) => index < first_.Count ? first_[index] : second_[index - first_.Count];

    public override int IndexOf(object? item) =>
        first_.IndexOf(item) is >= 0 and var index ? index
        : second_.IndexOf(item) is >= 0 and var next ? first_.Count + next
        : -1;
}

/// <summary>One element and a list behind it.</summary>
public sealed class ListPrepend(object? added, IList list_) : ListOp(CountOf(list_) + 1, list_)
{
    protected override object? GetItem(int index) => index == 0 ? added : list_[index - 1];

    public override int IndexOf(object? item) =>
        ScriptMath.EqualTo.Apply(item, added) ? 0
        : list_.IndexOf(item) is >= 0 and var index ? index + 1
        : -1;
}

/// <summary>A run of a list's elements, forwards or backwards.</summary>
public sealed class ListSlice(IList list, ScriptMath.Range range_) : ListOp(CountOf(range_), list)
{
    public IList List => list;

    public ScriptMath.Range Range => range_;

    protected override object? GetItem(int index) => list[range_[index]];

    /// <summary>Knows only the first position of an element in the whole list.</summary>
    public override int IndexOf(object? item) => range_.IndexOf(list.IndexOf(item));
}
