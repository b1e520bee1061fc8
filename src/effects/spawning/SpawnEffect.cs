using System;
using System.Collections.Generic;
using CV.Core;
using CV.Ivra;

namespace CV.Praxel;

/// <summary>Brings objects into the simulation, now or later.</summary>
public class SpawnEffect : Effect
{
    /// <summary>The name under which a scope has the maker of its objects.</summary>
    public const string HandlerName = "spawn_handler";

    public Expression? Proto;

    /// <summary>An object that was generated before, in place of a definition.</summary>
    public Expression? Generated;

    public Expression? Parent, At, In, Until, For, Count;

    /// <summary>Gives further parameters, as a map.</summary>
    public Expression? ParamsExp;

    public Dictionary<string, Expression>? Params;

    /// <summary>Run for each new object, which they know as "spawned".</summary>
    public List<Effect>? Effects;

    public static new readonly StoredMembers<SpawnEffect> Stored = new(Effect.Stored)
    {
        { "At", effect => ref effect.At },
        { "Count", effect => ref effect.Count },
        { "Effects", effect => ref effect.Effects },
        { "For", effect => ref effect.For },
        { "Generated", effect => ref effect.Generated },
        { "In", effect => ref effect.In },
        { "Params", effect => ref effect.Params },
        { "ParamsExp", effect => ref effect.ParamsExp },
        { "Parent", effect => ref effect.Parent },
        { "Proto", effect => ref effect.Proto },
        { "Until", effect => ref effect.Until },
    };

    protected override StoredMembers Members => Stored;

    public override void Execute(IScriptInspectable? context)
    {
        base.Execute(context);
        Handler handler = context.ScriptGet(HandlerName) as Handler ?? throw new InvalidOperationException("Unable to find " + HandlerName);
        object? data = Proto?.Evaluate<ProtoSimObject?>(context);
        data ??= Generated?.Evaluate<GeneratedScriptedObject?>(context);
        if (data is null)
        {
            if (Proto is not (null or OptionalExpression)) throw new InvalidOperationException($"Unable to evaluate proto ({Proto})");
            if (Generated is not (null or OptionalExpression)) throw new InvalidOperationException($"Unable to evaluate generated ({Generated}");
            return;
        }

        SimObject? parent = Parent?.Evaluate<SimObject?>(context);
        Dictionary<string, object?>? parameters = Params.Evaluate(context).Merge(ParamsExp, context);
        int count = Count?.Evaluate<int>(context) ?? 1;
        var schedule = new Schedule
        {
            At = At?.Evaluate<DateTime?>(context), In = In?.Evaluate<TimeSpan?>(context),
            Until = Until?.Evaluate<DateTime?>(context), For = For?.Evaluate<TimeSpan?>(context),
        };
        for (int i = 0; i < count; i++)
        {
            if (handler.Spawn(schedule, data, parent, parameters) is { } spawned) Effects.QueueAll(context.With("spawned", spawned));
        }
    }

    /// <summary>Makes the objects of a scope.</summary>
    public interface Handler
    {
        /// <summary>Null for an object that comes later.</summary>
        SimObject? Spawn(Schedule schedule, object? data_, SimObject? parent, Dictionary<string, object?>? parameters);
    }
}

/// <summary>Generates an object, with those inside it, that can be spawned later.</summary>
public class GenerateEffect : Effect
{
    public Expression? Parent, Proto;

    /// <summary>Gives further parameters, as a map.</summary>
    public Expression? ParamsExp;

    public Dictionary<string, Expression>? Params;
    public List<Effect>? InnerEffects;

    public static new readonly StoredMembers<GenerateEffect> Stored = new(Effect.Stored)
    {
        { "InnerEffects", effect => ref effect.InnerEffects },
        { "Params", effect => ref effect.Params },
        { "ParamsExp", effect => ref effect.ParamsExp },
        { "Parent", effect => ref effect.Parent },
        { "Proto", effect => ref effect.Proto },
    };

    protected override StoredMembers Members => Stored;

    public override void Execute(IScriptInspectable? context)
    {
        base.Execute(context);
        if (Proto?.Evaluate<ProtoScriptedObject?>(context) is not { } proto)
        {
            if (Proto is OptionalExpression) return;
            throw new InvalidOperationException($"Unable to find ProtoScriptedObject ({Proto})");
        }
        GeneratedScriptedObject? parent = Parent?.Evaluate<GeneratedScriptedObject?>(context);
        Dictionary<string, object?>? parameters = Params.Evaluate(context).Merge(ParamsExp, context);
        if (proto.Generate(context, parent, parameters) is not { } generated) return;
        string name = generated.ScriptName;
        InnerEffects.ExecuteAll(context.With(["generated", "generated_" + name, name], generated));
        if (generated.Root == generated) generated.FinalizeGeneration();
    }
}

/// <summary>Copies an object within its simulation.</summary>
public class CloneEffect : Effect
{
    public Expression? Target, Count;

    /// <summary>Run for each copy, which they know as "cloned".</summary>
    public List<Effect>? Effects;

    public static new readonly StoredMembers<CloneEffect> Stored = new(Effect.Stored)
    {
        { "Count", effect => ref effect.Count },
        { "Effects", effect => ref effect.Effects },
        { "Target", effect => ref effect.Target },
    };

    protected override StoredMembers Members => Stored;

    public override void Execute(IScriptInspectable? context)
    {
        base.Execute(context);
        if (Target.EvaluateAs<ScriptedObject>(context) is not { } target)
        {
            if (Target is OptionalExpression) return;
            throw new InvalidOperationException($"Unable to find Target: {Target}");
        }
        int count = Count.EvaluateAs(context, 1);
        for (int i = 0; i < count; i++)
        {
            if (target.Clone(null) is { } clone) Effects.QueueAll(context.With("cloned", clone));
        }
    }
}
