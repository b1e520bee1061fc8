/*
 * Checks list views that slice, append, prepend and join without copying, and integer ranges that
 * behave as lists. Rows.AreEqual compares many results at once, with lists written out as text in
 * most rows. The tests look at the order and bounds of slices, at how views see later changes to
 * their list, at deep stacks of views, and at ranges too long to have an int count.
 */
using System;
using System.Collections;
using System.Collections.Generic;
using System.IO;
using System.Linq;
using CV.Core;
using Xunit;
using static CV.Core.ScriptMath;

namespace Lyrra.Tests.Script;

public class ListViewTests
{
    [Fact]
    public void Slices_go_either_way_and_never_nest()
    {
        object?[] list = ["a", "b", "c", "d", "e"];
        // Both ends are included, and a start beyond the end reads backwards. Negative positions
        // count from the end, and ends outside the list are cut to it, so 10 to 2 gives e d c. A
        // slice of a range is a range again.
        Rows.AreEqual(
            ("c d e", Slice(list, 2, 10)), ("e d c", Slice(list, 10, 2)), ("a b c", Slice(list, -10, 2)), ("e d c b a", Slice(list, 4, 0)),
            ("", Slice(list, 10, 20)), ("c b", Slice(list, 2, 1)), ("d e", Slice(list, -2, -1)), ("", Slice(list, 9, 8)),
            ("", Slice(EMPTY, 0, 5)),
            ("d c", Slice(Slice(list, 1, 3), -1, 1)), ("[12..14]", Slice(new ScriptMath.Range(10, 19), 2, 4).ToString()));
        Assert.Same(list, Slice(list, 0, 4));
        // The outer slice points straight at the original list, not at the inner slice.
        Assert.Same(list, Assert.IsType<ListSlice>(Slice(Slice(list, 1, 3), 2, 1)).List);
    }

    [Fact]
    public void Views_read_through_to_their_lists()
    {
        var list = new List<object?> { "a", "b" };
        IList appended = Append(list, 5), joined = Concat(list, new object[] { "c" }), slice = Slice(new[] { "a", "b", "a" }, 2, 2);
        Rows.AreEqual(
            (2, appended.IndexOf(FixedPointNumber.Create(5L))), (1, appended.IndexOf("b")), (-1, appended.IndexOf("x")),
            (0, Prepend(list, 5L).IndexOf(5)), (2, Prepend(list, 5).IndexOf("b")), (2, joined.IndexOf("c")), (-1, slice.IndexOf("a")));
        list.Add("new");
        // The view still yields three elements, so the added one now stands where 5 was.
        Assert.Equal(["a", "b", "new"], appended.Cast<object?>());
        Assert.Throws<IndexOutOfRangeException>(() => appended[4]);
        Assert.Throws<NotImplementedException>(() => appended.Add(1));
    }

    [Fact]
    public void Many_views_upon_each_other_can_still_be_read()
    {
        IList list = Array.Empty<object>();
        // Each step wraps the previous view, so reading element 0 has to get through 10,000 layers
        // without exhausting the stack.
        for (int i = 0; i < 10_000; i++) list = Append(list, i);
        Assert.Equal((10_000, 0, 9_999), (list.Count, list[0], list[9_999]));
    }

    [Fact]
    public void Ranges_count_up_and_down()
    {
        ScriptMath.Range one = new(3, 3), down = new(5, 1);
        // The range from 5 to 1 holds five numbers, with 2 at index 3. Through IList even the text
        // "3" is converted and found. A range equals another with the same ends, but not an array
        // of the same numbers.
        Rows.AreEqual(
            ("3", one), (0, one.IndexOf(3)), (-1, one.IndexOf(4)), ("5 4 3 2 1", down), (3, down.IndexOf(2)),
            (2, ((IList)down).IndexOf("3")),
            (true, down == new ScriptMath.Range(5, 1)), (false, down.Equals(new[] { 5, 4, 3, 2, 1 })));
        Assert.Throws<IndexOutOfRangeException>(() => down[5]);
    }

    [Fact]
    public void Ranges_too_long_to_count_are_refused_also_when_stored()
    {
        // From int.MinValue to 0 there are 2,147,483,649 numbers, more than an int can count.
        Assert.Throws<ArgumentOutOfRangeException>(() => new ScriptMath.Range(int.MinValue, 0));
        var stream = new MemoryStream();
        var writer = new BinaryWriter(stream);
        // Writes the two ends by hand, since the constructor would refuse them: -1 to int.MaxValue
        // is again 2,147,483,649 numbers, so reading must check the length too.
        writer.Write(-1);
        writer.Write(int.MaxValue);
        stream.Position = 0;
        Assert.Throws<ArgumentOutOfRangeException>(() => new ScriptMath.Range().Deserialize(new BinaryReader(stream)));
    }
}
