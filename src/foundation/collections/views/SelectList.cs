using System;
using System.Collections;
using System.Collections.Generic;

namespace CV.Core.Collections;

/// <summary>Shows a list through a projection, which runs anew at every access.</summary>
public class SelectList<TSource, T> : IReadOnlyList<T>
{
    public readonly IReadOnlyList<TSource> Source;
    private readonly Func<TSource, T> _select;

    public SelectList(IReadOnlyList<TSource> source, Func<TSource, T> select)
    {
        ArgumentNullException.ThrowIfNull(source);
        ArgumentNullException.ThrowIfNull(select);
        Source = source;
        _select = select;
    }

    public int Count => Source.Count;

    public T this[int index] => _select(Source[index]);

    public IEnumerator<T> GetEnumerator()
    {
        foreach (TSource item in Source) yield return _select(item);
    }

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}

/// <summary>Shows the results of a list of functions.</summary>
public class SelectList<T>(IReadOnlyList<Func<T>> source) : SelectList<Func<T>, T>(source, static get => get());

public static class SelectList
{
    public static SelectList<TSource, T> Create<TSource, T>(IReadOnlyList<TSource> source, Func<TSource, T> select) => new(source, select);
}
