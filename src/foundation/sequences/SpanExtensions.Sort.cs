using System;
using System.Collections.Generic;
using CV.Core.Collections;

namespace CV.Core.Extensions;

// Equal elements may change places. A range in order takes one look; one in descending order gets slow.
public static partial class SpanExtensions
{
    /// <summary>Not an extension: the platform has one of the same form.</summary>
    public static void Sort<T>(Span<T> span) => span.Sort(0, span.Length);

    public static void Sort<T>(this Span<T> span, int index, int count, IComparer<T>? comparer = null) =>
        Sort(Range(span, index, count), comparer ?? Comparer<T>.Default, CompareWithComparer<T>.Delegate);

    public static void Sort<T>(this Span<T> span, int index, int count, Comparison<T> comparison) =>
        Sort(Range(span, index, count), Argument.Required(comparison), CompareWithComparison<T>.Delegate);

    private static Span<T> Range<T>(Span<T> span, int index, int count)
    {
        Contract.Requires<IndexOutOfRangeException>(index >= 0 && index <= span.Length);
        Contract.Requires<IndexOutOfRangeException>(count >= 0 && count <= span.Length - index);
        return span.Slice(index, count);
    }

    private static void Sort<T, P>(Span<T> span, P param, CompareDelegate<T, P> compare)
    {
        // The ranges that still need sorting. The one found last comes first.
        ScratchStack<(int Start, int End)> ranges = ScratchStack<(int, int)>.Create();
        try
        {
            ScratchStack.Push(ref ranges, (0, span.Length));
            while (ranges.Count > 0)
            {
                (int start, int end) = ScratchStack.Pop(ref ranges);
                int split = start + Split(span[start..end], param, compare);
                if (split == start) continue;
                ScratchStack.Push(ref ranges, (split, end));
                ScratchStack.Push(ref ranges, (start, split));
            }
        }
        finally
        {
            ranges.Dispose();
        }
    }

    /// <summary>Parts the range at the first element that goes before its predecessor; 0 when the range is in order.</summary>
    private static int Split<T, P>(Span<T> range, P param, CompareDelegate<T, P> compare)
    {
        if (range.Length == 2)
        {
            if (compare(param, range[0], range[1]) > 0) Swap(ref range[0], ref range[1]);
            return 0;
        }
        if (Algorithms.TrivialSort(range, param, compare)) return 0;

        int next = 1;
        while (next < range.Length && compare(param, range[next], range[next - 1]) >= 0) next++;
        if (next == range.Length) return 0;

        T pivot = range[next];
        int low = 0;
        int high = range.Length;
        while (low < high)
        {
            if (compare(param, range[low], pivot) > 0)
            {
                do high--;
                while (high > low && compare(param, range[high], pivot) > 0);
                if (high == low) break;
                Swap(ref range[low], ref range[high]);
            }
            low++;
        }
        // Both parts have elements, unless the comparison contradicts itself; the sort must end then too.
        return Math.Clamp(low, 1, range.Length - 1);
    }
}
