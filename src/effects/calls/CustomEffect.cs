using System;
using System.Collections.Generic;
using System.Linq;
using CV.Core;
using CV.Ivra;

namespace CV.Praxel;

/// <summary>Calls a block of effects by its name, with parameters and with a body that the block can run.</summary>
public class CustomEffect : Effect
{
    private const string INNER_EFFECTS = "inner_effects";
    private const string BASE_EFFECTS = "base_effects";

    private static readonly string[] _sought = ["task_manager", "time_provider", "task_index", IExecutableExtensions.NAMED_EFFECTS];

    private static readonly CustomEffect _innerEffects = new() { EffectName = INNER_EFFECTS };

    /// <summary>Gives the effect itself, or its name.</summary>
    public Expression? EffectType;

    public string? EffectName;

    /// <summary>The object whose block is called, where it isn't the caller's own.</summary>
    public Expression? Context;

    /// <summary>Gives further parameters, as a map.</summary>
    public Expression? ParamsExpression;

    public Dictionary<string, Expression>? Params;

    /// <summary>The effects that the block can call as "inner_effects".</summary>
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

    public static bool HasInnerEffects(IScriptInspectable? context) => FindNamed(context, INNER_EFFECTS) is not null;

    /// <summary>Runs the body that the caller of the scope's block gave. False where there is none.</summary>
    public static bool ExecuteInnerEffects(IScriptInspectable? context)
    {
        if (!HasInnerEffects(context)) return false;
        _innerEffects.Execute(context);
        return true;
    }

    public override void Execute(IScriptInspectable? context)
    {
        base.Execute(context);
        if (FindScope(context) is not { } scope) return;
        Dictionary<string, object?>? parameters = Params.Evaluate(context).Merge(ParamsExpression, context);
        object? target = EffectType is null ? FindNamed(scope, EffectName) : EffectType.Evaluate(context).UnwrapGettable();
        if (target is string name) target = FindNamed(scope, name);
        this.CountSteps(context);
        switch (target)
        {
            case ProtoEffect block:
                block.Queue(BuildContext(scope, null), parameters);
                break;
            case IExecutable effect:
                effect.Queue(BuildContext(scope, parameters));
                break;
            case IReadOnlyList<IReadOnlyList<IExecutable>> chain:
                Context call = BuildContext(scope, parameters);
                // The effects of the youngest definition can call those of the one before it by the same name.
                if (!string.IsNullOrEmpty(EffectName)) call.SetNamedEffect(EffectName, chain.Count < 2 ? null : [.. chain.SkipLast(1)]);
                chain.LastOrDefault().QueueAll(call);
                break;
            case IEnumerable<IExecutable> effects:
                effects.QueueAll(BuildContext(scope, parameters));
                break;
            default:
                if ((EffectType ?? Context) is not OptionalExpression) throw NotFound(scope);
                break;
        }
    }

    public override string DebugDesc() => $"(CustomEffect ({EffectName ?? "EffectName: <null>"}))";

    public override string ToString() => EffectName ?? base.ToString()!;

    /// <summary>The scope in which the block runs: on the caller's task manager, so that it holds the caller's queue.</summary>
    private IScriptInspectable? FindScope(IScriptInspectable? caller)
    {
        if (Context is null) return caller;
        if (ScriptConvert.ConvertOrDefault<IScriptInspectable>(Context.Evaluate(caller)) is not { } scope)
        {
            if (Context is OptionalExpression) return null;
            throw new InvalidOperationException($"Invalid context for effect '{EffectType?.Evaluate(caller) ?? EffectName}'");
        }
        if (scope == caller) return scope;
        ITaskManager? taskManager = caller.TaskManager();
        if (scope.TaskManager() != taskManager) scope = scope.With("task_manager", taskManager);
        return scope.With("calling_context", caller);
    }

    /// <summary>The block can ask for the call's parameters by their names, as "effect", and by its own name.</summary>
    private Context BuildContext(IScriptInspectable? scope, Dictionary<string, object?>? parameters)
    {
        // A body belongs to the call that it was written for, and sees the parameters of that call.
        if (EffectName is INNER_EFFECTS or BASE_EFFECTS)
            parameters = parameters.CopyOrNull().Merge(scope.ScriptGet("effect").ScriptGet("params") as Dictionary<string, object?>);
        var record = new Dictionary<string, object?>
        {
            ["name"] = EffectName ?? "effect", ["params"] = parameters, [INNER_EFFECTS] = InnerEffects,
        };
        Context description = CV.Core.Context.Create(record.Merge(parameters));
        Context call = CV.Core.Context.Create(parameters, scope).Set("effect", description);
        // Scopes of blocks that call each other stand in each other. What every effect asks for mustn't be sought through all of them, also
        // where there is none.
        foreach (string name in _sought)
        {
            if (parameters?.ContainsKey(name) == true) continue;
            if (scope?.ScriptTryGet(name, out object? value) == true) call.Set(name, value);
            else call.Undefine(name);
        }
        if (!string.IsNullOrEmpty(EffectName)) call.Set(EffectName, description);

        IReadOnlyList<IExecutable> body = InnerEffects ?? [];
        return FindNamed(call, INNER_EFFECTS) switch
        {
            // A block may call itself as long as the story runs: that must not pile anything up.
            IReadOnlyList<IReadOnlyList<IExecutable>> bodies when body.Count == 0 && bodies[^1].Count == 0 => call,
            IReadOnlyList<IExecutable> { Count: 0 } when body.Count == 0 => call,
            IReadOnlyList<IReadOnlyList<IExecutable>> bodies => call.SetNamedEffect(INNER_EFFECTS, [.. bodies, body]),
            IReadOnlyList<IExecutable> outer => call.SetNamedEffect(INNER_EFFECTS, [outer, body]),
            _ => call.SetNamedEffect(INNER_EFFECTS, InnerEffects),
        };
    }

    private Exception NotFound(IScriptInspectable? scope)
    {
        if (EffectType is not null) return new Exception($"Effect ({EffectType}) not found!");
        string list = scope.ScriptGet(IExecutableExtensions.NAMED_EFFECTS) switch
        {
            null => "named_effects not found!",
            var named when named.AsScriptDictionary() is { } table => $"named_effects: [{string.Join(", ", table.GetScriptKeys() ?? [])}]",
            var other => $"named_effects: {other}",
        };
        return new Exception($"Named Effect ({EffectName}) not found! {list}");
    }

    private static object? FindNamed(IScriptInspectable? scope, string? name) =>
        string.IsNullOrEmpty(name) ? null : scope.ScriptGet(IExecutableExtensions.NAMED_EFFECTS).ScriptGet(name);
}
