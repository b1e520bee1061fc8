/*
 * Builds pipelines over lists as nested struct enumerators and folds them into single values. Each
 * operation wraps one enumerator in another and returns it inside an Enumerable, so a chain of
 * calls shows in the type of its result. For lists, Select and Where both end in SelectIf, while
 * Take, Skip, TakeSlice and Slice turn their arguments into a start and an end index for a
 * SliceEnumerator. The Aggregate family and Sum run such an enumerator to its end in Fold.
 */
using System;
using System.Collections.Generic;
using CV.Core.Linq;

namespace CV.Core.Extensions;

/// <summary>
/// Operations on lists that allocate nothing: pipelines that are values, folds over them, and searches. Importing this namespace gives
/// <c>list.Where(…)</c> another meaning.
/// </summary>
public static partial class LinqExtensions
{
    public static Enumerable<Enumerator<T>, T> ToEnumerable<T>(this IReadOnlyList<T>? list) => new(new(list));

    /// <summary>
    /// The static type decides: a List&lt;T&gt; binds to the overload for IReadOnlyList&lt;T&gt;,
    /// the more specific target, while the same list held as IEnumerable&lt;T&gt; comes here.
    /// </summary>
    public static Enumerable<EnumeratorStruct<T>, T> ToEnumerable<T>(this IEnumerable<T>? sequence) => new(new(sequence));

    /// <summary>
    /// The dictionary's own enumerator does not expose a length, so Count travels beside it. A null
    /// dictionary throws here at once.
    /// </summary>
    public static Enumerable<CountedEnumerator<Dictionary<K, V>.Enumerator, KeyValuePair<K, V>>, KeyValuePair<K, V>> ToEnumerable<K, V>(
        this Dictionary<K, V> dictionary) where K : notnull => new(new(dictionary.GetEnumerator(), dictionary.Count));

    public static Enumerable<SelectWhere<Enumerator<T>, T, U>, U> Select<T, U>(this IReadOnlyList<T>? list, Func<T, U> select) =>
        list.SelectIf(select, FuncUtil<T>.ReturnTrue);

    /// <summary>
    /// Goes on from an existing pipeline by wrapping its enumerator: list.Where(f).Select(g) has
    /// the enumerator SelectWhere&lt;SelectWhere&lt;Enumerator&lt;T&gt;, T, T&gt;, T, U&gt;.
    /// </summary>
    public static Enumerable<SelectWhere<TIter, T, U>, U> Select<TIter, T, U>(this Enumerable<TIter, T> pipeline, Func<T, U> select)
        where TIter : struct, IEnumerator<T>, ICountable => new(new(pipeline.GetEnumerator(), select, FuncUtil<T>.ReturnTrue));

    /// <summary>
    /// The delegate gets param as its first argument, so a static lambda can use outside values
    /// without a closure.
    /// </summary>
    public static Enumerable<SelectWhere<Enumerator<T>, P, T, U>, U> Select<P, T, U>(
        this IReadOnlyList<T>? list, P param, Func<P, T, U> select) => list.SelectIf(param, select, FuncUtil<P, T>.ReturnTrue);

    public static Enumerable<SelectWhere<Enumerator<T>, T, T>, T> Where<T>(this IReadOnlyList<T>? list, Func<T, bool>? where) =>
        list.SelectIf(FuncUtil<T>.ReturnSelf, where);

    public static Enumerable<SelectWhere<TIter, T, T>, T> Where<TIter, T>(this Enumerable<TIter, T> pipeline, Func<T, bool>? where)
        where TIter : struct, IEnumerator<T>, ICountable => new(new(pipeline.GetEnumerator(), FuncUtil<T>.ReturnSelf, where));

    public static Enumerable<SelectWhere<Enumerator<T>, P, T, T>, T> Where<P, T>(
        this IReadOnlyList<T>? list, P param, Func<P, T, bool>? where) => list.SelectIf(param, FuncUtil<P, T>.ReturnParam2, where);

