using System;
using CV.Core;

namespace CV.Ivra;

/// <summary>The event subscriptions of one owner.</summary>
public class EventHandler
{
    private readonly IEventDispatcher _dispatcher;

    public EventHandler(IEventDispatcher dispatcher_)
    {
        ArgumentNullException.ThrowIfNull(dispatcher_);
        _dispatcher = dispatcher_;
    }

    /// <summary>A subscription to watch: it changes with every such event.</summary>
    public EventAction Subscribe(string? name_, IEventScope? scope_) => new EventAction(_dispatcher).Subscribe(name_, scope_);
}

public static class EventHandlerExtensions
{
    /// <summary>The bare name "global" always means the global scope, even if the context knows something else under it.</summary>
    public static IEventScope? EvaluateAsEventScope(this Expression? expression, IScriptInspectable? context, IEventScope? default_)
    {
        if (expression is null) return default_;
        if (expression is PropertyExpression { Root: null, Key: LiteralExpression { Value: "global" } }) return GlobalScope.Instance;
        return ScriptConvert.Convert<IEventScope?>(expression.Evaluate(context))
            ?? throw new InvalidOperationException("scope cannot be null");
    }
}
