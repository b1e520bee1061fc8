using System;
using System.Collections;
using System.Collections.Generic;

namespace CV.Core.Collections;

/// <summary>The untyped side of a typed list. A value of another type is an invalid cast.</summary>
internal interface IUntypedList<T> : IList<T>, IList
{
    private IList<T> Typed => this;

    object? IList.this[int index] { get => Typed[index]; set => Typed[index] = (T)value!; }

    int ICollection.Count => Typed.Count;
    bool IList.IsFixedSize => false;
    bool IList.IsReadOnly => false;
    bool ICollection.IsSynchronized => false;
    object ICollection.SyncRoot => this;

    int IList.Add(object? value)
    {
        Typed.Add((T)value!);
        return Typed.Count - 1;
    }

    void IList.Clear() => Typed.Clear();
    bool IList.Contains(object? value) => Typed.Contains((T)value!);
    int IList.IndexOf(object? value) => Typed.IndexOf((T)value!);
    void IList.Insert(int index, object? value) => Typed.Insert(index, (T)value!);
    void IList.Remove(object? value) => Typed.Remove((T)value!);
    void IList.RemoveAt(int index) => Typed.RemoveAt(index);

    void ICollection.CopyTo(Array array, int index)
    {
        if (array is { Rank: not 1 }) throw new ArgumentException("Multi dimensional arrays not supported");
        T[] items = [.. Typed];
        Array.Copy(items, 0, array, index, items.Length);
    }

    IEnumerator IEnumerable.GetEnumerator() => Typed.GetEnumerator();
}
