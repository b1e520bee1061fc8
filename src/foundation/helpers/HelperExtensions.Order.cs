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
    public static object? Min(IList? list_, Func<object?, IComparable?>? comp_ = null) => Best(list_, comp_, ScriptFunctions.LessThan);

    [OverloadResolutionPriority(-1)]
    public static object? Max(IList? list_, Func<object?, IComparable?>? comp_ = null) => Best(list_, comp_, ScriptFunctions.GreaterThan);

    public static object? Sum(IList? list_, Func<object?, object?>? as_ = null)
    {
        RequireItems(list_);
        var sum = new RunningSum(ValueAt(0));
        for (int i = 1; i < list_.Count; i++) sum.Add(ValueAt(i));
        return sum.Finish();

        object? ValueAt(int i) => as_ == null ? list_[i] : as_(list_[i]);
    }

    public static object? Avg(IList? list_, Func<object?, object?>? as_ = null) => ScriptFunctions.Div(Sum(list_, as_), list_!.Count);

    /// <summary>The place in an ascending list behind every item that doesn't go after the value.</summary>
    public static int Bucket<T>(this IList<T> list_, T value_) where T : IComparable<T> =>
        list_.Bucket(value_, static (value, item) => value.CompareTo(item));

    public static int Bucket<T>(this IList<T> list_, T value_, Func<T, T, int> compare_)
    {
        int index = 0;
        while (index < list_.Count && compare_(value_, list_[index]) >= 0) index++;
        return index;
    }

    [OverloadResolutionPriority(-1)]
    public static int Bucket(this IList list_, object? value_, Func<object?, object?, int> compare_)
    {
        int index = 0;
        while (index < list_.Count && compare_(value_, list_[index]) >= 0) index++;
        return index;
    }

    /// <summary>
    /// Looks for an item in an ascending list. The comparison tells where the wanted item lies from the one it is given: below 0 before it,
    /// 0 here, above 0 after it. The result is its index, or the complement of the index at which it belongs.
    /// </summary>
    public static int BinarySearch<T>(this IList<T> values_, Func<T, int> comparer_)
    {
        CheckSearch(values_, comparer_);
        return Search(values_, comparer_, static (compare, item) => compare(item), 0, values_.Count);
    }

    public static int BinarySearch<T>(this IList<T> values_, Func<T, int> comparer_, int start_, int count_)
    {
        CheckSearch(values_, comparer_, start_, count_);
        return Search(values_, comparer_, static (compare, item) => compare(item), start_, count_);
    }

    public static int BinarySearch<T, TKey>(this IList<T> values_, TKey key_, Func<TKey, T, int> comparer_)
    {
        CheckSearch(values_, comparer_);
        return Search(values_, key_, comparer_, 0, values_.Count);
    }

    public static int BinarySearch<T, TKey>(this IList<T> values_, TKey key_, Func<TKey, T, int> comparer_, int start_, int count_)
    {
        CheckSearch(values_, comparer_, start_, count_);
        return Search(values_, key_, comparer_, start_, count_);
    }

    /// <summary>Sorts without changing the order of equal items.</summary>
    public static void StableSort<T>(this List<T>? list_) => Algorithms.MergeSort(list_);

    public static void StableSort<T>(this List<T>? list_, Comparison<T>? comp_)
    {
        if (list_ != null) Algorithms.MergeSort(list_, 0, list_.Count, comp_);
    }

    public static void StableSort<T, U>(this List<T>? list_, Func<T, U>? select_)
    {
        if (list_ == null || select_ == null) return;
        Algorithms.MergeSort(list_, 0, list_.Count, select_, static (Func<T, U> select, in T lhs, in T rhs) =>
            Comparer<U>.Default.Compare(select(lhs), select(rhs)));
    }

    public static void StableSort<T>(this List<T> list_, int index_, int count_, Comparison<T>? comp_) =>
        Algorithms.MergeSort(list_, index_, count_, comp_);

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

    private static void CheckSearch<T>(IList<T> values_, Delegate comparer_, int start_, int count_)
    {
        CheckSearch(values_, comparer_);
        if (start_ < 0 || start_ >= values_.Count) throw new ArgumentOutOfRangeException(nameof(start_));
        if (count_ <= 0 || count_ > values_.Count - start_) throw new ArgumentOutOfRangeException(nameof(count_));
    }
}
