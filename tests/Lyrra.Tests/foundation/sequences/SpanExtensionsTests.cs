/*
 * Checks the span extensions for searching, folding, partitioning, removing and sorting. The rows
 * of the first test share one array and one sum, so their order matters: the first call negates
 * elements that the later rows then expect. The second test compares Sort with the library's own
 * ordering and gives it comparers and ranges that are hard to handle.
 */
using System;
using System.Linq;
using CV.Core.Extensions;
using Xunit;

namespace Lyrra.Tests;

public class SpanExtensionsTests
{
    [Fact]
    public void Spans_are_searched_changed_parted_and_shortened()
    {
        int[] numbers = [1, 2, 3, 4, 5];
        int sum = 0, least = 3;
        // Negates the element through its reference and goes on until that gives -3 or less, so 1
        // 2 3 stops at index 2 with a sum of 6. On the read-only span the same delegate stops at
        // 4, index 3, and the array stays as it was.
        SpanExtensions.ForEachDelegate<int, int> addUpTo3 = (ref sum, ref n) =>
        {
            sum += n;
            n = -n;
            return n > -3;
        };
        Rows.AreEqual(
            (2, numbers.AsSpan().ForEachUntil(ref sum, addUpTo3)),
            (6, sum),
            ("-1 -2 -3 4 5", numbers),
            (3, ((ReadOnlySpan<int>)numbers).ForEachUntil(ref sum, addUpTo3)),
            ("-1 -2 -3 4 5", numbers),
            (-1, Span<int>.Empty.ForEachUntil(ref sum, addUpTo3)),
            (3, numbers.AsSpan().FindIndex(ref least, (ref least, ref n) => n > least)),
            (0, ((ReadOnlySpan<int>)numbers).FirstOrDefault(n => n > 5)),
            (3, ((ReadOnlySpan<int>)numbers).Aggregate(0, (sum, n) => sum + n)),
            ("40 50", ((ReadOnlySpan<int>)numbers).SelectFilteredToArray(n => n > 0, n => n * 10)));

        PartitionSplit<int> split = new[] { 1, 2, 3, 4, 5 }.AsSpan().Partition(n => n % 2 == 1);
        // The second part is compared by its sum, 2 + 4, so its order is left open.
        Rows.AreEqual(("1 3 5", split.TrueRange.ToArray()), (6, split.FalseRange.ToArray().Sum()));

        Span<string> words = ["a", "b", "b"], first = ["b", "b", "a", "c"];
        // Remove shortens the span variable itself, which is why words has one element when the
        // second pair is evaluated.
        Rows.AreEqual((2, words.Remove("b")), ("a", words.ToArray()));
        Rows.AreEqual((1, first.Remove(1, "b", StringComparer.Ordinal)), ("b a c", first.ToArray()));
    }

    [Fact]
    public void Sorting_ends_for_every_order_of_the_elements()
    {
        var random = new Random(1);
        int[] ascending = [.. Enumerable.Range(0, 3000)], descending = [.. ascending.Reverse()];
        // Sorted and reversed input can drive a quicksort into its worst case, and 3000 numbers
        // below 99 bring many duplicates. The fixed seed repeats the same numbers in each run.
        foreach (int[] items in new[] { [], [2, 1], [3, 1, 2], ascending, descending, [.. ascending.Select(_ => random.Next(99))] })
        {
            int[] sorted = [.. items];
            SpanExtensions.Sort(sorted.AsSpan());
            Assert.Equal(items.Order(), sorted);
        }

        int comparisons = 0;
        // The condition is never true and only counts the calls. Ten elements in order need nine
        // comparisons, one for each pair of neighbours.
        ascending.AsSpan().Sort(0, 10, (a, b) => comparisons++ < 0 ? 0 : a.CompareTo(b));
        Assert.Equal(9, comparisons);
        // This comparer contradicts itself, so no order is right; the call only has to return.
        ascending.AsSpan().Sort(0, 100, (a, b) => -1);
        // Sorts three elements from index 1 and leaves 2999 and 2995 around them in place.
        descending.AsSpan().Sort(1, 3);
        Rows.AreEqual(("2999 2996 2997 2998 2995", descending.Take(5)));
        Rows.Fail(("IndexOutOfRangeException", () => new int[4].AsSpan().Sort(2, 3)));
    }
}
