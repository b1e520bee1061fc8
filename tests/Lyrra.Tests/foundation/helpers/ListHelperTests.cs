/*
 * Exercises the helpers for lists, arrays and other sequences: tests and lookups, searching,
 * extremes and sums, sorting, safe iteration, projection and array editing. Missing lists, empty
 * lists and null tests get special attention, because the helpers mostly answer them with a
 * neutral result instead of an error. `_list` is made anew for each test, so tests may change it
 * freely. One test goes through the static list pool to see that a borrowed copy is returned.
 */
using System;
using System.Collections;
using System.Collections.Generic;
using CV.Core;
using CV.Core.CollectionPool;
using Xunit;

namespace Lyrra.Tests;

public class ListHelperTests
{
    /// <summary>
    /// A null with a type, so that the extension methods can be called on a missing list.
    /// </summary>
    private static readonly List<int>? _none = null;
    private readonly List<int> _list = [1, 2, 3, 4, 5];

    [Fact]
    public void Tests_of_a_missing_sequence_have_neutral_results()
    {
        Func<object?, bool> even = item => (int)item! % 2 == 0;
        // Nothing there means a count of 0, index -1 and no item; "any" is false, while "all" and
        // "none" are both true.
        Assert.Equal((0, -1, null, null, false, true, true), (_none.CountWhere(even), _none.IndexWhere(even), _none.FirstWhere(even),
            _none.LastWhere(even), _none.AnyWhere(even), _none.AllWhere(even), _none.NoneWhere(even)));
        // A null test makes CountWhere count all five items, but the other helpers answer as they
        // do for a missing list.
        Assert.Equal((5, -1, null, null, false, true, true), (_list.CountWhere(null), _list.IndexWhere(null), _list.FirstWhere(null),
            _list.LastWhere(null), _list.AnyWhere(null), _list.AllWhere(null), _list.NoneWhere(null)));
        Assert.Equal((2, 1, 2, 4, true, false, false), (_list.CountWhere(even), _list.IndexWhere(even), _list.FirstWhere(even),
            _list.LastWhere(even), _list.AnyWhere(even), _list.AllWhere(even), _list.NoneWhere(even)));
    }

    [Fact]
    public void Items_are_reached_from_both_ends_and_around()
    {
        List<int> list = [10, 11, 12];
        // Clamp(7) stops at the last item. Wrap works modulo the length 3: 4 becomes index 1, and
        // -4 becomes index 2.
        Assert.Equal((12, 12, 11, 12), (list.BidirectionalIndex(-1), list.Clamp(7), list.Wrap(4), list.Wrap(-4)));
        Assert.Equal((10, 12, 11, 0), (list.FirstOrDefault(), list.LastOrDefault(), list.LastOrDefault(item => item < 12),
            _none.FirstOrDefault(item => true)));
        // Here -1 is not counted from the end but is out of range, so the default is returned.
        Assert.Equal((12, 7, 7, 7), (list.GetOrDefault(2, 7), list.GetOrDefault(3, 7), list.GetOrDefault(-1, 7), _none.GetOrDefault(0, 7)));
        // An empty list has no length to wrap by, so the index comes back unchanged.
        Assert.Equal(-4, new List<int>().WrapIndex(-4));

        string?[] texts = ["a", null];
        Assert.True(texts.Contains(null) && HelperExtensions.Contains(texts, "a") && !HelperExtensions.Contains(_none, 1));
        Assert.True(_none.IsNullOrEmpty() && list.Any() && !_none.Any());
    }

    [Fact]
    public void Extracted_items_leave_the_list()
    {
        Assert.Equal([2, 4], _list.ExtractWhere(item => item % 2 == 0));
        Assert.Equal([1, 3, 5], _list);
        // A null test extracts nothing.
        Assert.Empty(_list.ExtractWhere(null));
    }

    /// <summary>
    /// The bucket is the number of items not greater than the value: for 4 in 1, 3, 5, 7 it is 2.
    /// The search gives the index of a match, or else the complement of the place where the value
    /// would go, so ~2 for 4.
    /// </summary>
    [Theory]
    [InlineData(5, 3, 2)]
    [InlineData(0, 0, ~0)]
    [InlineData(9, 4, ~4)]
    [InlineData(4, 2, ~2)]
    public void Ascending_lists_are_searched(int value, int bucket, int index)
    {
        List<int> list = [1, 3, 5, 7];
        Assert.Equal(bucket, list.Bucket(value));
        Assert.Equal(index, list.BinarySearch(value, (sought, item) => sought.CompareTo(item)));
        // The comparison takes only the item and tells how the sought value relates to it; a
        // positive result sends the search to the right.
        Assert.Equal(index, list.BinarySearch(value.CompareTo, 0, 4));
    }

    /// <summary>
    /// In a list of four, start 4 is already outside, a count of 0 is refused, and 3 + 2 runs past
    /// the end.
    /// </summary>
    [Theory]
    [InlineData(4, 1, "start_")]
    [InlineData(0, 0, "count_")]
    [InlineData(3, 2, "count_")]
    public void A_search_outside_the_list_is_refused(int start, int count, string parameter)
    {
        // The comparison would match any item, so the error can only come from the range check.
        var error = Assert.Throws<ArgumentOutOfRangeException>(() => new List<int> { 1, 3, 5, 7 }.BinarySearch(item => 0, start, count));
        Assert.Equal(parameter, error.ParamName);
    }

