using System;
using System.Collections.Generic;
using CV.Core;
using CV.Ivra;

namespace CV.Praxel;

/// <summary>Calls a block of effects by its name, with parameters and with a body that the block can run.</summary>
public class CustomEffect : Effect
{
    /// <summary>Gives the effect itself, or its name.</summary>
    public Expression? EffectType;

    public string? EffectName;

    /// <summary>Whose block is called, where it isn't the caller's own.</summary>
    public Expression? Context;

    /// <summary>Gives further parameters, as a map.</summary>
    public Expression? ParamsExpression;

    public Dictionary<string, Expression>? Params;

    /// <summary>What the block can call as "inner_effects".</summary>
    public List<IExecutable>? InnerEffects;

    public static new readonly StoredMembers<CustomEffect> Stored = new(Effect.Stored)
    {
        { "Context", effect => ref effect.Context },
        { "EffectName", effect => ref effect.EffectName },
        { "EffectType", effect => ref effect.EffectType },
        { "InnerEffects", effect => ref effect.InnerEffects },
        { "Params", effect => ref effect.Params },
        { "ParamsExpression", effect => ref effect.ParamsExpression },
    };

    protected override StoredMembers Members => Stored;

    public override void Execute(IScriptInspectable? context) => throw new NotSupportedException("CustomEffect.Execute is missing");
}
