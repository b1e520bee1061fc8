using System;
using System.Collections.Generic;
using System.Runtime.InteropServices;

namespace CV.Core;

/// <summary>The container that grows. A range that starts at its end is refused, even for no elements.</summary>
public class Container<T> : List<T>, IContainer<T>
{
    public Container()
    {
    }

    public Container(int capacity) : base(capacity)
    {
    }

    public Container(IEnumerable<T> values) : base(values)
    {
    }

    public bool IsFixedSize => false;

    public void UpdateValue(int index, Func<T, T> update_)
    {
        ArgumentNullException.ThrowIfNull(update_);
        this[index] = update_(this[index]);
    }

    public void UpdateValues(Func<T, T> update_)
    {
        ArgumentNullException.ThrowIfNull(update_);
        for (int i = 0; i < Count; i++) this[i] = update_(this[i]);
    }

    public void UpdateValues(Func<T, T> update_, int start, int count)
    {
        ArgumentNullException.ThrowIfNull(update_);
        RequireRange(start, count);
        for (int i = start; i < start + count; i++) this[i] = update_(this[i]);
    }

    public void SetValues(T value) => CollectionsMarshal.AsSpan(this).Fill(value);

    public void SetValues(T value, int start, int count)
    {
        RequireRange(start, count);
        CollectionsMarshal.AsSpan(this).Slice(start, count).Fill(value);
    }

    public IEnumerable<T> ReverseValues()
    {
        for (int i = Count - 1; i >= 0; i--) yield return this[i];
    }

    private void RequireRange(int start_, int count_)
    {
        if (start_ < 0 || start_ >= Count) throw new ArgumentOutOfRangeException(nameof(start_));
        if (count_ < 0 || count_ > Count - start_) throw new ArgumentOutOfRangeException(nameof(count_));
    }
}

/// <summary>A list whose elements are changed in place, one, all or a range at a time.</summary>
public interface IContainer<T> : IList<T>
{
    /// <summary>True when the container can't grow.</summary>
    bool IsFixedSize { get; }

    void UpdateValue(int index, Func<T, T> update_);

    void UpdateValues(Func<T, T> update_);

    void UpdateValues(Func<T, T> update_, int start, int count);

    void SetValues(T value);

    void SetValues(T value, int start, int count);

    /// <summary>The elements from last to first.</summary>
    IEnumerable<T> ReverseValues();
}
