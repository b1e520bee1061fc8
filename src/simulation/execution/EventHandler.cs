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
    /// <param name="defaultScope">Where handlers listen that don't say it. Everywhere, without one.</param>
    public void Subscribe(ProtoEffectHandlers? handlers, IScriptInspectable? context, IEventScope? defaultScope = null)
    {
        if (handlers is null or { EventHandlers: null, ExpressionHandlers: null }) return;
        foreach ((string name, ProtoEffectHandler handler) in handlers.EventHandlers ?? []) Listen([name], handler);
        foreach (ProtoEffectHandler handler in handlers.ExpressionHandlers ?? []) Listen(null, handler);

        void Listen(string[]? names, ProtoEffectHandler handler) => Subscribe(
            names, handler.SubscribeIf, handler.Event, handler.Scope ?? handlers.DefaultScope, context, context, defaultScope,
            (scopes, happened) => handler.Queue(context, "scopes", scopes, "event", happened));
    }

    /// <summary>From now on, the object performs the actions that the definitions name.</summary>
    /// <inheritdoc cref="Subscribe(ProtoEffectHandlers, IScriptInspectable, IEventScope)"/>
    /// <param name="failures">Takes the errors of handlers that can't listen. Without it, the first one ends it.</param>
    public void Subscribe(
        ProtoSimActionHandlers? handlers, ScriptedObject? parent, IEventScope? defaultScope = null, List<Exception>? failures = null)
    {
        if (handlers is null or { EventHandlers: null, ExpressionHandlers: null } || parent?.Sim is null) return;
        Context context = parent.Context.With("global", GlobalScope.Instance);
        foreach ((string name, ProtoSimActionHandler handler) in handlers.EventHandlers ?? []) Listen([name], handler);
        foreach (ProtoSimActionHandler handler in handlers.ExpressionHandlers ?? []) Listen(null, handler);

        void Listen(string[]? names, ProtoSimActionHandler handler)
        {
            try
            {
                Subscribe(
                    names, handler.SubscribeIf, handler.Event, handler.Scope ?? handlers.DefaultScope, parent.Context, context, defaultScope,
                    (scopes, happened) => Act(handler, scopes, happened));
            }
            catch (Exception error) when (failures is not null)
            {
                string what = names?[0] ?? handler.Event?.ToString() ?? "all events";
                failures.Add(new InvalidOperationException($"{parent} doesn't listen to {what}", error));
            }
        }

        void Act(ProtoSimActionHandler handler, IEventScope?[] scopes, Event happened)
        {
            Context run = parent.Context.With(("scopes", scopes), ("event", happened));
            Dictionary<string, object?>? parameters = handler.Params.Evaluate(context);
            if (handler.CanExecute(run, parameters)) handler.Execute(parent, run, parameters, happened);
        }
    }

    /// <summary>A subscription to watch: it changes with every such event.</summary>
    public EventAction Subscribe(string? name, IEventScope? scope) => Add(null).Subscribe(name, scope);

    public void Subscribe(string name, Action<IEventScope?[], Event> onEvent) => Add(onEvent).Subscribe(name);

    public void Subscribe(IEventScope scope, Action<IEventScope?[], Event> onEvent) => Add(onEvent).Subscribe(scope);

    public void Subscribe(string? name, IEventScope? scope, Action<IEventScope?[], Event> onEvent) =>
        Add(onEvent).Subscribe(name, scope);

    public void Subscribe(Action<IEventScope?[], Event> onEvent) => Add(onEvent).Subscribe();

    public void Subscribe(string name, Action onEvent) => Subscribe(name, (_, _) => onEvent());

    public void Subscribe(IEventScope scope, Action onEvent) => Subscribe(scope, (_, _) => onEvent());

    public void Subscribe(string? name, IEventScope? scope, Action onEvent) => Subscribe(name, scope, (_, _) => onEvent());

    public void Subscribe(Action onEvent) => Subscribe((_, _) => onEvent());

    /// <summary>Offers all subscriptions an event that came before them.</summary>
    public void Dispatch(IEventScope?[] scopes, Event happened)
    {
        // An action may add subscriptions, or end them all.
        foreach (EventAction action in _subscriptions?.ToArray() ?? []) action.Dispatch(scopes, happened);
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
        string?[]? names, Expression? condition, Expression? eventName, Expression? scope, IScriptInspectable? context,
        IScriptInspectable? scopeContext, IEventScope? defaultScope, Action<IEventScope?[], Event> onEvent)
    {
        if (condition is not null && !condition.Evaluate<bool>(context)) return;
        names ??= eventName.EvaluateAsArray<string?>(context);
        if (eventName is OptionalExpression && names is [null]) return;
        IEventScope? place = scope.EvaluateAsEventScope(scopeContext, defaultScope ?? GlobalScope.Instance);
        EventAction action = Add(onEvent);
        if (names is null) action.Subscribe();
        else foreach (string? name in names) action.Subscribe(name, place);
    }
}

public static class EventHandlerExtensions
{
    /// <summary>The bare name "global" always means the global scope, whatever the context knows under it.</summary>
    public static IEventScope? EvaluateAsEventScope(this Expression? expression, IScriptInspectable? context, IEventScope? fallback)
    {
        if (expression is null) return fallback;
        if (expression is PropertyExpression { Root: null, Key: LiteralExpression { Value: "global" } }) return GlobalScope.Instance;
        return ScriptConvert.Convert<IEventScope?>(expression.Evaluate(context))
            ?? throw new InvalidOperationException("scope cannot be null");
    }
}
