using System;
using System.Collections.Generic;
using System.Runtime.CompilerServices;
using CV.Core.CollectionPool;

namespace CV.Core;

/// <summary>How scripts read the members of any value, and how native code reads what scripts see.</summary>
public static partial class CVScriptInspectableExtensions
{
    public static IScriptInspectable AsScriptInspectable(this IScriptInspectable instance) => instance;

    /// <summary>
    /// The view of a value: itself, the one it hands out, that of what it gives, or the one that <see cref="ScriptInspectors"/> makes.
    /// </summary>
    public static IScriptInspectable? AsScriptInspectable(this object? instance) => ViewOf(instance, 0);

    /// <summary>False for a value that shows scripts nothing. Of a key that is a gettable, what it gives counts.</summary>
    public static bool ScriptTryGet(this object? value, object? key, out object? result)
    {
        result = null;
        // Many values also show the members of what they give or hold, which may be themselves.
        return RuntimeHelpers.TryEnsureSufficientExecutionStack()
            && value.AsScriptInspectable() is { } inspectable && inspectable.ScriptTryGet(key.UnwrapGettable(), out result);
    }

    /// <summary>Null also for a member that isn't there.</summary>
    public static object? ScriptGet(this object? value, object? key) => value.ScriptTryGet(key, out object? result) ? result : null;

    /// <summary>Calls a member. Raises an error that names it when it can't be called or fails.</summary>
    public static object? ScriptInvoke(this object? value, string name, params object?[] args)
    {
        IScriptInvokable invokable = value.ScriptGetOrDefault<IScriptInvokable>(name)
            ?? throw new InvalidOperationException($"Failed to get invokable '{name}' from {value}");
        using Pool<List<string>>.Returner _ = ListPool<string>.Use(out List<string> errors);
        return invokable.TryInvoke(out object? result, errors, args)
            ? result
            : throw new InvalidOperationException($"Error invoking {value}.{name}:\n{errors.JoinMessages()}");
    }

    /// <summary>False for a member that can't be set.</summary>
    public static bool ScriptSet(this object? value, string name, object? newValue)
    {
        ISettable? settable = value.ScriptGetOrDefault<ISettable>(name);
        settable?.Set(newValue);
        return settable is not null;
    }

    /// <summary>Adds as scripts do. False for a member that can't be both read and set.</summary>
    public static bool ScriptAdd(this object? value, string name, object? delta)
    {
        if (value.ScriptGetOrDefault<ISettable>(name) is not { } settable || settable is not IGettable gettable) return false;
        settable.Set(ScriptFunctions.Add(gettable.Get(), delta));
        return true;
    }

    private static IScriptInspectable? ViewOf(object? value, int steps) => value switch
    {
        null => null,
        IScriptInspectable inspectable => inspectable,
        IHasInspector owner when owner.GetInspector() is { } inspector => inspector,
        IGettable gettable when ViewOf(gettable.Step(ref steps), steps) is { } inspector => inspector,
        _ => ScriptInspectors.Get(value),
    };
}
