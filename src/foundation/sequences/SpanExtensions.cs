using System;
using System.Collections.Generic;

namespace CV.Core.Extensions;

/// <summary>
/// Operations on spans that allocate nothing. A function by reference gets the slot itself and may change it; over a read-only span it
/// gets a copy. A test without a state runs as one whose state is the test.
/// </summary>
public static partial class SpanExtensions
{
    /// <summary>Gets the caller's state and the element. True to go on.</summary>
    public delegate bool ForEachDelegate<P1, T>(ref P1 state, ref T element);

    public static U Aggregate<T, U>(this ReadOnlySpan<T> span, U seed, Func<U, T, U> aggregator)
    {
        ArgumentNullException.ThrowIfNull(aggregator);
        foreach (T item in span) seed = aggregator(seed, item);
        return seed;
    }

    public static bool Any<T>(this ReadOnlySpan<T> span, Func<T, bool> predicate) => span.FindIndex(predicate) >= 0;

    public static bool Any<T>(this Span<T> span, PredicateByRef<T> predicate) => span.FindIndex(predicate) >= 0;

    public static bool Any<P1, T>(this ReadOnlySpan<T> span, ref P1 param1, Func<P1, T, bool> predicate) =>
        span.FindIndex(param1, predicate) >= 0;

    public static bool Any<P1, T>(this Span<T> span, ref P1 param1, PredicateByRef<P1, T> predicate) =>
        span.FindIndex(ref param1, predicate) >= 0;

    public static int FindIndex<T>(this ReadOnlySpan<T> span, Func<T, bool> predicate) =>
        span.FindIndex(Argument.Required(predicate), PassedInPredicate<T>.Func);

    public static int FindIndex<T>(this ReadOnlySpan<T> span, PredicateByRef<T> predicate) =>
        span.FindIndex(Argument.Required(predicate), static (test, item) => test(ref item));

    public static int FindIndex<T>(this Span<T> span, PredicateByRef<T> predicate)
    {
        ArgumentNullException.ThrowIfNull(predicate);
        return span.FindIndex(ref predicate, PassedInPredicate<T>.Predicate);
    }

    public static int FindIndex<P1, T>(this ReadOnlySpan<T> span, P1 param1, Func<P1, T, bool> predicate)
    {
        ArgumentNullException.ThrowIfNull(predicate);
        for (int i = 0; i < span.Length; i++)
        {
            if (predicate(param1, span[i])) return i;
        }
        return -1;
    }

    public static int FindIndex<P1, T>(this ReadOnlySpan<T> span, ref P1 param1, PredicateByRef<P1, T> predicate)
    {
        ArgumentNullException.ThrowIfNull(predicate);
        for (int i = 0; i < span.Length; i++)
        {
            T item = span[i];
            if (predicate(ref param1, ref item)) return i;
        }
        return -1;
    }

    public static int FindIndex<P1, T>(this Span<T> span, ref P1 param1, PredicateByRef<P1, T> predicate)
    {
        ArgumentNullException.ThrowIfNull(predicate);
        for (int i = 0; i < span.Length; i++)
        {
            if (predicate(ref param1, ref span[i])) return i;
        }
        return -1;
    }

    public static T? FirstOrDefault<T>(this ReadOnlySpan<T> span, Func<T, bool> predicate) =>
        span.FirstOrDefault(Argument.Required(predicate), PassedInPredicate<T>.Func);

    public static T? FirstOrDefault<P1, T>(this ReadOnlySpan<T> span, P1 param1, Func<P1, T, bool> predicate)
    {
        int found = span.FindIndex(param1, predicate);
        return found < 0 ? default : span[found];
    }

    /// <summary>The index at which <paramref name="op"/> stopped, the length when it never did, -1 for an empty span.</summary>
    public static int ForEachUntil<P1, T>(this ReadOnlySpan<T> span, ref P1 state, ForEachDelegate<P1, T> op)
    {
        ArgumentNullException.ThrowIfNull(op);
        for (int i = 0; i < span.Length; i++)
        {
            T item = span[i];
            if (!op(ref state, ref item)) return i;
        }
        return span.IsEmpty ? -1 : span.Length;
    }

