using System;
using System.Collections.Generic;
using CV.Core;
using CV.Ivra;

namespace CV.Praxel;

/// <summary>Publishes an event.</summary>
public class EventEffect : Effect
{
    /// <summary>One name or several.</summary>
    public Expression? EventName;

    /// <summary>One scope or several, where they aren't the caller's.</summary>
    public Expression? Scope;

    public Expression? GlobalScope, Dispatcher, Log;

    /// <summary>Gives further parameters, as a map.</summary>
    public Expression? ParamsExpression;

    public Dictionary<string, Expression>? Params;

    public static new readonly StoredMembers<EventEffect> Stored = new(Effect.Stored)
    {
        { "Dispatcher", effect => ref effect.Dispatcher },
        { "EventName", effect => ref effect.EventName },
        { "GlobalScope", effect => ref effect.GlobalScope },
        { "Log", effect => ref effect.Log },
        { "Params", effect => ref effect.Params },
        { "ParamsExpression", effect => ref effect.ParamsExpression },
        { "Scope", effect => ref effect.Scope },
    };

    protected override StoredMembers Members => Stored;

    public override void Execute(IScriptInspectable? context) => throw new NotSupportedException("EventEffect.Execute is missing");
}
