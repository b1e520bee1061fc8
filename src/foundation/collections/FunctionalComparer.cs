using System;
using System.Collections.Generic;

namespace CV.Core;

public class FunctionalComparer<T>(Func<T, T, int> comparer_) : IComparer<T>
{
    private readonly Func<T, T, int> _comparer = comparer_;

    public static IComparer<T> Create(Func<T, T, int> comparer_) => new FunctionalComparer<T>(comparer_);

    public int Compare(T? x_, T? y_) => _comparer(x_!, y_!);
}
