using System;
using System.Collections;
using System.Collections.Generic;
using System.Diagnostics.CodeAnalysis;

namespace CV.Core.Collections;

/// <summary>
/// A dictionary made of eight operations, with live key and value collections. It shows the typed interface alone:
/// <see cref="CV.Core.BaseDictionary{TKey,TValue}"/> adds the read-only and the untyped one.
/// </summary>
public abstract class BaseDictionary<TKey, TValue> : IDictionary<TKey, TValue>
{
    private KeyCollection? _keys;
    private ValueCollection? _values;

    public abstract int Count { get; }

    public abstract void Clear();

    public abstract void Add(TKey key, TValue value);

    public abstract bool ContainsKey(TKey key);

    public abstract bool Remove(TKey key);

    public abstract bool TryGetValue(TKey key, [MaybeNullWhen(false)] out TValue value);

    public abstract IEnumerator<KeyValuePair<TKey, TValue>> GetEnumerator();

    /// <summary>Stores what the indexer is given.</summary>
    protected abstract void SetValue(TKey key, TValue value);

    public bool IsReadOnly => false;

    public ICollection<TKey> Keys => _keys ??= new KeyCollection(this);

    public ICollection<TValue> Values => _values ??= new ValueCollection(this);

    public TValue this[TKey key]
    {
        get => TryGetValue(key, out TValue? value) ? value : throw new KeyNotFoundException();
        set => SetValue(key, value);
    }

    public void Add(KeyValuePair<TKey, TValue> item) => Add(item.Key, item.Value);

    public bool Contains(KeyValuePair<TKey, TValue> item) =>
        TryGetValue(item.Key, out TValue? value) && EqualityComparer<TValue>.Default.Equals(value, item.Value);

    public bool Remove(KeyValuePair<TKey, TValue> item) => Contains(item) && Remove(item.Key);

    public void CopyTo(KeyValuePair<TKey, TValue>[] array_, int arrayIndex) => Copy(this, array_, arrayIndex);

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    private static void Copy<T>(ICollection<T> source, T[] array, int arrayIndex)
    {
        ArgumentNullException.ThrowIfNull(array);
        if (arrayIndex < 0 || arrayIndex > array.Length) throw new ArgumentOutOfRangeException(nameof(arrayIndex));
        if (array.Length - arrayIndex < source.Count)
        {
            throw new ArgumentException("Destination array is not large enough. Check array.Length and arrayIndex.");
        }
        foreach (T item in source) array[arrayIndex++] = item;
    }

    /// <summary>One side of the owner's pairs, read anew each time.</summary>
    public abstract class Collection<T>(BaseDictionary<TKey, TValue> dictionary) : ICollection<T>, ICollection
    {
        protected readonly IDictionary<TKey, TValue> dictionary = dictionary;

        protected abstract T GetItem(KeyValuePair<TKey, TValue> pair);

        public int Count => this.dictionary.Count;

        public bool IsReadOnly => true;

        public virtual bool Contains(T wanted)
        {
            foreach (T item in this)
            {
                if (EqualityComparer<T>.Default.Equals(item, wanted)) return true;
            }
            return false;
        }

        public void CopyTo(T[] array_, int arrayIndex) => Copy(this, array_, arrayIndex);

        public IEnumerator<T> GetEnumerator()
        {
            foreach (KeyValuePair<TKey, TValue> pair in this.dictionary) yield return GetItem(pair);
        }

        public void Add(T item) => throw ReadOnly();

        public bool Remove(T item) => throw ReadOnly();

        public void Clear() => throw ReadOnly();

        IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

        void ICollection.CopyTo(Array array_, int index_)
        {
            foreach (T item in this) array_.SetValue(item, index_++);
        }

        bool ICollection.IsSynchronized => throw new NotImplementedException();

        object ICollection.SyncRoot => throw new NotImplementedException();

        private static NotSupportedException ReadOnly() => new("Collection is read-only.");
    }

    public sealed class KeyCollection(BaseDictionary<TKey, TValue> dictionary) : Collection<TKey>(dictionary)
    {
        protected override TKey GetItem(KeyValuePair<TKey, TValue> pair) => pair.Key;

        public override bool Contains(TKey item) => this.dictionary.ContainsKey(item);
    }

    public sealed class ValueCollection(BaseDictionary<TKey, TValue> dictionary) : Collection<TValue>(dictionary)
    {
        protected override TValue GetItem(KeyValuePair<TKey, TValue> pair) => pair.Value;
    }
}
