using System;
using System.Collections;
using System.Collections.Generic;
using System.Linq;

namespace CV.Core;

/// <remarks>
/// Functions of one list. Those with a test or with sort keys get their arguments unevaluated, and evaluate them for each element in a
/// scope of its own, in which the element is "_" unless it is given another name.
/// </remarks>
public static partial class ScriptFunctions
{
    private const string ELEMENT = "_";

    private static readonly object?[] EMPTY_LIST = [];
    private static Dictionary<object, object?> _emptyDictionary = [];

    public static object?[] List() => EMPTY_LIST;

    /// <summary>One dictionary for all, until a caller adds to it.</summary>
    public static Dictionary<object, object?> Dict() => _emptyDictionary is { Count: 0 } empty ? empty : _emptyDictionary = [];

    public static ScriptMath.Range Sequence(int from, int to) => new(from, to);

    public static IList Reverse(IList list) => ScriptMath.Slice(list, -1, 0);

    public static IList ASort(IScriptInspectable? scope, Expression list, params Expression[] keys) =>
        Sort(scope, list, keys, System.Linq.Enumerable.OrderBy);

    public static IList DSort(IScriptInspectable? scope, Expression list, params Expression[] keys) =>
        Sort(scope, list, keys, System.Linq.Enumerable.OrderByDescending);

    /// <summary>The first element that passes the test, or the first at all. The default where there is none.</summary>
    public static object? First(
        IScriptInspectable? scope,
        Expression? list = null, Expression? condition = null, Expression? name = null, Expression? fallback = null)
    {
        using ElementTest? test = Test(scope, condition, name);
        foreach (object? item in list.EvaluateAs<IEnumerable>(scope) ?? EMPTY_LIST)
        {
            if (test?.Passes(item) != false) return item;
        }
        return fallback.EvaluateAs<object>(scope);
    }

    /// <inheritdoc cref="First"/>
    public static object? Last(
        IScriptInspectable? scope,
        Expression? source = null, Expression? condition = null, Expression? name = null, Expression? fallback = null)
    {
        using ElementTest? test = Test(scope, condition, name);
        IList list = Elements(scope, source);
        for (int i = list.Count - 1; i >= 0; i--)
        {
            if (test?.Passes(list[i]) != false) return list[i];
        }
        return fallback.EvaluateAs<object>(scope);
    }

    /// <summary>The position of the element that <see cref="First"/> gives.</summary>
    public static object? IndexOf(
        IScriptInspectable? scope,
        Expression? source = null, Expression? condition = null, Expression? name = null, Expression? fallback = null)
    {
        using ElementTest? test = Test(scope, condition, name);
        IList list = Elements(scope, source);
        for (int i = 0; i < list.Count; i++)
        {
            if (test?.Passes(list[i]) != false) return Boxed.Of(i);
        }
        return fallback.EvaluateAs<object>(scope);
    }

    /// <summary>Without a test, no element passes.</summary>
    public static bool Any(IScriptInspectable? scope, Expression? list = null, Expression? condition = null, Expression? name = null)
    {
        using ElementTest? test = Test(scope, condition, name);
        return test is not null && Elements(scope, list).AnyWhere(test.Passes);
    }

    public static bool None(IScriptInspectable? scope, Expression? list = null, Expression? test = null, Expression? name = null) =>
        !Any(scope, list, test, name);

    /// <summary>Without a test, every element passes.</summary>
    public static bool All(IScriptInspectable? scope, Expression? list = null, Expression? condition = null, Expression? name = null)
    {
        using ElementTest? test = Test(scope, condition, name);
        return test is null || Elements(scope, list).AllWhere(test.Passes);
    }

    /// <inheritdoc cref="All"/>
    public static int Count(IScriptInspectable? scope, Expression? source = null, Expression? condition = null, Expression? name = null)
    {
        using ElementTest? test = Test(scope, condition, name);
        IList list = Elements(scope, source);
        return test is null ? list.Count : list.CountWhere(test.Passes);
    }

    private static ElementTest? Test(IScriptInspectable? scope, Expression? test, Expression? name) =>
        test is null ? null : new ElementTest(scope, test, name);

    private static IList Elements(IScriptInspectable? scope, Expression? list) => list.EvaluateAs<IList>(scope) ?? EMPTY_LIST;

    /// <summary>Sorts by the keys, or by the elements themselves. Equal ones keep their order, whichever way the list is sorted.</summary>
    private static IList Sort(
        IScriptInspectable? scope, Expression list, Expression[] keys,
        Func<IEnumerable<object?>, Func<object?, SortKey>, IEnumerable<object?>> order)
    {
        object?[] items = ScriptConvert.ConvertToArray<object?>(list.Evaluate(scope).UnwrapGettable());
        if (items.Length < 2) return items;
        Context child = Context.Create(scope);
        return order(items, item => keys.Length == 0
            ? new SortKey(item.UnwrapGettable() is null or IComparable
                ? item
                : throw new InvalidCastException($"Sort failed to cast item to IComparable. {item!.GetType().Name}: {item}"))
            : new SortKey(Array.ConvertAll(keys, key => key.EvaluateAs<IComparable>(child.Set(ELEMENT, item))))).ToList();
    }
}
