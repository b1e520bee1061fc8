using System.Collections;
using System.Collections.Generic;

namespace CV.Core;

/// <summary>Lets an enumerator stand where a sequence is expected. A second walk goes on where the first one stopped.</summary>
public readonly struct EnumeratorWrapper<T>(IEnumerator<T> enumerator) : IEnumerable<T>
{
    private readonly IEnumerator<T> mEnumerator = enumerator;

    public EnumeratorWrapper(IEnumerable<T> enumerable) : this(enumerable.GetEnumerator())
    {
    }

    public IEnumerator<T> GetEnumerator() => mEnumerator;

    IEnumerator IEnumerable.GetEnumerator() => mEnumerator;
}

/// <summary>Hands out copies of an enumerator, so that every walk starts where the wrapper was made.</summary>
public readonly struct EnumeratorWrapper<T, TEnumerator>(TEnumerator enumerator) : IEnumerable<T>
    where TEnumerator : struct, IEnumerator<T>
{
    private readonly TEnumerator mEnumerator = enumerator;

    public TEnumerator GetEnumerator() => mEnumerator;

    IEnumerator<T> IEnumerable<T>.GetEnumerator() => mEnumerator;

    IEnumerator IEnumerable.GetEnumerator() => mEnumerator;
}
