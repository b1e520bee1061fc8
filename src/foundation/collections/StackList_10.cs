using System;
using System.Collections;
using System.Collections.Generic;
using System.Runtime.CompilerServices;

namespace CV.Core.Collections;

/// <summary>A list whose first 10 elements lie in the value itself. Copies share the others.</summary>
public struct StackList_10<T> : IUntypedList<T>, IReadOnlyList<T>
{
    private const int STACK_SIZE = 10;

    private Slots _slots;
    private DynamicArray<T>? _overflow;
    private int _count;

    public readonly int Count => _count;

    public T this[int index]
    {
        readonly get
        {
            CheckIndex(index, _count);
            return index < STACK_SIZE ? _slots[index] : _overflow![index - STACK_SIZE];
        }
        set
        {
            CheckIndex(index, _count);
            if (index < STACK_SIZE) _slots[index] = value;
            else _overflow![index - STACK_SIZE] = value;
        }
    }

    public void Add(T item) => Insert(_count, item);

    public void Insert(int index, T item)
    {
        CheckIndex(index, _count + 1);
        if (index >= STACK_SIZE)
        {
            Overflow.Insert(index - STACK_SIZE, item);
        }
        else
        {
            if (_count >= STACK_SIZE) Overflow.Insert(0, _slots[STACK_SIZE - 1]);
            Span<T> slots = _slots;
            slots[index..^1].CopyTo(slots[(index + 1)..]);
            slots[index] = item;
        }
        _count++;
    }

    public bool Remove(T item)
    {
        int index = IndexOf(item);
        if (index >= 0) RemoveAt(index);
        return index >= 0;
    }

    public void RemoveAt(int index)
    {
        CheckIndex(index, _count);
        if (index >= STACK_SIZE)
        {
            _overflow!.RemoveAt(index - STACK_SIZE);
        }
        else
        {
            Span<T> slots = _slots;
            slots[(index + 1)..].CopyTo(slots[index..]);
            slots[^1] = _count > STACK_SIZE ? _overflow![0] : default!;
            if (_count > STACK_SIZE) _overflow!.RemoveAt(0);
        }
        _count--;
    }

    public void Clear()
    {
        _slots = default;
        _overflow?.Clear();
        _count = 0;
    }

    public readonly int IndexOf(T item)
    {
        for (int i = 0; i < _count; i++)
        {
            if (EqualityComparer<T>.Default.Equals(this[i], item)) return i;
        }
        return -1;
    }

    public readonly bool Contains(T item) => IndexOf(item) >= 0;

    public readonly void CopyTo(T[] array, int index)
    {
        for (int i = 0; i < _count; i++) array[index + i] = this[i];
    }

    /// <summary>Walks the elements in the value as they are at the call.</summary>
    public readonly Enumerator GetEnumerator() => new(in this);

    readonly bool ICollection<T>.IsReadOnly => false;

    readonly IEnumerator<T> IEnumerable<T>.GetEnumerator()
    {
        for (int i = 0; i < _count; i++) yield return this[i];
    }

    private DynamicArray<T> Overflow => _overflow ??= new DynamicArray<T>(1);

    private static void CheckIndex(int index, int end)
    {
        if ((uint)index >= (uint)end) throw new IndexOutOfRangeException();
    }

    public struct Enumerator(in StackList_10<T> list)
    {
        private readonly StackList_10<T> _instance = list;
        private int _index = -1;

        public readonly T Current => _instance[_index];

        public bool MoveNext() => _index < _instance._count && ++_index < _instance._count;

        public void Reset() => _index = -1;
    }

    [InlineArray(STACK_SIZE)]
    private struct Slots
    {
        private T _e0;
    }
}
