using System;
using System.Collections.Generic;

namespace CV.Core;

/// <summary>
/// Values by name. Most scopes hold a handful of names and live for one call: those are searched in place, which takes less time and
/// memory than a dictionary.
/// </summary>
internal struct NameTable
{
    private const int MaxSearched = 8;

    private (string Name, object? Value)[]? _entries;
    private int _count;
    private Dictionary<string, object?>? _index;

    /// <summary>The marks of all names that were ever set.</summary>
    private ulong _marks;

    public object? this[string name_]
    {
        set
        {
            _marks |= MarkOf(name_);
            int i = Find(name_);
            if (_index is not null) _index[name_] = value;
            else if (i >= 0) _entries![i].Value = value;
            else Add(name_, value);
        }
    }

    /// <summary>One bit for a name, which tells most names apart.</summary>
    public static ulong MarkOf(string name_) => name_.Length == 0 ? 1 : 1UL << (name_[0] + name_.Length * 5);

    /// <summary>False when no name of that mark is here, which spares the search.</summary>
    public readonly bool MayHold(ulong mark_) => (_marks & mark_) != 0;

    public readonly bool TryGetValue(string name_, out object? value_)
    {
        if (_index is not null) return _index.TryGetValue(name_, out value_);
        int i = Find(name_);
        value_ = i < 0 ? null : _entries![i].Value;
        return i >= 0;
    }

    public void Remove(string name_)
    {
        _index?.Remove(name_);
        int i = Find(name_);
        if (i < 0) return;
        _entries![i] = _entries[--_count];
        _entries[_count] = default;
    }

    public void Clear()
    {
        _index?.Clear();
        if (_count > 0) Array.Clear(_entries!, 0, _count);
        _count = 0;
        _marks = 0;
    }

    private readonly int Find(string name)
    {
        for (int i = 0; i < _count; i++)
        {
            if (_entries![i].Name == name) return i;
        }
        return -1;
    }

    private void Add(string name, object? value)
    {
        if (_count == MaxSearched)
        {
            _index = new Dictionary<string, object?>(MaxSearched * 2);
            foreach ((string key, object? item) in _entries!) _index.Add(key, item);
            _index.Add(name, value);
            _entries = null;
            _count = 0;
            return;
        }
        if (_entries is null || _entries.Length == _count) Array.Resize(ref _entries, _count == 0 ? 2 : _count * 2);
        _entries[_count++] = (name, value);
    }
}
