using System;
using System.Collections;
using System.Collections.Generic;
using System.Diagnostics.CodeAnalysis;
using System.Runtime.CompilerServices;

namespace CV.Linq;

/// <summary>Operators that read their source at once and answer with a value.</summary>
public static partial class Enumerable
{
    public static bool IsNullOrEmpty([NotNullWhen(false)] this ICollection? source_) => source_ is null || source_.Count == 0;

    public static bool IsNullOrEmpty([NotNullWhen(false)] this IEnumerable? source_)
    {
        if (source_ is null) return true;
        IEnumerator items = source_.GetEnumerator();
        using (items as IDisposable) return !items.MoveNext();
    }

    public static bool IsNotNullOrEmpty([NotNullWhen(true)] this ICollection? source_) => !source_.IsNullOrEmpty();

    public static bool IsNotNullOrEmpty([NotNullWhen(true)] this IEnumerable? source_) => !source_.IsNullOrEmpty();

    public static bool Any([NotNullWhen(true)] this IEnumerable? source_) => !source_.IsNullOrEmpty();

    // A function of objects also takes every reference type, which would leave typed calls ambiguous.
    [OverloadResolutionPriority(-1)]
    public static bool Any([NotNullWhen(true)] this IEnumerable? source_, Func<object?, bool> predicate_)
    {
        if (source_ is null) return false;
        foreach (object? item in source_)
        {
            if (predicate_(item)) return true;
        }
        return false;
    }

    public static bool Any<T>([NotNullWhen(true)] this IEnumerable<T>? source_, Func<T, bool>? predicate_)
    {
        if (source_ is null || predicate_ is null) return false;
        foreach (T item in source_)
        {
            if (predicate_(item)) return true;
        }
        return false;
    }

    /// <summary>False without a source or a predicate; true for a source without elements.</summary>
    public static bool All<T>([NotNullWhen(true)] this IEnumerable<T>? source_, Func<T, bool>? predicate_)
    {
        if (source_ is null || predicate_ is null) return false;
        foreach (T item in source_)
        {
            if (!predicate_(item)) return false;
        }
        return true;
    }

    public static bool Contains<T>([NotNullWhen(true)] this IEnumerable<T>? source_, T item_) =>
        source_.Contains(item_, EqualityComparer<T>.Default);

    public static bool Contains<T>([NotNullWhen(true)] this IEnumerable<T>? source_, T item_, IEqualityComparer<T>? comparer_)
    {
        if (source_ is null || comparer_ is null) return false;
        foreach (T item in source_)
        {
            if (comparer_.Equals(item, item_)) return true;
        }
        return false;
    }

    public static int Count(this IEnumerable source_)
    {
        int count = 0;
        IEnumerator items = source_.GetEnumerator();
        using (items as IDisposable)
        {
            while (items.MoveNext()) count++;
        }
        return count;
    }

    public static int Count<T>(this IEnumerable<T> source_, Func<T, bool> predicate_)
    {
        int count = 0;
        foreach (T item in source_)
        {
            if (predicate_(item)) count++;
        }
        return count;
    }

    [return: NotNullIfNotNull(nameof(defaultValue_))]
    public static T? FirstOrDefault<T>(this IEnumerable<T>? source_, T? defaultValue_ = default) => source_.ElementAt(0, defaultValue_);

    [return: NotNullIfNotNull(nameof(defaultValue_))]
    public static T? FirstOrDefault<T>(this IEnumerable<T>? source_, Func<T, bool>? predicate_, T? defaultValue_ = default) =>
        source_.Where(predicate_).ElementAt(0, defaultValue_);

    // The forms for lists ask for the default value, or they would be ambiguous beside the list helpers of CV.Core.
    [return: NotNullIfNotNull(nameof(defaultValue_))]
    public static T? LastOrDefault<T>(this IList<T>? source_, T? defaultValue_) =>
        source_ is { Count: > 0 } ? source_[source_.Count - 1] : defaultValue_;

    [return: NotNullIfNotNull(nameof(defaultValue_))]
    public static T? LastOrDefault<T>(this IEnumerable<T>? source_, T? defaultValue_ = default) =>
        source_.Aggregate(defaultValue_, static (_, item) => item);

    [return: NotNullIfNotNull(nameof(defaultValue_))]
    public static T? LastOrDefault<T>(this IList<T>? source_, Func<T, bool>? predicate_, T? defaultValue_)
    {
        if (source_ is null || predicate_ is null) return defaultValue_;
        for (int i = source_.Count - 1; i >= 0; i--)
        {
            if (predicate_(source_[i])) return source_[i];
        }
        return defaultValue_;
    }

    [return: NotNullIfNotNull(nameof(defaultValue_))]
    public static T? LastOrDefault<T>(this IEnumerable<T>? source_, Func<T, bool>? predicate_, T? defaultValue_ = default) =>
        source_.Where(predicate_).LastOrDefault(defaultValue_);

