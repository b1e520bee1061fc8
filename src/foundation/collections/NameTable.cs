using System;
using System.Runtime.InteropServices;

namespace CV.Core;

/// <summary>
/// Values by name, for scopes and stored members. Most scopes hold a handful of names and live for one call, and most lookups pass through
/// several of them: so a table takes one array, and a name's hash is made once for all.
/// </summary>
internal struct NameTable
{
    /// <summary>A name stands at its hash or behind it, before the next gap. There is always one.</summary>
    private Entry[]? _entries;

    private int _count;

    /// <summary>Looks at both ends of the name, which tell enough.</summary>
    public static int HashOf(string name)
    {
        if (name.Length < 4) return name.Length == 0 ? 0 : name[0] * 31 + name[^1] + name.Length;
        ReadOnlySpan<byte> bytes = MemoryMarshal.AsBytes(name.AsSpan());
        ulong ends = MemoryMarshal.Read<ulong>(bytes) * 31 + MemoryMarshal.Read<ulong>(bytes[^8..]) + (uint)name.Length;
        return (int)(ends * 0x9E3779B97F4A7C15 >> 40);
    }

    public readonly bool TryGetValue(string name, int hash, out object? value)
    {
        value = null;
        if (_entries is null) return false;
        ref Entry entry = ref _entries[Find(_entries, name, hash)];
        value = entry.Value;
        return entry.Name is not null;
    }

    public void Set(string name, object? value)
    {
        _entries ??= new Entry[4];
        int hash = HashOf(name), i = Find(_entries, name, hash);
        if (_entries[i].Name is null && ++_count * 2 > _entries.Length)
        {
            var larger = new Entry[_entries.Length * 2];
            foreach (Entry entry in _entries)
            {
                if (entry.Name is not null) larger[Find(larger, entry.Name, entry.Hash)] = entry;
            }
            _entries = larger;
            i = Find(larger, name, hash);
        }
        _entries[i] = new Entry(name, value, hash);
    }

    public void Remove(string name)
    {
        if (_entries is null) return;
        int i = Find(_entries, name, HashOf(name));
        if (_entries[i].Name is null) return;
        _entries[i] = default;
        _count--;
        // Entries behind this place may stand there only because it was taken: each of them is put in anew.
        while (_entries[i = i + 1 & _entries.Length - 1] is { Name: not null } entry)
        {
            _entries[i] = default;
            _entries[Find(_entries, entry.Name, entry.Hash)] = entry;
        }
    }

    public void Clear()
    {
        if (_count > 0) Array.Clear(_entries!);
        _count = 0;
    }

    /// <summary>The index of the name's entry, or of the free one where it belongs.</summary>
    private static int Find(Entry[] entries, string name, int hash)
    {
        int i = hash;
        while (true)
        {
            i &= entries.Length - 1;
            ref Entry entry = ref entries[i];
            if (entry.Name is null || entry.Hash == hash && entry.Name == name) return i;
            i++;
        }
    }

    private readonly record struct Entry(string? Name, object? Value, int Hash);
}
