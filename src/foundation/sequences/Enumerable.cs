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

    public static IEnumerable<T> OrEmpty<T>(this IEnumerable<T>? source) => source ?? Empty<T>();

    public static IEnumerable<T> Repeat<T>(T value, int count)
    {
        for (; count > 0; count--) yield return value;
    }

    /// <summary>Hides the type of the source: the result can only be enumerated.</summary>
    public static IEnumerable<T> AsEnumerable<T>(this IEnumerable<T>? source)
    {
        if (source is null) yield break;
        foreach (T item in source) yield return item;
    }

    public static IEnumerable<T> Cast<T>(this IEnumerable? source)
    {
        if (source is null) yield break;
        foreach (object? item in source) yield return (T)item!;
    }

    /// <summary>One output for every input: null stands for an element of another type.</summary>
    public static IEnumerable<T?> AsType<T>(this IEnumerable? source) where T : class
    {
        if (source is null) yield break;
        foreach (object? item in source) yield return item as T;
    }

    public static IEnumerable<TResult> Select<TSource, TResult>(this IEnumerable<TSource>? source, Func<TSource, TResult>? select)
    {
        if (source is null || select is null) yield break;
        foreach (TSource item in source) yield return select(item);
    }

    public static IEnumerable<TResult> Select<TSource, TResult>(this IEnumerable<TSource>? source, Func<TSource, int, TResult>? select)
    {
        if (source is null || select is null) yield break;
        int position = 0;
        foreach (TSource item in source) yield return select(item, position++);
    }

    public static IEnumerable<TResult> SelectMany<TSource, TResult>(
        this IEnumerable<TSource>? source, Func<TSource, IEnumerable<TResult>?>? select)
    {
        if (source is null || select is null) yield break;
        foreach (TSource item in source)
        {
            if (select(item) is not { } results) continue;
            foreach (TResult result in results) yield return result;
        }
    }

    public static IEnumerable<T> Where<T>(this IEnumerable<T>? source, Func<T, bool>? predicate)
    {
        if (source is null || predicate is null) yield break;
        foreach (T item in source)
        {
            if (predicate(item)) yield return item;
        }
    }

    public static IEnumerable<T> Where<T>(this IEnumerable<T>? source, Func<T, int, bool>? predicate)
    {
        if (source is null || predicate is null) yield break;
        int position = 0;
        foreach (T item in source)
        {
            if (predicate(item, position++)) yield return item;
        }
    }

    /// <summary>Tests the element, then projects it.</summary>
    public static IEnumerable<TResult> WhereSelect<TSource, TResult>(
        this IEnumerable<TSource>? source, Func<TSource, bool>? predicate, Func<TSource, TResult>? select)
    {
        if (source is null || predicate is null || select is null) yield break;
        foreach (TSource item in source)
        {
            if (predicate(item)) yield return select(item);
        }
    }

    /// <summary>Projects the element, then tests the result.</summary>
    public static IEnumerable<TResult> SelectWhere<TSource, TResult>(
        this IEnumerable<TSource>? source, Func<TSource, TResult>? select, Func<TResult, bool>? predicate)
    {
        if (source is null || select is null || predicate is null) yield break;
        foreach (TSource item in source)
        {
            TResult result = select(item);
            if (predicate(result)) yield return result;
        }
    }

    public static IEnumerable<T> Skip<T>(this IEnumerable<T>? source, uint skip)
    {
        if (source is null) yield break;
        foreach (T item in source)
        {
            if (skip > 0) skip--;
            else yield return item;
        }
    }

    public static IEnumerable<T> SkipWhile<T>(this IEnumerable<T>? source, Func<T, bool> predicate)
    {
        if (source is null) yield break;
        bool skipping = true;
        foreach (T item in source)
        {
            skipping = skipping && predicate(item);
            if (!skipping) yield return item;
        }
    }

    /// <summary>Never reads more of the source than it gives.</summary>
    public static IEnumerable<T> Take<T>(this IEnumerable<T>? source, uint take)
    {
        if (source is null) yield break;
        using IEnumerator<T> items = source.GetEnumerator();
        for (; take > 0 && items.MoveNext(); take--) yield return items.Current;
    }

    public static IEnumerable<T> TakeWhile<T>(this IEnumerable<T>? source, Func<T, bool> predicate)
    {
        if (source is null) yield break;
        foreach (T item in source)
        {
            if (!predicate(item)) yield break;
            yield return item;
        }
    }

    public static IEnumerable<T> Concat<T>(this IEnumerable<T>? first, IEnumerable<T>? second)
    {
        if (first is not null)
        {
            foreach (T item in first) yield return item;
        }
        if (second is not null)
        {
            foreach (T item in second) yield return item;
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
