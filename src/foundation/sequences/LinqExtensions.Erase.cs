/*
 * Erases elements from a list in place in a single pass. The overloads by value turn the
 * comparison into a predicate, and the others fill in a length or a state, until all end in the
 * EraseIf with a length and a state, which holds the loop.
 */
using System;
using System.Collections.Generic;

namespace CV.Core.Extensions;

// Erasing moves the kept elements to the front, in their order, and gives their number. The list stays as long as it was: the caller
// shortens it.
public static partial class LinqExtensions
{
    public static int EraseAll<T>(this IList<T>? list, T val) => list.EraseAll(val, EqualityComparer<T>.Default);

    public static int EraseAll<T>(this IList<T>? list, T val, IEqualityComparer<T> equalityComp) =>
        list.EraseAll(list?.Count ?? 0, val, equalityComp);

    public static int EraseAll<T>(this IList<T>? list, int length, T val, IEqualityComparer<T> equalityComp)
    {
        Contract.Requires<ArgumentOutOfRangeException>(length <= (list?.Count ?? 0));
        ArgumentNullException.ThrowIfNull(equalityComp);
        // Value and comparer travel as the state, so the static lambda captures nothing.
        return list.EraseIf(length, (val, equalityComp), static (state, item) => state.equalityComp.Equals(item, state.val));
    }

    public static int EraseIf<T>(this IList<T>? list, Func<T, bool> predicate) => list.EraseIf(list?.Count ?? 0, predicate);

    public static int EraseIf<T>(this IList<T>? list, int length, Func<T, bool> predicate) =>
        list.EraseIf(length, Argument.Required(predicate), Call);

    public static int EraseIf<P1, T>(this IList<T>? list, P1 param, Func<P1, T, bool> predicate) =>
        list.EraseIf(list?.Count ?? 0, param, predicate);

    public static int EraseIf<P1, T>(this IList<T>? list, int length, P1 param, Func<P1, T, bool> predicate)
    {
        ArgumentNullException.ThrowIfNull(predicate);
        // Elements from length on are neither tested nor moved. A missing list has a count of 0,
        // so the loop below never reaches it.
        Contract.Requires<ArgumentOutOfRangeException>(length <= (list?.Count ?? 0));
        int kept = 0;
        for (int i = 0; i < length; i++)
        {
            // The next free slot never lies beyond i, so kept elements stay in order: erasing 9
            // from 1, 9, 2, 9, 3 leaves 1, 2, 3, 9, 9 and gives 3. Swapping keeps the erased
            // elements in the tail, though their order may change.
            if (!predicate(param, list![i])) Swap(list, i, kept++);
        }
        return kept;
    }

    private static void Swap<T>(IList<T> list, int i0, int i1)
    {
        // As long as nothing has been erased both positions are equal, and the list is not written
        // to.
        if (i0 != i1) (list[i0], list[i1]) = (list[i1], list[i0]);
    }
}
