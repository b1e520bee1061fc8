/*
 * Searches, indexes, filters and maps lists, and adds to or takes from lists, sets and linked
 * lists. Searches treat a missing list as empty, and the filtering and mapping methods answer it
 * with an empty result. The methods that index by position without a fallback need a real list,
 * and the linked-list methods throw for null. CVJoin builds on CVSelectArray, Wrap on WrapIndex,
 * and SortedInsert for comparable items on the overload with a comparison. CVWhere and the
 * CVSelect methods leave the source as it is, while ExtractWhere takes items out of it.
 */
using System;
using System.Collections;
using System.Collections.Generic;
using System.Diagnostics.CodeAnalysis;
using System.Runtime.CompilerServices;

namespace CV.Core;

public static partial class HelperExtensions
{
    /// <summary>
    /// For a null list the count is null, and null &gt; 0 is false.
    /// </summary>
    public static bool Any<T>([NotNullWhen(true)] this IList<T>? list) => list?.Count > 0;

    public static bool IsNullOrEmpty([NotNullWhen(false)] this IList? list) => list is not { Count: > 0 };

    public static bool IsNullOrEmpty<T>([NotNullWhen(false)] this HashSet<T>? set) => set is not { Count: > 0 };

    public static bool Contains<T>([NotNullWhen(true)] this IList<T>? list, T item)
    {
        // With a null list the comparison is false at once, so the body never runs and list is
        // never null inside it.
        for (int i = 0; i < list?.Count; i++)
        {
            // The default comparer copes with null on either side and uses the type's own
            // IEquatable where there is one.
            if (EqualityComparer<T>.Default.Equals(item, list[i])) return true;
        }
        return false;
    }

    /// <summary>
    /// Without a test the first item is taken. In a list of numbers, a result of 0 may be an item
    /// or mean that nothing was found.
    /// </summary>
    public static T? FirstOrDefault<T>(this IList<T>? list, Func<T, bool>? where = null)
    {
        for (int i = 0; i < list?.Count; i++)
        {
            if (where == null || where(list[i])) return list[i];
        }
        return default;
    }

    public static T? LastOrDefault<T>(this IList<T>? list, Func<T, bool>? where = null)
    {
        // A null or empty list starts at -1, which skips the loop.
        for (int i = (list?.Count ?? 0) - 1; i >= 0; i--)
        {
            if (where == null || where(list![i])) return list![i];
        }
        return default;
    }

    /// <summary>
    /// The fallback covers only an index out of range; a null stored in the list comes back as
    /// null.
    /// </summary>
    public static T? GetOrDefault<T>(this IList<T>? list, int index, T? fallback = default) =>
        index >= 0 && index < list?.Count ? list[index] : fallback;

    /// <summary>A negative index counts from the end.</summary>
    public static T BidirectionalIndex<T>(this IList<T> list, int index) => list[index < 0 ? index + list.Count : index];

    /// <summary>
    /// In a list of three, -1 reads index 2 and -3 reads index 0, but -4 becomes -1 and is out of
    /// range.
    /// </summary>
    [OverloadResolutionPriority(-1)]
    public static object? BidirectionalIndex(this IList list, int index) => list[index < 0 ? index + list.Count : index];

    /// <summary>The item at an index, or the last one for an index past the end.</summary>
    public static T Clamp<T>(this IList<T> list, int index) => list[Math.Min(index, list.Count - 1)];

    /// <summary>The index at which one arrives when the list starts anew at its end.</summary>
    public static int WrapIndex<T>(this IList<T> list, int position)
    {
        int count = list.Count;
        // A remainder by zero would throw here. Returning the position lets Wrap fail in the
        // list's own indexer instead.
        if (count == 0) return position;
        int index = position % count;
        // The remainder keeps the sign of the position: in a list of three, -1 stays -1 and
        // becomes 2, while 7 gives 1 and -3 gives 0.
        return index < 0 ? index + count : index;
    }

    public static T Wrap<T>(this IList<T> list, int index) => list[list.WrapIndex(index)];

