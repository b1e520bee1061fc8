using System;
using System.Collections;
using System.Collections.Generic;
using CV.Core;
using Xunit;

namespace Lyrra.Tests;

public class BaseListTests
{
    [Fact]
    public void An_element_getter_and_a_count_make_a_read_only_list()
    {
        var squares = new Squares(4);
        Assert.Equal([0, 1, 4, 9], squares);
        Assert.Equal((2, -1, true), (squares.IndexOf(4), squares.IndexOf(5), squares.Contains(9)));
        Assert.True(squares.IsReadOnly && squares.IsFixedSize);

        var copy = new int[5];
        Assert.Throws<IndexOutOfRangeException>(() => squares.CopyTo(copy, 2));
        Assert.Equal([0, 0, 0, 1, 4], copy);

        foreach (Action change in (Action[])[() => squares.Add(1), squares.Clear, () => squares[0] = 1, () => squares.RemoveAt(0)])
        {
            Assert.Throws<NotImplementedException>(change);
        }
    }

    [Fact]
    public void Untyped_callers_have_their_values_converted_and_only_the_indexer_casts()
    {
        var typed = new WrappedList<int>([1, 2]);
        IList list = typed;

        Assert.Equal(2, list.Add(3L));
        Assert.Equal(-1, list.Add("x"));
        Assert.StartsWith("Conversion Error ", Assert.Throws<InvalidOperationException>(() => list.Insert(0, "x")).Message);
        Assert.Equal((1, -1, false), (list.IndexOf("2"), list.IndexOf("x"), list.Contains("x")));
        list.Remove(2L);
        Assert.Throws<InvalidCastException>(() => list[0] = 5L);
        Assert.Throws<NullReferenceException>(() => list[0] = null);
        Assert.Equal([1, 3], typed);
    }

    [Fact]
    public void An_untyped_walk_follows_a_list_that_changes()
    {
        var list = new WrappedList<int>([1, 2, 3]);
        var seen = new List<object?>();
        foreach (object? item in (IEnumerable)list)
        {
            seen.Add(item);
            if (list.Count < 5) list.Add(list.Count + 1);
        }
        Assert.Equal([1, 2, 3, 4, 5], seen);
    }

    private sealed class Squares(int count) : BaseList<int>
    {
        public override int Count => count;

        protected override int GetItem(int index) => index * index;
    }
}
