using System.Collections;
using System.Collections.Generic;

namespace CV.Core;

/// <summary>A list of its own that subclasses watch: they override an operation and call the base to do the work.</summary>
public class WrappedList<T> : BaseList<T>
{
    protected List<T> _list;

    public WrappedList() => _list = [];

    public WrappedList(int capacity) => _list = new List<T>(capacity);

    public WrappedList(IEnumerable<T> collection) => _list = new List<T>(collection);

    protected override T GetItem(int index) => _list[index];

    protected override void SetItem(int index, T value) => _list[index] = value;

    public override int Count => _list.Count;

    public override bool IsReadOnly => false;

    public override bool IsFixedSize => false;

    public override bool IsSynchronized => false;

    public override object SyncRoot => ((ICollection)_list).SyncRoot;

    public override void Add(T item) => _list.Add(item);

    public override void Clear() => _list.Clear();

    public override void Insert(int index, T item) => _list.Insert(index, item);

    public override bool Remove(T item) => _list.Remove(item);

    public override void RemoveAt(int index) => _list.RemoveAt(index);

    public override bool Contains(T item) => _list.Contains(item);

    public override void CopyTo(T[] array, int arrayIndex) => _list.CopyTo(array, arrayIndex);

    public override IEnumerator<T> GetEnumerator() => _list.GetEnumerator();

    public override int IndexOf(T item) => _list.IndexOf(item);
}
