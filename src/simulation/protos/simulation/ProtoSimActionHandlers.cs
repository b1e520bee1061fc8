/*
 * Defines which actions answer which events. ProtoSimActionHandlers collects the handlers, some by
 * name in EventHandlers and some in the plain list ExpressionHandlers, with a scope and a
 * requirement for the whole set. Each ProtoSimActionHandler is itself a ProtoSimAction, so it
 * brings its own parameters, requirements, costs and effects, and adds the event, scope and
 * condition under which it listens.
 */
using System.Collections.Generic;
using CV.Core;

namespace CV.Ivra;

/// <summary>The actions that an object of a simulation performs when it hears events.</summary>
public class ProtoSimActionHandlers : ProtoBase, IScriptInspectable
{
    /// <inheritdoc cref="ProtoEffectHandlers.DefaultScope"/>
    public Expression? DefaultScope;

    /// <inheritdoc cref="ProtoEffectHandlers.EventHandlers"/>
    public Dictionary<string, ProtoSimActionHandler>? EventHandlers;

    /// <inheritdoc cref="ProtoEffectHandlers.ExpressionHandlers"/>
    public List<ProtoSimActionHandler>? ExpressionHandlers;

    public Expression? Log;
    public Requirement? SubscriptionRequirement;

    public static new readonly StoredMembers<ProtoSimActionHandlers> Stored = new(ProtoBase.Stored)
    {
        { "DefaultScope", "default_scope", handlers => ref handlers.DefaultScope },
        { "EventHandlers", "event_handlers", handlers => ref handlers.EventHandlers },
        { "ExpressionHandlers", "expression_handlers", handlers => ref handlers.ExpressionHandlers },
        { "Log", "log", handlers => ref handlers.Log },
        { "SubscriptionRequirement", "subscription_requirement", handlers => ref handlers.SubscriptionRequirement },
    };

    protected override StoredMembers Members => Stored;

    /// <summary>
    /// Offers the named handlers to scripts as the fallback for member lookup. Those in
    /// ExpressionHandlers have no names and aren't part of it.
    /// </summary>
    protected override object? ScriptFallback => EventHandlers;
}

/// <summary>An action that is performed when an event is heard.</summary>
public class ProtoSimActionHandler : ProtoSimAction
{
    /// <inheritdoc cref="ProtoEffectHandler.Event"/>
    public Expression? Event;

    public Expression? Log;
    public Expression? Scope;

    /// <inheritdoc cref="ProtoEffectHandler.SubscribeIf"/>
    public Expression? SubscribeIf;

    /// <summary>
    /// Passing ClosedMembers replaces what scripts would otherwise see, so the entries below serve
    /// storage and don't open these fields to scripts.
    /// </summary>
    public static new readonly StoredMembers<ProtoSimActionHandler> Stored = new(ProtoSimAction.Stored, script: ClosedMembers)
    {
        { "Event", handler => ref handler.Event },
        { "Log", handler => ref handler.Log },
        { "Scope", "scope", handler => ref handler.Scope },
        { "SubscribeIf", "subscribe_if", handler => ref handler.SubscribeIf },
    };

    protected override StoredMembers Members => Stored;
}
