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

    public static ScriptMath.Range Sequence(int from_, int to_) => new(from_, to_);

    public static IList Reverse(IList list_) => ScriptMath.Slice(list_, -1, 0);

    public static IList ASort(IScriptInspectable? scope_, Expression list_, params Expression[] keys_) =>
        Sort(scope_, list_, keys_, System.Linq.Enumerable.OrderBy);

    public static IList DSort(IScriptInspectable? scope_, Expression list_, params Expression[] keys_) =>
        Sort(scope_, list_, keys_, System.Linq.Enumerable.OrderByDescending);

    /// <summary>The first element that passes the test, or the first at all. The default where there is none.</summary>
    public static object? First(
        IScriptInspectable? scope_,
        Expression? list_ = null, Expression? test_ = null, Expression? name_ = null, Expression? default_ = null)
    {
        using ElementTest? test = Test(scope_, test_, name_);
        foreach (object? item in list_.EvaluateAs<IEnumerable>(scope_) ?? EMPTY_LIST)
        {
            if (test?.Passes(item) != false) return item;
        }
        return default_.EvaluateAs<object>(scope_);
    }

    /// <inheritdoc cref="First"/>
    public static object? Last(
        IScriptInspectable? scope_,
        Expression? list_ = null, Expression? test_ = null, Expression? name_ = null, Expression? default_ = null)
    {
        using ElementTest? test = Test(scope_, test_, name_);
        IList list = Elements(scope_, list_);
        for (int i = list.Count - 1; i >= 0; i--)
        {
            if (test?.Passes(list[i]) != false) return list[i];
        }
        return default_.EvaluateAs<object>(scope_);
    }

    /// <summary>The position of the element that <see cref="First"/> gives.</summary>
    public static object? IndexOf(
        IScriptInspectable? scope_,
        Expression? list_ = null, Expression? test_ = null, Expression? name_ = null, Expression? default_ = null)
    {
        using ElementTest? test = Test(scope_, test_, name_);
        IList list = Elements(scope_, list_);
        for (int i = 0; i < list.Count; i++)
        {
            if (test?.Passes(list[i]) != false) return Boxed.Of(i);
        }
        return default_.EvaluateAs<object>(scope_);
    }

    /// <summary>Without a test, no element passes.</summary>
    public static bool Any(IScriptInspectable? scope_, Expression? list_ = null, Expression? test_ = null, Expression? name_ = null)
    {
        using ElementTest? test = Test(scope_, test_, name_);
        return test is not null && Elements(scope_, list_).AnyWhere(test.Passes);
    }

    public static bool None(IScriptInspectable? scope_, Expression? list_ = null, Expression? test_ = null, Expression? name_ = null) =>
        !Any(scope_, list_, test_, name_);

    /// <summary>Without a test, every element passes.</summary>
    public static bool All(IScriptInspectable? scope_, Expression? list_ = null, Expression? test_ = null, Expression? name_ = null)
    {
        using ElementTest? test = Test(scope_, test_, name_);
        return test is null || Elements(scope_, list_).AllWhere(test.Passes);
    }

    /// <inheritdoc cref="All"/>
    public static int Count(IScriptInspectable? scope_, Expression? list_ = null, Expression? test_ = null, Expression? name_ = null)
    {
        using ElementTest? test = Test(scope_, test_, name_);
        IList list = Elements(scope_, list_);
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
