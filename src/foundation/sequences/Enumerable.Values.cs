/*
 * Reduces sequences to one result: a test, a count, an element, an extreme or a copied collection.
 * A missing source or function mostly leads to a neutral answer such as false, the default value
 * or the seed, but Count, ToDictionary and the target array of CopyTo need real arguments. Many
 * operators are thin layers: FirstOrDefault rests on ElementAt, Sum and one LastOrDefault on
 * Aggregate, Max and Min on Best, and forms with a function often on the lazy Where and Select.
 * Enumerating starts from the beginning, so a lazy source repeats its work for the next operator.
 */
using System;
using System.Collections;
using System.Collections.Generic;
using System.Diagnostics.CodeAnalysis;
using System.Runtime.CompilerServices;

namespace CV.Linq;

/// <summary>Operators that read their source at once and answer with a value.</summary>
public static partial class Enumerable
{
    /// <summary>
    /// Asks the collection for its count and starts no enumerator, unlike the form for plain
    /// sequences.
    /// </summary>
    public static bool IsNullOrEmpty([NotNullWhen(false)] this ICollection? source) => source is null || source.Count == 0;

    public static bool IsNullOrEmpty([NotNullWhen(false)] this IEnumerable? source)
    {
        if (source is null) return true;
        // A non-generic enumerator need not be disposable, hence the cast; using skips a null
        // resource. At most one element is read, but a lazy source does compute that one, and
        // computes it again when it is enumerated later.
        IEnumerator items = source.GetEnumerator();
        using (items as IDisposable) return !items.MoveNext();
    }

    public static bool IsNotNullOrEmpty([NotNullWhen(true)] this ICollection? source) => !source.IsNullOrEmpty();

    public static bool IsNotNullOrEmpty([NotNullWhen(true)] this IEnumerable? source) => !source.IsNullOrEmpty();

    public static bool Any([NotNullWhen(true)] this IEnumerable? source) => !source.IsNullOrEmpty();

    // A function of objects also takes every reference type, which would leave typed calls ambiguous.
    [OverloadResolutionPriority(-1)]
    public static bool Any([NotNullWhen(true)] this IEnumerable? source, Func<object?, bool> predicate)
    {
        // A missing source answers before the predicate is touched. The predicate itself is not
        // checked for null, so it must be there as soon as the source has an element.
        if (source is null) return false;
        foreach (object? item in source)
        {
            if (predicate(item)) return true;
        }
        return false;
    }

    public static bool Any<T>([NotNullWhen(true)] this IEnumerable<T>? source, Func<T, bool>? predicate)
    {
        if (source is null || predicate is null) return false;
        foreach (T item in source)
        {
            if (predicate(item)) return true;
        }
        return false;
    }

    /// <summary>False without a source or a predicate; true for a source without elements.</summary>
    public static bool All<T>([NotNullWhen(true)] this IEnumerable<T>? source, Func<T, bool>? predicate)
    {
        // Any also gives false for a missing source, so All cannot be replaced by the negation of
        // Any with the opposite test.
        if (source is null || predicate is null) return false;
        foreach (T item in source)
        {
            if (!predicate(item)) return false;
        }
        return true;
    }

    public static bool Contains<T>([NotNullWhen(true)] this IEnumerable<T>? source, T wanted) =>
        source.Contains(wanted, EqualityComparer<T>.Default);

    public static bool Contains<T>([NotNullWhen(true)] this IEnumerable<T>? source, T wanted, IEqualityComparer<T>? comparer)
    {
        // A null comparer means that nothing is found; it does not stand for the default comparer
        // as it does in System.Linq.
        if (source is null || comparer is null) return false;
        foreach (T item in source)
        {
            if (comparer.Equals(item, wanted)) return true;
        }
        return false;
    }

    /// <summary>
    /// Walks the whole source, so that source must end. It must not be null either: a missing
    /// sequence is not counted as 0 here.
    /// </summary>
    public static int Count(this IEnumerable source)
    {
        int count = 0;
        IEnumerator items = source.GetEnumerator();
        using (items as IDisposable)
        {
            while (items.MoveNext()) count++;
        }
        return count;
    }

    /// <summary>
    /// Runs the predicate on every element. Source and predicate are both required, unlike in Any
    /// and All.
    /// </summary>
    public static int Count<T>(this IEnumerable<T> source, Func<T, bool> predicate)
    {
        int count = 0;
        foreach (T item in source)
        {
            if (predicate(item)) count++;
        }
        return count;
    }

