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

    public Container(int capacity_) : base(capacity_)
    {
    }

    public Container(IEnumerable<T> values_) : base(values_)
    {
    }

    public bool IsFixedSize => false;

    public void UpdateValue(int index_, Func<T, T> update_)
    {
        ArgumentNullException.ThrowIfNull(update_);
        this[index_] = update_(this[index_]);
    }

    public void UpdateValues(Func<T, T> update_)
    {
        ArgumentNullException.ThrowIfNull(update_);
        for (int i = 0; i < Count; i++) this[i] = update_(this[i]);
    }

    public void UpdateValues(Func<T, T> update_, int start_, int count_)
    {
        ArgumentNullException.ThrowIfNull(update_);
        RequireRange(start_, count_);
        for (int i = start_; i < start_ + count_; i++) this[i] = update_(this[i]);
    }

    public void SetValues(T value_) => CollectionsMarshal.AsSpan(this).Fill(value_);

    public void SetValues(T value_, int start_, int count_)
    {
        RequireRange(start_, count_);
        CollectionsMarshal.AsSpan(this).Slice(start_, count_).Fill(value_);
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

    void UpdateValue(int index_, Func<T, T> update_);

    void UpdateValues(Func<T, T> update_);

    void UpdateValues(Func<T, T> update_, int start_, int count_);

    void SetValues(T value_);

    void SetValues(T value_, int start_, int count_);

    /// <summary>The elements from last to first.</summary>
    IEnumerable<T> ReverseValues();
}
