using System.Collections.Generic;
using System.Diagnostics.CodeAnalysis;

namespace CV.Core;

/// <summary>A dictionary of its own that subclasses watch: they override an operation and call the base to do the work.</summary>
public class WrappedDictionary<K, V> : BaseDictionary<K, V> where K : notnull
{
    private readonly Dictionary<K, V> _dictionary;

    public WrappedDictionary() => _dictionary = [];

    public WrappedDictionary(IDictionary<K, V> dictionary_) => _dictionary = new Dictionary<K, V>(dictionary_);

    public WrappedDictionary(int capacity_) => _dictionary = new Dictionary<K, V>(capacity_);

    public override int Count => _dictionary.Count;

    public override void Clear() => _dictionary.Clear();

    public override void Add(K key_, V value_) => _dictionary.Add(key_, value_);

    public override bool ContainsKey(K key_) => _dictionary.ContainsKey(key_);

    public override bool Remove(K key_) => _dictionary.Remove(key_);

    public override bool TryGetValue(K key_, [MaybeNullWhen(false)] out V value_) => _dictionary.TryGetValue(key_, out value_);

    public override IEnumerator<KeyValuePair<K, V>> GetEnumerator() => _dictionary.GetEnumerator();

    protected override void SetValue(K key_, V value_) => _dictionary[key_] = value_;
}
