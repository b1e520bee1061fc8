using System;
using System.Buffers;
using System.Collections.Generic;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using CV.Core.Collections;

namespace CV.Core;

/// <summary>
/// Sorts in which equal items keep their order. The merge sort is the one to call; the quick sort gets slow on descending lists. Both
/// compare in a fixed order, which comparisons with side effects may rely on.
/// </summary>
public static class Algorithms
{
    public static void MergeSort<T>(IList<T>? list) => MergeSort(list, null);

    public static void MergeSort<T>(IList<T>? list, IComparer<T>? comparer)
    {
        if (list != null) MergeSort(list, 0, list.Count, comparer ?? Comparer<T>.Default, CompareWithComparer<T>.Delegate);
    }

    public static void MergeSort<T>(IList<T> list, int index, int count, Comparison<T>? comp = null)
    {
        CheckRange(list, index, count);
        if (comp != null) MergeSort(list, index, count, comp, CompareWithComparison<T>.Delegate);
        else MergeSort(list, index, count, Comparer<T>.Default, CompareWithComparer<T>.Delegate);
    }

    public static void QuickSort<T>(IList<T>? list) => QuickSort(list, null);

    public static void QuickSort<T>(IList<T>? list, IComparer<T>? comparer)
    {
        if (list != null) QuickSort(list, 0, list.Count, comparer ?? Comparer<T>.Default, CompareWithComparer<T>.Delegate);
    }

    public static void QuickSort<T>(IList<T> list, int index, int count, Comparison<T>? comp)
    {
        CheckRange(list, index, count);
        if (comp != null) QuickSort(list, index, count, comp, CompareWithComparison<T>.Delegate);
        else QuickSort(list, index, count, Comparer<T>.Default, CompareWithComparer<T>.Delegate);
    }

    /// <summary>
    /// The items that fit into a limit, trying the largest first. All of them in the given order when everything fits; otherwise the
    /// largest first.
    /// </summary>
    public static IEnumerable<(T Item, long Size)> GetPackingSubset<T>(IEnumerable<(T Item, long Size)>? collection, long limit)
    {
        var packed = new List<(T Item, long Size)>(collection ?? []);
        long sum = 0;
        foreach ((T _, long size) in packed) sum += size;
        if (sum <= limit) return packed;

        MergeSort(packed, 0, packed.Count, null, ComparePackingSize<T>.Delegate);
        sum = 0;
        packed.RemoveAll(entry =>
        {
            if (limit < sum + entry.Size) return true;
            sum += entry.Size;
            return false;
        });
        return packed;
    }

    internal static void MergeSort<T, P>(IList<T> list, int index, int count, P param, CompareDelegate<T, P> compare) =>
        Sort(list, index, count, param, compare, quick: false);

    private static void QuickSort<T, P>(IList<T> list, int index, int count, P param, CompareDelegate<T, P> compare) =>
        Sort(list, index, count, param, compare, quick: true);

    private static void Sort<T, P>(IList<T> list, int index, int count, P param, CompareDelegate<T, P> compare, bool quick)
    {
        if (TryGetSpan(list, out Span<T> span)) Sort(new SpanSlots<T>(span), index, count, param, compare, quick);
        else Sort(new ListSlots<T>(list), index, count, param, compare, quick);
    }

    private static void Sort<TSlots, T, P>(TSlots list, int index, int count, P param, CompareDelegate<T, P> compare, bool quick)
        where TSlots : struct, ISlots<T>, allows ref struct
    {
        if (TrivialSort(list, index, count, param, compare)) return;
        // Working space, and behind it the items as they were: a comparison that fails leaves the list unchanged.
        T[] scratch = ArrayPool<T>.Shared.Rent(2 * count);
        for (int i = 0; i < count; i++) scratch[count + i] = list[index + i];
        try
        {
            if (quick) QuickSort(list, scratch, index, count, param, compare);
            else MergeSort(list, scratch, index, count, param, compare);
        }
        catch
        {
            for (int i = 0; i < count; i++) list[index + i] = scratch[count + i];
            throw;
        }
        finally
        {
            ArrayPool<T>.Shared.Return(scratch, RuntimeHelpers.IsReferenceOrContainsReferences<T>());
        }
    }

    private static void MergeSort<TSlots, T, P>(TSlots list, T[] left, int index, int count, P param, CompareDelegate<T, P> compare)
        where TSlots : struct, ISlots<T>, allows ref struct
    {
        if (TrivialSort(list, index, count, param, compare)) return;
        int middle = index + (count >> 1);
        int end = index + count;
        MergeSort(list, left, index, middle - index, param, compare);
        MergeSort(list, left, middle, end - middle, param, compare);

        // The left items up to the first that goes after a right one are in place.
        T first = list[middle];
        int write = index;
        while (write < middle && compare(param, first, list[write]) >= 0) write++;
        if (write == middle) return;

        int leftCount = middle - write;
        for (int i = 0; i < leftCount; i++) left[i] = list[write + i];
        int leftRead = 0;
        int rightRead = middle + 1;
        list[write++] = first;
        while (leftRead < leftCount && rightRead < end)
        {
            T right = list[rightRead];
            if (compare(param, left[leftRead], right) <= 0)
            {
                list[write++] = left[leftRead++];
            }
            else
            {
                list[write++] = right;
                rightRead++;
            }
        }
        while (leftRead < leftCount) list[write++] = left[leftRead++];
    }

