/*
 * Tests, searches, sums, projects and copies lists by position through their indexer. Short
 * overloads supply the full range, the default comparer or a state, and pass on to one method per
 * operation that holds the loop. A function without a state is itself handed on as the state, with
 * Call as the function that runs it. Ranges are a start and a number of elements; apart from
 * Transform the loops do not check them first, so a range that leaves the list fails at the
 * indexer, after the elements before it were handled.
 */
using System;
using System.Collections.Generic;

namespace CV.Core.Extensions;

// A missing list counts as an empty one; a missing function never passes, not even then.
public static partial class LinqExtensions
{
    public static bool All<T>(this IReadOnlyList<T>? list, Func<T, bool> predicate)
    {
        // Needed here because the predicate is passed on as mere state; Any checks only the
        // lambda.
        ArgumentNullException.ThrowIfNull(predicate);
        // All elements pass when none fails. The search stops at the first failure, and a missing
        // or empty list gives true.
        return !list.Any(predicate, static (test, item) => !test(item));
    }

    public static bool Any<T>(this IReadOnlyList<T>? list, Func<T, bool> predicate) => list.Any(Argument.Required(predicate), Call);

    /// <summary>
    /// Stops at the first match, because FindIndex does.
    /// </summary>
    public static bool Any<P1, T>(this IReadOnlyList<T>? list, P1 param1, Func<P1, T, bool> predicate) =>
        list.FindIndex(param1, predicate) >= 0;

    public static int Count<T>(this IReadOnlyList<T>? list, Func<T, bool> predicate) => list.Count(0, LengthOf(list), predicate);

    public static int Count<T>(this IReadOnlyList<T>? list, int start, int length, Func<T, bool> predicate) =>
        list.Count(start, length, Argument.Required(predicate), Call);

    public static int Count<P1, T>(this IReadOnlyList<T>? list, P1 param, Func<P1, T, bool> predicate) =>
        list.Count(0, LengthOf(list), param, predicate);

    public static int Count<P1, T>(this IReadOnlyList<T>? list, int start, int length, P1 param, Func<P1, T, bool> predicate)
    {
        ArgumentNullException.ThrowIfNull(predicate);
        if (list is null) return 0;
        int count = 0;
        // The range runs from start up to, but not including, start + length. A length of zero or
        // less counts nothing.
        for (int i = start; i < start + length; i++)
        {
            if (predicate(param, list[i])) count++;
        }
        return count;
    }

    public static int SumIf<T>(this IReadOnlyList<T>? list, Func<T, bool> predicate, Func<T, int> selector) =>
        list.SumIf(0, LengthOf(list), predicate, selector);

    /// <summary>Wraps around on overflow.</summary>
    public static int SumIf<T>(this IReadOnlyList<T>? list, int start, int length, Func<T, bool> predicate, Func<T, int> selector)
    {
        ArgumentNullException.ThrowIfNull(selector);
        ArgumentNullException.ThrowIfNull(predicate);
        if (list is null) return 0;
        int sum = 0;
        for (int i = start; i < start + length; i++)
        {
            // The selector runs only on elements that pass: 1, -2, 5 with a test for positive
            // numbers and a selector of ten times the item gives 60. Such an element is read from
            // the list twice.
            if (predicate(list[i])) sum = unchecked(sum + selector(list[i]));
        }
        return sum;
    }

    public static int FindIndex<P1, T>(this IReadOnlyList<T>? list, P1 param1, Func<P1, T, bool> predicate) =>
        list.FindIndex(0, LengthOf(list), param1, predicate);

    /// <summary>
    /// The result is a position in the whole list, not an offset from start: looking for 9 in 4, 7,
    /// 9 with start 1 and count 2 gives 2.
    /// </summary>
    public static int FindIndex<P1, T>(this IReadOnlyList<T>? list, int start, int count, P1 param1, Func<P1, T, bool> predicate)
    {
        ArgumentNullException.ThrowIfNull(predicate);
        if (list is null) return -1;
        for (int i = start; i < start + count; i++)
        {
            if (predicate(param1, list[i])) return i;
        }
        return -1;
    }

    /// <summary>
    /// For an empty or missing list the start is -1 and the count 0, so nothing is read and the
    /// result is -1.
    /// </summary>
    public static int FindLastIndex<P1, T>(this IReadOnlyList<T>? list, P1 param1, Func<P1, T, bool> predicate) =>
        list.FindLastIndex(LengthOf(list) - 1, LengthOf(list), param1, predicate);

