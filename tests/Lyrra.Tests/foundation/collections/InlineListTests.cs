using System;
using System.Collections;
using System.Collections.Generic;
using System.Linq;
using CV.Core;
using CV.Core.Collections;
using Xunit;

namespace Lyrra.Tests;

public class InlineListTests
{
    [Fact]
    public void Sixteen_elements_are_changed_in_place_but_never_more_or_fewer()
    {
        var array = new StackArraySize16<int>();
        array.UpdateValues(n => n + 1);
        array.SetValues(5, 3, 2);
        array.UpdateValues(n => n * 7, 15, 1);
        IEnumerable<int> reversed = array.ReverseValues();
        array[15] = 0;
        var target = new int[20];
        array.CopyTo(target, 4);

        Rows.AreEqual(
            ("1 1 1 5 5 1 1 1 1 1 1 1 1 1 1 0", array),
            ("7 1 1 1 1 1 1 1 1 1 1 5 5 1 1 1", reversed),
            ("7 1 1 1 1 1 1 1 1 1 1 5 5 1 1 1", reversed),
            ("0 0 0 0 1 1 1 5 5", target.Take(9)),
            (3, array.IndexOf(5)),
            (0, new StackArraySize16<string?>().IndexOf(null)));
        Rows.Fail(
            ("IndexOutOfRangeException", () => array[16] = 1),
            ("ArgumentOutOfRangeException start_", () => array.SetValues(1, 16, 0)),
            ("ArgumentOutOfRangeException count_", () => array.SetValues(1, 10, 7)),
            ("ArgumentNullException update_", () => array.UpdateValue(99, null!)),
            ("ArgumentException", () => array.CopyTo(target, 5)),
            ("ArgumentOutOfRangeException index_", () => array.CopyTo(target, 20)),
            ("NotSupportedException", () => ((IList)array).Add("x")),
            ("NotSupportedException", () => ((IList<int>)array).RemoveAt(0)));
    }

    [Fact]
    public void Elements_move_between_the_value_and_the_overflow()
    {
        var list = new StackList_10<int>();
        var same = new List<int>();
        var random = new System.Random(1);
        for (int step = 0; step < 500; step++)
        {
            int index = random.Next(same.Count + 1);
            if (random.Next(24) >= same.Count || index == same.Count)
            {
                list.Insert(index, step);
                same.Insert(index, step);
            }
            else
            {
                list.RemoveAt(index);
                same.RemoveAt(index);
            }
            Assert.Equal(same, list);
        }

        list.Clear();
        for (int i = 0; i < 12; i++) list.Add(i);
        StackList_10<int>.Enumerator walk = list.GetEnumerator();
        list[0] = 99;
        walk.MoveNext();
        IList untyped = list;
        Rows.AreEqual((0, walk.Current), (11, list.IndexOf(11)), (12, untyped.Add(12)), (13, untyped.Count), (12, list.Count));
        Rows.Fail(
            ("IndexOutOfRangeException", () => list.Insert(13, 0)),
            ("IndexOutOfRangeException", () => list[12] = 0),
            ("InvalidCastException", () => untyped.Add("x")));
    }

    [Fact]
    public void A_list_is_made_with_its_first_element()
    {
        var list = new StackList<int>();
        StackList<int> before = list;
        Rows.AreEqual((0, list.Count), (-1, list.IndexOf(1)), (false, list.Remove(1)), ("", list));
        Rows.Fail(("IndexOutOfRangeException", () => list[0] = 1), ("IndexOutOfRangeException", () => list.RemoveAt(0)));
        list.Add(1);
        StackList<int> after = list;
        after.Insert(0, 2);
        Rows.AreEqual(("2 1", list), ("", before));
    }
}
