using System.Collections.Generic;

namespace CV.Core;

/// <summary>How scripts sort: missing values first, numbers of any kind by value, and everything else in its own order.</summary>
public sealed class SortKeyComparer : IComparer<object?>, IComparer<object?[]>
{
    public static readonly SortKeyComparer Instance = new();

    private SortKeyComparer()
    {
    }

    public int Compare(object? x, object? y) => x is null || y is null
        ? (x is null ? 0 : 1) - (y is null ? 0 : 1)
        : ScriptMath.Compare.Invoke(x, y);

    /// <summary>The first keys that differ decide.</summary>
    public int Compare(object?[]? x, object?[]? y)
    {
        for (int i = 0; i < x!.Length; i++)
        {
            int order = Compare(x[i], y![i]);
            if (order != 0) return order;
        }
        return 0;
    }
}
