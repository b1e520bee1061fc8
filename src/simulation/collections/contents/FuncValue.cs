using System;
using System.Collections.Generic;
using System.Linq;
using CV.Core;
using CV.Core.CollectionPool;

namespace CV.Ivra;

/// <summary>
/// A function of the content that has more than a body: local values and effects, which run before it, or a memory of its results.
/// </summary>
public class FuncValue : IScriptInvokable, IScriptInspectable
{
    private static readonly object NULL_ARG = new();

    protected readonly Expression? _expression;
    private readonly Dictionary<string, Expression?>? _args;
    private readonly ProtoValueCollection? _values;
    private readonly List<Effect>? _effects;
    private readonly IScriptInspectable? _context;

    /// <summary>The results by the last argument, in a table by the one before it, and so on.</summary>
    private Dictionary<object, object?>? _cache;

    public FuncValue(
        Expression? exp, Dictionary<string, Expression?>? args, ProtoValueCollection? values, List<Effect>? effects,
        IScriptInspectable? context, bool cache)
    {
        (_expression, _args, _values, _effects, _context) = (exp, args, values, effects, context);
        if (!cache) return;
        _cache = [];
        Dirty = new GetterSetter<bool>(static () => false, _ => ClearCache(), context.ScriptGetOrDefault<string>("value_scope"), true);
    }

    /// <summary>Setting it forgets all results. Null for a function that keeps none.</summary>
    public IValue<bool>? Dirty { get; }

    public virtual bool EvaluateArgs => true;

    public virtual bool TryInvoke(out object? result, List<string>? errors, object?[] args)
    {
        result = null;
        Context scope = Context.Create(ScriptFunctions.Context, _context);
        object?[]? values = InvokableExpression.Bind(scope, _args, args, errors, "<func>", _expression);
        if (values is null) return false;
        if (_cache is null || values.Length != _args?.Count) return TryRun(scope, out result, errors);

        Dictionary<object, object?> results = _cache;
        foreach (object? value in values.SkipLast(1))
        {
            object key = KeyOf(value);
            if (!results.TryGetValue(key, out object? next)) results[key] = next = new Dictionary<object, object?>();
            results = (Dictionary<object, object?>)next!;
        }
        object last = KeyOf(values.LastOrDefault());
        if (results.TryGetValue(last, out result)) return true;
        if (!TryRun(scope, out result, errors)) return false;
        results[last] = result;
        return true;
    }

    /// <summary>A call that is under way keeps its result to itself.</summary>
    public void ClearCache() => _cache = _cache is null ? null : [];

    public virtual bool ScriptTryGet(object? key, out object? result)
    {
        bool isDirty = key?.ToString() == "dirty";
        result = isDirty ? Dirty : null;
        return isDirty;
    }

    private static object KeyOf(object? argument) => argument.UnwrapGettable() ?? NULL_ARG;

    private bool TryRun(Context scope, out object? result, List<string>? errors)
    {
        result = null;
        return TryPrepare(scope, errors) && (_expression is null || _expression.TryEvaluate(scope, out result, errors));
    }

    private bool TryPrepare(Context scope, List<string>? errors)
    {
        if (_values is null && _effects is null) return true;
        string valueScope = "func_" + DateTime.Now.Ticks, step = "initializing Values in";
        // Without a task manager, effects run at once.
        scope.Set("value_scope", valueScope).Set("task_manager", null);
        try
        {
            if (_values is not null)
            {
                var values = new ValueCollection();
                values.Initialize(_values, scope, valueScope);
                scope.Import(values);
            }
            step = "invoking";
            _effects.ExecuteAll(scope);
            return true;
        }
        catch (Exception error)
        {
            errors?.Add($"Error {step} Effect Func ({this}):\n{error.GetMessages()}");
            return false;
        }
    }
}

/// <summary>A function without required parameters. Reading its value calls it.</summary>
public class GettableFuncValue(
    Expression? exp, Dictionary<string, Expression?>? args, ProtoValueCollection? values, List<Effect>? effects,
    IScriptInspectable? context, bool cache) : FuncValue(exp, args, values, effects, context, cache), IGettable
{
    public virtual object? Get()
    {
        using Pool<List<string>>.Returner _ = ListPool<string>.Use(out List<string> errors);
        return TryInvoke(out object? result, errors, [])
            ? result
            : throw new InvalidOperationException($"Error invoking <func> {_expression}:\n{errors.Join("\n")}");
    }
}
