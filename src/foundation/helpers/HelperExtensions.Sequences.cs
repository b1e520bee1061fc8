using System;
using System.Collections;
using System.Collections.Generic;
using System.Runtime.CompilerServices;
using CV.Core.CollectionPool;

namespace CV.Core;

public static partial class HelperExtensions
{
    /// <summary>Without a test every item counts.</summary>
    public static int CountWhere(this IEnumerable? enumerable_, Func<object?, bool>? where_)
    {
        int count = 0;
        foreach (object? item in enumerable_ ?? Array.Empty<object>())
        {
            if (where_ == null || where_(item)) count++;
        }
        return count;
    }

    public static int IndexWhere(this IEnumerable? enumerable_, Func<object?, bool>? where_) =>
        TryFind(enumerable_, where_, out int index, out _) ? index : -1;

    public static object? FirstWhere(this IEnumerable? enumerable_, Func<object?, bool>? where_) =>
        TryFind(enumerable_, where_, out _, out object? item) ? item : null;

    public static object? LastWhere(this IList? list_, Func<object?, bool>? where_)
    {
        if (list_ == null || where_ == null) return null;
        for (int i = list_.Count - 1; i >= 0; i--)
        {
            if (where_(list_[i])) return list_[i];
        }
        return null;
    }

    public static bool AnyWhere(this IEnumerable? enumerable_, Func<object?, bool>? where_) => TryFind(enumerable_, where_, out _, out _);

    /// <summary>True as well without a sequence or a test.</summary>
    public static bool AllWhere(this IEnumerable? enumerable_, Func<object?, bool>? where_) =>
        where_ == null || !enumerable_.AnyWhere(item => !where_(item));

    public static bool NoneWhere(this IEnumerable? enumerable_, Func<object?, bool>? where_) => !enumerable_.AnyWhere(where_);

    /// <summary>The winner of a knockout: each item in turn is held against the best so far.</summary>
    public static T Best<T>(this IEnumerable<T> items_, Func<T, T, T> choose_) => System.Linq.Enumerable.Aggregate(items_, choose_);

    /// <summary>The first of the items with the smallest key.</summary>
    public static T Min<T>(this IEnumerable<T> items_, Func<T, IComparable> comparer_) =>
        items_.Best((best, item) => comparer_(item).CompareTo(comparer_(best)) < 0 ? item : best);

    /// <summary>The first of the items with the largest key.</summary>
    public static T Max<T>(this IEnumerable<T> items_, Func<T, IComparable> comparer_) =>
        items_.Best((best, item) => comparer_(item).CompareTo(comparer_(best)) <= 0 ? best : item);

    public static void ForEach<T>(this IEnumerable<T>? enumerable_, Action<T>? action_)
    {
        if (enumerable_ == null || action_ == null) return;
        foreach (T item in enumerable_) action_(item);
    }

    /// <summary>Runs over a copy, so that the action may change the sequence.</summary>
    public static void SafeForEach<T>(this IEnumerable<T>? enumerable_, Action<T>? action_)
    {
        if (enumerable_ == null || action_ == null) return;
        using (ListPool<T>.Use(enumerable_, out List<T> items))
        {
            foreach (T item in items) action_(item);
        }
    }

    /// <summary>A text for each item; a missing one shows as <c>&lt;null&gt;</c>.</summary>
    public static string[] ToStrings<T>(this IList<T> list_, Func<T, string>? toString_ = null)
    {
        var texts = new string[list_.Count];
        for (int i = 0; i < texts.Length; i++) texts[i] = toString_ == null ? TextOf(list_[i]) : toString_(list_[i]);
        return texts;
    }

    [OverloadResolutionPriority(-1)]
    public static string[] ToStrings(this ICollection collection_, Func<object?, string>? toString_ = null)
    {
        var texts = new string[collection_.Count];
        int i = 0;
        foreach (object? item in collection_) texts[i++] = toString_ == null ? TextOf(item) : toString_(item);
        return texts;
    }

    private static string TextOf(object? item) => item?.ToString() ?? "<null>";

    private static bool TryFind(IEnumerable? items, Func<object?, bool>? where, out int index, out object? found)
    {
        index = -1;
        found = null;
        if (items == null || where == null) return false;
        foreach (object? item in items)
        {
            index++;
            if (!where(item)) continue;
            found = item;
            return true;
        }
        return false;
    }
}
