using System;
using System.Collections;
using System.Collections.Generic;
using System.Diagnostics.CodeAnalysis;
using System.Linq;

namespace CV.Core.Collections;

/// <summary>Shows a dictionary's values through a projection, which runs anew at every access.</summary>
public class SelectDictionary<TKey, TValue, T> : IReadOnlyDictionary<TKey, T>
{
    private readonly IReadOnlyDictionary<TKey, TValue> _data;
    private readonly Func<TValue, T> _select;

    public SelectDictionary(IReadOnlyDictionary<TKey, TValue> data, Func<TValue, T> select)
    {
        ArgumentNullException.ThrowIfNull(data);
        ArgumentNullException.ThrowIfNull(select);
        _data = data;
        _select = select;
    }

    public int Count => _data.Count;

    public IEnumerable<TKey> Keys => _data.Keys;

    public IEnumerable<T> Values => _data.Values.Select(_select);

    public T this[TKey key] => _select(_data[key]);

    public bool ContainsKey(TKey key) => _data.ContainsKey(key);

    public bool TryGetValue(TKey key, [MaybeNullWhen(false)] out T result)
    {
        bool found = _data.TryGetValue(key, out TValue? value);
        result = found ? _select(value!) : default;
        return found;
    }

    public IEnumerator<KeyValuePair<TKey, T>> GetEnumerator()
    {
        foreach ((TKey key, TValue value) in _data) yield return new KeyValuePair<TKey, T>(key, _select(value));
    }

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}

public static class SelectDictionary
{
    public static SelectDictionary<TKey, TValue, T> Create<TKey, TValue, T>(
        IReadOnlyDictionary<TKey, TValue> data, Func<TValue, T> select) => new(data, select);
}
