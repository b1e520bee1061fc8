using System;
using System.Collections;
using System.Collections.Generic;
using System.Linq;

namespace CV.Core;

/// <remarks>Functions of any number of values. A single argument that is a list stands for its elements.</remarks>
public static partial class ScriptFunctions
{
    /// <summary>Of equal values the last. Null for none, and in place of all that come before a null.</summary>
    public static object? Min(params object?[] items) => Best(items, LessThan);

    /// <inheritdoc cref="Min"/>
    public static object? Max(params object?[] items) => Best(items, GreaterThan);

    /// <summary>Values are added; if there is a list among them, the elements of all are joined instead.</summary>
    public static object? Sum(params object?[] values)
    {
        object?[] items = Items(values).Cast<object?>().ToArray();
        if (items.Length == 0) return null;
        return items.Any(item => item.UnwrapGettable() is IList)
            ? items.SelectMany(item => item.UnwrapGettable() is IList list ? list.Cast<object?>() : [item]).ToArray()
            : HelperExtensions.Sum(items);
    }

    public static object? Avg(params object?[] values)
    {
        object?[] items = Items(values).Cast<object?>().ToArray();
        return items.Length switch
        {
            0 => throw new InvalidOperationException("There is no average of no values"),
            1 => items[0],
            _ => HelperExtensions.Avg(items),
        };
    }

    public static FixedPointNumber RMS(FixedPointNumber[] items) => items.Length == 0
        ? FixedPointNumber.Zero
        : (items.Aggregate(FixedPointNumber.Zero, (sum, item) => sum + item * item) / items.Length).Sqrt();

    /// <summary>The first of all that are equal to scripts.</summary>
    public static IList Unique(params object?[] values)
    {
        IList items = Items(values);
        if (items.Count < 2) return items;
        var unique = new List<object?>();
        foreach (object? item in items)
        {
            if (!unique.Exists(seen => EqualTo(seen, item))) unique.Add(item);
        }
        return unique;
    }

    /// <summary>How often each value occurs. Numbers of different kinds count apart.</summary>
    public static Dictionary<object, object?> CountUnique(params object?[] items)
    {
        var counts = new Dictionary<object, object?>();
        foreach (object? item in Items(items))
        {
            object key = item.UnwrapGettable()!;
            counts[key] = (long)counts.GetValueOrDefault(key, 0L)! + 1;
        }
        return counts;
    }

    private static IList Items(object?[] args) => args is [var only] && only.UnwrapGettable() is IList list ? list : args;

    private static object? Best(object?[] args, Func<object?, object?, bool> isBetter)
    {
        IList items = Items(args);
        if (items.Count == 0) return null;
        object? best = items[0];
        for (int i = 1; i < items.Count; i++)
        {
            if (!isBetter(best, items[i])) best = items[i];
        }
        return best;
    }
}
