/*
 * Exercises a growable list with its own storage: adding, changing, searching, converting and
 * disposing. Most changes run through one table, in which a row names a change, performs it on the
 * list 1 to 5 and gives the items expected afterwards. The table test also looks at the unused
 * slots and disposes the list twice. `Sequence` supplies items through an iterator, so that the
 * list cannot learn their number beforehand, and `Ref` carries the list into the row's action.
 */
using System;
using System.Collections.Generic;
using CV.Core.Collections;
using Xunit;

namespace Lyrra.Tests;

public class ScratchListTests
{
    [Fact]
    public void It_grows_and_keeps_its_items_in_order()
    {
        using ScratchList<int> list = ScratchList.Create<int>();
        // Add returns the index of the new item.
        for (int i = 0; i < 100; i++) Assert.Equal(i, list.Add(i));
        Assert.Equal(100, list.Count);
        int expected = 0;
        foreach (int item in list) Assert.Equal(expected++, item);
        Assert.Equal(100, expected);
    }

    /// <summary>
    /// Several rows pin down what happens at the limits. RemoveAt(5) takes the last item although
    /// the last index is 4, RemoveRange(3, 5) removes all five items although only two follow index
    /// 3, and Sort(1, 9) stops at the end of the list. SwapBackAndRemove returns the removed item
    /// and moves the last one into its place, so removing index 1 gives 1, 5, 3, 4.
    /// </summary>
    public static TheoryData<string, Action<Ref>, int[]> Changes => new()
    {
        { "insert in front", list => list.It.Insert(0, 9), [9, 1, 2, 3, 4, 5] },
        { "insert a span", list => list.It.InsertRange(1, [8, 9]), [1, 8, 9, 2, 3, 4, 5] },
        { "insert a sequence", list => list.It.InsertRange(1, Sequence(8, 9)), [1, 8, 9, 2, 3, 4, 5] },
        { "add a collection", list => list.It.AddRange(new List<int> { 6, 7 }), [1, 2, 3, 4, 5, 6, 7] },
        { "add a sequence", list => list.It.AddRange(Sequence(6, 7)), [1, 2, 3, 4, 5, 6, 7] },
        { "add itself", list => list.It.AddRange(list.It.AsReadOnlySpan()), [1, 2, 3, 4, 5, 1, 2, 3, 4, 5] },
        { "remove a value", list => list.It.Remove(2), [1, 3, 4, 5] },
        { "remove past the end", list => list.It.RemoveAt(5), [1, 2, 3, 4] },
        { "remove a range", list => list.It.RemoveRange(1, 3), [1, 5] },
        { "remove as many as there are", list => list.It.RemoveRange(3, 5), [] },
        { "remove by a test", list => Assert.Equal(2, list.It.RemoveAll(item => item % 2 == 0)), [1, 3, 5] },
        { "swap back", list => Assert.Equal(2, list.It.SwapBackAndRemove(1)), [1, 5, 3, 4] },
        { "swap back the last", list => Assert.Equal(5, list.It.SwapBackAndRemove(4)), [1, 2, 3, 4] },
        { "sort a range down", list => list.It.Sort(1, 9, Comparer<int>.Create((a, b) => b - a)), [1, 5, 4, 3, 2] },
        { "sort without a comparer", list => list.It.Sort(null), [1, 2, 3, 4, 5] },
        { "reserve", list => list.It.Reserve(1000), [1, 2, 3, 4, 5] },
    };

    [Theory]
    [MemberData(nameof(Changes))]
    public void Changes_leave_the_other_items_in_place_and_the_free_slots_empty(string change, Action<Ref> act, int[] expected)
    {
        var list = new Ref { It = ScratchList.Create<int>([1, 2, 3, 4, 5]) };
        act(list);
        Assert.True(list.It.AsSpan().SequenceEqual(expected), change);
        // The indexer reaches past Count up to Capacity. The slots there must hold the default, so
        // that a removed item does not linger in the storage.
        for (int i = list.It.Count; i < list.It.Capacity; i++) Assert.Equal(0, list.It[i]);
        list.It.Dispose();
        Assert.Equal((0, 0), (list.It.Count, list.It.Capacity));
        // A second Dispose must do no harm.
        list.It.Dispose();
    }

    [Fact]
    public void It_finds_items_from_both_ends()
    {
        using ScratchList<int> list = ScratchList.Create<int>([1, 2, 3, 2, 1]);
        // IndexOf(2, 2) starts at index 2 and finds the item at 3. IndexOf(1, 1, 3) looks at
        // indexes 1 to 3 only, and the ones sit at 0 and 4.
        Assert.Equal((1, 3, 3, -1), (list.IndexOf(2), list.LastIndexOf(2), list.IndexOf(2, 2), list.IndexOf(1, 1, 3)));
        // The first 2 is handed to the test as `least`, so the lambda captures nothing. The
        // backward searches start at the given index: from 2 down the value 2 is found at 1, and
        // indexes 3 to 1 hold no 1.
        Assert.Equal((2, 1, -1), (list.FindIndex(2, (least, item) => item > least), list.LastIndexOf(2, 2), list.LastIndexOf(1, 3, 3)));
        // Without a match the result is the default, here 0.
        Assert.Equal((3, 0), (list.Find(item => item > 2), list.FindLast(item => item > 3)));
        Assert.True(list.Contains(3) && list.Exists(3, (wanted, item) => wanted == item) && !list.Exists(item => item > 3));

        using ScratchList<int> found = list.FindAll(item => item < 3);
        Assert.Equal([1, 2, 2, 1], found.ToArray());
        using ScratchList<string> texts = list.ConvertAll(item => item.ToString());
        Assert.Equal(["1", "2", "3", "2", "1"], texts.ToArray());
        // A null test is refused even though an empty list has nothing to test.
        Assert.Equal("match", Assert.Throws<ArgumentNullException>(() => ScratchList<int>.Empty.FindIndex(null!)).ParamName);
    }

    [Fact]
    public void A_sequence_that_fails_adds_nothing()
    {
        ScratchList<int> list = ScratchList.Create<int>([1]);
        try
        {
            // The sequence yields 100 items before it throws, so items added along the way would
            // show up in the check below.
            list.AddRange(Failing());
            // This raises xUnit's own exception, which the catch below does not take.
            Assert.Fail("The error got lost.");
        }
        catch (InvalidOperationException)
        {
            Assert.Equal([1], list.ToArray());
        }
        list.Dispose();

        static IEnumerable<int> Failing()
        {
            for (int i = 0; i < 100; i++) yield return i;
            throw new InvalidOperationException();
        }
    }

    [Fact]
    public void Sequences_become_arrays()
    {
        Assert.Equal([1, 2], ScratchList.CreateArray<IEnumerable<int>, int>(Sequence(1, 2)));
        Assert.Equal(["1", "2"], ScratchList.CreateArray<IEnumerable<int>, int, string>(Sequence(1, 2), item => item.ToString()));
        Assert.Equal([1, 2], ScratchList.CreateObjectArray(Sequence(1, 2)));
        // An empty sequence gives the shared empty array instead of a new one.
        Assert.Same(Array.Empty<int>(), ScratchList.CreateArray<IEnumerable<int>, int>(Sequence()));
    }

    private static IEnumerable<int> Sequence(params int[] items)
    {
        foreach (int item in items) yield return item;
    }

    /// <summary>Lets a row of the table change the list in place.</summary>
    public class Ref
    {
        /// <summary>
        /// As a field it gives access to the variable itself, so what a row does to it is still
        /// there when the test reads it.
        /// </summary>
        public ScratchList<int> It;
    }
}
