using System;
using System.Collections.Generic;
using System.Linq;
using CV.Core;

namespace CV.Ivra;

/// <summary>The event subscriptions of one owner.</summary>
public class EventHandler : IScriptInspectable
{
    private readonly IEventDispatcher _dispatcher;
    private List<EventAction>? _subscriptions;

    public EventHandler(IEventDispatcher dispatcher_)
    {
        ArgumentNullException.ThrowIfNull(dispatcher_);
        _dispatcher = dispatcher_;
    }

    /// <summary>The owner's subscriptions. Null while there are none.</summary>
    public IEnumerable<IEventSubscription>? Subscriptions => _subscriptions?.SelectMany(action => action.Subscriptions);

    /// <summary>From now on, what the definitions name runs in the scope.</summary>
    /// <param name="defaultScope_">Where handlers listen that don't say it. Everywhere, without one.</param>
    public void Subscribe(ProtoEffectHandlers? handlers_, IScriptInspectable? context_, IEventScope? defaultScope_ = null)
    {
        if (handlers_ is null or { EventHandlers: null, ExpressionHandlers: null }) return;
        IEventScope? place = handlers_.DefaultScope.EvaluateAsEventScope(context_, defaultScope_ ?? GlobalScope.Instance);
        foreach ((string name, ProtoEffectHandler handler) in handlers_.EventHandlers ?? []) Listen([name], handler);
        foreach (ProtoEffectHandler handler in handlers_.ExpressionHandlers ?? []) Listen(null, handler);

        void Listen(string[]? names, ProtoEffectHandler handler) => Subscribe(
            names, handler.SubscribeIf, handler.Event, handler.Scope, context_, context_, place,
            (scopes, event_) => handler.Queue(context_, "scopes", scopes, "event", event_));
    }

    /// <summary>From now on, the object performs the actions that the definitions name.</summary>
    /// <inheritdoc cref="Subscribe(ProtoEffectHandlers, IScriptInspectable, IEventScope)"/>
    public void Subscribe(ProtoSimActionHandlers? handlers_, ScriptedObject? parent_, IEventScope? defaultScope_ = null)
    {
        if (handlers_ is null or { EventHandlers: null, ExpressionHandlers: null } || parent_?.Sim is null) return;
        Context context = parent_.Context.With("global", GlobalScope.Instance);
        IEventScope? place = handlers_.DefaultScope.EvaluateAsEventScope(context, defaultScope_ ?? GlobalScope.Instance);
        foreach ((string name, ProtoSimActionHandler handler) in handlers_.EventHandlers ?? []) Listen([name], handler);
        foreach (ProtoSimActionHandler handler in handlers_.ExpressionHandlers ?? []) Listen(null, handler);

        void Listen(string[]? names, ProtoSimActionHandler handler) => Subscribe(
            names, handler.SubscribeIf, handler.Event, handler.Scope, parent_.Context, context, place, (scopes, event_) =>
            {
                Context run = parent_.Context.With(("scopes", scopes), ("event", event_));
                Dictionary<string, object?>? parameters = handler.Params.Evaluate(context);
                if (handler.CanExecute(run, parameters)) handler.Execute(parent_, run, parameters, event_);
            });
    }

    /// <summary>A subscription to watch: it changes with every such event.</summary>
    public EventAction Subscribe(string? name_, IEventScope? scope_) => Add(null).Subscribe(name_, scope_);

    public void Subscribe(string name_, Action<IEventScope?[], Event> onEvent_) => Add(onEvent_).Subscribe(name_);

    public void Subscribe(IEventScope scope_, Action<IEventScope?[], Event> onEvent_) => Add(onEvent_).Subscribe(scope_);

    public void Subscribe(string? name_, IEventScope? scope_, Action<IEventScope?[], Event> onEvent_) =>
        Add(onEvent_).Subscribe(name_, scope_);

    public void Subscribe(Action<IEventScope?[], Event> onEvent_) => Add(onEvent_).Subscribe();

    public void Subscribe(string name_, Action onEvent_) => Subscribe(name_, (_, _) => onEvent_());

    public void Subscribe(IEventScope scope_, Action onEvent_) => Subscribe(scope_, (_, _) => onEvent_());

    public void Subscribe(string? name_, IEventScope? scope_, Action onEvent_) => Subscribe(name_, scope_, (_, _) => onEvent_());

    public void Subscribe(Action onEvent_) => Subscribe((_, _) => onEvent_());

    /// <summary>Offers all subscriptions an event that came before them.</summary>
    public void Dispatch(IEventScope?[] scopes_, Event event_)
    {
        // An action may add subscriptions, or end them all.
        foreach (EventAction action in _subscriptions?.ToArray() ?? []) action.Dispatch(scopes_, event_);
    }

    public void Unsubscribe()
    {
        List<EventAction>? actions = _subscriptions;
        _subscriptions = null;
        foreach (EventAction action in actions ?? []) action.Unsubscribe();
    }

    public bool ScriptTryGet(object? key, out object? result)
    {
        bool isDispatcher = key?.ToString() == "dispatcher";
        result = isDispatcher ? _dispatcher : null;
        return isDispatcher;
    }

    private EventAction Add(Action<IEventScope?[], Event>? onEvent)
    {
        var action = new EventAction(_dispatcher, onEvent);
        (_subscriptions ??= []).Add(action);
        return action;
    }

    /// <summary>Asks a definition once when and where it wants to listen. Without names, its expression gives them.</summary>
    private void Subscribe(
        string?[]? names, Expression? condition, Expression? event_, Expression? scope, IScriptInspectable? context,
        IScriptInspectable? scopeContext, IEventScope? defaultScope, Action<IEventScope?[], Event> onEvent)
    {
        if (condition is not null && !condition.Evaluate<bool>(context)) return;
        names ??= event_.EvaluateAsArray<string?>(context);
        if (event_ is OptionalExpression && names is [null]) return;
        IEventScope? place = scope.EvaluateAsEventScope(scopeContext, defaultScope);
        EventAction action = Add(onEvent);
        if (names is null) action.Subscribe();
        else foreach (string? name in names) action.Subscribe(name, place);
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
