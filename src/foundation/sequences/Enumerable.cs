using System;
using System.Collections;
using System.Collections.Generic;

namespace CV.Linq;

/// <summary>
/// Operators over sequences that may be missing: a null source or function counts as an empty sequence. What returns a sequence is
/// lazy, and looks at its arguments only when the first element is asked for.
/// </summary>
/// <remarks>No operator looks for a list or an array behind a sequence: the declared type of the argument chooses the overload.</remarks>
public static partial class Enumerable
{
    public static IEnumerable<T> Empty<T>()
    {
        yield break;
    }

    public static IEnumerable<T> OrEmpty<T>(this IEnumerable<T>? source_) => source_ ?? Empty<T>();

    public static IEnumerable<T> Repeat<T>(T value_, int count_)
    {
        for (; count_ > 0; count_--) yield return value_;
    }

    /// <summary>Hides the type of the source: the result can only be enumerated.</summary>
    public static IEnumerable<T> AsEnumerable<T>(this IEnumerable<T>? source_)
    {
        if (source_ is null) yield break;
        foreach (T item in source_) yield return item;
    }

    public static IEnumerable<T> Cast<T>(this IEnumerable? source_)
    {
        if (source_ is null) yield break;
        foreach (object? item in source_) yield return (T)item!;
    }

    /// <summary>One output for every input: null stands for an element of another type.</summary>
    public static IEnumerable<T?> AsType<T>(this IEnumerable? source_) where T : class
    {
        if (source_ is null) yield break;
        foreach (object? item in source_) yield return item as T;
    }

    public static IEnumerable<TResult> Select<TSource, TResult>(this IEnumerable<TSource>? source_, Func<TSource, TResult>? select_)
    {
        if (source_ is null || select_ is null) yield break;
        foreach (TSource item in source_) yield return select_(item);
    }

    public static IEnumerable<TResult> Select<TSource, TResult>(this IEnumerable<TSource>? source_, Func<TSource, int, TResult>? select_)
    {
        if (source_ is null || select_ is null) yield break;
        int position = 0;
        foreach (TSource item in source_) yield return select_(item, position++);
    }

    public static IEnumerable<TResult> SelectMany<TSource, TResult>(
        this IEnumerable<TSource>? source_, Func<TSource, IEnumerable<TResult>?>? select_)
    {
        if (source_ is null || select_ is null) yield break;
        foreach (TSource item in source_)
        {
            if (select_(item) is not { } results) continue;
            foreach (TResult result in results) yield return result;
        }
    }

    public static IEnumerable<T> Where<T>(this IEnumerable<T>? source_, Func<T, bool>? predicate_)
    {
        if (source_ is null || predicate_ is null) yield break;
        foreach (T item in source_)
        {
            if (predicate_(item)) yield return item;
        }
    }

    public static IEnumerable<T> Where<T>(this IEnumerable<T>? source_, Func<T, int, bool>? predicate_)
    {
        if (source_ is null || predicate_ is null) yield break;
        int position = 0;
        foreach (T item in source_)
        {
            if (predicate_(item, position++)) yield return item;
        }
    }

    /// <summary>Tests the element, then projects it.</summary>
    public static IEnumerable<TResult> WhereSelect<TSource, TResult>(
        this IEnumerable<TSource>? source_, Func<TSource, bool>? predicate_, Func<TSource, TResult>? select_)
    {
        if (source_ is null || predicate_ is null || select_ is null) yield break;
        foreach (TSource item in source_)
        {
            if (predicate_(item)) yield return select_(item);
        }
    }

    /// <summary>Projects the element, then tests the result.</summary>
    public static IEnumerable<TResult> SelectWhere<TSource, TResult>(
        this IEnumerable<TSource>? source_, Func<TSource, TResult>? select_, Func<TResult, bool>? predicate_)
    {
        if (source_ is null || select_ is null || predicate_ is null) yield break;
        foreach (TSource item in source_)
        {
            TResult result = select_(item);
            if (predicate_(result)) yield return result;
        }
    }

    public static IEnumerable<T> Skip<T>(this IEnumerable<T>? source_, uint skip_)
    {
        if (source_ is null) yield break;
        foreach (T item in source_)
        {
            if (skip_ > 0) skip_--;
            else yield return item;
        }
    }

    public static IEnumerable<T> SkipWhile<T>(this IEnumerable<T>? source_, Func<T, bool> predicate_)
    {
        if (source_ is null) yield break;
        bool skipping = true;
        foreach (T item in source_)
        {
            skipping = skipping && predicate_(item);
            if (!skipping) yield return item;
        }
    }

    /// <summary>Never reads more of the source than it gives.</summary>
    public static IEnumerable<T> Take<T>(this IEnumerable<T>? source_, uint take_)
    {
        if (source_ is null) yield break;
        using IEnumerator<T> items = source_.GetEnumerator();
        for (; take_ > 0 && items.MoveNext(); take_--) yield return items.Current;
    }

    public static IEnumerable<T> TakeWhile<T>(this IEnumerable<T>? source_, Func<T, bool> predicate_)
    {
        if (source_ is null) yield break;
        foreach (T item in source_)
        {
            if (!predicate_(item)) yield break;
            yield return item;
        }
    }

    public static IEnumerable<T> Concat<T>(this IEnumerable<T>? first_, IEnumerable<T>? second_)
    {
        if (first_ is not null)
        {
            foreach (T item in first_) yield return item;
        }
        if (second_ is not null)
        {
            foreach (T item in second_) yield return item;
        }
    }

    /// <summary>Pairs by position, up to the shorter side. The one lazy operator that refuses missing arguments.</summary>
    public static IEnumerable<TResult> Zip<TFirst, TSecond, TResult>(
        this IEnumerable<TFirst> lhs_, IEnumerable<TSecond> rhs_, Func<TFirst, TSecond, TResult> resultSelector_)
    {
        ArgumentNullException.ThrowIfNull(lhs_);
        ArgumentNullException.ThrowIfNull(rhs_);
        ArgumentNullException.ThrowIfNull(resultSelector_);
        using IEnumerator<TFirst> left = lhs_.GetEnumerator();
        using IEnumerator<TSecond> right = rhs_.GetEnumerator();
        while (left.MoveNext() && right.MoveNext()) yield return resultSelector_(left.Current, right.Current);
    }
}
