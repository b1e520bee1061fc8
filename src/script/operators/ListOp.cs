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

    protected ListOp(int count_, params ReadOnlySpan<IList> lists_)
    {
        Count = count_;
        foreach (IList list in lists_)
        {
            if (list is ListOp view) _depth = Math.Max(_depth, view._depth);
        }
        _depth++;
    }

    public override int Count { get; }

    public abstract override int IndexOf(object? item);

    protected static int CountOf(IList list_, [CallerArgumentExpression(nameof(list_))] string? name_ = null) =>
        list_?.Count ?? throw new ArgumentNullException(name_);

    /// <summary>This view or, if it stands on too many others, a copy.</summary>
    internal IList Settled()
    {
        if (_depth <= MaxDepth) return this;
        var copy = new object?[Count];
        CopyTo(copy, 0);
        return copy;
    }
}
