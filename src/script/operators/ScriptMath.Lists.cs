using System;
using System.Collections;

namespace CV.Core;

/// <remarks>Lists that are made of others without copying them. The results can't be changed, and see changes of the lists below.</remarks>
public static partial class ScriptMath
{
    public static readonly IList EMPTY = Array.Empty<object?>();

    public static IList Append(IList list, object? item) => new ListAppend(list, item).Settled();

    public static IList Prepend(IList list, object? item) => new ListPrepend(item, list).Settled();

    public static IList Concat(IList listA, IList listB) => new ListConcat(listA, listB).Settled();

    /// <summary>
    /// The elements from one position to another, both included, backwards when the second comes first. Negative positions count from the
    /// end, and what lies outside the list is left out.
    /// </summary>
    public static IList Slice(IList list_, int from, int to)
    {
        ArgumentNullException.ThrowIfNull(list_);
        int count = list_.Count;
        if (from < 0) from += count;
        if (to < 0) to += count;

        bool ascends = from < to;
        (int low, int high) = ascends ? (from, to) : (to, from);
        // A backward slice that begins before the list or ends behind it is empty as well.
        if (count == 0 || high < 0 || low >= count) return EMPTY;
        (low, high) = (Math.Max(low, 0), Math.Min(high, count - 1));
        if (ascends && high - low + 1 == count) return list_;

        (int first, int last) = ascends ? (low, high) : (high, low);
        return list_ switch
        {
            Range range => new Range(range[first], range[last]),
            ListSlice slice => new ListSlice(slice.List, new Range(slice.Range[first], slice.Range[last])),
            _ => new ListSlice(list_, new Range(first, last)).Settled(),
        };
    }

    /// <summary>The position of a gettable itself, else of the first element that is what it gives, or gives the same; or -1.</summary>
    internal static int IndexOf(IList list, object? value)
    {
        if (list is Range) return list.IndexOf(value.UnwrapGettable());
        for (int i = 0; value is IGettable && i < list.Count; i++)
        {
            if (ReferenceEquals(list[i], value)) return i;
        }
        value = value.UnwrapGettable();
        int index = list.IndexOf(value);
        int end = index < 0 ? list.Count : index;
        for (int i = 0; i < end; i++)
        {
            if (list[i] is IGettable item && Equals(item.UnwrapGettable(), value)) return i;
        }
        return index;
    }

    /// <summary>The list without its element at a position.</summary>
    internal static IList Without(IList list, int position)
    {
        int last = list.Count - 1;
        if (last == 0) return EMPTY;
        return position == 0 ? Slice(list, 1, last)
            : position == last ? Slice(list, 0, last - 1)
            : Concat(Slice(list, 0, position - 1), Slice(list, position + 1, last));
    }
}
