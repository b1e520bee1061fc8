using System;
using System.Buffers;
using System.Collections;
using System.Collections.Generic;
using System.Runtime.CompilerServices;

namespace Stage.Text;

/// <summary>
/// A list with an entry for each letter of a text. The room comes from a pool that all threads share, and goes back there when the list is
/// disposed; without that it is garbage like any other array.
/// </summary>
internal sealed class PooledList<T>(int capacity) : IReadOnlyList<T>, IDisposable
{
    private T[] _items = capacity > 0 ? ArrayPool<T>.Shared.Rent(capacity) : [];

    public int Count { get; private set; }

    /// <summary>Holds until the list grows.</summary>
    public Span<T> Items => _items.AsSpan(0, Count);

    public T this[int index] => Items[index];

    public void Add(in T item)
    {
        if (Count == _items.Length) Grow(Count + 1);
        _items[Count++] = item;
    }

    /// <summary>Adds items that hold anything, to be written.</summary>
    public Span<T> AddRoom(int count)
    {
        if (Count + count > _items.Length) Grow(Count + count);
        Count += count;
        return Items[^count..];
    }

    public void Insert(int index, in T item)
    {
        AddRoom(1);
        Items[index..^1].CopyTo(Items[(index + 1)..]);
        _items[index] = item;
    }

    /// <summary>Leaves the list empty.</summary>
    public void Dispose()
    {
        T[] items = _items;
        (_items, Count) = ([], 0);
        GiveBack(items);
    }

    public IEnumerator<T> GetEnumerator()
    {
        for (int i = 0; i < Count; i++) yield return _items[i];
    }

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    private void Grow(int least)
    {
        T[] before = _items;
        _items = ArrayPool<T>.Shared.Rent(Math.Max(least, before.Length * 2));
        before.AsSpan(0, Count).CopyTo(_items);
        GiveBack(before);
    }

    private static void GiveBack(T[] items)
    {
        if (items.Length > 0) ArrayPool<T>.Shared.Return(items, RuntimeHelpers.IsReferenceOrContainsReferences<T>());
    }
}
