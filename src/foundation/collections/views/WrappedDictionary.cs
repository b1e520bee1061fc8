using System.Collections.Generic;
using System.Diagnostics.CodeAnalysis;

namespace CV.Core;

/// <summary>
/// A dictionary of its own that subclasses watch: they override an operation and call the base to do the work. Keys stand in the order in
/// which they came.
/// </summary>
public class WrappedDictionary<K, V> : BaseDictionary<K, V> where K : notnull
{
    private readonly Dictionary<K, V> _dictionary;

    /// <summary>The plain dictionary would put the next key into the place of a removed one.</summary>
    private bool _hasGaps;

    public WrappedDictionary() => _dictionary = [];

    public WrappedDictionary(IDictionary<K, V> dictionary) => _dictionary = new Dictionary<K, V>(dictionary);

    public WrappedDictionary(int capacity) => _dictionary = new Dictionary<K, V>(capacity);

    public override int Count => _dictionary.Count;

    public override void Clear() => _dictionary.Clear();

    public override void Add(K key, V value)
    {
        CloseGaps();
        _dictionary.Add(key, value);
    }

    public override bool ContainsKey(K key) => _dictionary.ContainsKey(key);

    public override bool Remove(K key)
    {
        bool removed = _dictionary.Remove(key);
        _hasGaps |= removed;
        return removed;
    }

    public override bool TryGetValue(K key, [MaybeNullWhen(false)] out V value) => _dictionary.TryGetValue(key, out value);

    public override IEnumerator<KeyValuePair<K, V>> GetEnumerator() => _dictionary.GetEnumerator();

    /// <summary>Puts the entries into the order of these keys, and those of other keys behind them.</summary>
    protected void Arrange(IEnumerable<K> order)
    {
        K[] keys = [.. order];
        var entries = new Dictionary<K, V>(_dictionary);
        _dictionary.Clear();
        foreach (K key in keys)
        {
            if (entries.Remove(key, out V? value)) _dictionary.Add(key, value);
        }
        foreach ((K key, V value) in entries) _dictionary.Add(key, value);
        _hasGaps = false;
    }

    protected override void SetValue(K key, V value)
    {
        if (_hasGaps && !_dictionary.ContainsKey(key)) CloseGaps();
        _dictionary[key] = value;
    }

    private void CloseGaps()
    {
        if (_hasGaps) Arrange([]);
    }
}
