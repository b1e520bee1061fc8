using System;
using System.Collections.Generic;

namespace CV.Core.Collections;

/// <summary>Gives the smallest element first.</summary>
public class MinHeap<T> : Heap<T> where T : IComparable<T>
{
    private static readonly Comparison<T> _ascending = static (a, b) => a.CompareTo(b);

    public MinHeap() : base(_ascending)
    {
    }

    public MinHeap(int capacity) : base(capacity, _ascending)
    {
    }

    public MinHeap(IEnumerable<T>? values) : base(values, _ascending)
    {
    }
}

/// <summary>Gives the largest element first.</summary>
public class MaxHeap<T> : Heap<T> where T : IComparable<T>
{
    private static readonly Comparison<T> _descending = static (a, b) => b.CompareTo(a);

    public MaxHeap() : base(_descending)
    {
    }

    public MaxHeap(int capacity) : base(capacity, _descending)
    {
    }

    public MaxHeap(IEnumerable<T>? values) : base(values, _descending)
    {
    }
}
