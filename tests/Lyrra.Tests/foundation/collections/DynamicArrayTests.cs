using System;
using System.Collections;
using System.Collections.Generic;
using System.Linq;
using CV.Core.Collections;
using Xunit;

namespace Lyrra.Tests;

public class DynamicArrayTests
{
    [Fact]
    public void Storage_doubles_from_four_and_freed_slots_are_emptied()
    {
        var array = new DynamicArray<int>();
        var capacities = new List<int> { array.Capacity };
        for (int i = 1; i <= 9; i++)
        {
            array.Add(i);
            capacities.Add(array.Capacity);
        }
        Rows.AreEqual(("0 4 4 4 4 8 8 8 8 16", capacities), (0, array[9]));

        array.RemoveAll(n => n % 2 == 0);
        Rows.AreEqual(("1 3 5 7 9", array), ("1 3 5 7 9 0 0 0 0 0 0 0 0 0 0 0", array.UnderlyingArray));
        array.SwapBackAndRemove(0);
        array.TrimExcess();
        Rows.AreEqual(("9 3 5 7", array), (4, array.Capacity));
        array.AddRange(Enumerable.Range(0, 20).ToArray());
        Assert.Equal(24, array.Capacity);
        array.Clear();
        array.TrimExcess();
        Assert.Equal(0, array.Capacity);
    }

    [Fact]
    public void Elements_are_inserted_found_sorted_and_converted()
    {
        DynamicArray<int> Of(params int[] items) => new(items);
        DynamicArray<int> twice = Of(1, 2), own = Of(1, 2, 3), sorted = Of(5, 4, 3, 2, 1), grown = Of(7), empty = [];
        twice.InsertRange(1, twice);
        own.Insert(0, in own[2]) = 9;
        sorted.Sort(2);
        int added = grown.AddCount(3).Length;
        DynamicArray<int> row = Of(1, 2, 1, 3, 1);

        Rows.AreEqual(
            ("1 1 2 2", twice),
            ("9 1 2 3", own),
            ("5 4 1 2 3", sorted),
            ("7 0 0 0", grown),
            (3, added),
            (2, row.IndexOf(1, 1)),
            (-1, row.IndexOf(3, 0, 3)),
            (4, row.LastIndexOf(1)),
            (2, row.LastIndexOf(1, 3)),
            (-1, row.LastIndexOf(3, 2, 3)),
            (3, row.FindIndex(2, n => n > 1)),
            (1, row.FindLastIndex(2, 1, (least, n) => n > least)),
            (-1, empty.FindLastIndex(n => true)),
            (0, empty.FindLast(n => true)),
            ("2 3", row.FindAll(n => n > 1)),
            (false, row.TrueForAll(n => n < 3)),
            (~2, Of(1, 3, 5).BinarySearch(4)),
            ("a1 a2", Of(1, 2).ConvertAll("a", (text, n) => text + n)));
    }

    [Fact]
    public void Wrong_arguments_change_nothing()
    {
        var array = new DynamicArray<int>([1, 2, 3]);
        IList untyped = array;
        Rows.Fail(
            ("ArgumentException", () => _ = new DynamicArray<int>(-1)),
            ("ArgumentOutOfRangeException", () => array.Capacity = 2),
            ("IndexOutOfRangeException", () => array[3] = 1),
            ("ArgumentOutOfRangeException", () => array.Insert(4, 1)),
            ("ArgumentOutOfRangeException", () => array.RemoveAt(3)),
            ("ArgumentException", () => array.RemoveRange(1, 3)),
            ("ArgumentOutOfRangeException", () => array.LastIndexOf(1, 3)),
            ("ArgumentNullException match", () => array.Find(null!)),
            ("ArgumentNullException predicate", () => array.Exists(1, null!)),
            ("InvalidCastException", () => untyped.Add("x")),
            ("NullReferenceException", () => untyped[0] = null),
            ("ArgumentException", () => untyped.CopyTo(new int[3, 3], 0)));
        Rows.AreEqual(("1 2 3", array));
        Rows.AreEqual((3, untyped.Add(4)), (true, untyped.Contains(4)));
    }
}
