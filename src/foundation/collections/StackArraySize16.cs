using System;
using System.Collections;
using System.Collections.Generic;
using System.Diagnostics.CodeAnalysis;
using System.Runtime.CompilerServices;
using CV.Core.Collections;

namespace CV.Core;

/// <summary>A container of exactly 16 elements that lie in the value itself. What would change its size isn't supported.</summary>
public struct StackArraySize16<T> : IContainer<T>, IUntypedList<T>
{
    private const int SIZE = 16;

    private Slots _slots;

    public readonly int Count => SIZE;

    public readonly bool IsFixedSize => true;

    public T this[int index]
    {
        readonly get => _slots[index];
        set => _slots[index] = value;
    }

    public void UpdateValue(int index, Func<T, T> update_)
    {
        ArgumentNullException.ThrowIfNull(update_);
        _slots[index] = update_(_slots[index]);
    }

    public void UpdateValues(Func<T, T> update_) => UpdateValues(update_, 0, SIZE);

    public void UpdateValues(Func<T, T> update_, int start, int count)
    {
        ArgumentNullException.ThrowIfNull(update_);
        foreach (ref T slot in Range(start, count)) slot = update_(slot);
    }

    public void SetValues(T value) => SetValues(value, 0, SIZE);

    public void SetValues(T value, int start, int count) => Range(start, count).Fill(value);

    /// <summary>The elements as they are at the call, from last to first.</summary>
    public readonly IEnumerable<T> ReverseValues()
    {
        for (int i = SIZE - 1; i >= 0; i--) yield return _slots[i];
    }

    /// <summary>Walks the elements as they are at the call.</summary>
    public readonly IEnumerator<T> GetEnumerator()
    {
        for (int i = 0; i < SIZE; i++) yield return _slots[i];
    }

    public readonly int IndexOf(T value)
    {
        ReadOnlySpan<T> slots = _slots;
        return slots.IndexOf(value, null);
    }

    public readonly bool Contains(T value) => IndexOf(value) >= 0;

    /// <summary>Empties the elements; there are still 16 of them.</summary>
    public void Clear() => SetValues(default!);

    public readonly void CopyTo(T[] array_, int index) => CopyTo((Array)array_, index);

    public readonly void CopyTo(Array array_, int index_)
    {
        ArgumentNullException.ThrowIfNull(array_);
        if (index_ < 0 || index_ >= array_.Length) throw new ArgumentOutOfRangeException(nameof(index_));
        if (array_.Length < index_ + SIZE) throw new ArgumentException("The destination is not large enough");
        ReadOnlySpan<T> slots = _slots;
        slots.ToArray().CopyTo(array_, index_);
    }

    readonly bool ICollection<T>.IsReadOnly => false;
    readonly void ICollection<T>.Add(T item) => throw new NotSupportedException();
    readonly bool ICollection<T>.Remove(T item) => throw new NotSupportedException();
    readonly void IList<T>.Insert(int index, T item) => throw new NotSupportedException();
    readonly void IList<T>.RemoveAt(int index) => throw new NotSupportedException();
    readonly int IList.Add(object? value) => throw new NotSupportedException();
    readonly void IList.Insert(int index, object? value) => throw new NotSupportedException();
    readonly void IList.Remove(object? value) => throw new NotSupportedException();

    [UnscopedRef]
    private Span<T> Range(int start_, int count_)
    {
        if (start_ is < 0 or >= SIZE) throw new ArgumentOutOfRangeException(nameof(start_));
        if (count_ < 0 || count_ > SIZE - start_) throw new ArgumentOutOfRangeException(nameof(count_));
        return ((Span<T>)_slots).Slice(start_, count_);
    }

    [InlineArray(SIZE)]
    private struct Slots
    {
        private T _e0;
    }
}
