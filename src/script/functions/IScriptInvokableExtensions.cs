using System;
using System.Collections.Generic;
using System.Diagnostics.CodeAnalysis;
using CV.Core.CollectionPool;

namespace CV.Core;

/// <summary>Calls script functions from native code.</summary>
public static class IScriptInvokableExtensions
{
    /// <summary>Raises the messages of a call that fails, one a line.</summary>
    public static object? Invoke(this IScriptInvokable invokable, params object?[] args)
    {
        using Pool<List<string>>.Returner _ = ListPool<string>.Use(out List<string> errors);
        return invokable.TryInvoke(out object? result, errors, args)
            ? result
            : throw new InvalidOperationException(errors.JoinMessages());
    }

    /// <summary>
    /// Calls the function and converts its result. Raises the messages of a call that fails; a result that doesn't convert has none.
    /// </summary>
    public static T InvokeAs<T>(this IScriptInvokable invokable, params object?[] args)
    {
        using Pool<List<string>>.Returner _ = ListPool<string>.Use(out List<string> errors);
        return invokable.TryInvokeAs(out T? result, errors, args)
            ? result!
            : throw new InvalidOperationException(errors.JoinMessages());
    }

    public static bool TryInvokeAs<T>(
        this IScriptInvokable invokable, [MaybeNullWhen(false)] out T value, List<string>? errors, params object?[] args)
    {
        value = default;
        return invokable.TryInvoke(out object? result, errors, args) && ScriptConvert.TryConvert(result, out value);
    }
}
