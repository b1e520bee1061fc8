using System.Collections.Generic;
using System.Linq;
using CV.Core.CollectionPool;

namespace CV.Core;

/// <summary>A function that is written in the script: <c>(a, b = 1) => a + b</c>. It sees the scope in which it was evaluated.</summary>
public sealed class LambdaExpression : Expression, IScriptInvokable
{
    public static new readonly StoredMembers<LambdaExpression> Stored = new(Expression.Stored)
    {
        { "_args", node => ref node._args },
        { "_body", node => ref node._body },
    };

    /// <summary>The parameters with their defaults, in order. One without a default has null.</summary>
    private Dictionary<string, Expression?>? _args;

    private Expression? _body;

    public bool EvaluateArgs => false;

    protected override StoredMembers Members => Stored;

    /// <summary>Calls the node itself, in the caller's scope.</summary>
    public bool TryInvoke(out object? result, List<string>? errors, object?[] args)
    {
        result = null;
        IScriptInspectable? scope = args.Length > 0 ? args[0].AsScriptInspectable() : null;
        if (!TryEvaluate(scope, out object? function, errors)) return false;
        using Pool<object?[]>.Returner _ = ArrayPool<object?>.Use(args.Length - 1, out object?[] values);
        for (int i = 0; i < values.Length; i++)
        {
            if (args[i + 1] is not Expression argument || !argument.TryEvaluate(scope, out values[i], errors)) return false;
        }
        return ((IScriptInvokable)function!).TryInvoke(out result, errors, values);
    }

    protected override bool TryEvaluateNode(IScriptInspectable? context, out object? result, List<string>? errors)
    {
        result = null;
        if (_body is null || context is null)
        {
            errors?.Add(_body is null ? $"{this} has no _body" : $"{this} has no scope");
            return false;
        }
        bool canBeRead = _args is null || _args.Values.All(static value => value is not null);
        result = canBeRead ? new InvokableGettableExpression(_body, _args, context) : new InvokableExpression(_body, _args, context);
        return true;
    }
}
