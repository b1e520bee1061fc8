using System;
using System.Collections;
using System.Collections.Generic;

namespace CV.Core;

/// <summary>
/// Shows a list as one of a more general element type. What is written must be a <typeparamref name="TSource"/> or null.
/// </summary>
public readonly struct ListConverter<T, TSource> : IExtendedList<T> where TSource : T
{
    private readonly List<TSource> _list;

    public ListConverter(List<TSource> list_)
    {
        ArgumentNullException.ThrowIfNull(list_);
        _list = list_;
    }

    public T this[int index] { get => _list[index]; set => _list[index] = (TSource)value!; }

    public int Count => _list.Count;

    bool ICollection<T>.IsReadOnly => false;

    void ICollection<T>.Add(T item) => _list.Add((TSource)item!);

    public void Clear() => _list.Clear();

    public bool Contains(T item) => item is TSource source && _list.Contains(source);

    /// <summary>Copies as many elements as fit.</summary>
    void ICollection<T>.CopyTo(T[] array_, int index)
    {
        ArgumentNullException.ThrowIfNull(array_);
        if (index < 0 || index >= array_.Length) throw new IndexOutOfRangeException();
        for (int i = 0; i < _list.Count && index < array_.Length; i++) array_[index++] = _list[i];
    }

    public bool Remove(T item) => item is TSource source && _list.Remove(source);

    public int IndexOf(T item) => item is TSource source ? _list.IndexOf(source) : -1;

    void IList<T>.Insert(int index, T item) => _list.Insert(index, (TSource)item!);

    public void RemoveAt(int index) => _list.RemoveAt(index);

    public int RemoveAll(Predicate<T> pred) => _list.RemoveAll(item => pred(item));

    public void Sort() => _list.Sort();

    public void Sort(Comparison<T> comp) => _list.Sort((left, right) => comp(left, right));

    public IEnumerator<T> GetEnumerator()
    {
        foreach (TSource item in _list) yield return item;
    }

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
