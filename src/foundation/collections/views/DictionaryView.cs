using System;
using System.Collections;
using System.Collections.Generic;
using System.Diagnostics.CodeAnalysis;

namespace CV.Core.Collections;

/// <summary>
/// Shows the entries of an untyped dictionary whose key and value have the requested types. A null value shows only where
/// <typeparamref name="TValue"/> is an optional value type. Counting walks the whole source.
/// </summary>
public class DictionaryView<TKey, TValue> : IReadOnlyDictionary<TKey, TValue>
{
    private static readonly bool _nullableValueType = Nullable.GetUnderlyingType(typeof(TValue)) is not null;

    public readonly KeyCollection Keys;
    public readonly ValueCollection Values;
    private readonly IDictionary _source;

    public DictionaryView(IDictionary source)
    {
        ArgumentNullException.ThrowIfNull(source);
        _source = source;
        Keys = new KeyCollection(this);
        Values = new ValueCollection(this);
    }

    public int Count
    {
        get
        {
            int count = 0;
            foreach (KeyValuePair<TKey, TValue> _ in this) count++;
            return count;
        }
    }

    /// <summary>Answers as the source does: a missing key gives null only where it does there.</summary>
    public TValue this[TKey key] => (TValue)_source[key!]!;

    IEnumerable<TKey> IReadOnlyDictionary<TKey, TValue>.Keys => Keys;

    IEnumerable<TValue> IReadOnlyDictionary<TKey, TValue>.Values => Values;

    public bool ContainsKey(TKey key) => TryGetValue(key, out _);

    public bool TryGetValue(TKey key, [MaybeNullWhen(false)] out TValue value)
    {
        value = default;
        if (key is null || !_source.Contains(key)) return false;
        object? found = _source[key];
        if (found is TValue typed) value = typed;
        return IsVisible(found);
    }

    public Enumerator GetEnumerator() => new(this);

    IEnumerator<KeyValuePair<TKey, TValue>> IEnumerable<KeyValuePair<TKey, TValue>>.GetEnumerator() => GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    private static bool IsVisible(object? value) => value is TValue || (value is null && _nullableValueType);

    public sealed class Enumerator(DictionaryView<TKey, TValue>? view) : IEnumerator<KeyValuePair<TKey, TValue>>
    {
        private readonly IDictionary? _source = view?._source;
        private IDictionaryEnumerator? _iter = view?._source.GetEnumerator();

        public KeyValuePair<TKey, TValue> Current => new((TKey)_iter!.Key, (TValue)_iter.Value!);

        object IEnumerator.Current => Current;

        public bool MoveNext()
        {
            while (_iter is not null && _iter.MoveNext())
            {
                if (_iter.Key is TKey && IsVisible(_iter.Value)) return true;
            }
            return false;
        }

        public void Reset() => _iter = _source?.GetEnumerator();

        public void Dispose() => _iter = null;
    }

    public sealed class KeyCollection(DictionaryView<TKey, TValue> source) : IReadOnlyCollection<TKey>
    {
        public int Count => source.Count;

        public IEnumerator<TKey> GetEnumerator()
        {
            foreach ((TKey key, _) in source) yield return key;
        }

        IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
    }

    public sealed class ValueCollection(DictionaryView<TKey, TValue> source) : IReadOnlyCollection<TValue>
    {
        public int Count => source.Count;

        public IEnumerator<TValue> GetEnumerator()
        {
            foreach ((_, TValue value) in source) yield return value;
        }

        IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
    }
}
