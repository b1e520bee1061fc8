/*
 * Searches a scratch list by value or by predicate, and filters or removes what matches. The
 * public overloads fill in a missing index and count, check the delegate, wrap what is sought in a
 * matcher and pass it to one of four loops: First, Last, All or RemoveAll. Ranges aren't checked
 * against the item count, so an explicit one must stay within it. Only the RemoveAll overloads
 * change the list.
 */
using System;
using System.Collections.Generic;

namespace CV.Core.Collections;

// Each search is written once. What it looks for is a small struct, so that none of them pays for the others.
public partial struct ScratchList<T>
{
    public readonly bool Contains(T item) => IndexOf(item) >= 0;

    public readonly int IndexOf(T item) => IndexOf(item, 0);

    /// <summary>
    /// A start at or past the end leaves a count of zero or less, so the loop doesn't run and the
    /// result is -1.
    /// </summary>
    public readonly int IndexOf(T item, int index) => IndexOf(item, index, _count - index);

    public readonly int IndexOf(T item, int index, int count) => First(index, count, new Equality(item));

    public readonly int LastIndexOf(T item) => LastIndexOf(item, _count - 1);

    /// <summary>
    /// Going down from index to slot 0 takes index + 1 steps: from index 3 it looks at 3, 2, 1 and
    /// 0.
    /// </summary>
    public readonly int LastIndexOf(T item, int index) => LastIndexOf(item, index, index + 1);

    /// <summary>Looks at <paramref name="count"/> items, from an index down.</summary>
    public readonly int LastIndexOf(T item, int index, int count) => Last(index, count, new Equality(item));

    public readonly bool Exists(Func<T, bool> predicate)
    {
        Contract.RequiresNotNull(predicate, nameof(predicate));
        return First(0, _count, new Test(predicate)) >= 0;
    }

    /// <summary>
    /// Handing param1 through to the predicate lets callers use a static lambda, with no closure to
    /// allocate.
    /// </summary>
    public readonly bool Exists<P1>(P1 param1, Func<P1, T, bool> predicate)
    {
        Contract.RequiresNotNull(predicate, nameof(predicate));
        return First(0, _count, new Test<P1>(param1, predicate)) >= 0;
    }

    /// <summary>
    /// Without a match this gives default, which for a value type looks like a found default: use
    /// FindIndex where 0 or false may be a real item.
    /// </summary>
    public readonly T? Find(Func<T, bool> match) => ItemAt(FindIndex(match));

    public readonly T? Find<P1>(P1 param1, Func<P1, T, bool> match) => ItemAt(FindIndex(param1, match));

    public readonly T? FindLast(Func<T, bool> match) => ItemAt(FindLastIndex(match));

    public readonly T? FindLast<P1>(P1 param1, Func<P1, T, bool> match) => ItemAt(FindLastIndex(param1, match));

    public readonly int FindIndex(Func<T, bool> match) => FindIndex(0, match);

    public readonly int FindIndex(int index, Func<T, bool> match) => FindIndex(index, _count - index, match);

    public readonly int FindIndex(int index, int count, Func<T, bool> match)
    {
        Contract.RequiresNotNull(match, nameof(match));
        return First(index, count, new Test(match));
    }

    public readonly int FindIndex<P1>(P1 param1, Func<P1, T, bool> match) => FindIndex(0, param1, match);

    public readonly int FindIndex<P1>(int index, P1 param1, Func<P1, T, bool> match) => FindIndex(index, _count - index, param1, match);

    public readonly int FindIndex<P1>(int index, int count, P1 param1, Func<P1, T, bool> match)
    {
        Contract.RequiresNotNull(match, nameof(match));
        return First(index, count, new Test<P1>(param1, match));
    }

    public readonly int FindLastIndex(Func<T, bool> match) => FindLastIndex(_count - 1, match);

    public readonly int FindLastIndex(int index, Func<T, bool> match) => FindLastIndex(index, index + 1, match);

    public readonly int FindLastIndex(int index, int count, Func<T, bool> match)
    {
        Contract.RequiresNotNull(match, nameof(match));
        return Last(index, count, new Test(match));
    }

    public readonly int FindLastIndex<P1>(P1 param1, Func<P1, T, bool> match) => FindLastIndex(_count - 1, param1, match);

    public readonly int FindLastIndex<P1>(int index, P1 param1, Func<P1, T, bool> match) =>
        FindLastIndex(index, index + 1, param1, match);

