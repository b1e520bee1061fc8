using System;
using System.Collections.Generic;
using System.Diagnostics.CodeAnalysis;

namespace CV.Linq;

/// <summary>Operators that read several sequences side by side.</summary>
public static partial class Enumerable
{
    /// <summary>
    /// Merges sequences that are each in order already: at every step the element comes that <paramref name="compare"/> puts before
    /// the heads of the other sequences.
    /// </summary>
    public static IEnumerable<T> Coalesce<T>(Func<T, T, bool>? compare, params IEnumerable<T>?[]? sources)
    {
        if (compare is null || sources is null) yield break;

        var heads = new List<IEnumerator<T>>(sources.Length);
        try
        {
            foreach (IEnumerable<T>? source in sources)
            {
                if (source is null) continue;
                heads.Add(source.GetEnumerator());
                Advance(heads, heads.Count - 1);
            }
            while (heads.Count > 0)
            {
                int next = 0;
                for (int i = 1; i < heads.Count; i++)
                {
                    if (compare(heads[i].Current, heads[next].Current)) next = i;
                }
                yield return heads[next].Current;
                Advance(heads, next);
            }
        }
        finally
        {
            foreach (IEnumerator<T> head in heads) head.Dispose();
        }
    }

    /// <summary>
    /// Pairs the elements of two sequences that match, in the order of the left side, and reads each side once. An element takes part
    /// in one pair at most; one without a partner is left out.
    /// </summary>
    public static IEnumerable<KeyValuePair<T, U>> CreateMap<T, U>(
        this IEnumerable<T>? lhs, IEnumerable<U>? rhs, Func<T, U, bool>? mapping)
    {
        if (lhs is null || rhs is null || mapping is null) yield break;
        using IEnumerator<T> left = lhs.GetEnumerator();
        using IEnumerator<U> right = rhs.GetEnumerator();

        // As long as both sides match position by position, nothing needs to be remembered.
        while (true)
        {
            if (!left.MoveNext() || !right.MoveNext()) yield break;
            if (!mapping(left.Current, right.Current)) break;
            yield return new(left.Current, right.Current);
        }

        // Left elements wait in order, the first of them always without a partner; right elements wait for a left one to come.
        var pending = new List<_Mapping<T, U>> { new(left.Current) };
        var cache = new List<U> { right.Current };
        bool leftEnded = false;
        while (!(leftEnded && pending.Count == 0) && right.MoveNext())
        {
            int waiting = IndexOfMatch(pending, right.Current, mapping);
            if (waiting >= 0) pending[waiting] = new(pending[waiting].Value.Key, right.Current);
            else if (!leftEnded) cache.Add(right.Current);

            if (waiting == 0)
            {
                int answered = 0;
                for (; answered < pending.Count && pending[answered].HasValue; answered++) yield return pending[answered].Value;
                pending.RemoveRange(0, answered);
            }

            if (leftEnded) continue;
            if (!left.MoveNext())
            {
                leftEnded = true;
                continue;
            }
            if (!TryTakeMatch(cache, left.Current, mapping, out U? match)) pending.Add(new(left.Current));
            else if (pending.Count > 0) pending.Add(new(left.Current, match));
            else yield return new(left.Current, match);
        }

        foreach (_Mapping<T, U> entry in pending)
        {
            if (entry.HasValue) yield return entry.Value;
        }
        while (!leftEnded && cache.Count > 0 && left.MoveNext())
        {
            if (TryTakeMatch(cache, left.Current, mapping, out U? match)) yield return new(left.Current, match);
        }
    }

    /// <summary>Moves one of the enumerators on, and drops it at its end.</summary>
    private static void Advance<T>(List<IEnumerator<T>> heads, int index)
    {
        IEnumerator<T> head = heads[index];
        if (head.MoveNext()) return;
        heads.RemoveAt(index);
        head.Dispose();
    }

    private static int IndexOfMatch<T, U>(List<_Mapping<T, U>> pending, U right, Func<T, U, bool> mapping)
    {
        for (int i = 0; i < pending.Count; i++)
        {
            if (!pending[i].HasValue && mapping(pending[i].Value.Key, right)) return i;
        }
        return -1;
    }

    private static bool TryTakeMatch<T, U>(List<U> cache, T left, Func<T, U, bool> mapping, [MaybeNullWhen(false)] out U match)
    {
        for (int i = 0; i < cache.Count; i++)
        {
            match = cache[i];
            if (!mapping(left, match)) continue;
            cache.RemoveAt(i);
            return true;
        }
        match = default;
        return false;
    }

    /// <summary>A left element that waits for its turn, with its partner once there is one.</summary>
    private readonly struct _Mapping<T, U>
    {
        public readonly KeyValuePair<T, U> Value;
        public readonly bool HasValue;

        public _Mapping(T left) => Value = new(left, default!);

        public _Mapping(T left, U right)
        {
            Value = new(left, right);
            HasValue = true;
        }
    }
}
