using System;
using System.Collections.Generic;
using System.Diagnostics.CodeAnalysis;
using CV.Core.CollectionPool;

namespace CV.Core;

/// <summary>Calls script functions from native code.</summary>
public static class IScriptInvokableExtensions
{
    /// <summary>Raises the messages of a call that fails, one a line.</summary>
    public static object? Invoke(this IScriptInvokable invokable_, params object?[] args_)
    {
        using Pool<List<string>>.Returner _ = ListPool<string>.Use(out List<string> errors);
        return invokable_.TryInvoke(out object? result, errors, args_)
            ? result
            : throw new InvalidOperationException(errors.JoinMessages());
    }

    /// <summary>
    /// Calls the function and converts its result. Raises the messages of a call that fails; a result that doesn't convert has none.
    /// </summary>
    public static T InvokeAs<T>(this IScriptInvokable invokable_, params object?[] args_)
    {
        using Pool<List<string>>.Returner _ = ListPool<string>.Use(out List<string> errors);
        return invokable_.TryInvokeAs(out T? result, errors, args_)
            ? result!
            : throw new InvalidOperationException(errors.JoinMessages());
    }

    public static bool TryInvokeAs<T>(
        this IScriptInvokable invokable_, [MaybeNullWhen(false)] out T result_, List<string>? errors_, params object?[] args_)
    {
        result_ = default;
        return invokable_.TryInvoke(out object? result, errors_, args_) && ScriptConvert.TryConvert(result, out result_);
    }
}