    [Fact]
    public void The_first_of_equal_items_is_the_best()
    {
        (int Key, char Name)[] items = [(3, 'a'), (1, 'b'), (1, 'c'), (3, 'd')];
        // On a tie the earlier item stays, so 'b' beats 'c' and 'a' beats 'd'.
        Assert.Equal(('b', 'a'), (items.Min(item => item.Key).Name, items.Max(item => item.Key).Name));

        IList untyped = items;
        Func<object?, IComparable> key = item => (((int Key, char))item!).Key;
        Assert.Equal((items[1], items[0]), (HelperExtensions.Min(untyped, key), HelperExtensions.Max(untyped, key)));
    }

    [Fact]
    public void Lists_are_added_up_with_the_script_operators()
    {
        // Comparing texts leaves open which number type the result has.
        Assert.Equal("15", HelperExtensions.Sum(_list)!.ToString());
        // The selector doubles the items, so the average is 30 / 5 = 6.
        Assert.Equal("6", HelperExtensions.Avg(_list, item => 2 * (int)item!)!.ToString());
        Assert.Equal((1, 5), (HelperExtensions.Min(_list), HelperExtensions.Max(_list)));
        Assert.Equal("list_ is null or empty", Assert.Throws<InvalidOperationException>(() => HelperExtensions.Avg(null)).Message);
        Assert.Throws<InvalidOperationException>(() => HelperExtensions.Max(new List<int>()));
    }

    [Fact]
    public void Sorting_and_sorted_inserting_keep_the_order_of_equal_items()
    {
        List<string> words = ["bb", "a", "cc", "d", "aa"];
        // List.Sort does not promise to keep equal items in order. Here "bb", "cc" and "aa" have
        // the same length and must stay in that sequence.
        words.StableSort(word => word.Length);
        Assert.Equal(["a", "d", "bb", "cc", "aa"], words);

        var linked = new LinkedList<string>();
        // A new word goes behind those of equal length, so "d" follows "a" and "cc" follows "bb".
        foreach (string word in new[] { "bb", "a", "cc", "d" }) linked.SortedInsert(word, (x, y) => x.Length - y.Length);
        Assert.Equal(["a", "d", "bb", "cc"], linked);
        Assert.Equal("a", linked.PopFirst());
        Assert.Equal("list_ is empty", Assert.Throws<InvalidOperationException>(() => new LinkedList<int>().PopFirst()).Message);
    }

    [Fact]
    public void A_safe_walk_allows_changes_and_gives_its_copy_back()
    {
        // Removing from a List inside a plain foreach would throw; SafeForEach walks over a copy.
        _list.SafeForEach(item => _list.Remove(item));
        Assert.Empty(_list);

        // Getting and returning a list puts it on top of the pool, where SafeForEach will find it
        // for its copy.
        List<Version> pooled = ListPool<Version>.Get();
        ListPool<Version>.Return(pooled);
        Assert.Throws<DivideByZeroException>(() => new[] { new Version() }.SafeForEach(_ => throw new DivideByZeroException()));
        // The same list is back although the action threw, and it was emptied, so it holds on to
        // no item.
        Assert.Same(pooled, ListPool<Version>.Get());
        Assert.Empty(pooled);
    }

    [Fact]
    public void Projections_become_lists_arrays_and_texts()
    {
        Assert.Equal([2, 4], _list.CVWhere(item => item % 2 == 0));
        Assert.Equal([2, 4, 6, 8, 10], _list.CVSelect(item => 2 * item));
        Assert.Equal("1+2+3+4+5", _list.CVJoin(item => item.ToString(), "+"));
        Assert.Equal("", _none.CVJoin(item => item.ToString(), "+"));
        // A null item becomes the text "<null>".
        Assert.Equal(["a", "<null>"], new string?[] { "a", null }.ToStrings());
        Assert.Equal([1, 2, 3, 4, 5], _list.CopyOrNew());

        List<int>? made = null;
        // The first call makes the list because `made` is null, and the second adds to it. The 8
        // is not an item, as the result shows.
        HelperExtensions.CreateAndAdd(ref made, 1, 8);
        HelperExtensions.CreateAndAdd(ref made, 2);
        Assert.Equal([1, 2], made);
    }

    [Fact]
    public void Arrays_are_filled_cleared_and_extended()
    {
        ulong[] words = new ulong[200];
        words.FastFill(150, ulong.MaxValue, 8, 100);
        // The fill covers indexes 0 to 149 and this empties 0 to 49 again, so the 100 words in the
        // middle stay set.
        words.FastClear(50, 100);
        Assert.Equal([.. new ulong[50], .. System.Linq.Enumerable.Repeat(ulong.MaxValue, 100), .. new ulong[50]], words);

        string[] ab = ["a", "b"];
        // Append returns a new array; `ab` keeps its two items, and the calls below start from
        // them again.
        Assert.Equal(["a", "b", "c"], ab.Append("c"));
        Assert.Equal(["a", "b", "c"], ab.Append(["c"]));
        Assert.Equal(["c", "a", "b"], ab.Prepend("c"));
        Assert.Equal(["c"], HelperExtensions.Append(null, "c"));
        // WithValue returns the same array if the value is already in it, and otherwise a longer
        // copy.
        Assert.Same(ab, ab.WithValue("a"));
        Assert.Equal(["a", "b", "c"], ab.WithValue("c"));
    }
}
