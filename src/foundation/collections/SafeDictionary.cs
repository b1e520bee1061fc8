using System;
using System.Collections;
using System.Collections.Generic;
using System.Linq;

namespace CV.Core;

/// <summary>A dictionary that takes a null key, always its first entry, and answers an absent key with a computed default.</summary>
public class SafeDictionary<TKey, TValue> : IDictionary<TKey, TValue>, IReadOnlyDictionary<TKey, TValue> where TKey : notnull
{
    private static readonly Func<TKey?, TValue> _noDefault = static _ => default!;

    private readonly Dictionary<TKey, TValue> _data;
    private readonly Func<TKey?, TValue> _getDefault;
    private readonly SelectCollection<TKey> _keys;
    private readonly SelectCollection<TValue> _values;
    private KeyValuePair<TKey, TValue>? _nullKeyValue;

    public SafeDictionary(Func<TKey?, TValue>? getDefault = null) : this(0, null, getDefault)
    {
    }

    public SafeDictionary(int capacity, Func<TKey?, TValue>? getDefault = null) : this(capacity, null, getDefault)
    {
    }

    public SafeDictionary(IEqualityComparer<TKey>? comparer, Func<TKey?, TValue>? getDefault = null) : this(0, comparer, getDefault)
    {
    }

    public SafeDictionary(int capacity, IEqualityComparer<TKey>? comparer, Func<TKey?, TValue>? getDefault = null)
        : this(new Dictionary<TKey, TValue>(capacity, comparer), getDefault, null)
    {
    }

    public SafeDictionary(IDictionary<TKey, TValue> source, Func<TKey?, TValue>? getDefault = null) : this(source, null, getDefault)
    {
    }

    /// <summary>Takes the null key over from another safe dictionary, but not its default.</summary>
    public SafeDictionary(IDictionary<TKey, TValue> source, IEqualityComparer<TKey>? comparer, Func<TKey?, TValue>? getDefault = null)
        : this(
            new Dictionary<TKey, TValue>((source as SafeDictionary<TKey, TValue>)?._data ?? source, comparer),
            getDefault,
            (source as SafeDictionary<TKey, TValue>)?._nullKeyValue)
    {
    }

    private SafeDictionary(Dictionary<TKey, TValue> data, Func<TKey?, TValue>? getDefault, KeyValuePair<TKey, TValue>? nullKeyValue)
    {
        _data = data;
        _getDefault = getDefault ?? _noDefault;
        _nullKeyValue = nullKeyValue;
        _keys = new SelectCollection<TKey>(this, static pair => pair.Key);
        _values = new SelectCollection<TValue>(this, static pair => pair.Value);
    }

    public TValue this[TKey? key]
    {
        get
        {
            TryGetValue(key, out TValue result);
            return result;
        }
        set
        {
            if (key is null) _nullKeyValue = new(default!, value);
            else _data[key] = value;
        }
    }

    public int Count => _data.Count + (_nullKeyValue.HasValue ? 1 : 0);

    public bool IsReadOnly => false;

    public ICollection<TKey> Keys => _keys;

    public ICollection<TValue> Values => _values;

    IEnumerable<TKey> IReadOnlyDictionary<TKey, TValue>.Keys => _keys;

    IEnumerable<TValue> IReadOnlyDictionary<TKey, TValue>.Values => _values;

    /// <summary>Gives the computed default together with false.</summary>
    public bool TryGetValue(TKey? key, out TValue result)
    {
        if (key is not null && _data.TryGetValue(key, out result!)) return true;
        bool found = key is null && _nullKeyValue.HasValue;
        result = found ? _nullKeyValue!.Value.Value : _getDefault(key);
        return found;
    }

    public bool ContainsKey(TKey? key) => key is null ? _nullKeyValue.HasValue : _data.ContainsKey(key);

    public bool Contains(KeyValuePair<TKey, TValue> item) =>
        TryGetValue(item.Key, out TValue found) && EqualityComparer<TValue>.Default.Equals(found, item.Value);

    public void Add(TKey? key, TValue value)
    {
        if (key is not null) _data.Add(key, value);
        else if (_nullKeyValue.HasValue) throw new ArgumentException("an element with the same key already exists");
        else this[key] = value;
    }

    public void Add(KeyValuePair<TKey, TValue> item) => Add(item.Key, item.Value);

    public bool Remove(TKey? key)
    {
        if (key is not null) return _data.Remove(key);
        bool found = _nullKeyValue.HasValue;
        _nullKeyValue = null;
        return found;
    }

    public bool Remove(KeyValuePair<TKey, TValue> item) => Contains(item) && Remove(item.Key);

    public void Clear()
    {
        _nullKeyValue = null;
        _data.Clear();
    }

    public void CopyTo(KeyValuePair<TKey, TValue>[] array, int index)
    {
        if (_nullKeyValue is { } first) array[index++] = first;
        ((ICollection<KeyValuePair<TKey, TValue>>)_data).CopyTo(array, index);
    }

    public IEnumerator<KeyValuePair<TKey, TValue>> GetEnumerator()
    {
        if (_nullKeyValue is { } first) yield return first;
        foreach (KeyValuePair<TKey, TValue> pair in _data) yield return pair;
    }

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    /// <summary>The keys or the values as they are now.</summary>
    private sealed class SelectCollection<T>(SafeDictionary<TKey, TValue> owner, Func<KeyValuePair<TKey, TValue>, T> select)
        : ICollection<T>
    {
        public int Count => owner.Count;

        public bool IsReadOnly => true;

        public bool Contains(T value) => owner.Select(select).Contains(value);

        public void CopyTo(T[] array, int arrayIndex)
        {
            foreach (T item in this) array[arrayIndex++] = item;
        }

        public IEnumerator<T> GetEnumerator() => owner.Select(select).GetEnumerator();

        IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

        public void Add(T item) => throw new NotSupportedException();

        public void Clear() => throw new NotSupportedException();

        public bool Remove(T item) => throw new NotSupportedException();
    }
}