    private static void QuickSort<TSlots, T, P>(TSlots list, T[] larger, int index, int count, P param, CompareDelegate<T, P> compare)
        where TSlots : struct, ISlots<T>, allows ref struct
    {
        // The ranges that still need sorting. The one found last comes first.
        ScratchList<(int Start, int Count)> ranges = ScratchList.Create<(int, int)>();
        try
        {
            ranges.Add((index, count));
            while (ranges.Count > 0)
            {
                (int write, int waiting) = ranges.SwapBackAndRemove(ranges.Count - 1);
                if (TrivialSort(list, write, waiting, param, compare)) continue;
                if (!TrySplit(list, write, waiting, list, write, larger, param, compare, out int kept)) continue;
                do
                {
                    ranges.Add((write, kept));
                    write += kept;
                    waiting -= kept;
                }
                while (waiting > 3 && TrySplit(new SpanSlots<T>(larger), 0, waiting, list, write, larger, param, compare, out kept));

                if (waiting == 2 && compare(param, larger[0], larger[1]) > 0) (larger[0], larger[1]) = (larger[1], larger[0]);
                for (int i = 0; i < waiting; i++) list[write + i] = larger[i];
                if (waiting == 3) TrivialSort(list, write, waiting, param, compare);
            }
        }
        finally
        {
            ranges.Dispose();
        }
    }

    /// <summary>
    /// Takes the first item that goes before its predecessor, writes what doesn't go after it to the list and the rest to a buffer. False
    /// when the range is in order.
    /// </summary>
    private static bool TrySplit<TSource, TSlots, T, P>(
        TSource source, int start, int count, TSlots list, int write, T[] larger, P param, CompareDelegate<T, P> compare, out int kept)
        where TSource : struct, ISlots<T>, allows ref struct
        where TSlots : struct, ISlots<T>, allows ref struct
    {
        kept = 0;
        int end = start + count;
        int next = start + 1;
        while (next < end && compare(param, source[next - 1], source[next]) <= 0) next++;
        if (next == end) return false;

        T pivot = source[next];
        int waiting = 0;
        for (int i = start; i < end; i++)
        {
            T item = source[i];
            if (compare(param, item, pivot) <= 0) list[write + kept++] = item;
            else larger[waiting++] = item;
        }
        return true;
    }

    internal static bool TrivialSort<T, P>(Span<T> items, P param, CompareDelegate<T, P> compare) =>
        TrivialSort(new SpanSlots<T>(items), 0, items.Length, param, compare);

    /// <summary>Sorts up to three items with as few comparisons as possible; false for more.</summary>
    private static bool TrivialSort<TSlots, T, P>(TSlots list, int index, int count, P param, CompareDelegate<T, P> compare)
        where TSlots : struct, ISlots<T>, allows ref struct
    {
        if (count is < 2 or > 3) return count < 2;
        T a = list[index];
        T b = list[index + 1];
        if (count == 2)
        {
            if (compare(param, b, a) < 0) (list[index], list[index + 1]) = (b, a);
            return true;
        }
        T c = list[index + 2];
        int order = compare(param, a, b);
        if (order > 0)
        {
            if (compare(param, c, b) < 0) (list[index], list[index + 2]) = (c, a);
            else if (compare(param, c, a) < 0) (list[index], list[index + 1], list[index + 2]) = (b, c, a);
            else (list[index], list[index + 1]) = (b, a);
        }
        else if (compare(param, c, a) < 0)
        {
            (list[index], list[index + 1], list[index + 2]) = (c, a, b);
        }
        else if (order < 0 && compare(param, c, b) < 0)
        {
            (list[index + 1], list[index + 2]) = (c, b);
        }
        return true;
    }

    private static void CheckRange<T>(IList<T> list, int index, int count)
    {
        Contract.RequiresNotNull(list, nameof(list));
        if (count == 0 ? index != 0 : index < 0 || index > list.Count) throw new ArgumentOutOfRangeException(nameof(index));
        if (count < 0 || count > list.Count - index) throw new ArgumentOutOfRangeException(nameof(count));
    }

    private static bool TryGetSpan<T>(IList<T> list, out Span<T> span)
    {
        span = list switch
        {
            // An array of a derived element type has no span of this one.
            T[] array when array.GetType() == typeof(T[]) => array,
            List<T> items => CollectionsMarshal.AsSpan(items),
            _ => default,
        };
        return !span.IsEmpty;
    }

    private interface ISlots<T>
    {
        T this[int index] { get; set; }
    }

    private readonly ref struct SpanSlots<T>(Span<T> span) : ISlots<T>
    {
        private readonly Span<T> _span = span;

        public T this[int index] { get => _span[index]; set => _span[index] = value; }
    }

    private readonly struct ListSlots<T>(IList<T> list) : ISlots<T>
    {
        public T this[int index] { get => list[index]; set => list[index] = value; }
    }
}
