using System;
using System.Collections;
using System.Collections.Generic;

namespace CV.Core.Collections;

/// <summary>Gives its elements in the order of a comparison. Walking through it shows them as they are stored.</summary>
public class Heap<T> : ICollection<T>, IReadOnlyCollection<T>
{
    private readonly Comparison<T> _compare;
    private readonly List<T> _heap;

    public Heap(Comparison<T> compare) : this(compare, [])
    {
    }

    public Heap(int capacity, Comparison<T> compare) : this(compare, new List<T>(capacity))
    {
    }

    public Heap(IEnumerable<T>? values, Comparison<T> compare) : this(compare, []) => AddRange(values);

    private Heap(Comparison<T> compare, List<T> list)
    {
        ArgumentNullException.ThrowIfNull(compare);
        _compare = compare;
        _heap = list;
    }

    /// <summary>An element that no other one is ordered before.</summary>
    public T Root => _heap[0];

    public int Count => _heap.Count;

    public int Capacity { get => _heap.Capacity; set => _heap.Capacity = value; }

    public bool IsReadOnly => false;

    public void Add(T value)
    {
        _heap.Add(value);
        Heap.HeapUp(_heap, _compare, _heap.Count - 1);
    }

    public void AddRange(IEnumerable<T>? values)
    {
        if (values is null) return;
        int added = _heap.Count;
        _heap.AddRange(values);
        for (; added < _heap.Count; added++) Heap.HeapUp(_heap, _compare, added);
    }

    /// <summary>Takes the root away; false when there is none.</summary>
    public bool Remove()
    {
        if (_heap.Count == 0) return false;
        RemoveAt(0);
        return true;
    }

    public bool Remove(out T? popped)
    {
        popped = _heap.Count > 0 ? Root : default;
        return Remove();
    }

    public bool Remove(T value)
    {
        int index = IndexOf(value);
        if (index >= 0) RemoveAt(index);
        return index >= 0;
    }

    /// <summary>Replaces the root.</summary>
    public void Swap(T root)
    {
        _heap[0] = root;
        Heap.HeapDown(_heap, _compare, 0, _heap.Count);
    }

    public void Clear() => _heap.Clear();

    public bool Contains(T value) => IndexOf(value) >= 0;

    public void CopyTo(T[] array, int index) => _heap.CopyTo(array, index);

    public List<T>.Enumerator GetEnumerator() => _heap.GetEnumerator();

    IEnumerator<T> IEnumerable<T>.GetEnumerator() => GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    /// <summary>The last element takes the place and moves from there to where it belongs.</summary>
    private void RemoveAt(int index)
    {
        int last = _heap.Count - 1;
        T moved = _heap[last];
        _heap.RemoveAt(last);
        if (index == last) return;
        _heap[index] = moved;
        Heap.HeapUp(_heap, _compare, index);
        Heap.HeapDown(_heap, _compare, index, last);
    }

    private int IndexOf(T value)
    {
        // A run of elements ordered after the value that holds an ancestor of every later position rules out the rest.
        int run = 0;
        for (int i = 0; i < _heap.Count; i++)
        {
            if (EqualityComparer<T>.Default.Equals(_heap[i], value)) return i;
            if (_compare(_heap[i], value) <= 0) run = 0;
            else if (run >= (i + 1) / 2) return -1;
            else run++;
        }
        return -1;
    }
}
