using System;
using System.Collections.Generic;
using CV.Core;

namespace CV.Ivra;

/// <summary>Runs what an expression names: an effect, a block or a graph.</summary>
public class ExecuteEffect : Effect
{
    public Expression? Executable;

    /// <summary>The effects that the target can call as "inner_effects".</summary>
    public List<IExecutable>? InnerEffects;

    public Dictionary<string, Expression>? Params;

    /// <summary>Gives further parameters, as a map.</summary>
    public Expression? ParamsExp;

    public static new readonly StoredMembers<ExecuteEffect> Stored = new(Effect.Stored)
    {
        { "Executable", effect => ref effect.Executable },
        { "InnerEffects", effect => ref effect.InnerEffects },
        { "Params", effect => ref effect.Params },
        { "ParamsExp", effect => ref effect.ParamsExp },
    };

    protected override StoredMembers Members => Stored;

    public override void Execute(IScriptInspectable? context)
    {
        base.Execute(context);
        if (Executable?.Evaluate<IExecutable?>(context) is not { } target)
        {
            if (Executable is OptionalExpression) return;
            throw new InvalidOperationException($"Unable to find executable: {Executable}");
        }
        if (InnerEffects is not null) context = context.WithNamedEffect("inner_effects", InnerEffects);
        target.Execute(context, Params.Evaluate(context).Merge(ParamsExp, context));
    }
}
