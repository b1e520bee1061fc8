using System;
using System.Collections;
using System.Collections.Generic;
using System.Linq;

namespace CV.Core;

/// <summary>
/// Lists as scripts see them. A number reads an element, from the end when it is negative, and a range cuts a part out. A list of one
/// element also answers for that.
/// </summary>
public sealed class IListInspector(IList list) : Inspector<IList>(list)
{
    private static readonly ScriptMembers<IListInspector> _members = new ScriptMembers<IListInspector>()
        .Callable("count", it => it.Value.Count, (it, args) => ElementTest.Use(args, it.Value.CountWhere))
        .Callable("first", it => it.Value.Count > 0 ? it.Value[0] : null, (it, args) => ElementTest.Use(args, it.Value.FirstWhere))
        .Callable("last", it => it.Value.Count > 0 ? it.Value[^1] : null, (it, args) => ElementTest.Use(args, it.Value.LastWhere))
        .Callable("any", it => it.Value.Count > 0, (it, args) => ElementTest.Use(args, it.Value.AnyWhere))
        .Callable("none", it => it.Value.Count == 0, (it, args) => ElementTest.Use(args, it.Value.NoneWhere))
        .Callable("min", it => HelperExtensions.Min(it.Value), (it, args) => HelperExtensions.Min(it.Value, BuildKey(args)))
        .Callable("max", it => HelperExtensions.Max(it.Value), (it, args) => HelperExtensions.Max(it.Value, BuildKey(args)))
        .Callable("sum", it => HelperExtensions.Sum(it.Value), (it, args) => HelperExtensions.Sum(it.Value, BuildFunc<object>(args)))
        .Callable("avg", it => HelperExtensions.Avg(it.Value), (it, args) => HelperExtensions.Avg(it.Value, BuildFunc<object>(args)))
        .Function("all", it => it.All, evaluateArgs: false)
        .Function("aggregate", it => it.Aggregate, evaluateArgs: false)
        .Function("clamp", it => it.Clamp)
        .Function("index_of", it => it.IndexOf)
        .Function("join", it => it.Join)
        .Function("reverse", it => it.Reverse)
        .Function("skip", it => it.Skip)
        .Function("slice", it => it.Slice)
        .Function("take", it => it.Take);

    protected override ScriptMembers Members => _members;

    /// <summary>
    /// Turns the arguments of a call into a function of one element: the caller's scope, what to evaluate for each element, and the name
    /// that the element has in that, if not "_". What can't be evaluated gives the default.
    /// </summary>
    public static Func<object?, T?> BuildFunc<T>(object?[] args)
    {
        Context scope = Context.Create(args.ElementAtOrDefault(0));
        var expression = args.ElementAtOrDefault(1) as Expression;
        string name = (args.ElementAtOrDefault(2) as Expression).EvaluateAs<string>(scope) ?? "_";
        return item => expression.EvaluateAs<T>(scope.Set(name, item));
    }

    public bool All(params object?[] args) => ElementTest.Use(args, Value.AllWhere);

    /// <summary>
    /// With one expression, folds the list: "a" is the result so far and "b" the next element. With more, groups it in a dictionary: by the
    /// key and value that the first two give for the element "_". Values of the same key are added, or combined by the third.
    /// </summary>
    public object? Aggregate(IScriptInspectable? context, params Expression[] expressions)
    {
        if (Value.Count == 0) throw new InvalidOperationException("_list.Count == 0");
        return expressions switch
        {
            [var fold] => Fold(context, fold),
            [var key, var value] => Group(context, key, value, null),
            [var key, var value, var combine] => Group(context, key, value, combine),
            _ => throw new ArgumentException("You must provide between 1 and 3 additional expressions."),
        };
    }

    /// <summary>The element at the nearest position that the list has.</summary>
    public object? Clamp(int key) => Value.Count > 0
        ? Value[Math.Clamp(key, 0, Value.Count - 1)]
        : throw new InvalidOperationException("Calling Clamp on an empty list.");

    public int IndexOf(object? value) => ScriptMath.IndexOf(Value, value);

    /// <summary>Adds the elements up with the separator between them. A single one stays what it is.</summary>
    public object? Join(object? separator = null)
    {
        if (Value.Count == 0) return ScriptMath.EMPTY;
        object between = separator.UnwrapGettable() ?? "";
        var joined = new RunningSum(Value[0]);
        for (int i = 1; i < Value.Count; i++) joined.Add(between, Value[i]);
        return joined.Finish();
    }

    public IList Reverse() => ScriptMath.Slice(Value, -1, 0);

    public IList Skip(int count) => ScriptMath.Slice(Value, Math.Max(0, count), int.MaxValue);

    public IList Slice(int from = 0, int to = int.MaxValue) => ScriptMath.Slice(Value, from, to);

    public IList Take(int count) => count < 1 ? ScriptMath.EMPTY : ScriptMath.Slice(Value, 0, count - 1);

    protected override bool TryGet(object? key, out object? result)
    {
        result = null;
        if (key.IsNumeric())
        {
            // Positions in loops are 64 bits wide as often as not, and a conversion would make an object of each.
            int index = 0;
            bool isIndex = key is long number && (index = (int)number) == number || ScriptConvert.TryConvert(key, out index);
            if (index < 0) index += Value.Count;
            if (!isIndex || index < 0 || index >= Value.Count) return false;
            result = Value[index];
            return true;
        }
        if (key.UnwrapGettable() is ScriptMath.Range range)
        {
            result = Slice(range.From, range.To);
            return true;
        }
        return Value.Count == 1 && Value[0].ScriptTryGet(key, out result);
    }

    /// <summary>A sort key of as many parts as there are expressions. Those that name a function are called with the element.</summary>
    private static Func<object?, IComparable> BuildKey(object?[] args)
    {
        Context scope = Context.Create(args.ElementAtOrDefault(0));
        Func<object?, object?>[] parts = args.Skip(1).Select(part => ((Expression)part!).ToFunc<object?, object?>("_", scope)!).ToArray();
        return item => new SortKey(Array.ConvertAll(parts, part => part(item)));
    }

    private object? Fold(IScriptInspectable? context, Expression combine)
    {
        Context scope = Context.Create(context);
        object? result = Value[0];
        for (int i = 1; i < Value.Count; i++) result = combine.Evaluate(scope.Set("a", result).Set("b", Value[i]));
        return result;
    }

    private Dictionary<object, object?> Group(IScriptInspectable? context, Expression key, Expression value, Expression? combine)
    {
        var groups = new Dictionary<object, object?>();
        Context scope = Context.Create(context), pair = Context.Create(context);
        foreach (object? item in Value)
        {
            if (key.EvaluateAs<object>(scope.Set("_", item)).UnwrapGettable() is not { } group) continue;
            object? next = value.Evaluate(scope);
            groups[group] = !groups.TryGetValue(group, out object? present) ? next
                : combine is null ? ScriptFunctions.Add(present, next)
                : combine.Evaluate(pair.Set("a", present).Set("b", next));
        }
        return groups;
    }
}
