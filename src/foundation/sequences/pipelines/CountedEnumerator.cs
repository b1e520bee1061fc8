using System.Collections;
using System.Collections.Generic;

namespace CV.Core.Linq;

/// <summary>An enumerator whose number of elements is known beforehand.</summary>
public struct CountedEnumerator<TIter, T>(TIter iter, int count) : IEnumerator<T>, ICountable where TIter : struct, IEnumerator<T>
{
    private TIter _iter = iter;

    public readonly T Current => _iter.Current;

    readonly object? IEnumerator.Current => Current;

    public bool MoveNext() => _iter.MoveNext();

    public void Reset() => _iter.Reset();

    public void Dispose() => _iter.Dispose();

    public readonly bool TryGetCount(out int known)
    {
        known = count;
        return true;
    }

    public readonly bool TryGetMaxCount(out int maxCount) => TryGetCount(out maxCount);
}

/// <summary>Tells how many elements a fresh walk gives, so that a reader can make room for them.</summary>
public interface ICountable
{
    /// <summary>False when the exact number isn't known.</summary>
    bool TryGetCount(out int count);

    /// <summary>False when no upper bound is known.</summary>
    bool TryGetMaxCount(out int maxCount);
}
