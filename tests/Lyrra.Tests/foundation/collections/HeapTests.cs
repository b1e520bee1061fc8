using System.Collections.Generic;
using CV.Core.Collections;
using Xunit;

namespace Lyrra.Tests;

public class HeapTests
{
    [Fact]
    public void Elements_come_out_in_order()
    {
        int[] values = [5, 3, 8, 1, 9, 2, 3];
        MinHeap<int> small = new(values), without = new(values);
        bool removed = without.Remove(3) && without.Remove(9) && !without.Remove(0);
        without.Swap(6);
        Rows.AreEqual(
            ("1 3 8 5", new MinHeap<int>([5, 3, 8, 1])),
            ("1 2 3 3 5 8 9", Drain(small)),
            ("9 8 5 3 3 2 1", Drain(new MaxHeap<int>(values))),
            (true, removed),
            ("2 3 5 6 8", Drain(without)),
            (false, small.Remove(out int none)),
            (0, none));
    }

    [Fact]
    public void An_element_taken_from_the_middle_leaves_the_order_whole()
    {
        // The last element belongs above the gap that 20 leaves.
        var heap = new MinHeap<int>([1, 10, 2, 20, 30, 3, 4, 40, 50, 60, 70, 5]);
        Assert.True(heap.Remove(20));
        Assert.Equal("1 2 3 4 5 10 30 40 50 60 70", string.Join(' ', Drain(heap)));
    }

    [Fact]
    public void Sorting_and_empty_heaps()
    {
        List<int> list = [3, 1, 2, 5, 4, 1];
        Heap.Sort(list, (a, b) => a.CompareTo(b));
        Rows.AreEqual(("1 1 2 3 4 5", list));
        Rows.Fail(
            ("ArgumentNullException compare", () => _ = new Heap<int>(null!)),
            ("ArgumentNullException list", () => Heap.Sort<int>(null!, null!)),
            ("ArgumentOutOfRangeException index", () => _ = new MinHeap<int>().Root));
    }

    private static List<int> Drain(Heap<int> heap)
    {
        var drained = new List<int>();
        while (heap.Remove(out int popped)) drained.Add(popped);
        return drained;
    }
}