    /// <summary>Searches <paramref name="count"/> elements from the start down.</summary>
    public static int FindLastIndex<P1, T>(this IReadOnlyList<T>? list, int start, int count, P1 param1, Func<P1, T, bool> predicate)
    {
        ArgumentNullException.ThrowIfNull(predicate);
        if (list is null) return -1;
        // Start is the highest index visited: start 4 with count 3 looks at 4, 3 and 2. The result
        // is again a position in the whole list.
        for (int i = start; i > start - count; i--)
        {
            if (predicate(param1, list[i])) return i;
        }
        return -1;
    }

    public static (T? Element, U? Selected) MaxOrDefaultSelected<T, U>(this IReadOnlyList<T>? list, Func<T, U> selector) =>
        list.MaxOrDefaultSelected(selector, Comparer<U>.Default);

    public static (T? Element, U? Selected) MaxOrDefaultSelected<T, U>(
        this IReadOnlyList<T>? list, Func<T, U> selector, IComparer<U> comparer) =>
        list.MaxOrDefaultSelected(Argument.Required(selector), Call, comparer);

    public static (T? Element, U? Selected) MaxOrDefaultSelected<P1, T, U>(
        this IReadOnlyList<T>? list, P1 param1, Func<P1, T, U> selector) =>
        list.MaxOrDefaultSelected(param1, selector, Comparer<U>.Default);

    /// <summary>The element with the largest selected value, the earliest of equals, and that value.</summary>
    public static (T? Element, U? Selected) MaxOrDefaultSelected<P1, T, U>(
        this IReadOnlyList<T>? list, P1 param1, Func<P1, T, U> selector, IComparer<U> comparer)
    {
        ArgumentNullException.ThrowIfNull(selector);
        ArgumentNullException.ThrowIfNull(comparer);
        // Missing and empty lists both give default for both parts, which can look like a real
        // result when the values are of a value type.
        if (LengthOf(list) == 0) return default;
        (T Element, U Selected) best = (list![0], selector(param1, list[0]));
        for (int i = 1; i < list.Count; i++)
        {
            U selected = selector(param1, list[i]);
            // The selected value is kept beside its element, so the selector runs once per
            // element. Only a strictly larger value replaces the best: "aa", "b", "cc" by length
            // gives "aa" and 2.
            if (comparer.Compare(selected, best.Selected) > 0) best = (list[i], selected);
        }
        return best;
    }

    /// <summary>
    /// The initial value takes part in the comparison, so it is both the result for an empty list
    /// and an upper bound: selected values 12 and 7 give 7 with initial 10, but 5 with initial 5.
    /// </summary>
    public static U Min<T, U>(this IReadOnlyList<T>? list, U initial, Func<T, U> selector) =>
        list.Min(initial, selector, Comparer<U>.Default);

    public static U Min<T, U>(this IReadOnlyList<T>? list, U initial, Func<T, U> selector, IComparer<U> comparer) =>
        list.Min(initial, Argument.Required(selector), Call, comparer);

    public static U Min<P1, T, U>(this IReadOnlyList<T>? list, U initial, P1 param1, Func<P1, T, U> selector) =>
        list.Min(initial, param1, selector, Comparer<U>.Default);

    /// <summary>The smallest of the selected values and the initial one.</summary>
    public static U Min<P1, T, U>(this IReadOnlyList<T>? list, U initial, P1 param1, Func<P1, T, U> selector, IComparer<U> comparer)
    {
        ArgumentNullException.ThrowIfNull(selector);
        ArgumentNullException.ThrowIfNull(comparer);
        // A missing list has length 0, so the body, which relies on the list, is not entered.
        for (int i = 0; i < LengthOf(list); i++)
        {
            U selected = selector(param1, list![i]);
            // On a tie the value found earlier stays, which matters when the comparer treats
            // different values as equal.
            if (comparer.Compare(selected, initial) < 0) initial = selected;
        }
        return initial;
    }

    public static int CopySelected<T, U>(this IReadOnlyList<T>? src, IList<U> dest, Func<T, U> selector) =>
        src.CopySelected(dest, 0, selector);

    /// <summary>
    /// Takes as many elements as the source has, so the destination needs that many slots from
    /// dstStart on.
    /// </summary>
    public static int CopySelected<T, U>(this IReadOnlyList<T>? src, IList<U> dest, int dstStart, Func<T, U> selector) =>
        src.CopySelected(dest, dstStart, LengthOf(src), selector);

