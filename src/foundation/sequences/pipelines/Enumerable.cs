using System.Collections;
using System.Collections.Generic;

namespace CV.Core.Linq;

/// <summary>
/// A sequence that is a value: its enumerators lie within one another, so that building it and walking it allocates nothing. Each walk
/// starts from the state that is kept here.
/// </summary>
public readonly struct Enumerable<TIter, T>(TIter iter) : IEnumerable<T>, ICountable where TIter : struct, IEnumerator<T>, ICountable
{
    private readonly TIter _iter = iter;

    public TIter GetEnumerator() => _iter;

    IEnumerator<T> IEnumerable<T>.GetEnumerator() => _iter;

    IEnumerator IEnumerable.GetEnumerator() => _iter;

    public bool TryGetCount(out int count) => _iter.TryGetCount(out count);

    public bool TryGetMaxCount(out int maxCount) => _iter.TryGetMaxCount(out maxCount);
}

public static class Enumerable
{
    public static Enumerable<Enumerator<T>, T> Empty<T>() => default;
}
