using System;
using System.Collections.Generic;
using System.Runtime.CompilerServices;
using CV.Core.CollectionPool;

namespace CV.Core;

/// <summary>A call. Operators are calls too, of the functions that the root scope holds under their names.</summary>
public sealed class FunctionExpression : Expression
{
    public static new readonly StoredMembers<FunctionExpression> Stored = new(Expression.Stored)
    {
        { "_args", node => ref node._args },
        { "_func", node => ref node._func },
    };

    private Expression? _func;
    private Expression[]? _args;

    public Expression? Function => _func;

    public Expression[]? Arguments => _args;

    protected override StoredMembers Members => Stored;

    protected override bool TryEvaluateNode(IScriptInspectable? context, out object? result, List<string>? errors)
    {
        int firstMessage = errors?.Count ?? 0;
        if (TryCall(context, out result, errors)) return true;
        errors?.Insert(firstMessage, "Error invoking expression: " + this);
        result = null;
        return false;
    }

    private bool TryCall(IScriptInspectable? context, out object? result, List<string>? errors)
    {
        result = null;
        if (!TryEvaluate(_func, "_func", context, out object? callee, errors)) return false;
        if (callee is not ScriptFunction function) return TryCallOther(callee, context, out result, errors);
        int count = CountArguments(function.EvaluateArgs);
        if (count > FewArguments.Length) return TryCallWithArray(function, context, out result, errors);
        var few = new FewArguments();
        Span<object?> arguments = few[..count];
        return TryFill(arguments, function.EvaluateArgs, context, errors) && function.TryInvoke(out result, errors, arguments);
    }

    private bool TryCallOther(object? callee, IScriptInspectable? context, out object? result, List<string>? errors)
    {
        if ((callee as IScriptInvokable ?? ScriptConvert.ConvertOrDefault<IScriptInvokable>(callee)) is { } invokable)
            return TryCallWithArray(invokable, context, out result, errors);
        errors?.Add($"{_func}({callee.ForMessage()}) is not ScriptInvokable");
        result = null;
        return false;
    }

    private int CountArguments(bool evaluate) => (_args?.Length ?? 0) + (evaluate ? 0 : 1);

    private bool TryCallWithArray(IScriptInvokable invokable, IScriptInspectable? context, out object? result, List<string>? errors)
    {
        result = null;
        int count = CountArguments(invokable.EvaluateArgs);
        // The array is lent for the call only.
        using Pool<object?[]>.Returner _ = ArrayPool<object?>.Use(count, out object?[] values);
        return TryFill(values, invokable.EvaluateArgs, context, errors) && invokable.TryInvoke(out result, errors, values);
    }

    /// <summary>The values of the arguments, or the scope and then the arguments themselves.</summary>
    private bool TryFill(Span<object?> values, bool evaluate, IScriptInspectable? context, List<string>? errors)
    {
        if (!evaluate)
        {
            values[0] = context;
            _args?.CopyTo(values[1..]);
            return true;
        }
        for (int i = 0; i < values.Length; i++)
        {
            if (!TryEvaluate(_args![i], "_args", context, out values[i], errors)) return false;
        }
        return true;
    }

    /// <summary>Room on the stack for the arguments of most calls.</summary>
    [InlineArray(Length)]
    private struct FewArguments
    {
        public const int Length = 4;

        private object? _first;
    }
}
