using System;
using CV.Core;

namespace CV.Ivra;

public static class EventHandlerExtensions
{
    /// <summary>The bare name "global" always means the global scope, whatever the context knows under it.</summary>
    public static IEventScope? EvaluateAsEventScope(this Expression? expression, IScriptInspectable? context, IEventScope? default_)
    {
        if (expression is null) return default_;
        if (expression is PropertyExpression { Root: null, Key: LiteralExpression { Value: "global" } }) return GlobalScope.Instance;
        return ScriptConvert.Convert<IEventScope?>(expression.Evaluate(context))
            ?? throw new InvalidOperationException("scope cannot be null");
    }
}
