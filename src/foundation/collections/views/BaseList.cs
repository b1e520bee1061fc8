using System;
using System.Collections;
using System.Collections.Generic;

namespace CV.Core;

/// <summary>
/// A whole list made of <see cref="GetItem"/> and <see cref="Count"/>: read-only and of fixed size until a subclass offers more.
/// Values that come through the untyped interface are converted as scripts convert them.
/// </summary>
public abstract class BaseList<T> : IList<T>, IList
{
    protected virtual T GetItem(int index) => throw new NotImplementedException();

    protected virtual void SetItem(int index, T value) => throw new NotImplementedException();

    public virtual int Count => 0;

    public virtual bool IsReadOnly => true;

    public virtual bool IsFixedSize => true;

    public virtual bool IsSynchronized => false;

    public virtual object SyncRoot => null!;

    public virtual void Add(T item) => throw new NotImplementedException();

    public virtual void Clear() => throw new NotImplementedException();

    public virtual void Insert(int index, T item) => throw new NotImplementedException();

    public virtual bool Remove(T item) => throw new NotImplementedException();

    public virtual void RemoveAt(int index) => throw new NotImplementedException();

    public virtual bool Contains(T item) => IndexOf(item) >= 0;

    public virtual void CopyTo(T[] array, int arrayIndex)
    {
        for (int i = 0; i < Count; i++) array[arrayIndex + i] = this[i];
    }

    public virtual IEnumerator<T> GetEnumerator() => Walk();

    public virtual int IndexOf(T item)
    {
        for (int i = 0; i < Count; i++)
        {
            if (EqualityComparer<T>.Default.Equals(item, this[i])) return i;
        }
        return -1;
    }

    public T this[int index] { get => GetItem(index); set => SetItem(index, value); }

    object? IList.this[int index] { get => GetItem(index); set => SetItem(index, (T)value!); }

    int IList.Add(object? value)
    {
        if (!ScriptConvert.TryConvert<T>(value, out T? item)) return -1;
        Add(item);
        return Count - 1;
    }

    bool IList.Contains(object? value) => ScriptConvert.TryConvert<T>(value, out T? item) && Contains(item);

    int IList.IndexOf(object? value) => ScriptConvert.TryConvert<T>(value, out T? item) ? IndexOf(item) : -1;

    void IList.Insert(int index, object? value) => Insert(index, ScriptConvert.Convert<T>(value));

    void IList.Remove(object? value)
    {
        if (ScriptConvert.TryConvert<T>(value, out T? item)) Remove(item);
    }

    void ICollection.CopyTo(Array array, int index)
    {
        for (int i = 0; i < Count; i++) array.SetValue(this[i], index + i);
    }

    IEnumerator IEnumerable.GetEnumerator() => Walk();

    /// <summary>Reads the count anew at each step, so that a list may grow and shrink meanwhile.</summary>
    private IEnumerator<T> Walk()
    {
        for (int i = 0; i < Count; i++) yield return this[i];
    }
}
