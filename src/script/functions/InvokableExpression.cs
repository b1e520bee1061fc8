using System;
using System.Collections.Generic;

namespace CV.Core;

/// <summary>A function of the script, with the scope that it was made in. Each call gets a new scope in front of that one.</summary>
public class InvokableExpression : IScriptInvokable
{
    protected readonly Expression _expression;
    private readonly Dictionary<string, Expression?>? _args;
    private readonly IScriptInspectable _context;

    public InvokableExpression(Expression expression_, Dictionary<string, Expression?>? args, IScriptInspectable context_)
    {
        ArgumentNullException.ThrowIfNull(expression_);
        ArgumentNullException.ThrowIfNull(context_);
        (_expression, _args, _context) = (expression_, args, context_);
    }

    public bool EvaluateArgs => true;

    public bool TryInvoke(out object? result, List<string>? errors, object?[] args)
    {
        result = null;
        Context scope = Context.Create(_context);
        return Bind(scope, _args, args, errors, "invokable expression", _expression) is not null
            && _expression.TryEvaluate(scope, out result, errors);
    }

    /// <summary>
    /// Names the arguments of a call in its scope. Parameters without an argument take their defaults, which may use the parameters before
    /// them, or null. "args" holds them all, and the arguments beyond them. Null when a default fails.
    /// </summary>
    internal static object?[]? Bind(
        Context scope, Dictionary<string, Expression?>? parameters, object?[] args, List<string>? errors, string kind, Expression? body)
    {
        // The caller's array is lent for the call only.
        var values = new object?[Math.Max(args.Length, parameters?.Count ?? 0)];
        args.CopyTo(values, 0);
        int position = 0;
        foreach ((string name, Expression? standard) in parameters ?? [])
        {
            if (position >= args.Length && standard is not null && !standard.TryEvaluate(scope, out values[position], errors))
            {
                errors?.Add($"Error evaluating arg ({name}) in {kind} ({body})");
                return null;
            }
            scope.Set(name, values[position++]);
        }
        scope.Set("args", values);
        return values;
    }
}

/// <summary>A function without required parameters. Reading its value calls it.</summary>
public class InvokableGettableExpression(Expression expression, Dictionary<string, Expression?>? args, IScriptInspectable context)
    : InvokableExpression(expression, args, context), IGettable
{
    public object? Get()
    {
        var errors = new List<string>();
        return TryInvoke(out object? result, errors, [])
            ? result
            : throw new InvalidOperationException($"Error invoking expression {_expression}:\n{errors.JoinMessages()}");
    }
}
