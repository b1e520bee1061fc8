using System;
using System.Threading;

namespace CV.Core;

/// <summary>
/// Remembers what was found for pairs of types. Every operator and every conversion asks it, so reading takes no lock and compares
/// nothing but references.
/// </summary>
internal sealed class TypePairCache<T> where T : class
{
    private readonly Lock _lock = new();

    /// <summary>An entry stands at its hash or behind it, before the next gap. There is always one.</summary>
    private Entry?[] _entries = new Entry?[64];

    private int _count;

    /// <summary>True also for a pair that is known to have nothing.</summary>
    public bool TryGet(Type type1, Type type2, out T? value)
    {
        Entry?[] entries = Volatile.Read(ref _entries);
        int i = HashOf(type1, type2);
        while (entries[i & (entries.Length - 1)] is { } entry)
        {
            if (ReferenceEquals(entry.Type1, type1) && ReferenceEquals(entry.Type2, type2))
            {
                value = entry.Value;
                return true;
            }
            i++;
        }
        value = null;
        return false;
    }

    public void Add(Type type1, Type type2, T? value)
    {
        lock (_lock)
        {
            if (TryGet(type1, type2, out _)) return;
            if (++_count * 2 > _entries.Length)
            {
                var larger = new Entry?[_entries.Length * 2];
                foreach (Entry? entry in _entries)
                {
                    if (entry is not null) Insert(larger, entry);
                }
                Volatile.Write(ref _entries, larger);
            }
            Insert(_entries, new Entry(type1, type2, value));
        }
    }

    public void Clear()
    {
        lock (_lock)
        {
            _count = 0;
            Volatile.Write(ref _entries, new Entry?[64]);
        }
    }

    private static void Insert(Entry?[] entries, Entry entry)
    {
        int i = HashOf(entry.Type1, entry.Type2);
        while (entries[i & (entries.Length - 1)] is not null) i++;
        Volatile.Write(ref entries[i & (entries.Length - 1)], entry);
    }

    private static int HashOf(Type type1, Type type2) => (int)((ulong)(type1.TypeHandle.Value * 31 + type2.TypeHandle.Value) >> 4);

    private sealed record Entry(Type Type1, Type Type2, T? Value);
}
