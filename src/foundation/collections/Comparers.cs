using System;
using System.Collections.Generic;

namespace CV.Core;

/// <summary>
/// A comparison that gets its comparer or function as an argument, so that one sort serves all of them without allocating. Negative when
/// the left item goes first.
/// </summary>
public delegate int CompareDelegate<T, in P>(P param, in T lhs, in T rhs);

public static class CompareWithComparer<T>
{
    public static readonly CompareDelegate<T, IComparer<T>> Delegate =
        static (IComparer<T> comparer, in T lhs, in T rhs) => comparer.Compare(lhs, rhs);

    public static readonly Func<IComparer<T>, T, T, int> FuncDelegate = static (comparer, lhs, rhs) => comparer.Compare(lhs, rhs);
}

public static class CompareWithComparison<T>
{
    public static readonly CompareDelegate<T, Comparison<T>> Delegate =
        static (Comparison<T> comparison, in T lhs, in T rhs) => comparison(lhs, rhs);

    public static readonly Func<Comparison<T>, T, T, int> FuncDelegate = static (comparison, lhs, rhs) => comparison(lhs, rhs);
}

public static class CompareWithFunc<T>
{
    public static readonly CompareDelegate<T, Func<T, T, int>> Delegate =
        static (Func<T, T, int> function, in T lhs, in T rhs) => function(lhs, rhs);
}

/// <summary>Puts the larger sizes first.</summary>
public static class ComparePackingSize<T>
{
    public static readonly CompareDelegate<(T Item, long Size), object?> Delegate =
        static (object? _, in (T Item, long Size) lhs, in (T Item, long Size) rhs) => rhs.Size.CompareTo(lhs.Size);
}

public class FunctionalComparer<T>(Func<T, T, int> comparer) : IComparer<T>
{
    private readonly Func<T, T, int> _comparer = comparer;

    public static IComparer<T> Create(Func<T, T, int> comparer) => new FunctionalComparer<T>(comparer);

    public int Compare(T? x, T? y) => _comparer(x!, y!);
}

/// <summary>A sort key of several parts, the most significant first.</summary>
public class MultiComparable(params IComparable[] comps) : IComparable
{
    private readonly IComparable[] _comps = comps;

    public static MultiComparable Create<T>(T t, params Func<T, IComparable>[] getComps) =>
        new(Array.ConvertAll(getComps, getComp => getComp(t)));

    public int CompareTo(object? other)
    {
        if (other is not MultiComparable that) throw new InvalidOperationException();
        for (int i = 0; i < _comps.Length; i++)
        {
            int order = _comps[i].CompareTo(that._comps[i]);
            if (order != 0) return order;
        }
        return 0;
    }
}
