/*
 * Steps an index over a list and reads each element straight from it; a null list counts as empty.
 */
using System.Collections;
using System.Collections.Generic;

namespace CV.Core.Linq;

/// <summary>Walks a list by its indexes.</summary>
public struct Enumerator<T>(IReadOnlyList<T>? values) : IEnumerator<T>, ICountable
{
    private int _index = -1;

    public readonly T Current => values![_index];

    readonly object? IEnumerator.Current => Current;

    /// <summary>
    /// The first comparison keeps further calls from pushing the index beyond Count: for two
    /// elements it goes -1, 0, 1, 2 and stays at 2.
    /// </summary>
    public bool MoveNext() => values is not null && _index < values.Count && ++_index < values.Count;

    public void Reset() => _index = -1;

    public readonly void Dispose()
    {
    }

    public readonly bool TryGetCount(out int count)
    {
        count = values?.Count ?? 0;
        return true;
    }

    public readonly bool TryGetMaxCount(out int maxCount) => TryGetCount(out maxCount);
}
