using System;
using System.Collections.Generic;
using System.Linq;
using CV.Core;

namespace CV.Ivra;

/// <remarks>Callbacks in the place of effects, and effects in the place of callbacks.</remarks>
public static partial class IExecutableExtensions
{
    /// <summary>Each call runs the effect in its turn. Arguments are members of its scope, under the given names.</summary>
    public static Action ToAction(this IExecutable executable, IScriptInspectable? context) => () => executable.Queue(context);

    /// <inheritdoc cref="ToAction(IExecutable, IScriptInspectable)"/>
    public static Action<T1> ToAction<T1>(this IExecutable executable, IScriptInspectable? context, string a1) =>
        v1 => executable.Queue(context.With(a1, v1));

    /// <inheritdoc cref="ToAction(IExecutable, IScriptInspectable)"/>
    public static Action<T1, T2> ToAction<T1, T2>(this IExecutable executable, IScriptInspectable? context, string a1, string a2) =>
        (v1, v2) => executable.Queue(context.With((a1, v1), (a2, v2)));

    /// <inheritdoc cref="ToAction(IExecutable, IScriptInspectable)"/>
    public static Action<T1, T2, T3> ToAction<T1, T2, T3>(
        this IExecutable executable, IScriptInspectable? context, string a1, string a2, string a3) =>
        (v1, v2, v3) => executable.Queue(context.With((a1, v1), (a2, v2), (a3, v3)));

    /// <inheritdoc cref="ToAction(IExecutable, IScriptInspectable)"/>
    public static Action ToAction(this IEnumerable<IExecutable>? executables, IScriptInspectable? context) =>
        () => executables.QueueAll(context);

    /// <inheritdoc cref="ToAction(IExecutable, IScriptInspectable)"/>
    public static Action<T1> ToAction<T1>(this IEnumerable<IExecutable>? executables, IScriptInspectable? context, string a1) =>
        v1 => executables.QueueAll(context.With(a1, v1));

    /// <summary>
    /// From now on, content in the scope calls the code by this name. The arguments are what the names after it mean where the call runs.
    /// </summary>
    public static Context SetNamedEffect(this Context context, string name, Action? action) =>
        context.SetNamedEffect(name, action.ToEffect());

    /// <inheritdoc cref="SetNamedEffect(Context, string, Action)"/>
    public static Context SetNamedEffect<T1>(this Context context, string name, Action<T1>? action, string a1) =>
        context.SetNamedEffect(name, action.ToEffect(a1));

    /// <inheritdoc cref="SetNamedEffect(Context, string, Action)"/>
    public static Context SetNamedEffect<T1, T2>(this Context context, string name, Action<T1, T2>? action, string a1, string a2) =>
        context.SetNamedEffect(name, action.ToEffect(a1, a2));

    /// <inheritdoc cref="SetNamedEffect(Context, string, Action)"/>
    public static Context SetNamedEffect<T1, T2, T3>(
        this Context context, string name, Action<T1, T2, T3>? action, string a1, string a2, string a3) =>
        context.SetNamedEffect(name, action.ToEffect(a1, a2, a3));

    /// <inheritdoc cref="SetNamedEffect(Context, string, Action)"/>
    public static Context SetNamedEffect<T1, T2, T3, T4>(
        this Context context, string name, Action<T1, T2, T3, T4>? action, string a1, string a2, string a3, string a4) =>
        context.SetNamedEffect(name, action.ToEffect(a1, a2, a3, a4));

    /// <inheritdoc cref="SetNamedEffect(Context, string, Action)"/>
    public static Context SetNamedEffect<T1, T2, T3, T4, T5>(
        this Context context, string name, Action<T1, T2, T3, T4, T5>? action, string a1, string a2, string a3, string a4, string a5) =>
        context.SetNamedEffect(name, action.ToEffect(a1, a2, a3, a4, a5));

    /// <summary>A new scope within the given one, where the name means the effect.</summary>
    public static Context WithNamedEffect(this IScriptInspectable? context, string name, IExecutable? effect) =>
        Context.Create(context).SetNamedEffect(name, effect);

    /// <inheritdoc cref="WithNamedEffect(IScriptInspectable, string, IExecutable)"/>
    public static Context WithNamedEffect(this IScriptInspectable? context, string name, IReadOnlyList<IExecutable>? effects) =>
        Context.Create(context).SetNamedEffect(name, effects);

    /// <inheritdoc cref="WithNamedEffect(IScriptInspectable, string, IExecutable)"/>
    public static Context WithNamedEffect(
        this IScriptInspectable? context, string name, IReadOnlyList<IReadOnlyList<IExecutable>>? effects) =>
        Context.Create(context).SetNamedEffect(name, effects);

    /// <inheritdoc cref="WithNamedEffect(IScriptInspectable, string, IExecutable)"/>
    public static Context WithNamedEffect(this IScriptInspectable? context, string name, Action? action) =>
        Context.Create(context).SetNamedEffect(name, action);

    /// <inheritdoc cref="WithNamedEffect(IScriptInspectable, string, IExecutable)"/>
    public static Context WithNamedEffect<T1>(this IScriptInspectable? context, string name, Action<T1>? action, string a1) =>
        Context.Create(context).SetNamedEffect(name, action, a1);

    /// <inheritdoc cref="WithNamedEffect(IScriptInspectable, string, IExecutable)"/>
    public static Context WithNamedEffect<T1, T2>(
        this IScriptInspectable? context, string name, Action<T1, T2>? action, string a1, string a2) =>
        Context.Create(context).SetNamedEffect(name, action, a1, a2);

    /// <inheritdoc cref="WithNamedEffect(IScriptInspectable, string, IExecutable)"/>
    public static Context WithNamedEffect<T1, T2, T3>(
        this IScriptInspectable? context, string name, Action<T1, T2, T3>? action, string a1, string a2, string a3) =>
        Context.Create(context).SetNamedEffect(name, action, a1, a2, a3);

    /// <inheritdoc cref="WithNamedEffect(IScriptInspectable, string, IExecutable)"/>
    public static Context WithNamedEffect<T1, T2, T3, T4>(
        this IScriptInspectable? context, string name, Action<T1, T2, T3, T4>? action, string a1, string a2, string a3, string a4) =>
        Context.Create(context).SetNamedEffect(name, action, a1, a2, a3, a4);

    /// <inheritdoc cref="WithNamedEffect(IScriptInspectable, string, IExecutable)"/>
    public static Context WithNamedEffect<T1, T2, T3, T4, T5>(
        this IScriptInspectable? context, string name, Action<T1, T2, T3, T4, T5>? action,
        string a1, string a2, string a3, string a4, string a5) =>
        Context.Create(context).SetNamedEffect(name, action, a1, a2, a3, a4, a5);

    /// <summary>A new scope within the given one, where the names mean these effects.</summary>
    public static Context WithNamedEffects(this IScriptInspectable? context, IReadOnlyDictionary<string, IExecutable>? effects) =>
        Context.Create(context).MergeNamedEffects(effects);

    /// <inheritdoc cref="WithNamedEffects(IScriptInspectable, IReadOnlyDictionary{string, IExecutable})"/>
    public static Context WithNamedEffects(this IScriptInspectable? context, IReadOnlyDictionary<string, Action>? actions) =>
        Context.Create(context).MergeNamedEffects(actions?.ToDictionary(pair => pair.Key, pair => pair.Value.ToEffect()));
}