    [return: NotNullIfNotNull(nameof(default_))]
    public static T? ElementAt<T>(this IEnumerable<T>? source_, int index_, T? default_ = default)
    {
        if (source_ is null || index_ < 0) return default_;
        foreach (T item in source_)
        {
            if (index_-- == 0) return item;
        }
        return default_;
    }

    public static TResult Aggregate<TSource, TResult>(
        this IEnumerable<TSource>? source_, TResult seed_, Func<TResult, TSource, TResult>? aggregateMethod_)
    {
        if (source_ is null || aggregateMethod_ is null) return seed_;
        foreach (TSource item in source_) seed_ = aggregateMethod_(seed_, item);
        return seed_;
    }

    /// <summary>Wraps around on overflow.</summary>
    public static int Sum(this IEnumerable<int>? source_) => source_.Aggregate(0, static (sum, item) => unchecked(sum + item));

    public static T? Max<T>(this IEnumerable<T>? source_) => source_.Max(Comparer<T>.Default);

    public static T? Max<T>(this IEnumerable<T>? source_, IComparer<T>? comparer_) =>
        source_.Max(comparer_ is null ? null : new Comparison<T>(comparer_.Compare));

    /// <summary>The earliest of the greatest elements.</summary>
    public static T? Max<T>(this IEnumerable<T>? source_, Comparison<T>? compare_) => Best(source_, compare_, 1);

    public static TResult? Max<TSource, TResult>(this IEnumerable<TSource>? source_, Func<TSource, TResult>? select_) =>
        source_.Select(select_).Max();

    public static T? Min<T>(this IEnumerable<T>? source_) => source_.Min(Comparer<T>.Default);

    public static T? Min<T>(this IEnumerable<T>? source_, IComparer<T>? comparer_) =>
        source_.Min(comparer_ is null ? null : new Comparison<T>(comparer_.Compare));

    /// <summary>The earliest of the least elements.</summary>
    public static T? Min<T>(this IEnumerable<T>? source_, Comparison<T>? compare_) => Best(source_, compare_, -1);

    public static TResult? Min<TSource, TResult>(this IEnumerable<TSource>? source_, Func<TSource, TResult>? select_) =>
        source_.Select(select_).Min();

    public static List<T> ToList<T>(this IEnumerable<T>? source_)
    {
        var list = new List<T>();
        if (source_ is null) return list;
        foreach (T item in source_) list.Add(item);
        return list;
    }

    /// <summary>As long as the collection says it is, whatever its enumerator gives.</summary>
    public static T[] ToArray<T>(this ICollection<T>? source_)
    {
        if (source_ is null) return [];
        var array = new T[source_.Count];
        if (array.Length > 0) CopyTo<T>(source_, array, 0);
        return array;
    }

    public static T[] ToArray<T>(this IEnumerable<T>? source_) => source_.ToList().ToArray();

    public static IDictionary<TKey, TValue> ToDictionary<TSource, TKey, TValue>(
        this IEnumerable<TSource> source_, Func<TSource, TKey> getKey_, Func<TSource, TValue> getValue_) where TKey : notnull
    {
        ArgumentNullException.ThrowIfNull(source_);
        ArgumentNullException.ThrowIfNull(getKey_);
        ArgumentNullException.ThrowIfNull(getValue_);
        var dictionary = new Dictionary<TKey, TValue>();
        foreach (TSource item in source_) dictionary.Add(getKey_(item), getValue_(item));
        return dictionary;
    }

    /// <summary>Fills the array from the index on and reads no more than fits. An empty array has no index that would do.</summary>
    public static void CopyTo<T>(this IEnumerable<T>? source_, T[] array_, int index_)
    {
        CheckTarget(array_, index_);
        if (source_ is null) return;
        using IEnumerator<T> items = source_.GetEnumerator();
        for (; index_ < array_.Length && items.MoveNext(); index_++) array_[index_] = items.Current;
    }

    public static void CopyTo(this IEnumerable? source_, Array array_, int index_)
    {
        CheckTarget(array_, index_);
        if (source_ is null) return;
        IEnumerator items = source_.GetEnumerator();
        using (items as IDisposable)
        {
            for (; index_ < array_.Length && items.MoveNext(); index_++) array_.SetValue(items.Current, index_);
        }
    }

    private static void CheckTarget(Array array_, int index_)
    {
        ArgumentNullException.ThrowIfNull(array_);
        if (index_ < 0 || index_ >= array_.Length) throw new IndexOutOfRangeException();
    }

    private static T? Best<T>(IEnumerable<T>? source, Comparison<T>? compare, int sign)
    {
        if (source is null || compare is null) return default;
        using IEnumerator<T> items = source.GetEnumerator();
        if (!items.MoveNext()) return default;

        T best = items.Current;
        while (items.MoveNext())
        {
            if (Math.Sign(compare(items.Current, best)) == sign) best = items.Current;
        }
        return best;
    }
}
