/*
 * Counts and filters the elements of read-only spans; SelectFilteredToArray sizes its array with
 * Count.
 */
using System;

namespace CV.Core.Extensions;

public static partial class LinqExtensions
{
    public static int Count<T>(this ReadOnlySpan<T> span, Func<T, bool> predicate)
    {
        ArgumentNullException.ThrowIfNull(predicate);
        int count = 0;
        foreach (T item in span)
        {
            if (predicate(item)) count++;
        }
        return count;
    }

    /// <summary>Asks the predicate twice for each element, first to find the length.</summary>
    public static U[] SelectFilteredToArray<T, U>(this ReadOnlySpan<T> span, Func<T, bool> predicate, Func<T, U> selector)
    {
        ArgumentNullException.ThrowIfNull(predicate);
        ArgumentNullException.ThrowIfNull(selector);
        // Both passes must get the same answers from the predicate: an extra pass in the second
        // would write beyond the array, and a missing one would leave default values at its end.
        int count = span.Count(predicate);
        if (count == 0) return [];
        var result = new U[count];
        int next = 0;
        foreach (T item in span)
        {
            if (predicate(item)) result[next++] = selector(item);
        }
        return result;
    }
}
