using System.Collections.Generic;
using CV.Core.CollectionPool;

namespace CV.Core;

/// <summary>A call. Operators are calls too, of the functions that the root scope holds under their names.</summary>
public class FunctionExpression : Expression
{
    public static new readonly StoredMembers<FunctionExpression> Stored = new(Expression.Stored)
    {
        { "_args", node => ref node._args },
        { "_func", node => ref node._func },
    };

    private Expression? _func;
    private Expression[]? _args;

    protected override StoredMembers Members => Stored;

    protected override bool TryEvaluateNode(IScriptInspectable? context_, out object? result_, List<string>? errors_)
    {
        int firstMessage = errors_?.Count ?? 0;
        if (TryCall(context_, out result_, errors_)) return true;
        errors_?.Insert(firstMessage, "Error invoking expression: " + this);
        result_ = null;
        return false;
    }

    private bool TryCall(IScriptInspectable? context, out object? result, List<string>? errors)
    {
        result = null;
        if (!TryEvaluate(_func, "_func", context, out object? callee, errors)) return false;
        if (ScriptConvert.ConvertOrDefault<IScriptInvokable>(callee) is not { } invokable)
        {
            errors?.Add($"{_func}({callee.ForMessage()}) is not ScriptInvokable");
            return false;
        }

        // The array is lent for the call only.
        Expression[] args = _args ?? [];
        if (invokable.EvaluateArgs)
        {
            using Pool<object?[]>.Returner _ = ArrayPool<object?>.Use(args.Length, out object?[] values);
            for (int i = 0; i < args.Length; i++)
            {
                if (!TryEvaluate(args[i], "_args", context, out values[i], errors)) return false;
            }
            return invokable.TryInvoke(out result, errors, values);
        }
        else
        {
            using Pool<object?[]>.Returner _ = ArrayPool<object?>.Use(args.Length + 1, out object?[] values);
            values[0] = context;
            args.CopyTo(values, 1);
            return invokable.TryInvoke(out result, errors, values);
        }
    }
}
