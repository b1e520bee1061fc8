/*
 * Wraps an enumerator that MoveNext creates when there is none and Dispose drops, so a MoveNext
 * after Dispose begins a new walk. Copies made before the first step each ask for their own
 * enumerator; copies made later share one.
 */
using System.Collections;
using System.Collections.Generic;

namespace CV.Core.Linq;

/// <summary>Walks any sequence with the sequence's own enumerator, which it asks for at the first step.</summary>
public struct EnumeratorStruct<T>(IEnumerable<T>? values) : IEnumerator<T>, ICountable
{
    private IEnumerator<T>? _iter;

    public readonly T Current => _iter!.Current;

    readonly object? IEnumerator.Current => Current;

    public bool MoveNext()
    {
        _iter ??= values?.GetEnumerator();
        return _iter is not null && _iter.MoveNext();
    }

    /// <summary>
    /// Dropping the enumerator restarts the walk even where its own Reset throws, as in iterator
    /// methods.
    /// </summary>
    public void Reset() => Dispose();

    public void Dispose()
    {
        _iter?.Dispose();
        _iter = null;
    }

    public readonly bool TryGetCount(out int count)
    {
        // An ICountable has the last word, even when it answers false.
        if (values is ICountable countable) return countable.TryGetCount(out count);
        int? known = values switch
        {
            IReadOnlyCollection<T> collection => collection.Count,
            ICollection<T> collection => collection.Count,
            ICollection collection => collection.Count,
            _ => null,
        };
        count = known ?? 0;
        return known.HasValue;
    }

    public readonly bool TryGetMaxCount(out int maxCount) =>
        values is ICountable countable ? countable.TryGetMaxCount(out maxCount) : TryGetCount(out maxCount);
}
