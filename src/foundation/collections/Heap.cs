using System;
using System.Collections.Generic;

namespace CV.Core.Collections;

/// <summary>
/// Keeps any list in the order of a binary heap: the children of position i are at 2i + 1 and 2i + 2, and none of them is ordered
/// before its parent.
/// </summary>
public static class Heap
{
    public static void HeapUp<T>(IList<T> list, Comparison<T> compare, int index)
    {
        if (index == 0) return;
        T item = list[index];
        while (index > 0)
        {
            int parent = (index - 1) / 2;
            if (compare(item, list[parent]) >= 0) break;
            list[index] = list[parent];
            index = parent;
        }
        list[index] = item;
    }

    /// <summary>Looks at the first <paramref name="count"/> elements only.</summary>
    public static void HeapDown<T>(IList<T> list, Comparison<T> compare, int index, int count)
    {
        if (index >= count / 2) return;
        T item = list[index];
        while (index < count / 2)
        {
            int child = 2 * index + 1;
            if (child + 1 < count && compare(list[child + 1], list[child]) <= 0) child++;
            if (compare(item, list[child]) <= 0) break;
            list[index] = list[child];
            index = child;
        }
        list[index] = item;
    }

    /// <summary>Equal elements may change places.</summary>
    public static void Sort<T>(IList<T> list, Comparison<T> compare)
    {
        ArgumentNullException.ThrowIfNull(list);
        ArgumentNullException.ThrowIfNull(compare);
        Comparison<T> largestFirst = (a, b) => compare(b, a);
        for (int i = 1; i < list.Count; i++) HeapUp(list, largestFirst, i);
        for (int last = list.Count - 1; last > 0; last--)
        {
            (list[0], list[last]) = (list[last], list[0]);
            HeapDown(list, largestFirst, 0, last);
        }
    }
}
