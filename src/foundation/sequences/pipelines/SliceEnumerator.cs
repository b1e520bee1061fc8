/*
 * Cuts the range from start up to, but not including, end out of a list or another enumerator. The
 * list version jumps straight to start by index, while the other has to step through the elements
 * before it. In both, a start at or beyond the end gives an empty walk.
 */
using System;
using System.Collections;
using System.Collections.Generic;

namespace CV.Core.Linq;

/// <summary>Walks a list from one index up to another.</summary>
public struct SliceEnumerator<T>(IReadOnlyList<T>? values, int start, int end) : IEnumerator<T>, ICountable
{
    /// <summary>
    /// Fixed at construction. With 3 elements, start 1 and end 5 this is 3, so the walk gives
    /// indexes 1 and 2, and the count is 2.
    /// </summary>
    private readonly int _end = Math.Min(end, values?.Count ?? 0);
    private int _index = start - 1;

    public readonly T Current => values![_index];

    readonly object? IEnumerator.Current => Current;

    public bool MoveNext() => _index < _end && ++_index < _end;

    public void Reset() => _index = start - 1;

    public readonly void Dispose()
    {
    }

    public readonly bool TryGetCount(out int count)
    {
        count = Math.Max(_end - start, 0);
        return true;
    }

    public readonly bool TryGetMaxCount(out int maxCount) => TryGetCount(out maxCount);
}

/// <summary>Gives the elements of another enumerator from one position up to another, and reads no further.</summary>
public struct SliceEnumerator<TIter, T>(TIter iter, int start, int end) : IEnumerator<T>, ICountable
    where TIter : IEnumerator<T>, ICountable
{
    private TIter _iter = iter;
    /// <summary>
    /// An empty slice begins at its end, so the inner enumerator is never stepped.
    /// </summary>
    private int _index = start < end ? -1 : end;

    public readonly T Current => _iter.Current;

    readonly object? IEnumerator.Current => Current;

    public bool MoveNext()
    {
        // The index is tested before the inner step, so that no element beyond the slice is
        // pulled. For start 1 and end 3, the inner enumerator steps three times: index 0 is
        // skipped, 1 and 2 are given.
        while (_index < end && ++_index < end && _iter.MoveNext())
        {
            if (_index >= start) return true;
        }
        // Also marks the walk as over when the inner enumerator ran out early, so that it isn't
        // stepped again.
        _index = end;
        return false;
    }

    public void Reset()
    {
        _index = start < end ? -1 : end;
        _iter.Reset();
    }

    public void Dispose() => _iter.Dispose();

    public readonly bool TryGetCount(out int count) => InSlice(_iter.TryGetCount(out int all), all, out count);

    public readonly bool TryGetMaxCount(out int maxCount) => InSlice(_iter.TryGetMaxCount(out int all), all, out maxCount);

    private readonly bool InSlice(bool known, int all, out int count)
    {
        // For start 2 and end 5, 10 inner elements give 3, 4 give 2, and 1 gives 0. More inner
        // elements never give a smaller result, so an upper bound stays one.
        count = known ? Math.Max(Math.Min(end, all) - start, 0) : 0;
        return known;
    }
}