    public readonly int FindLastIndex<P1>(int index, int count, P1 param1, Func<P1, T, bool> match)
    {
        Contract.RequiresNotNull(match, nameof(match));
        return Last(index, count, new Test<P1>(param1, match));
    }

    /// <summary>A new list, for the caller to dispose.</summary>
    public readonly ScratchList<T> FindAll(Func<T, bool> match)
    {
        Contract.RequiresNotNull(match, nameof(match));
        return All(new Test(match));
    }

    public readonly ScratchList<T> FindAll<P1>(P1 param1, Func<P1, T, bool> match)
    {
        Contract.RequiresNotNull(match, nameof(match));
        return All(new Test<P1>(param1, match));
    }

    /// <returns>How many items were removed.</returns>
    public int RemoveAll(T item) => RemoveAll(new Equality(item));

    public int RemoveAll(Func<T, bool> predicate)
    {
        Contract.RequiresNotNull(predicate, nameof(predicate));
        return RemoveAll(new Test(predicate));
    }

    public int RemoveAll<P1>(P1 param1, Func<P1, T, bool> predicate)
    {
        Contract.RequiresNotNull(predicate, nameof(predicate));
        return RemoveAll(new Test<P1>(param1, predicate));
    }

    /// <summary>
    /// Every negative index from a search means not found. A found index implies that a buffer
    /// exists.
    /// </summary>
    private readonly T? ItemAt(int found) => found < 0 ? default : _buffer![found];

    private readonly int First<TMatch>(int index, int count, TMatch match) where TMatch : struct, IMatch
    {
        // An empty list may have no buffer at all, so this comes before any indexing and makes
        // every range on it give -1.
        if (_count == 0) return -1;
        for (int i = index; i < index + count; i++)
        {
            if (match.Accepts(_buffer![i])) return i;
        }
        return -1;
    }

    /// <summary>
    /// The range runs downwards, with index as its highest slot: index 4 and count 2 look at 4,
    /// then 3. The result is still a position from the front.
    /// </summary>
    private readonly int Last<TMatch>(int index, int count, TMatch match) where TMatch : struct, IMatch
    {
        if (_count == 0) return -1;
        for (int i = index; i > index - count; i--)
        {
            if (match.Accepts(_buffer![i])) return i;
        }
        return -1;
    }

    private readonly ScratchList<T> All<TMatch>(TMatch match) where TMatch : struct, IMatch
    {
        // Starts from the shared empty value, so nothing is rented until the first match. Adding
        // changes only this local copy and its own array.
        ScratchList<T> accepted = Empty;
        foreach (T item in this)
        {
            if (match.Accepts(item)) accepted.Add(item);
        }
        return accepted;
    }

    /// <summary>
    /// Compacts in place in one pass, and the items that stay keep their order. Removing 5 from 5,
    /// 3, 5, 7 starts with kept = 0, moves 3 to slot 0 and 7 to slot 1, and ends with kept = 2 and
    /// two items removed.
    /// </summary>
    private int RemoveAll<TMatch>(TMatch match) where TMatch : struct, IMatch
    {
        // The items before the first match are already in place, so a list without a match is
        // never written to. The loop goes on just after that match, so each item is tested once.
        int kept = First(0, _count, match);
        if (kept < 0) return 0;
        for (int i = kept + 1; i < _count; i++)
        {
            // kept is the next slot to fill and stays below i, so no item is overwritten before it
            // has been tested.
            if (!match.Accepts(_buffer![i])) _buffer[kept++] = _buffer[i];
        }
        int removed = _count - kept;
        // The leftover slots run to the end of the list, so nothing moves here: they are cleared,
        // which lets go of stale references, and the count drops.
        RemoveRange(kept, removed);
        return removed;
    }

    /// <summary>
    /// Matchers are passed as a type parameter constrained to struct, so calling them through this
    /// interface doesn't box them.
    /// </summary>
    private interface IMatch
    {
        bool Accepts(T item);
    }

    private readonly struct Equality(T item) : IMatch
    {
        /// <summary>
        /// The default comparer copes with null on either side, so a null item can be searched for.
        /// </summary>
        public bool Accepts(T other) => EqualityComparer<T>.Default.Equals(item, other);
    }

    private readonly struct Test(Func<T, bool> predicate) : IMatch
    {
        public bool Accepts(T item) => predicate(item);
    }

    private readonly struct Test<P1>(P1 param1, Func<P1, T, bool> predicate) : IMatch
    {
        public bool Accepts(T item) => predicate(param1, item);
    }
}
