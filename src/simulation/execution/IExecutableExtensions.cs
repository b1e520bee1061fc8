using System;
using System.Collections.Generic;
using CV.Core;
using CV.Core.Collections;

namespace CV.Ivra;

/// <summary>Runs the steps of scripts, at once or in their turn, and hands steps on to others by name.</summary>
public static partial class IExecutableExtensions
{
    public const string NAMED_EFFECTS = "named_effects";

    private const int MaxLayers = 50;

    /// <summary>Stands for all effects that are named but missing.</summary>
    private static readonly List<IExecutable> _no_effects_ = [];

    public static void Execute(this IExecutable executable, IScriptInspectable? context) => executable.Execute(context, null);

    /// <param name="parameters">Names and values in turn.</param>
    public static void Execute(this IExecutable executable, IScriptInspectable? context, params object?[] parameters) =>
        executable.Execute(context, parameters.ToNamedValues());

    /// <summary>Waits for the scope's task manager while that is busy with other work. Otherwise the step runs at once.</summary>
    public static void Queue(this IExecutable executable, IScriptInspectable? context, ITaskManager? taskManager = null)
    {
        if (executable is not INonQueueable && (taskManager ?? context.TaskManager()) is { IsSerial: true } busy)
        {
            busy.AddOrCancel(ExecutableTask.Get(executable, context));
            return;
        }
        Exception failure;
        try
        {
            executable.Execute(context, null);
            return;
        }
        catch (Exception error)
        {
            failure = error;
        }
        throw new ExecutableException(executable, context, failure);
    }

    /// <summary>Each in its turn. As soon as one of them has to wait, those after it wait too. The first that fails ends it.</summary>
    public static void QueueAll(this IEnumerable<IExecutable>? executables, IScriptInspectable? context, ITaskManager? taskManager = null)
    {
        if (executables is null) return;
        taskManager ??= context.TaskManager();
        if (taskManager is null)
        {
            executables.ExecuteAll(context);
            return;
        }
        foreach (IExecutable executable in executables) executable.Queue(context, taskManager);
    }

    /// <summary>Runs them in order, at once. The first that fails ends it. Blocks and graphs leave it to their effects to say what failed.</summary>
    public static void ExecuteAll(this IEnumerable<IExecutable>? executables, IScriptInspectable? context)
    {
        if (executables is null) return;
        Effect? failed = null;
        Exception? failure = null;
        foreach (IExecutable executable in executables)
        {
            if (executable is not Effect effect)
            {
                executable.Execute(context, null);
                continue;
            }
            try
            {
                effect.Execute(context, null);
            }
            catch (Exception error)
            {
                (failed, failure) = (effect, error);
            }
            if (failure is not null) break;
        }
        if (failure is not null) throw new ExecutableException(failed, context, failure);
    }

    /// <summary>From now on, others in the scope call the effect by this name.</summary>
    public static Context SetNamedEffect(this Context context, string name, IExecutable? effect) => context.SetNamedEffectObject(name, effect);

    public static Context SetNamedEffect(this Context context, string name, IReadOnlyList<IExecutable>? effects) =>
        context.SetNamedEffectObject(name, effects);

    /// <summary>The effects of a definition's bases, each list in its turn.</summary>
    public static Context SetNamedEffect(this Context context, string name, IReadOnlyList<IReadOnlyList<IExecutable>>? effects) =>
        context.SetNamedEffectObject(name, effects);

    /// <summary>Adds effects to those that others call by name in the scope.</summary>
    public static Context MergeNamedEffects<T>(this Context context, IReadOnlyDictionary<string, T>? effects) =>
        effects is null ? context : context.Set(NAMED_EFFECTS, effects.Import(context.ScriptGet(NAMED_EFFECTS)));

    private static Context SetNamedEffectObject(this Context context, string name, object? value)
    {
        value ??= _no_effects_;
        // Blocks name their bases anew at each call, and mostly those that the name has already.
        var effects = context.ScriptGet(NAMED_EFFECTS) as IScriptDictionary;
        if (effects?.TryGetValue(name, out object? current) == true && current == value) return context;
        var named = new Dictionary<string, object?>(1) { [name] = value };
        // Blocks that call each other as long as a story runs must not pile up layers.
        return effects is ILayered { Depth: >= MaxLayers }
            ? context.Set(NAMED_EFFECTS, effects.MergeTo(named))
            : context.MergeNamedEffects(named);
    }
}
