using System;
using System.Collections.Generic;

namespace CV.Core;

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
