using System;
using System.Collections.Generic;
using CV.Core;
using CV.Ivra;

namespace CV.Praxel;

/// <summary>Lets objects perform an action, now or later.</summary>
public class PerformActionEffect : Effect
{
    /// <summary>One object or several, where it isn't the caller's own.</summary>
    public Expression? Scope;

    public Expression? Name;

    /// <summary>The action itself, in place of its name.</summary>
    public Expression? Proto;

    public Expression? At, In;

    /// <summary>Gives further parameters, as a map.</summary>
    public Expression? ParamsExpression;

    public Dictionary<string, Expression>? Params;

    /// <summary>All are run for each object that refuses the action.</summary>
    public Dictionary<string, Effect>? ErrorCallbacks;

    public static new readonly StoredMembers<PerformActionEffect> Stored = new(Effect.Stored)
    {
        { "At", effect => ref effect.At },
        { "ErrorCallbacks", effect => ref effect.ErrorCallbacks },
        { "In", effect => ref effect.In },
        { "Name", effect => ref effect.Name },
        { "Params", effect => ref effect.Params },
        { "ParamsExpression", effect => ref effect.ParamsExpression },
        { "Proto", effect => ref effect.Proto },
        { "Scope", effect => ref effect.Scope },
    };

    protected override StoredMembers Members => Stored;

    public override void Execute(IScriptInspectable? context) => throw new NotSupportedException("PerformActionEffect.Execute is missing");
}

/// <summary>Gives the simulation a command for a later time.</summary>
public class QueueSimActionEffect : Effect
{
    public Expression? Name, At;

    /// <summary>Gives further parameters, as a map.</summary>
    public Expression? ParamsExpression;

    public Dictionary<string, Expression>? Params;

    public static new readonly StoredMembers<QueueSimActionEffect> Stored = new(Effect.Stored)
    {
        { "At", effect => ref effect.At },
        { "Name", effect => ref effect.Name },
        { "Params", effect => ref effect.Params },
        { "ParamsExpression", effect => ref effect.ParamsExpression },
    };

    protected override StoredMembers Members => Stored;

    public override void Execute(IScriptInspectable? context) => throw new NotSupportedException("QueueSimActionEffect.Execute is missing");
}
