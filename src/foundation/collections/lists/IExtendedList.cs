using System;
using System.Collections.Generic;

namespace CV.Core;

/// <summary>A list that sorts itself and drops elements by a test.</summary>
public interface IExtendedList<T> : IList<T>
{
    void Sort();

    void Sort(Comparison<T> comp_);

    /// <summary>Gives the number of elements removed.</summary>
    int RemoveAll(Predicate<T> pred_);
}