    /// <summary>
    /// Reads one element at most, since ElementAt returns as soon as it reaches index 0.
    /// </summary>
    [return: NotNullIfNotNull(nameof(defaultValue))]
    public static T? FirstOrDefault<T>(this IEnumerable<T>? source, T? defaultValue = default) => source.ElementAt(0, defaultValue);

    /// <summary>
    /// Where is lazy, so the predicate stops running at the first match. A null predicate makes
    /// Where empty and so leads to the default value.
    /// </summary>
    [return: NotNullIfNotNull(nameof(defaultValue))]
    public static T? FirstOrDefault<T>(this IEnumerable<T>? source, Func<T, bool>? predicate, T? defaultValue = default) =>
        source.Where(predicate).ElementAt(0, defaultValue);

    // The forms for lists ask for the default value, or they would be ambiguous beside the list helpers of CV.Core.
    [return: NotNullIfNotNull(nameof(defaultValue))]
    public static T? LastOrDefault<T>(this IList<T>? source, T? defaultValue) =>
        source is { Count: > 0 } ? source[source.Count - 1] : defaultValue;

    /// <summary>
    /// Folds by replacing the result with each item: 3, 5, 8 with default 0 goes 0, 3, 5, 8. The
    /// whole source is read, and the default survives only if there was no element.
    /// </summary>
    [return: NotNullIfNotNull(nameof(defaultValue))]
    public static T? LastOrDefault<T>(this IEnumerable<T>? source, T? defaultValue = default) =>
        source.Aggregate(defaultValue, static (_, item) => item);

    /// <summary>
    /// Searches from the end, so the predicate runs only down to the last match. The form for
    /// sequences has to test every element from the front.
    /// </summary>
    [return: NotNullIfNotNull(nameof(defaultValue))]
    public static T? LastOrDefault<T>(this IList<T>? source, Func<T, bool>? predicate, T? defaultValue)
    {
        if (source is null || predicate is null) return defaultValue;
        for (int i = source.Count - 1; i >= 0; i--)
        {
            if (predicate(source[i])) return source[i];
        }
        return defaultValue;
    }

    [return: NotNullIfNotNull(nameof(defaultValue))]
    public static T? LastOrDefault<T>(this IEnumerable<T>? source, Func<T, bool>? predicate, T? defaultValue = default) =>
        source.Where(predicate).LastOrDefault(defaultValue);

    [return: NotNullIfNotNull(nameof(fallback))]
    public static T? ElementAt<T>(this IEnumerable<T>? source, int index, T? fallback = default)
    {
        if (source is null || index < 0) return fallback;
        foreach (T item in source)
        {
            // The index counts down to the wanted element: index 2 over a, b, c is seen as 2, 1, 0
            // and gives c. Nothing behind that element is read, and an index past the end falls
            // through to the fallback.
            if (index-- == 0) return item;
        }
        return fallback;
    }

    /// <summary>
    /// Folds from left to right, with the seed parameter as the running result. Without a source, a
    /// function or any elements the seed comes back unchanged.
    /// </summary>
    public static TResult Aggregate<TSource, TResult>(
        this IEnumerable<TSource>? source, TResult seed, Func<TResult, TSource, TResult>? aggregateMethod)
    {
        if (source is null || aggregateMethod is null) return seed;
        foreach (TSource item in source) seed = aggregateMethod(seed, item);
        return seed;
    }

    /// <summary>Wraps around on overflow.</summary>
    public static int Sum(this IEnumerable<int>? source) => source.Aggregate(0, static (sum, item) => unchecked(sum + item));

    public static T? Max<T>(this IEnumerable<T>? source) => source.Max(Comparer<T>.Default);

    /// <summary>
    /// A null comparer stays null as a comparison, for which Best gives the default value instead
    /// of falling back to the natural order.
    /// </summary>
    public static T? Max<T>(this IEnumerable<T>? source, IComparer<T>? comparer) =>
        source.Max(comparer is null ? null : new Comparison<T>(comparer.Compare));

    /// <summary>The earliest of the greatest elements.</summary>
    public static T? Max<T>(this IEnumerable<T>? source, Comparison<T>? compare) => Best(source, compare, 1);

    /// <summary>
    /// Gives the greatest projected value, not the element it came from.
    /// </summary>
    public static TResult? Max<TSource, TResult>(this IEnumerable<TSource>? source, Func<TSource, TResult>? select) =>
        source.Select(select).Max();

