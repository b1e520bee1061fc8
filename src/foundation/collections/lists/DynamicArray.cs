using System;
using System.Collections;
using System.Collections.Generic;
using System.Runtime.CompilerServices;

namespace CV.Core.Collections;

/// <summary>
/// A growable list that gives direct access to its storage. References, spans and memory blocks of it hold until the storage is next
/// replaced: when the list grows, or its capacity is set. Nothing notices changes made during a walk.
/// </summary>
/// <remarks>Every test comes in a second form that takes a value to hand on to it, so that a caller needs no capturing lambda.</remarks>
public partial class DynamicArray<T> : IUntypedList<T>, IReadOnlyList<T>
{
    private const int cDefaultCapacity = 4;

    private T[] _array = [];
    private int _count;

    public DynamicArray()
    {
    }

    public DynamicArray(int capacity)
    {
        Contract.Requires<ArgumentException>(capacity >= 0);
        if (capacity > 0) _array = new T[capacity];
    }

    public DynamicArray(IEnumerable<T> items)
    {
        ArgumentNullException.ThrowIfNull(items);
        if (items is ICollection<T> { Count: var count }) Capacity = count;
        InsertRange(0, items);
    }

    public int Count => _count;

    /// <summary>The storage itself, spare slots included.</summary>
    public T[] UnderlyingArray => _array;

    public int Capacity
    {
        get => _array.Length;
        set
        {
            CheckRange(value >= _count);
            if (value == _array.Length) return;
            T[] array = value == 0 ? [] : new T[value];
            AsSpan().CopyTo(array);
            _array = array;
        }
    }

    /// <summary>Reaches every slot of the storage, the spare ones behind the last element too.</summary>
    public ref T this[int index] => ref _array[index];

    public Span<T> AsSpan() => _array.AsSpan(0, _count);

    public Memory<T> AsMemory() => _array.AsMemory(0, _count);

    public void Add(T item) => AddByRef(in item);

    public ref T AddByRef(in T item)
    {
        T added = item;
        EnsureCapacity(_count + 1);
        _array[_count] = added;
        return ref _array[_count++];
    }

    /// <summary>Adds empty elements and gives their slots.</summary>
    public Memory<T> AddCount(int incomingCount)
    {
        int start = _count;
        if (incomingCount > 0)
        {
            EnsureCapacity(start + incomingCount);
            _count += incomingCount;
        }
        return _array.AsMemory(start, incomingCount);
    }

    public Memory<T> AddRange(IEnumerable<T> collection) => InsertRange(_count, collection);

    [OverloadResolutionPriority(1)]
    public Memory<T> AddRange(ReadOnlySpan<T> items)
    {
        Memory<T> added = AddCount(items.Length);
        items.CopyTo(added.Span);
        return added;
    }

    public ref T Insert(int index, in T item)
    {
        CheckRange((uint)index <= (uint)_count);
        T inserted = item;
        OpenGap(index, 1);
        _array[index] = inserted;
        return ref _array[index];
    }

    public Memory<T> InsertRange(int index, IEnumerable<T> items)
    {
        ArgumentNullException.ThrowIfNull(items);
        CheckRange((uint)index <= (uint)_count);
        int end = index;
        if (items is ICollection<T>)
        {
            // Taken out first: the collection may be this very list.
            T[] inserted = [.. items];
            OpenGap(index, inserted.Length);
            inserted.CopyTo(_array, index);
            end += inserted.Length;
        }
        else
        {
            foreach (T item in items) Insert(end++, item);
        }
        return _array.AsMemory(index, end - index);
    }

    public bool Remove(in T item)
    {
        int index = IndexOf(item);
        if (index >= 0) RemoveAt(index);
        return index >= 0;
    }

    public void RemoveAt(int index)
    {
        CheckRange((uint)index < (uint)_count);
        RemoveRange(index, 1);
    }

    public void RemoveRange(int index, int count)
    {
        Range(index, count);
        _array.AsSpan(index + count, _count - index - count).CopyTo(_array.AsSpan(index));
        Shorten(_count - count);
    }

    public int RemoveAll(Func<T, bool> match) => RemoveAll(Argument.Required(match), _test);

    public int RemoveAll<P1>(P1 param1, Func<P1, T, bool> predicate)
    {
        ArgumentNullException.ThrowIfNull(predicate);
        int oldCount = _count, kept = 0;
        for (int i = 0; i < oldCount; i++)
        {
            if (!predicate(param1, _array[i])) _array[kept++] = _array[i];
        }
        Shorten(kept);
        return oldCount - kept;
    }

