using System.Collections.Generic;
using CV.Core;

namespace CV.Ivra;

/// <summary>The effect blocks that a presented object runs when it hears events.</summary>
public class ProtoEffectHandlers : ProtoBase, IScriptInspectable
{
    /// <summary>The scope of handlers that name none.</summary>
    public Expression? DefaultScope;

    /// <summary>By the names of the events.</summary>
    public Dictionary<string, ProtoEffectHandler>? EventHandlers;

    /// <summary>Handlers that name their events by an expression.</summary>
    public List<ProtoEffectHandler>? ExpressionHandlers;

    public Expression? Log;
    public Requirement? SubscriptionRequirement;

    public static new readonly StoredMembers<ProtoEffectHandlers> Stored = new(ProtoBase.Stored)
    {
        { "DefaultScope", "default_scope", handlers => ref handlers.DefaultScope },
        { "EventHandlers", "event_handlers", handlers => ref handlers.EventHandlers },
        { "ExpressionHandlers", "expression_handlers", handlers => ref handlers.ExpressionHandlers },
        { "Log", "log", handlers => ref handlers.Log },
        { "SubscriptionRequirement", "subscription_requirement", handlers => ref handlers.SubscriptionRequirement },
    };

    protected override StoredMembers Members => Stored;

    protected override object? ScriptFallback => EventHandlers;
}

/// <summary>An effect block that runs when an event is heard.</summary>
public class ProtoEffectHandler : ProtoEffect
{
    /// <summary>The names of the events, for a handler that isn't listed by one.</summary>
    public Expression? Event;

    public Expression? Log;
    public Expression? Scope;

    /// <summary>Asked once, before the handler starts to listen.</summary>
    public Expression? SubscribeIf;

    public static new readonly StoredMembers<ProtoEffectHandler> Stored = new(ProtoEffect.Stored)
    {
        { "Event", handler => ref handler.Event },
        { "Log", handler => ref handler.Log },
        { "Scope", handler => ref handler.Scope },
        { "SubscribeIf", handler => ref handler.SubscribeIf },
    };

    protected override StoredMembers Members => Stored;
}