    /// <summary>
    /// The default comparer puts null before every value, so a null element wins here: "b", null
    /// gives null. In Max it loses to any other element.
    /// </summary>
    public static T? Min<T>(this IEnumerable<T>? source) => source.Min(Comparer<T>.Default);

    public static T? Min<T>(this IEnumerable<T>? source, IComparer<T>? comparer) =>
        source.Min(comparer is null ? null : new Comparison<T>(comparer.Compare));

    /// <summary>The earliest of the least elements.</summary>
    public static T? Min<T>(this IEnumerable<T>? source, Comparison<T>? compare) => Best(source, compare, -1);

    public static TResult? Min<TSource, TResult>(this IEnumerable<TSource>? source, Func<TSource, TResult>? select) =>
        source.Select(select).Min();

    public static List<T> ToList<T>(this IEnumerable<T>? source)
    {
        var list = new List<T>();
        if (source is null) return list;
        foreach (T item in source) list.Add(item);
        return list;
    }

    /// <summary>As long as the collection says it is, whatever its enumerator gives.</summary>
    public static T[] ToArray<T>(this ICollection<T>? source)
    {
        if (source is null) return [];
        var array = new T[source.Count];
        // CopyTo refuses an empty array even at index 0, so the call is left out when there is
        // nothing to copy. If the enumerator gives fewer elements than the count, the rest of the
        // array keeps default values.
        if (array.Length > 0) CopyTo<T>(source, array, 0);
        return array;
    }

    /// <summary>
    /// The length is unknown before the end, so the elements are gathered in a list first.
    /// </summary>
    public static T[] ToArray<T>(this IEnumerable<T>? source) => source.ToList().ToArray();

    public static IDictionary<TKey, TValue> ToDictionary<TSource, TKey, TValue>(
        this IEnumerable<TSource> source_, Func<TSource, TKey> getKey_, Func<TSource, TValue> getValue_) where TKey : notnull
    {
        ArgumentNullException.ThrowIfNull(source_);
        ArgumentNullException.ThrowIfNull(getKey_);
        ArgumentNullException.ThrowIfNull(getValue_);
        var dictionary = new Dictionary<TKey, TValue>();
        // Add throws on a duplicate or null key, so a later element never replaces an earlier one.
        // For each element the key is computed before the value.
        foreach (TSource item in source_) dictionary.Add(getKey_(item), getValue_(item));
        return dictionary;
    }

    /// <summary>Fills the array from the index on and reads no more than fits. An empty array has no index that would do.</summary>
    public static void CopyTo<T>(this IEnumerable<T>? source, T[] array, int index)
    {
        // Checked before the source, so a bad target throws even if there is nothing to copy.
        CheckTarget(array, index);
        if (source is null) return;
        using IEnumerator<T> items = source.GetEnumerator();
        // The bound is tested before MoveNext, so no element is taken that has no place. With
        // length 4, index 2 and five items, slots 2 and 3 are filled and the third item is not
        // read.
        for (; index < array.Length && items.MoveNext(); index++) array[index] = items.Current;
    }

    public static void CopyTo(this IEnumerable? source, Array array, int index)
    {
        CheckTarget(array, index);
        if (source is null) return;
        IEnumerator items = source.GetEnumerator();
        using (items as IDisposable)
        {
            // SetValue checks the type at run time and throws when an element does not fit the
            // element type of the array.
            for (; index < array.Length && items.MoveNext(); index++) array.SetValue(items.Current, index);
        }
    }

    private static void CheckTarget(Array array_, int index)
    {
        ArgumentNullException.ThrowIfNull(array_);
        // The index must name an existing slot, from 0 to Length - 1; an index equal to the length
        // is refused as well.
        if (index < 0 || index >= array_.Length) throw new IndexOutOfRangeException();
    }

    /// <summary>
    /// Shared by Max with sign 1 and Min with sign -1. Comparisons may return any magnitude, so
    /// only their sign is compared, which also works for int.MinValue, a number that cannot be
    /// negated. Equal elements give 0 and leave the earlier one: for Max, 3, 7, 7 ends with the
    /// first 7.
    /// </summary>
    private static T? Best<T>(IEnumerable<T>? source, Comparison<T>? compare, int sign)
    {
        if (source is null || compare is null) return default;
        using IEnumerator<T> items = source.GetEnumerator();
        // An empty source looks the same as a missing one: default, which is 0 for int.
        if (!items.MoveNext()) return default;

        T best = items.Current;
        while (items.MoveNext())
        {
            if (Math.Sign(compare(items.Current, best)) == sign) best = items.Current;
        }
        return best;
    }
}
