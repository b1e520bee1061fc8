using System;
using System.Collections.Generic;
using CV.Core;
using CV.Ivra;

namespace CV.Praxel;

/// <summary>Runs effects in a scope of their own: another object's, with more names, or with another clock.</summary>
public class WithEffect : Effect
{
    /// <summary>Writes the variables to the log.</summary>
    public Expression? Log;

    /// <summary>The scope to begin with, where it isn't the caller's.</summary>
    public Expression? Context;

    /// <summary>One scope or several, whose names are added.</summary>
    public Expression? Import;

    /// <summary>How fast the effects' clock runs.</summary>
    public Expression? TimeScale;

    /// <summary>The effects' clock shows real time.</summary>
    public Expression? RealTime;

    /// <summary>Each sees those before it.</summary>
    public Dictionary<string, Expression>? Vars;

    public ProtoValueCollection? Values;
    public Dictionary<string, ProtoEffect>? NamedEffects;
    public List<IExecutable>? Effects;

    public static new readonly StoredMembers<WithEffect> Stored = new(Effect.Stored)
    {
        { "Context", effect => ref effect.Context },
        { "Effects", effect => ref effect.Effects },
        { "Import", effect => ref effect.Import },
        { "Log", effect => ref effect.Log },
        { "NamedEffects", effect => ref effect.NamedEffects },
        { "RealTime", effect => ref effect.RealTime },
        { "TimeScale", effect => ref effect.TimeScale },
        { "Values", effect => ref effect.Values },
        { "Vars", effect => ref effect.Vars },
    };

    protected override StoredMembers Members => Stored;

    public override void Execute(IScriptInspectable? context) => throw new NotSupportedException("WithEffect.Execute is missing");
}
