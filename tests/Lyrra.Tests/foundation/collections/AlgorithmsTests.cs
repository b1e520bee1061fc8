using System;
using System.Collections.Generic;
using System.Linq;
using CV.Core;
using Xunit;

namespace Lyrra.Tests;

public class AlgorithmsTests
{
    private delegate void Sort(IList<(int Key, int Place)> list, int index, int count, Comparison<(int Key, int Place)>? comp);

    private static readonly Sort[] _sorts = [Algorithms.MergeSort, Algorithms.QuickSort];

    [Fact]
    public void Equal_items_keep_their_order_in_every_kind_of_list()
    {
        var random = new System.Random(1);
        for (int count = 0; count < 60; count++)
        {
            var items = Enumerable.Range(0, count).Select(place => (Key: random.Next(count / 2 + 1), Place: place)).ToArray();
            var expected = items.OrderBy(item => item.Key).ToArray();
            foreach (Sort sort in _sorts)
            {
                foreach (IList<(int, int)> list in new IList<(int, int)>[] { items.ToArray(), items.ToList(), new Watched(items) })
                {
                    sort(list, 0, count, (a, b) => a.Key.CompareTo(b.Key));
                    Assert.Equal(expected, list);
                }
            }
        }
    }

    // Up to three items take at most three comparisons; sorted lists are never written to.
    [Theory]
    [InlineData(new[] { 1, 1 }, 1, 1)]
    [InlineData(new[] { 2, 1, 2 }, 3, 3)]
    [InlineData(new[] { 1, 2, 3, 4, 5, 6, 7, 8 }, 12, 7)]
    [InlineData(new[] { 4, 3, 2, 1 }, 4, 7)]
    public void The_number_of_comparisons_is_fixed(int[] keys, int merging, int quick)
    {
        bool sorted = keys.SequenceEqual(keys.Order());
        foreach ((Sort sort, int expected) in _sorts.Zip([merging, quick]))
        {
            var list = new Watched(keys.Select((key, place) => (key, place)));
            int comparisons = 0;
            sort(list, 0, keys.Length, (a, b) =>
            {
                comparisons++;
                return a.Key.CompareTo(b.Key);
            });
            Assert.Equal(expected, comparisons);
            Assert.Equal(sorted, list.Writes == 0);
        }
    }

    [Fact]
    public void A_long_descending_list_does_not_exhaust_the_stack()
    {
        int[] items = Enumerable.Range(0, 5_000).Reverse().ToArray();
        Algorithms.QuickSort(items);
        Assert.Equal(Enumerable.Range(0, 5_000), items);
    }

    [Fact]
    public void A_comparison_that_fails_leaves_the_list_unchanged()
    {
        (int, int)[] items = [.. Enumerable.Range(0, 50).Select(i => (i * 37 % 50, i))];
        foreach (Sort sort in _sorts)
        {
            for (int last = 1; last < 200; last++)
            {
                var list = items.ToArray();
                int comparisons = 0;
                Assert.Throws<TimeoutException>(() =>
                    sort(list, 0, 50, (a, b) => ++comparisons == last ? throw new TimeoutException() : a.Key - b.Key));
                Assert.Equal(items, list);
            }
        }
    }

    [Theory]
    [InlineData(2, 0, "index")]
    [InlineData(-1, 1, "index")]
    [InlineData(3, 1, "count")]
    [InlineData(1, int.MaxValue, "count")]
    public void Ranges_outside_the_list_are_refused(int index, int count, string parameter)
    {
        foreach (Sort sort in _sorts)
        {
            var error = Assert.Throws<ArgumentOutOfRangeException>(() => sort(new (int, int)[3], index, count, null));
            Assert.Equal(parameter, error.ParamName);
        }
    }

    [Theory]
    [InlineData(8, "AB")]
    [InlineData(13, "ABCD")]
    [InlineData(10, "ACD")]
    public void Packing_tries_the_largest_first(long limit, string packed)
    {
        IEnumerable<(char Item, long)> subset = Algorithms.GetPackingSubset([('A', 5L), ('B', 3L), ('C', 4L), ('D', 1L)], limit);
        Assert.Equal(packed, string.Concat(subset.Select(entry => entry.Item)));
    }

    /// <summary>A list that is neither an array nor a <see cref="List{T}"/>, and counts what is written.</summary>
    private sealed class Watched(IEnumerable<(int, int)> items) : System.Collections.ObjectModel.Collection<(int, int)>(items.ToList())
    {
        public int Writes { get; private set; }

        protected override void SetItem(int index, (int, int) item)
        {
            Writes++;
            base.SetItem(index, item);
        }
    }
}
