using System;
using System.Collections;
using System.Collections.Generic;
using System.Diagnostics.CodeAnalysis;
using System.Runtime.CompilerServices;

namespace CV.Core;

public static partial class HelperExtensions
{
    public static bool Any<T>([NotNullWhen(true)] this IList<T>? list_) => list_?.Count > 0;

    public static bool IsNullOrEmpty([NotNullWhen(false)] this IList? this_) => this_ is not { Count: > 0 };

    public static bool IsNullOrEmpty<T>([NotNullWhen(false)] this HashSet<T>? this_) => this_ is not { Count: > 0 };

    public static bool Contains<T>([NotNullWhen(true)] this IList<T>? list_, T item_)
    {
        for (int i = 0; i < list_?.Count; i++)
        {
            if (EqualityComparer<T>.Default.Equals(item_, list_[i])) return true;
        }
        return false;
    }

    public static T? FirstOrDefault<T>(this IList<T>? list_, Func<T, bool>? where_ = null)
    {
        for (int i = 0; i < list_?.Count; i++)
        {
            if (where_ == null || where_(list_[i])) return list_[i];
        }
        return default;
    }

    public static T? LastOrDefault<T>(this IList<T>? list_, Func<T, bool>? where_ = null)
    {
        for (int i = (list_?.Count ?? 0) - 1; i >= 0; i--)
        {
            if (where_ == null || where_(list_![i])) return list_![i];
        }
        return default;
    }

    public static T? GetOrDefault<T>(this IList<T>? list_, int index_, T? default_ = default) =>
        index_ >= 0 && index_ < list_?.Count ? list_[index_] : default_;

    /// <summary>A negative index counts from the end.</summary>
    public static T BidirectionalIndex<T>(this IList<T> list_, int index_) => list_[index_ < 0 ? index_ + list_.Count : index_];

    [OverloadResolutionPriority(-1)]
    public static object? BidirectionalIndex(this IList list_, int index_) => list_[index_ < 0 ? index_ + list_.Count : index_];

    /// <summary>The item at an index, or the last one for an index past the end.</summary>
    public static T Clamp<T>(this IList<T> list_, int index_) => list_[Math.Min(index_, list_.Count - 1)];

    /// <summary>The index at which one arrives when the list starts anew at its end.</summary>
    public static int WrapIndex<T>(this IList<T> list_, int index_)
    {
        int count = list_.Count;
        if (count == 0) return index_;
        int index = index_ % count;
        return index < 0 ? index + count : index;
    }

    public static T Wrap<T>(this IList<T> list_, int index_) => list_[list_.WrapIndex(index_)];

    public static List<T> CVWhere<T>(this IList<T>? list_, Func<T, bool>? where_)
    {
        if (list_ == null || where_ == null) return [];
        var accepted = new List<T>(list_.Count);
        foreach (T item in list_)
        {
            if (where_(item)) accepted.Add(item);
        }
        return accepted;
    }

    public static List<TTo> CVSelect<TFrom, TTo>(this IList<TFrom>? list_, Func<TFrom, TTo>? select_)
    {
        if (list_ == null || select_ == null) return [];
        var selected = new List<TTo>(list_.Count);
        foreach (TFrom item in list_) selected.Add(select_(item));
        return selected;
    }

    public static TTo[] CVSelectArray<TFrom, TTo>(this IList<TFrom>? list_, Func<TFrom, TTo>? select_)
    {
        if (list_ == null || select_ == null) return [];
        var selected = new TTo[list_.Count];
        for (int i = 0; i < selected.Length; i++) selected[i] = select_(list_[i]);
        return selected;
    }

    public static string CVJoin<T>(this IList<T>? list_, Func<T, string?>? select_, string? delimiter_) =>
        list_.CVSelectArray(select_).Join(delimiter_);

    public static List<T> CopyOrNew<T>(this IList<T>? this_, int newCapacity_ = 0) =>
        this_ == null ? new List<T>(newCapacity_) : [.. this_];

    /// <summary>Moves the items that pass the test into a new list. Each is tested once.</summary>
    public static List<T> ExtractWhere<T>(this List<T>? this_, Func<T, bool>? pred_)
    {
        var extracted = new List<T>();
        if (this_ == null || pred_ == null) return extracted;
        this_.RemoveAll(item =>
        {
            bool extract = pred_(item);
            if (extract) extracted.Add(item);
            return extract;
        });
        return extracted;
    }

    /// <summary>Adds to a list that is made only when it is needed.</summary>
    public static void CreateAndAdd<T>([NotNull] ref List<T>? list_, T value_, int? capacity_ = null)
    {
        list_ ??= capacity_ is { } capacity ? new List<T>(capacity) : [];
        list_.Add(value_);
    }

    public static void CreateAndAdd<T>([NotNull] ref HashSet<T>? hashSet_, T value_)
    {
        hashSet_ ??= [];
        hashSet_.Add(value_);
    }

    /// <summary>Inserts an item after those that don't go after it.</summary>
    public static LinkedListNode<T> SortedInsert<T>(this LinkedList<T>? list_, T item_) where T : IComparable<T> =>
        list_.SortedInsert(item_, static (a, b) => a.CompareTo(b));

    public static LinkedListNode<T> SortedInsert<T>(this LinkedList<T>? list_, T item_, Comparison<T> comparison_)
    {
        if (list_ == null) throw new NullReferenceException("list_ is null");
        for (LinkedListNode<T>? node = list_.First; node != null; node = node.Next)
        {
            if (comparison_(node.Value, item_) > 0) return list_.AddBefore(node, item_);
        }
        return list_.AddLast(item_);
    }

    public static T PopFirst<T>(this LinkedList<T>? list_)
    {
        if (list_ == null) throw new NullReferenceException("list_ is null");
        if (list_.First == null) throw new InvalidOperationException("list_ is empty");
        T first = list_.First.Value;
        list_.RemoveFirst();
        return first;
    }
}
