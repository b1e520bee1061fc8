using System;
using System.Collections.Generic;
using CV.Core;
using CV.Ivra;

namespace CV.Praxel;

/// <summary>Runs effects for each item of a list, or for each number of a range.</summary>
public class ForEachEffect : Effect
{
    /// <summary>The name of the item in the effects' scope.</summary>
    public string? Var;

    /// <summary>The name of the item's position, from 0.</summary>
    public string? Index;

    /// <summary>The items. Without any, the numbers from the first to the last are run through.</summary>
    public Expression? In;

    /// <summary>The first position. Negative ones count from the end.</summary>
    public Expression? From;

    public Expression? To;
    public List<IExecutable>? InnerEffects;

    public static new readonly StoredMembers<ForEachEffect> Stored = new(Effect.Stored)
    {
        { "From", effect => ref effect.From },
        { "In", effect => ref effect.In },
        { "Index", effect => ref effect.Index },
        { "InnerEffects", effect => ref effect.InnerEffects },
        { "To", effect => ref effect.To },
        { "Var", effect => ref effect.Var },
    };

    protected override StoredMembers Members => Stored;

    public override void Execute(IScriptInspectable? context) => throw new NotSupportedException("ForEachEffect.Execute is missing");
}

/// <summary>Runs effects again and again while a condition holds.</summary>
public class WhileEffect : Effect
{
    public Expression? Condition;
    public List<Effect>? Effects;

    public static new readonly StoredMembers<WhileEffect> Stored = new(Effect.Stored)
    {
        { "Condition", effect => ref effect.Condition },
        { "Effects", effect => ref effect.Effects },
    };

    protected override StoredMembers Members => Stored;

    public override void Execute(IScriptInspectable? context) => throw new NotSupportedException("WhileEffect.Execute is missing");
}
