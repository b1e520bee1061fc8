using System;
using System.Collections.Generic;
using CV.Core;

namespace CV.Ivra;

/// <summary>The event subscriptions of one owner.</summary>
public class EventHandler : IScriptInspectable
{
    private readonly IEventDispatcher _dispatcher;

    public EventHandler(IEventDispatcher dispatcher_)
    {
        ArgumentNullException.ThrowIfNull(dispatcher_);
        _dispatcher = dispatcher_;
    }

    /// <summary>What the owner listens to. Null when that is nothing.</summary>
    public IEnumerable<IEventSubscription>? Subscriptions => throw new NotSupportedException("EventHandler.Subscriptions is missing");

    /// <summary>From now on, what the definitions name runs in the scope.</summary>
    /// <param name="defaultScope_">Where handlers listen that don't say it. Everywhere, without one.</param>
    public void Subscribe(ProtoEffectHandlers? handlers_, IScriptInspectable? context_, IEventScope? defaultScope_ = null) =>
        throw new NotSupportedException("EventHandler.Subscribe is missing");

    /// <summary>From now on, the object performs the actions that the definitions name.</summary>
    /// <inheritdoc cref="Subscribe(ProtoEffectHandlers, IScriptInspectable, IEventScope)"/>
    public void Subscribe(ProtoSimActionHandlers? handlers_, ScriptedObject? parent_, IEventScope? defaultScope_ = null) =>
        throw new NotSupportedException("EventHandler.Subscribe is missing");

    /// <summary>A subscription to watch: it changes with every such event.</summary>
    public EventAction Subscribe(string? name_, IEventScope? scope_) => new EventAction(_dispatcher).Subscribe(name_, scope_);

    /// <summary>Offers an event to all subscriptions, as if it came now.</summary>
    public void Dispatch(IEventScope?[] scopes_, Event event_) => throw new NotSupportedException("EventHandler.Dispatch is missing");

    public void Unsubscribe() => throw new NotSupportedException("EventHandler.Unsubscribe is missing");

    public bool ScriptTryGet(object? key, out object? result)
    {
        bool isDispatcher = key?.ToString() == "dispatcher";
        result = isDispatcher ? _dispatcher : null;
        return isDispatcher;
    }
}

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
