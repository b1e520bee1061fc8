using System;
using System.Collections.Generic;

namespace CV.Core.Collections;

public partial class DynamicArray<T>
{
    /// <summary>Runs a plain test through the forms that hand a value on.</summary>
    private static readonly Func<Func<T, bool>, T, bool> _test = static (match, item) => match(item);

    public bool Contains(in T item) => IndexOf(item) >= 0;

    public int IndexOf(in T item, int index = 0) => IndexOf(item, index, _count - index);

    public int IndexOf(in T item, int index, int count)
    {
        CheckForward(index, count);
        return Array.IndexOf(_array, item, index, count);
    }

    public int LastIndexOf(in T item) => AsSpan().LastIndexOf(item, null);

    public int LastIndexOf(in T item, int index) => LastIndexOf(item, index, index + 1);

    /// <summary>Searches <paramref name="count"/> elements from the index down.</summary>
    public int LastIndexOf(in T item, int index, int count)
    {
        CheckBackward(index, count);
        return Array.LastIndexOf(_array, item, index, count);
    }

    public int FindIndex(Func<T, bool> match) => FindIndex(Argument.Required(match), _test);

    public int FindIndex(int index, Func<T, bool> match) => FindIndex(index, Argument.Required(match), _test);

    public int FindIndex(int index, int count, Func<T, bool> match) => FindIndex(index, count, Argument.Required(match), _test);

    public int FindIndex<P1>(P1 param1, Func<P1, T, bool> predicate) => FindIndex(0, _count, param1, predicate);

    public int FindIndex<P1>(int index, P1 param1, Func<P1, T, bool> predicate) =>
        FindIndex(index, _count - index, param1, predicate);

    public int FindIndex<P1>(int index, int count, P1 param1, Func<P1, T, bool> predicate)
    {
        CheckForward(index, count);
        ArgumentNullException.ThrowIfNull(predicate);
        for (int i = index; i < index + count; i++)
        {
            if (predicate(param1, _array[i])) return i;
        }
        return -1;
    }

    public int FindLastIndex(Func<T, bool> match) => FindLastIndex(Argument.Required(match), _test);

    public int FindLastIndex(int index, Func<T, bool> match) => FindLastIndex(index, Argument.Required(match), _test);

    public int FindLastIndex(int index, int count, Func<T, bool> match) => FindLastIndex(index, count, Argument.Required(match), _test);

    public int FindLastIndex<P1>(P1 param1, Func<P1, T, bool> predicate) => FindDown(_count - 1, _count, param1, predicate);

    public int FindLastIndex<P1>(int index, P1 param1, Func<P1, T, bool> predicate) =>
        FindLastIndex(index, index + 1, param1, predicate);

    public int FindLastIndex<P1>(int index, int count, P1 param1, Func<P1, T, bool> predicate)
    {
        CheckBackward(index, count);
        return FindDown(index, count, param1, predicate);
    }

    public T? Find(Func<T, bool> match) => Find(Argument.Required(match), _test);

    public T? Find<P1>(P1 param1, Func<P1, T, bool> predicate) => ElementOrDefault(FindIndex(param1, predicate));

    public T? FindLast(Func<T, bool> match) => FindLast(Argument.Required(match), _test);

    public T? FindLast<P1>(P1 param1, Func<P1, T, bool> predicate) => ElementOrDefault(FindLastIndex(param1, predicate));

    public bool Exists(Func<T, bool> match) => Exists(Argument.Required(match), _test);

    public bool Exists<P1>(P1 param1, Func<P1, T, bool> predicate) => FindIndex(param1, predicate) >= 0;

    public bool TrueForAll(Func<T, bool> match) => TrueForAll(Argument.Required(match), _test);

    public bool TrueForAll<P1>(P1 param1, Func<P1, T, bool> predicate)
    {
        ArgumentNullException.ThrowIfNull(predicate);
        for (int i = 0; i < _count; i++)
        {
            if (!predicate(param1, _array[i])) return false;
        }
        return true;
    }

    public DynamicArray<T> FindAll(Func<T, bool> match) => FindAll(Argument.Required(match), _test);

    public DynamicArray<T> FindAll<P1>(P1 param1, Func<P1, T, bool> predicate)
    {
        ArgumentNullException.ThrowIfNull(predicate);
        var found = new DynamicArray<T>();
        for (int i = 0; i < _count; i++)
        {
            if (predicate(param1, _array[i])) found.AddByRef(in _array[i]);
        }
        return found;
    }

    public int BinarySearch(in T item, IComparer<T>? comparer = null) => BinarySearch(0, _count, item, comparer);

    /// <summary>The index of an equal element in the sorted range, or the complement of the place where the item belongs.</summary>
    public int BinarySearch(int index, int count, in T item, IComparer<T>? comparer)
    {
        Range(index, count);
        return Array.BinarySearch(_array, index, count, item, comparer);
    }

    private int FindDown<P1>(int index, int count, P1 param1, Func<P1, T, bool> predicate)
    {
        ArgumentNullException.ThrowIfNull(predicate);
        for (int i = index; i > index - count; i--)
        {
            if (predicate(param1, _array[i])) return i;
        }
        return -1;
    }

    private T? ElementOrDefault(int index) => index < 0 ? default : _array[index];

    private void CheckForward(int index, int count) => CheckRange(index >= 0 && index <= _count && count >= 0 && count <= _count - index);

    private void CheckBackward(int index, int count) => CheckRange(index >= 0 && index < _count && count >= 0 && index - count >= -1);
}
