using System;
using System.Collections;
using System.Collections.Generic;

namespace CV.Core;

/// <summary>A window onto a list, which stays live.</summary>
public class ReadOnlyIndexableRange<T> : IReadOnlyList<T>
{
    private readonly IReadOnlyList<T> _values;
    private readonly int _start;

    public ReadOnlyIndexableRange(IReadOnlyList<T> values, int start, int count)
    {
        ArgumentNullException.ThrowIfNull(values);
        if (start < 0 || start > values.Count) throw new ArgumentOutOfRangeException(nameof(start));
        if (count < 0 || count > values.Count - start) throw new ArgumentOutOfRangeException(nameof(count));
        _values = values;
        _start = start;
        Count = count;
    }

    public int Count { get; }

    public T this[int index] => index >= 0 && index < Count ? _values[_start + index] : throw new IndexOutOfRangeException();

    public IEnumerator<T> GetEnumerator()
    {
        for (int i = 0; i < Count; i++) yield return _values[_start + i];
    }

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
