using System;
using System.Collections;
using System.Collections.Generic;

namespace CV.Core.Collections;

/// <summary>A list that is made with the first element. Copies taken after that share it.</summary>
public struct StackList<T> : IList<T>
{
    private static readonly List<T> _emptyList = [];

    private List<T>? _list;

    public readonly int Count => _list?.Count ?? 0;

    public readonly bool IsReadOnly => false;

    public readonly T this[int index] { get => Existing[index]; set => Existing[index] = value; }

    public void Add(T item) => EnsureList(1).Add(item);

    public void Insert(int index, T item) => EnsureList(1).Insert(index, item);

    public readonly bool Remove(T item) => _list?.Remove(item) ?? false;

    public readonly void RemoveAt(int index) => Existing.RemoveAt(index);

    public readonly void RemoveAll(Predicate<T> match) => _list?.RemoveAll(match);

    public readonly void Clear() => _list?.Clear();

    public readonly int IndexOf(T item) => _list?.IndexOf(item) ?? -1;

    public readonly bool Contains(T item) => IndexOf(item) >= 0;

    public readonly void CopyTo(T[] array, int index) => _list?.CopyTo(array, index);

    public readonly List<T>.Enumerator GetEnumerator() => (_list ?? _emptyList).GetEnumerator();

    readonly IEnumerator<T> IEnumerable<T>.GetEnumerator() => GetEnumerator();

    readonly IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    private readonly List<T> Existing => _list ?? throw new IndexOutOfRangeException();

    private List<T> EnsureList(int capacity) => _list ??= new List<T>(capacity);
}