    public static Enumerable<SelectWhere<Enumerator<T>, T, U>, U> SelectIf<T, U>(
        this IReadOnlyList<T>? list, Func<T, U> select, Func<T, bool>? where) => new(new(new(list), select, where));

    public static Enumerable<SelectWhere<Enumerator<T>, P, T, U>, U> SelectIf<P, T, U>(
        this IReadOnlyList<T>? list, P param, Func<P, T, U> select, Func<P, T, bool>? where) => new(new(new(list), param, select, where));

    public static Enumerable<SliceEnumerator<T>, T> Take<T>(this IReadOnlyList<T>? list, int count) => new(new(list, 0, count));

    public static Enumerable<SliceEnumerator<T>, T> Skip<T>(this IReadOnlyList<T>? list, int count) => new(new(list, count, int.MaxValue));

    /// <summary>
    /// Adds as long because start + count may exceed an int: start 5 with count int.MaxValue would
    /// turn negative, but here ends at int.MaxValue.
    /// </summary>
    public static Enumerable<SliceEnumerator<T>, T> TakeSlice<T>(this IReadOnlyList<T>? list, int start, int count) =>
        new(new(list, start, (int)Math.Min((long)start + count, int.MaxValue)));

    /// <summary>The elements from one index up to another. Negative indexes count from the end.</summary>
    public static Enumerable<SliceEnumerator<T>, T> Slice<T>(this IReadOnlyList<T>? list, int start, int end)
    {
        // In a list of 5, -2 becomes 3 and -9 becomes 0 rather than staying negative. The length
        // is read now, so later changes to the list do not move the bounds.
        int FromStart(int index) => index < 0 ? Math.Max(index + LengthOf(list), 0) : index;
        return new(new(list, FromStart(start), FromStart(end)));
    }

    public static Enumerable<ConcatEnumerator<Enumerator<T>, Enumerator<T>, T>, T> Concat<T>(
        this IReadOnlyList<T>? first, IReadOnlyList<T>? second) => new(new(new(first), new(second)));

    public static U Aggregate<T, U>(this IReadOnlyList<T>? list, U seed, Func<U, T, U> aggregator) =>
        Fold(new Enumerator<T>(list), seed, aggregator);

    public static U Aggregate<T, U>(this IReadOnlyList<T>? list, int start, int length, U seed, Func<U, T, U> aggregator) =>
        Fold(list.TakeSlice(start, length).GetEnumerator(), seed, aggregator);

    public static U AggregateIf<T, U>(this IReadOnlyList<T>? list, U seed, Func<T, bool> predicate, Func<U, T, U> aggregator) =>
        list.AggregateIf(0, LengthOf(list), seed, predicate, aggregator);

    public static U AggregateIf<T, U>(
        this IReadOnlyList<T>? list, int start, int length, U seed, Func<T, bool> predicate, Func<U, T, U> aggregator)
    {
        ArgumentNullException.ThrowIfNull(aggregator);
        // Where takes a nullable predicate, so this check is what makes null an error here.
        ArgumentNullException.ThrowIfNull(predicate);
        return Fold(list.TakeSlice(start, length).Where(predicate).GetEnumerator(), seed, aggregator);
    }

    /// <summary>Wraps around on overflow.</summary>
    public static int Sum<T>(this IReadOnlyList<T>? list, Func<T, int> selector) =>
        Fold(list.Select(Argument.Required(selector)).GetEnumerator(), 0, static (int sum, int value) => unchecked(sum + value));

    public static int Sum(this IReadOnlyList<int>? list) => list.Sum(FuncUtil<int>.ReturnSelf);

    /// <summary>
    /// The struct constraint lets MoveNext and Current be called without boxing. An enumerator
    /// without elements gives back the seed untouched.
    /// </summary>
    private static U Fold<TIter, T, U>(TIter iter, U seed, Func<U, T, U> aggregator) where TIter : struct, IEnumerator<T>
    {
        ArgumentNullException.ThrowIfNull(aggregator);
        while (iter.MoveNext()) seed = aggregator(seed, iter.Current);
        return seed;
    }
}
