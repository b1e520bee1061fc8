using System;
using System.Collections;
using System.Collections.Generic;
using System.Diagnostics.CodeAnalysis;
using System.Runtime.CompilerServices;

namespace CV.Core;

public static partial class HelperExtensions
{
    // The next four take any list and the script operators. They are no extensions, so as not to stand in the way of typed ones.

    /// <summary>The first item that scripts find the smallest, by its key where a function gives one.</summary>
    [OverloadResolutionPriority(-1)]
    public static object? Min(IList? list, Func<object?, IComparable?>? comp = null) => Best(list, comp, ScriptFunctions.LessThan);

    [OverloadResolutionPriority(-1)]
    public static object? Max(IList? list, Func<object?, IComparable?>? comp = null) => Best(list, comp, ScriptFunctions.GreaterThan);

    public static object? Sum(IList? list, Func<object?, object?>? type = null)
    {
        RequireItems(list);
        var sum = new RunningSum(ValueAt(0));
        for (int i = 1; i < list.Count; i++) sum.Add(ValueAt(i));
        return sum.Finish();

        object? ValueAt(int i) => type == null ? list[i] : type(list[i]);
    }

    public static object? Avg(IList? list, Func<object?, object?>? type = null) => ScriptFunctions.Div(Sum(list, type), list!.Count);

    /// <summary>The place in an ascending list behind every item that doesn't go after the value.</summary>
    public static int Bucket<T>(this IList<T> list, T value) where T : IComparable<T> =>
        list.Bucket(value, static (value, item) => value.CompareTo(item));

    public static int Bucket<T>(this IList<T> list, T value, Func<T, T, int> compare)
    {
        int index = 0;
        while (index < list.Count && compare(value, list[index]) >= 0) index++;
        return index;
    }

    [OverloadResolutionPriority(-1)]
    public static int Bucket(this IList list, object? value, Func<object?, object?, int> compare)
    {
        int index = 0;
        while (index < list.Count && compare(value, list[index]) >= 0) index++;
        return index;
    }

    /// <summary>
    /// Looks for an item in an ascending list. The comparison tells where the wanted item lies from the one it is given: below 0 before it,
    /// 0 here, above 0 after it. The result is its index, or the complement of the index at which it belongs.
    /// </summary>
    public static int BinarySearch<T>(this IList<T> values, Func<T, int> comparer)
    {
        CheckSearch(values, comparer);
        return Search(values, comparer, static (compare, item) => compare(item), 0, values.Count);
    }

    public static int BinarySearch<T>(this IList<T> values, Func<T, int> comparer, int start, int count)
    {
        CheckSearch(values, comparer, start, count);
        return Search(values, comparer, static (compare, item) => compare(item), start, count);
    }

    public static int BinarySearch<T, TKey>(this IList<T> values, TKey key, Func<TKey, T, int> comparer)
    {
        CheckSearch(values, comparer);
        return Search(values, key, comparer, 0, values.Count);
    }

    public static int BinarySearch<T, TKey>(this IList<T> values, TKey key, Func<TKey, T, int> comparer, int start, int count)
    {
        CheckSearch(values, comparer, start, count);
        return Search(values, key, comparer, start, count);
    }

    /// <summary>Sorts without changing the order of equal items.</summary>
    public static void StableSort<T>(this List<T>? list) => Algorithms.MergeSort(list);

    public static void StableSort<T>(this List<T>? list, Comparison<T>? comp)
    {
        if (list != null) Algorithms.MergeSort(list, 0, list.Count, comp);
    }

    public static void StableSort<T, U>(this List<T>? list, Func<T, U>? select)
    {
        if (list == null || select == null) return;
        Algorithms.MergeSort(list, 0, list.Count, select, static (Func<T, U> select, in T lhs, in T rhs) =>
            Comparer<U>.Default.Compare(select(lhs), select(rhs)));
    }

    public static void StableSort<T>(this List<T> list, int index, int count, Comparison<T>? comp) =>
        Algorithms.MergeSort(list, index, count, comp);

    private static object? Best(IList? list, Func<object?, IComparable?>? getKey, Func<object?, object?, bool> isBetter)
    {
        RequireItems(list);
        object? best = list[0];
        if (list.Count == 1) return best;
        object? bestKey = KeyOf(best);
        for (int i = 1; i < list.Count; i++)
        {
            object? item = list[i];
            object? key = KeyOf(item);
            if (isBetter(key, bestKey)) (best, bestKey) = (item, key);
        }
        return best;

        IComparable? KeyOf(object? item) => getKey == null ? item.UnwrapGettable() as IComparable : getKey(item);
    }

    private static void RequireItems([NotNull] IList? list)
    {
        if (list is not { Count: > 0 }) throw new InvalidOperationException("list_ is null or empty");
    }

    private static int Search<T, TKey>(IList<T> values, TKey key, Func<TKey, T, int> compare, int start, int count)
    {
        while (count > 0)
        {
            int half = count / 2;
            int order = compare(key, values[start + half]);
            if (order == 0) return start + half;
            if (order > 0)
            {
                start += half + 1;
                half = count - half - 1;
            }
            count = half;
        }
        return ~start;
    }

    private static void CheckSearch<T>(IList<T> values_, Delegate comparer_)
    {
        Contract.RequiresNotNull(values_, nameof(values_));
        Contract.RequiresNotNull(comparer_, nameof(comparer_));
    }

    private static void CheckSearch<T>(IList<T> values, Delegate comparer, int start_, int count_)
    {
        CheckSearch(values, comparer);
        if (start_ < 0 || start_ >= values.Count) throw new ArgumentOutOfRangeException(nameof(start_));
        if (count_ <= 0 || count_ > values.Count - start_) throw new ArgumentOutOfRangeException(nameof(count_));
    }
}