    public static List<T> CVWhere<T>(this IList<T>? list, Func<T, bool>? where)
    {
        if (list == null || where == null) return [];
        // Room for every item, so the list never has to grow, even if few are accepted.
        var accepted = new List<T>(list.Count);
        foreach (T item in list)
        {
            if (where(item)) accepted.Add(item);
        }
        return accepted;
    }

    public static List<TTo> CVSelect<TFrom, TTo>(this IList<TFrom>? list, Func<TFrom, TTo>? select)
    {
        if (list == null || select == null) return [];
        var selected = new List<TTo>(list.Count);
        foreach (TFrom item in list) selected.Add(select(item));
        return selected;
    }

    public static TTo[] CVSelectArray<TFrom, TTo>(this IList<TFrom>? list, Func<TFrom, TTo>? select)
    {
        if (list == null || select == null) return [];
        // The length is fixed here, so items that select adds to the list while it runs are left
        // out.
        var selected = new TTo[list.Count];
        for (int i = 0; i < selected.Length; i++) selected[i] = select(list[i]);
        return selected;
    }

    /// <summary>
    /// A missing list or select gives Join an empty array.
    /// </summary>
    public static string CVJoin<T>(this IList<T>? list, Func<T, string?>? select, string? delimiter) =>
        list.CVSelectArray(select).Join(delimiter);

    /// <summary>
    /// The capacity counts only when there is no list to copy. The copy is a new list that holds
    /// the same items.
    /// </summary>
    public static List<T> CopyOrNew<T>(this IList<T>? list, int newCapacity = 0) =>
        list == null ? new List<T>(newCapacity) : [.. list];

    /// <summary>Moves the items that pass the test into a new list. Each is tested once.</summary>
    public static List<T> ExtractWhere<T>(this List<T>? list, Func<T, bool>? pred)
    {
        var extracted = new List<T>();
        if (list == null || pred == null) return extracted;
        // RemoveAll tests the items in order and closes the gaps in one pass, so both lists keep
        // their order: taking the even numbers from 1, 2, 3, 4 returns 2, 4 and leaves 1, 3.
        list.RemoveAll(item =>
        {
            bool extract = pred(item);
            if (extract) extracted.Add(item);
            return extract;
        });
        return extracted;
    }

    /// <summary>Adds to a list that is made only when it is needed.</summary>
    public static void CreateAndAdd<T>([NotNull] ref List<T>? list, T value, int? firstCapacity = null)
    {
        // Assigns the caller's own variable through the reference; the capacity is ignored once a
        // list exists.
        list ??= firstCapacity is { } capacity ? new List<T>(capacity) : [];
        list.Add(value);
    }

    public static void CreateAndAdd<T>([NotNull] ref HashSet<T>? hashSet, T value)
    {
        hashSet ??= [];
        // A value already in the set changes nothing, and the caller isn't told.
        hashSet.Add(value);
    }

    /// <summary>Inserts an item after those that don't go after it.</summary>
    public static LinkedListNode<T> SortedInsert<T>(this LinkedList<T>? list, T item) where T : IComparable<T> =>
        list.SortedInsert(item, static (a, b) => a.CompareTo(b));

    /// <summary>
    /// Expects a list already sorted by the same comparison, since it stops at the first item that
    /// belongs after the new one.
    /// </summary>
    public static LinkedListNode<T> SortedInsert<T>(this LinkedList<T>? list_, T item, Comparison<T> comparison)
    {
        if (list_ == null) throw new NullReferenceException("list_ is null");
        for (LinkedListNode<T>? node = list_.First; node != null; node = node.Next)
        {
            // Strictly greater, so equal items stay in the order of their arrival: a new 2 put
            // into 1, 2, 3 lands between the old 2 and the 3.
            if (comparison(node.Value, item) > 0) return list_.AddBefore(node, item);
        }
        // Reached when the list is empty or no item belongs after the new one.
        return list_.AddLast(item);
    }

    public static T PopFirst<T>(this LinkedList<T>? list_)
    {
        if (list_ == null) throw new NullReferenceException("list_ is null");
        if (list_.First == null) throw new InvalidOperationException("list_ is empty");
        // Read before the removal, after which First is the next node or null.
        T first = list_.First.Value;
        list_.RemoveFirst();
        return first;
    }
}
