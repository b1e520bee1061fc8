/*
 * Searches, partitions and shrinks a List<T> in place. The searches by a selected value meet in
 * IndexOfSelected, which packs its arguments into a tuple so that a static lambda can serve as the
 * test. Tests without a state run through PassedInPredicate, with the test itself as the state.
 * The removals first gather the kept elements at the front, then let CutAt drop the tail and count
 * it.
 */
using System;
using System.Collections.Generic;
using System.Runtime.InteropServices;

namespace CV.Core.Extensions;

/// <summary>Operations on growable lists, most of which treat a missing list as an empty one.</summary>
public static class ListExtensions
{
    public static bool ContainsSelected<T, U>(this List<T>? list, Func<T, U> selector, U val) =>
        list.ContainsSelected(selector, val, EqualityComparer<U>.Default);

    public static bool ContainsSelected<T, U>(this List<T>? list, Func<T, U> selector, U val, IEqualityComparer<U> equalityComp) =>
        IndexOfSelected(list, selector, val, equalityComp) >= 0;

    public static (T? Element, U? Selected) FirstSelectedOrDefault<T, U>(this List<T>? list, Func<T, U> selector, U val) =>
        list.FirstSelectedOrDefault(selector, val, EqualityComparer<U>.Default);

    public static (T? Element, U? Selected) FirstSelectedOrDefault<T, U>(
        this List<T>? list, Func<T, U> selector, U val, IEqualityComparer<U> equalityComp)
    {
        int found = IndexOfSelected(list, selector, val, equalityComp);
        // The selector runs once more on the element found. A miss gives default for both parts,
        // so with value types it can look like a hit: (0, 0) for two ints.
        return found < 0 ? default : (list![found], selector(list[found]));
    }

    /// <summary>
    /// A missing list gives the empty range 0, 0.
    /// </summary>
    public static int IndexOf<P1, T>(this List<T>? list, P1 param1, Func<P1, T, bool> predicate) =>
        list.IndexOf(0, list?.Count ?? 0, param1, predicate);

    public static int IndexOf<P1, T>(this List<T>? list, int start, int count, P1 param1, Func<P1, T, bool> predicate) =>
        list.FindIndex(start, count, param1, predicate);

    public static int? IndexOfNot<T>(this List<T>? list, int start, int count, Func<T, bool> predicate) =>
        list.IndexOfNot(start, count, Argument.Required(predicate), SpanExtensions.PassedInPredicate<T>.Func);

    /// <summary>The first element of the range that fails.</summary>
    public static int? IndexOfNot<P1, T>(this List<T>? list, int start, int count, P1 param1, Func<P1, T, bool> predicate)
    {
        var state = (param1, predicate: Argument.Required(predicate));
        // Searches with the test negated. A static lambda cannot capture, so the predicate travels
        // in the state beside param1.
        int found = list.FindIndex(start, count, state, static (state, item) => !state.predicate(state.param1, item));
        // A miss is null here, not -1 as in IndexOf: with a test for even numbers, 2, 4, 5 gives 2
        // and 2, 4 gives null.
        return found < 0 ? null : found;
    }

    public static int Partition<T>(this List<T>? list, Func<T, bool> predicate) => list.Partition(0, list?.Count ?? 0, predicate);

    public static int Partition<T>(this List<T>? list, int start, int count, Func<T, bool> predicate) =>
        list.Partition(start, count, Argument.Required(predicate), SpanExtensions.PassedInPredicate<T>.Func);

    public static int Partition<P1, T>(this List<T>? list, P1 param1, Func<P1, T, bool> predicate) =>
        list.Partition(0, list?.Count ?? 0, param1, predicate);

    /// <summary>Moves the elements that pass to the front of the range, in their order, and gives the index behind them.</summary>
    public static int Partition<P1, T>(this List<T>? list, int start, int count, P1 param1, Func<P1, T, bool> predicate)
    {
        ArgumentNullException.ThrowIfNull(predicate);
        // -1 tells a missing list from one in which nothing passes, which gives start.
        if (list is null) return -1;
        // The span is the list's own storage, so the moves happen in the list itself, and the
        // predicate must not add or remove elements meanwhile. Slice throws when the range leaves
        // the list. The length of the passing part counts from start: with start 2 and three
        // passes the result is 5.
        return start + CollectionsMarshal.AsSpan(list).Slice(start, count).Partition(ref param1, predicate).TrueRange.Length;
    }

    public static int RemoveAll<T>(this List<T>? list, T val) => list.RemoveAll(val, EqualityComparer<T>.Default);

    public static int RemoveAll<T>(this List<T>? list, T val, IEqualityComparer<T> equalityComp) =>
        list.RemoveAll(
            (val, equalityComp: Argument.Required(equalityComp)), static (state, item) => state.equalityComp.Equals(item, state.val));

    /// <summary>Moves one element for each that goes, so the order is lost. Gives the number of removed elements.</summary>
    public static int RemoveAll<P1, T>(this List<T>? list, P1 param1, Func<P1, T, bool> predicate)
    {
        ArgumentNullException.ThrowIfNull(predicate);
        if (list is null) return 0;
        int kept = list.Count;
        for (int i = list.Count - 1; i >= 0; i--)
        {
            // Going backwards, the elements between i and kept have already passed, so the last of
            // them can fill the gap without another test. Removing 2 from 2, 5, 7 copies 7 to the
            // front and leaves 7, 5.
            if (predicate(param1, list[i])) list[i] = list[--kept];
        }
        return CutAt(list, kept);
    }

    public static int RemoveAllSelected<T, U>(this List<T> list, Func<T, U> selector, U val) =>
        list.RemoveAllSelected(selector, val, EqualityComparer<U>.Default);

    /// <summary>Keeps the order of the others. A missing list is an error here.</summary>
    public static int RemoveAllSelected<T, U>(this List<T> list, Func<T, U> selector, U val, IEqualityComparer<U> equalityComp)
    {
        ArgumentNullException.ThrowIfNull(list);
        ArgumentNullException.ThrowIfNull(selector);
        ArgumentNullException.ThrowIfNull(equalityComp);
        int kept = 0;
        for (int i = 0; i < list.Count; i++)
        {
            // kept never exceeds i, so no element is overwritten before it is read. Removing 4
            // from 4, 7, 4, 9 writes 7 and 9 to the first two slots, and CutAt drops the other
            // two.
            if (!equalityComp.Equals(selector(list[i]), val)) list[kept++] = list[i];
        }
        return CutAt(list, kept);
    }

    /// <summary>
    /// A null selector or comparer throws even when the list is missing. The comparer gets the
    /// selected value first and val second.
    /// </summary>
    private static int IndexOfSelected<T, U>(List<T>? list, Func<T, U> selector, U val, IEqualityComparer<U> equalityComp)
    {
        ArgumentNullException.ThrowIfNull(selector);
        ArgumentNullException.ThrowIfNull(equalityComp);
        return list.FindIndex(
            (selector, val, equalityComp), static (state, item) => state.equalityComp.Equals(state.selector(item), state.val));
    }

    /// <summary>
    /// Expects the kept elements in the first count slots. When nothing goes, this removes an empty
    /// range at the end, which is allowed.
    /// </summary>
    private static int CutAt<T>(List<T> list, int count)
    {
        int removed = list.Count - count;
        list.RemoveRange(count, removed);
        return removed;
    }
}
