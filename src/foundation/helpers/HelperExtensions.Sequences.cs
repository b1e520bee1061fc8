/*
 * Searches, counts and walks sequences, typed or not. The searches from the front go through
 * TryFind, which stops at the first match; AllWhere asks AnyWhere for an item that fails the test,
 * and NoneWhere negates it. A missing sequence or test gives a neutral answer there, whereas the
 * typed Min and Max fold over Best and throw on an empty sequence.
 */
using System;
using System.Collections;
using System.Collections.Generic;
using System.Runtime.CompilerServices;
using CV.Core.CollectionPool;

namespace CV.Core;

public static partial class HelperExtensions
{
    /// <summary>Without a test every item counts.</summary>
    public static int CountWhere(this IEnumerable? enumerable, Func<object?, bool>? where)
    {
        int count = 0;
        foreach (object? item in enumerable ?? Array.Empty<object>())
        {
            // Here a missing test accepts each item, while in TryFind it finds nothing: for three
            // items CountWhere gives 3 and IndexWhere -1.
            if (where == null || where(item)) count++;
        }
        return count;
    }

    public static int IndexWhere(this IEnumerable? enumerable, Func<object?, bool>? where) =>
        TryFind(enumerable, where, out int index, out _) ? index : -1;

    /// <summary>
    /// Null can mean no match or a match that is itself null; IndexWhere tells the two apart.
    /// </summary>
    public static object? FirstWhere(this IEnumerable? enumerable, Func<object?, bool>? where) =>
        TryFind(enumerable, where, out _, out object? item) ? item : null;

    public static object? LastWhere(this IList? list, Func<object?, bool>? where)
    {
        if (list == null || where == null) return null;
        // Going from the end lets the first hit be the answer, which is why this needs an indexed
        // list and not just a sequence.
        for (int i = list.Count - 1; i >= 0; i--)
        {
            if (where(list[i])) return list[i];
        }
        return null;
    }

    public static bool AnyWhere(this IEnumerable? enumerable, Func<object?, bool>? where) => TryFind(enumerable, where, out _, out _);

    /// <summary>True as well without a sequence or a test.</summary>
    public static bool AllWhere(this IEnumerable? enumerable, Func<object?, bool>? where) =>
        where == null || !enumerable.AnyWhere(item => !where(item));

    /// <summary>
    /// Also true without a sequence or a test, because AnyWhere is then false.
    /// </summary>
    public static bool NoneWhere(this IEnumerable? enumerable, Func<object?, bool>? where) => !enumerable.AnyWhere(where);

    /// <summary>The winner of a knockout: each item in turn is held against the best so far.</summary>
    public static T Best<T>(this IEnumerable<T> items, Func<T, T, T> choose) => System.Linq.Enumerable.Aggregate(items, choose);

    /// <summary>The first of the items with the smallest key.</summary>
    public static T Min<T>(this IEnumerable<T> items, Func<T, IComparable> comparer) =>
        items.Best((best, item) => comparer(item).CompareTo(comparer(best)) < 0 ? item : best);

    /// <summary>The first of the items with the largest key.</summary>
    public static T Max<T>(this IEnumerable<T> items, Func<T, IComparable> comparer) =>
        items.Best((best, item) => comparer(item).CompareTo(comparer(best)) <= 0 ? best : item);

    public static void ForEach<T>(this IEnumerable<T>? enumerable, Action<T>? action)
    {
        if (enumerable == null || action == null) return;
        // The sequence is still being enumerated while the action runs, so an action that adds to
        // the List it walks over makes the next step throw; SafeForEach is for that.
        foreach (T item in enumerable) action(item);
    }

    /// <summary>Runs over a copy, so that the action may change the sequence.</summary>
    public static void SafeForEach<T>(this IEnumerable<T>? enumerable, Action<T>? action)
    {
        if (enumerable == null || action == null) return;
        // The scope is left even if the action throws, which disposes of what the pool handed out.
        using (ListPool<T>.Use(enumerable, out List<T> items))
        {
            foreach (T item in items) action(item);
        }
    }

    /// <summary>A text for each item; a missing one shows as <c>&lt;null&gt;</c>.</summary>
    public static string[] ToStrings<T>(this IList<T> list, Func<T, string>? toString = null)
    {
        var texts = new string[list.Count];
        for (int i = 0; i < texts.Length; i++) texts[i] = toString == null ? TextOf(list[i]) : toString(list[i]);
        return texts;
    }

    [OverloadResolutionPriority(-1)]
    public static string[] ToStrings(this ICollection collection, Func<object?, string>? toString = null)
    {
        var texts = new string[collection.Count];
        int i = 0;
        foreach (object? item in collection) texts[i++] = toString == null ? TextOf(item) : toString(item);
        return texts;
    }

    private static string TextOf(object? item) => item?.ToString() ?? "<null>";

    /// <summary>
    /// After a search without a match the index is that of the last item tried, 2 after three
    /// misses, so callers must look at the result first.
    /// </summary>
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
