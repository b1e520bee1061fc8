using System.Collections;
using System.Collections.Generic;

namespace CV.Core;

/// <summary>Walks the entries that a dictionary held when the walk was made.</summary>
public class DictionaryEnumerator<K, V> : IDictionaryEnumerator
{
    private readonly DictionaryEntry[] _entries;
    private int _index = -1;

    public DictionaryEnumerator(IDictionary<K, V> dictionary)
    {
        _entries = new DictionaryEntry[dictionary.Count];
        int count = 0;
        foreach ((K key, V value) in dictionary) _entries[count++] = new DictionaryEntry(key!, value);
    }

    public DictionaryEntry Entry => _entries[_index];

    public object Key => Entry.Key;

    public object? Value => Entry.Value;

    public object Current => Entry;

    public bool MoveNext()
    {
        if (_index >= _entries.Length - 1) return false;
        _index++;
        return true;
    }

    public void Reset() => _index = -1;
}
