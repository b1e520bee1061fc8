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

    public override void Execute(IScriptInspectable? context)
    {
        base.Execute(context);
        ISimActionDispatcher?[]? dispatchers = Scope.EvaluateAsArrayOrNull<ISimActionDispatcher?>(context)
            ?? (context.ScriptGetOrDefault<ISimActionDispatcher?>("this") is { } own ? [own] : null);
        if (dispatchers is null)
        {
            if (FindProto(context) is { } simAction) PerformInSimulation(simAction, context);
            return;
        }
        Dictionary<string, object?>? parameters = Params.Evaluate(context).Merge(ParamsExpression, context);
        ProtoSimAction? action = FindProto(context);
        // A time that gives nothing means now.
        Schedule? schedule = new Schedule { At = At?.Evaluate<DateTime?>(context), In = In?.Evaluate<TimeSpan?>(context) } is { HasValue: true } later
            ? later
            : null;
        foreach (ISimActionDispatcher? dispatcher in dispatchers)
        {
            if (dispatcher is null) continue;
            if (Name?.Evaluate<string?>(context) is { } name)
            {
                dispatcher.DispatchAction(name, parameters, schedule);
            }
            else if (action is not null)
            {
                List<LocalizedString> errors = [];
                if (dispatcher.PerformAction(action, parameters, errors, schedule) == false)
                    ErrorCallbacks?.Values.ExecuteAll(context.With(("proto_action_name", action.ToString()), ("error_strings", errors)));
            }
        }
    }

    private ProtoSimAction? FindProto(IScriptInspectable? context)
    {
        var action = ScriptConvert.ConvertOrDefault<ProtoSimAction>(Proto?.Evaluate(context));
        if (action is null && Proto is not (null or OptionalExpression)) throw new InvalidOperationException($"Unable to find ProtoSimAction: {Proto}");
        return action;
    }

    private void PerformInSimulation(ProtoSimAction action, IScriptInspectable? context)
    {
        Dictionary<string, object?>? parameters = Params.Evaluate(context).Merge(ParamsExpression, context);
        List<LocalizedString> errors = [];
        if (action.CanExecute(context, parameters, errors)) action.Execute((context.ScriptGet("sim") as Simulation)!, context, parameters, null);
        else if (Proto is not OptionalExpression)
            throw new InvalidOperationException($"Failed to Perform Action. {string.Join('\n', errors)}");
    }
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

    public override void Execute(IScriptInspectable? context)
    {
        base.Execute(context);
        if (context.ScriptGet("sim") is not Simulation sim) throw new InvalidOperationException("sim == null");
        DateTime time = At?.Evaluate<DateTime>(context) ?? default;
        var command = new NamedCommand(Name?.Evaluate<string?>(context), Params.Evaluate(context).Merge(ParamsExpression, context));
        sim.QueueCommand(command, time > sim.Now ? time : sim.Now);
    }
}