    public static int CopySelected<T, U>(this IReadOnlyList<T>? src, IList<U> dest, int dstStart, int count, Func<T, U> selector) =>
        src.CopySelected(dest, dstStart, count, Argument.Required(selector), Call);

    public static int CopySelected<P1, T, U>(this IReadOnlyList<T>? src, IList<U> dest, P1 param1, Func<P1, T, U> selector) =>
        src.CopySelected(dest, 0, param1, selector);

    public static int CopySelected<P1, T, U>(
        this IReadOnlyList<T>? src, IList<U> dest, int dstStart, P1 param1, Func<P1, T, U> selector) =>
        src.CopySelected(dest, dstStart, LengthOf(src), param1, selector);

    /// <summary>Writes over elements of the destination. Gives the length of the source, however many were copied.</summary>
    public static int CopySelected<P1, T, U>(
        this IReadOnlyList<T>? src, IList<U> dest, int dstStart, int count, P1 param1, Func<P1, T, U> selector)
    {
        ArgumentNullException.ThrowIfNull(selector);
        if (src is null) return 0;
        // The source is read from index 0 and only the destination is shifted: dstStart 2 with
        // count 3 writes slots 2 to 4 from elements 0 to 2. Writing goes through the indexer, so
        // those slots must exist already; a List does not grow.
        for (int i = 0; i < count; i++) dest[dstStart + i] = selector(param1, src[i]);
        return src.Count;
    }

    /// <summary>
    /// A missing list becomes length 0, which ends in null, while an empty list ends in an empty
    /// array.
    /// </summary>
    public static U[]? Transform<T, U>(this IReadOnlyList<T>? list, Func<T, U> transform) => list.Transform(LengthOf(list), transform);

    public static U[]? Transform<T, U>(this IReadOnlyList<T>? list, int length, Func<T, U> transform) =>
        list.Transform(0, length, transform);

    public static U[]? Transform<T, U>(this IReadOnlyList<T>? list, int startIndex, int length, Func<T, U> transform) =>
        list.Transform(startIndex, length, Argument.Required(transform), Call);

    public static U[]? Transform<P1, T, U>(this IReadOnlyList<T>? list, P1 param1, Func<P1, T, U> transform) =>
        list.Transform(LengthOf(list), param1, transform);

    public static U[]? Transform<P1, T, U>(this IReadOnlyList<T>? list, int length, P1 param1, Func<P1, T, U> transform) =>
        list.Transform(0, length, param1, transform);

    /// <summary>The transformed elements of a range; null for a missing list.</summary>
    public static U[]? Transform<P1, T, U>(
        this IReadOnlyList<T>? list, int startIndex, int length, P1 param1, Func<P1, T, U> transform)
    {
        ArgumentNullException.ThrowIfNull(transform);
        Contract.Requires<ArgumentOutOfRangeException>(startIndex >= 0 && length >= 0);
        // Comes before the check against the list, so an empty range is accepted even for a
        // missing list or with a start beyond the end.
        if (length == 0) return list is null ? null : [];
        // The length is compared with what remains after the start: with 5 elements and start 3,
        // up to 2 are allowed. Subtracting cannot overflow here as startIndex + length could,
        // since both numbers are known not to be negative.
        Contract.Requires<ArgumentOutOfRangeException>(list is not null && length <= list.Count - startIndex);
        var result = new U[length];
        for (int i = 0; i < length; i++) result[i] = transform(param1, list![startIndex + i]);
        return result;
    }

    /// <summary>
    /// Copies the elements themselves, not what they refer to, so changes to the array do not reach
    /// the list.
    /// </summary>
    public static T[] ToArray<T>(this IReadOnlyList<T>? list) => list is { Count: > 0 } ? [.. list] : [];

    /// <summary>
    /// Gives a new list in every case, also for a missing one, so the caller may add to it.
    /// </summary>
    public static List<T> ToList<T>(this IReadOnlyList<T>? list) => list is { Count: > 0 } ? [.. list] : [];

    /// <summary>
    /// Supplies the default range of the short overloads; it is what lets a missing list pass
    /// through them as an empty one.
    /// </summary>
    private static int LengthOf<T>(IReadOnlyList<T>? list) => list?.Count ?? 0;

    /// <summary>Lets a function without a state run where one is handed on: the state is the function.</summary>
    private static U Call<T, U>(Func<T, U> function, T item) => function(item);
}