    /// <summary>Puts the last element in the place of the removed one: quick, but the order is lost.</summary>
    public void SwapBackAndRemove(int index)
    {
        CheckRange((uint)index < (uint)_count);
        _array[index] = _array[_count - 1];
        Shorten(_count - 1);
    }

    public void Clear() => Shorten(0);

    public void TrimExcess() => Capacity = _count;

    public void Sort(IComparer<T>? comparer = null) => Sort(0, _count, comparer);

    public void Sort(int index, IComparer<T>? comparer = null) => Sort(index, _count - index, comparer);

    public void Sort(int index, int count, IComparer<T>? comparer = null) => Range(index, count).Sort(comparer);

    public void Reverse() => AsSpan().Reverse();

    public void Reverse(int index, int count) => Range(index, count).Reverse();

    public T[] ToArray() => AsSpan().ToArray();

    public void CopyTo(T[] array, int arrayIndex = 0) => Array.Copy(_array, 0, array, arrayIndex, _count);

    public void CopyTo(int index, T[] array, int arrayIndex, int count)
    {
        Range(index, count);
        Array.Copy(_array, index, array, arrayIndex, count);
    }

    public DynamicArray<U> ConvertAll<U>(Func<T, U> converter)
    {
        ArgumentNullException.ThrowIfNull(converter);
        return ConvertAll(converter, static (convert, item) => convert(item));
    }

    public DynamicArray<U> ConvertAll<P1, U>(P1 param1, Func<P1, T, U> converter)
    {
        ArgumentNullException.ThrowIfNull(converter);
        var result = new DynamicArray<U>(_count);
        Span<U> converted = result.AddCount(_count).Span;
        for (int i = 0; i < converted.Length; i++) converted[i] = converter(param1, _array[i]);
        return result;
    }

    public void ForEach(Action<T> action)
    {
        ArgumentNullException.ThrowIfNull(action);
        ForEach(action, static (act, item) => act(item));
    }

    /// <summary>Visits what is added on the way too.</summary>
    public void ForEach<P1>(P1 param1, Action<P1, T> action)
    {
        ArgumentNullException.ThrowIfNull(action);
        for (int i = 0; i < _count; i++) action(param1, _array[i]);
    }

    public Enumerator GetEnumerator() => new(this);

    T IList<T>.this[int index] { get => _array[index]; set => _array[index] = value; }

    T IReadOnlyList<T>.this[int index] => _array[index];
    bool ICollection<T>.IsReadOnly => false;
    int IList<T>.IndexOf(T item) => IndexOf(item);
    void IList<T>.Insert(int index, T item) => Insert(index, item);
    bool ICollection<T>.Contains(T item) => Contains(item);
    bool ICollection<T>.Remove(T item) => Remove(item);
    IEnumerator<T> IEnumerable<T>.GetEnumerator() => GetEnumerator();

    private void EnsureCapacity(int desiredSize)
    {
        if (_array.Length >= desiredSize) return;
        Array.Resize(ref _array, Math.Max(desiredSize, _array.Length == 0 ? cDefaultCapacity : 2 * _array.Length));
    }

    private void OpenGap(int index, int length)
    {
        EnsureCapacity(_count + length);
        _array.AsSpan(index, _count - index).CopyTo(_array.AsSpan(index + length));
        _count += length;
    }

    /// <summary>Freed slots are emptied, so that spare slots hold default values.</summary>
    private void Shorten(int count)
    {
        _array.AsSpan(count, _count - count).Clear();
        _count = count;
    }

    private Span<T> Range(int index, int count)
    {
        CheckRange(index >= 0 && count >= 0);
        Contract.Requires<ArgumentException>(_count - index >= count);
        return _array.AsSpan(index, count);
    }

    private static void CheckRange(bool inside) => Contract.Requires<ArgumentOutOfRangeException>(inside);

    public struct Enumerator(DynamicArray<T> owner) : IEnumerator<T>
    {
        private int _index;

        public readonly ref T Current => ref owner[_index - 1];
        readonly T IEnumerator<T>.Current => Current;
        readonly object? IEnumerator.Current => Current;

        public bool MoveNext() => _index++ < owner._count;

        public void Reset() => _index = 0;

        public readonly void Dispose()
        {
        }
    }
}
