using System;

namespace CV.Core;

/// <summary>A sort key of several parts, the most significant first.</summary>
public class MultiComparable(params IComparable[] comps_) : IComparable
{
    private readonly IComparable[] _comps = comps_;

    public static MultiComparable Create<T>(T t_, params Func<T, IComparable>[] getComps_) =>
        new(Array.ConvertAll(getComps_, getComp => getComp(t_)));

    public int CompareTo(object? that_)
    {
        if (that_ is not MultiComparable that) throw new InvalidOperationException();
        for (int i = 0; i < _comps.Length; i++)
        {
            int order = _comps[i].CompareTo(that._comps[i]);
            if (order != 0) return order;
        }
        return 0;
    }
}
