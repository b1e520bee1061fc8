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

    public abstract void Add(TKey key_, TValue value_);

    public abstract bool ContainsKey(TKey key_);

    public abstract bool Remove(TKey key_);

    public abstract bool TryGetValue(TKey key_, [MaybeNullWhen(false)] out TValue value_);

    public abstract IEnumerator<KeyValuePair<TKey, TValue>> GetEnumerator();

    /// <summary>Stores what the indexer is given.</summary>
    protected abstract void SetValue(TKey key_, TValue value_);

    public bool IsReadOnly => false;

    public ICollection<TKey> Keys => _keys ??= new KeyCollection(this);

    public ICollection<TValue> Values => _values ??= new ValueCollection(this);

    public TValue this[TKey key_]
    {
        get => TryGetValue(key_, out TValue? value) ? value : throw new KeyNotFoundException();
        set => SetValue(key_, value);
    }

    public void Add(KeyValuePair<TKey, TValue> item_) => Add(item_.Key, item_.Value);

    public bool Contains(KeyValuePair<TKey, TValue> item_) =>
        TryGetValue(item_.Key, out TValue? value) && EqualityComparer<TValue>.Default.Equals(value, item_.Value);

    public bool Remove(KeyValuePair<TKey, TValue> item_) => Contains(item_) && Remove(item_.Key);

    public void CopyTo(KeyValuePair<TKey, TValue>[] array_, int arrayIndex_) => Copy(this, array_, arrayIndex_);

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    private static void Copy<T>(ICollection<T> source_, T[] array, int arrayIndex)
    {
        ArgumentNullException.ThrowIfNull(array);
        if (arrayIndex < 0 || arrayIndex > array.Length) throw new ArgumentOutOfRangeException(nameof(arrayIndex));
        if (array.Length - arrayIndex < source_.Count)
        {
            throw new ArgumentException("Destination array is not large enough. Check array.Length and arrayIndex.");
        }
        foreach (T item in source_) array[arrayIndex++] = item;
    }

    /// <summary>One side of the owner's pairs, read anew each time.</summary>
    public abstract class Collection<T>(BaseDictionary<TKey, TValue> dictionary_) : ICollection<T>, ICollection
    {
        protected readonly IDictionary<TKey, TValue> dictionary = dictionary_;

        protected abstract T GetItem(KeyValuePair<TKey, TValue> pair_);

        public int Count => dictionary.Count;

        public bool IsReadOnly => true;

        public virtual bool Contains(T item_)
        {
            foreach (T item in this)
            {
                if (EqualityComparer<T>.Default.Equals(item, item_)) return true;
            }
            return false;
        }

        public void CopyTo(T[] array_, int arrayIndex_) => Copy(this, array_, arrayIndex_);

        public IEnumerator<T> GetEnumerator()
        {
            foreach (KeyValuePair<TKey, TValue> pair in dictionary) yield return GetItem(pair);
        }

        public void Add(T item_) => throw ReadOnly();

        public bool Remove(T item_) => throw ReadOnly();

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

    public sealed class KeyCollection(BaseDictionary<TKey, TValue> dictionary_) : Collection<TKey>(dictionary_)
    {
        protected override TKey GetItem(KeyValuePair<TKey, TValue> pair_) => pair_.Key;

        public override bool Contains(TKey item_) => dictionary.ContainsKey(item_);
    }

    public sealed class ValueCollection(BaseDictionary<TKey, TValue> dictionary_) : Collection<TValue>(dictionary_)
    {
        protected override TValue GetItem(KeyValuePair<TKey, TValue> pair_) => pair_.Value;
    }
}
