using System;

namespace CV.Core;

/// <summary>
/// The key of an element in a sorted list: one or more script values, the most significant first. A missing value goes before all others,
/// and the rest compare as scripts do, numbers of any kind by value.
/// </summary>
public sealed class SortKey(params object?[] values) : IComparable
{
    private readonly object?[] _values = values;

    public int CompareTo(object? obj)
    {
        object?[] others = ((SortKey)obj!)._values;
        for (int i = 0; i < _values.Length; i++)
        {
            int order = Compare(_values[i].UnwrapGettable(), others[i].UnwrapGettable());
            if (order != 0) return order;
        }
        return 0;
    }

    private static int Compare(object? a, object? b)
    {
        if (a is not null && b is not null) return ScriptMath.Compare.Invoke(a, b);
        return (a is null ? 0 : 1) - (b is null ? 0 : 1);
    }
}
