using System;
using System.Collections;
using System.Collections.Generic;

namespace CV.Core;

/// <summary>A dictionary made of eight operations, that every kind of caller can use: typed, read-only and untyped.</summary>
public abstract class BaseDictionary<TKey, TValue> :
    Collections.BaseDictionary<TKey, TValue>, IReadOnlyDictionary<TKey, TValue>, IDictionary
{
    IEnumerable<TKey> IReadOnlyDictionary<TKey, TValue>.Keys => Keys;

    IEnumerable<TValue> IReadOnlyDictionary<TKey, TValue>.Values => Values;

    ICollection IDictionary.Keys => (ICollection)Keys;

    ICollection IDictionary.Values => (ICollection)Values;

    public bool IsFixedSize => false;

    public bool IsSynchronized => throw new NotImplementedException();

    public object SyncRoot => throw new NotImplementedException();

    object? IDictionary.this[object key] { get => this[(TKey)key]; set => this[(TKey)key] = (TValue)value!; }

    void IDictionary.Add(object key, object? value) => Add((TKey)key, (TValue)value!);

    bool IDictionary.Contains(object entryKey) => entryKey is TKey key && ContainsKey(key);

    void IDictionary.Remove(object entryKey)
    {
        if (entryKey is TKey key) Remove(key);
    }

    IDictionaryEnumerator IDictionary.GetEnumerator() => new DictionaryEnumerator<TKey, TValue>(this);

    void ICollection.CopyTo(Array array_, int index_)
    {
        foreach (DictionaryEntry entry in (IDictionary)this) array_.SetValue(entry, index_++);
    }
}
