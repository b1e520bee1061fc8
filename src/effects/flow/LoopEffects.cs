using System;
using System.Collections;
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

    public override void Execute(IScriptInspectable? context)
    {
        base.Execute(context);
        int from = From?.Evaluate<int>(context) ?? 0;
        int to = To?.Evaluate<int>(context) ?? (In is null ? from : -1);
        if (FindItems(context, from, to) is not { } items || InnerEffects is null) return;
        bool hasNames = !string.IsNullOrEmpty(Index) || !string.IsNullOrEmpty(Var);
        int position = 0;
        foreach (object? item in items)
        {
            this.CountSteps(context, InnerEffects.Count);
            IScriptInspectable? scope = context;
            if (hasNames)
            {
                Context round = Context.Create(context);
                if (!string.IsNullOrEmpty(Index)) round.Set(Index, Boxed.Of(position));
                if (!string.IsNullOrEmpty(Var)) round.Set(Var, item);
                scope = round;
            }
            InnerEffects.QueueAll(scope);
            position++;
        }
    }

    private IList? FindItems(IScriptInspectable? context, int from, int to)
    {
        if (In is null) return new ScriptMath.Range(from, to);
        object? items = In.Evaluate(context).UnwrapGettable();
        return items is null ? null : ScriptMath.Slice(ScriptConvert.ConvertToArray<object?>(items)!, from, to);
    }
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

    public override void Execute(IScriptInspectable? context)
    {
        base.Execute(context);
        if (Effects is null || Condition is null) return;
        ITaskManager? taskManager = context.TaskManager();
        while (Condition.Evaluate<bool>(context))
        {
            this.CountSteps(context, Effects.Count + 1);
            Effects.QueueAll(context, taskManager);
            if (taskManager is not { IsSerial: true }) continue;
            // The next round waits for what this one has begun.
            this.Queue(context, taskManager);
            break;
        }
    }

    public override string DebugDesc() => $"(WhileEffect ({Condition}))";
}