    public static int ForEachUntil<P1, T>(this Span<T> span, ref P1 state, ForEachDelegate<P1, T> op)
    {
        ArgumentNullException.ThrowIfNull(op);
        for (int i = 0; i < span.Length; i++)
        {
            if (!op(ref state, ref span[i])) return i;
        }
        return span.IsEmpty ? -1 : span.Length;
    }

    public static PartitionSplit<T> Partition<T>(this Span<T> span, Func<T, bool> predicate)
    {
        ArgumentNullException.ThrowIfNull(predicate);
        return span.Partition(ref predicate, PassedInPredicate<T>.Func);
    }

    public static PartitionSplit<T> Partition<T>(this Span<T> span, PredicateByRef<T> predicate)
    {
        ArgumentNullException.ThrowIfNull(predicate);
        return span.Partition(ref predicate, PassedInPredicate<T>.Predicate);
    }

    public static PartitionSplit<T> Partition<P1, T>(this Span<T> span, scoped ref P1 param1, Func<P1, T, bool> predicate)
    {
        var state = (param1, test: Argument.Required(predicate));
        return span.Partition(ref state, static (ref state, ref item) => state.test(state.param1, item));
    }

    /// <summary>Moves the elements that pass to the front. They keep their order, the others may not.</summary>
    public static PartitionSplit<T> Partition<P1, T>(this Span<T> span, scoped ref P1 param1, PredicateByRef<P1, T> predicate)
    {
        ArgumentNullException.ThrowIfNull(predicate);
        int passed = 0;
        for (int i = 0; i < span.Length; i++)
        {
            if (predicate(ref param1, ref span[i])) Swap(ref span[i], ref span[passed++]);
        }
        return new(span[..passed], span[passed..]);
    }

    public static int Remove<T>(this ref Span<T> span, T val) => span.Remove(val, EqualityComparer<T>.Default);

    public static int Remove<T>(this ref Span<T> span, T val, IEqualityComparer<T> equalityComp) =>
        span.Remove(span.Length, val, equalityComp);

    /// <summary>Drops equal elements among the first ones and shortens the span by their number. The order is lost.</summary>
    public static int Remove<T>(this ref Span<T> span, int length, T val, IEqualityComparer<T> equalityComp)
    {
        Contract.Requires<ArgumentOutOfRangeException>(length <= span.Length);
        ArgumentNullException.ThrowIfNull(equalityComp);
        int kept = length;
        for (int i = 0; i < kept;)
        {
            if (equalityComp.Equals(span[i], val)) Swap(ref span[i], ref span[--kept]);
            else i++;
        }
        int removed = length - kept;
        if (removed > 0) span[length..].CopyTo(span[kept..]);
        span = span[..^removed];
        return removed;
    }

    private static void Swap<T>(ref T a, ref T b) => (a, b) = (b, a);

    /// <summary>Lets a test without a state run through the operations that hand a state on: the state is the test.</summary>
    public static class PassedInPredicate<T>
    {
        public static readonly PredicateByRef<PredicateByRef<T>, T> Predicate =
            static (ref PredicateByRef<T> test, ref T item) => test(ref item);

        public static readonly Func<Func<T, bool>, T, bool> Func = static (test, item) => test(item);
    }
}

/// <summary>The two parts of a partitioned span.</summary>
public readonly ref struct PartitionSplit<T>(Span<T> trueRange, Span<T> falseRange)
{
    public readonly Span<T> TrueRange = trueRange;
    public readonly Span<T> FalseRange = falseRange;
}

/// <summary>A test that gets the element's own slot and may change it.</summary>
public delegate bool PredicateByRef<P1>(ref P1 param1);

/// <summary>A test that gets the element's own slot, and before it a state of the caller; it may change both.</summary>
public delegate bool PredicateByRef<P1, P2>(ref P1 param1, ref P2 param2);
