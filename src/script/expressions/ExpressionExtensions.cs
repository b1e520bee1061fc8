using System;
using System.Collections.Generic;
using System.Diagnostics.CodeAnalysis;

namespace CV.Core;

/// <summary>
/// Evaluates expressions to native types. Where an enumeration is asked for, its members are names that come before those of the scope.
/// The operations that answer whether they succeed, or that take a default, never raise.
/// </summary>
public static partial class ExpressionExtensions
{
    public static T Evaluate<T>(this IEvaluatable expression, IScriptInspectable? context) =>
        ScriptConvert.Convert<T>(expression.Evaluate(ScopeFor(typeof(T), context)));

    /// <summary>The default stays when the evaluation fails, but not when the conversion does.</summary>
    public static bool TryEvaluate<T>(
        this IEvaluatable expression, IScriptInspectable? context, out T? result, T? fallback = default, List<string>? errors = null)
    {
        result = fallback;
        return expression.TryEvaluateSafely(ScopeFor(typeof(T), context), out object? value, errors)
            && ScriptConvert.TryConvert(value, out result);
    }

    [return: NotNullIfNotNull(nameof(fallback))]
    public static T? EvaluateAs<T>(this IEvaluatable? expression, IScriptInspectable? context, T? fallback = default) =>
        expression is not null && expression.TryEvaluateSafely(ScopeFor(typeof(T), context), out object? value, null)
            ? ScriptConvert.ConvertOrDefault(value, fallback)
            : fallback;

    /// <summary>
    /// Evaluates to a native type. The errors also name a value that doesn't convert, and the usual reason why a text isn't found.
    /// </summary>
    public static bool TryEvaluateAs<T>(
        this IEvaluatable? expression, IScriptInspectable? context, [MaybeNullWhen(false)] out T result, List<string>? errors = null)
    {
        if (expression is not null && expression.TryEvaluateSafely(ScopeFor(typeof(T), context), out object? value, errors))
        {
            if (ScriptConvert.TryConvert(value, out result)) return true;
            string from = value.GetTypeDeclarationName(false), to = typeof(T).DeclarationName(false);
            errors?.Add($"{expression}: Unable to cast ({from}){value.ForMessage()} to {to}");
        }
        if (typeof(T) == typeof(string)) errors?.Insert(0, "Did you forget single-quotes?");
        result = default;
        return false;
    }

    /// <summary>Without a type the value stays as it is.</summary>
    public static bool TryEvaluateAsType(
        this IEvaluatable expression, IScriptInspectable? context, Type? type, out object? result, List<string>? errors = null)
    {
        if (!expression.TryEvaluateSafely(ScopeFor(type, context), out result, errors)) return false;
        return type is null || ScriptConvert.TryConvert(result, type, out result);
    }

    /// <summary>Without an expression, the member of that name in the scope.</summary>
    [return: NotNullIfNotNull(nameof(fallback))]
    public static T? EvaluateOrGet<T>(this IEvaluatable? expression, IScriptInspectable? context, string? name, T? fallback = default) =>
        expression is not null ? expression.Evaluate<T>(context)
        : string.IsNullOrEmpty(name) ? fallback
        : context.ScriptGetOrDefault(name, fallback);

    /// <summary>One value becomes an array of one.</summary>
    public static T[]? EvaluateAsArray<T>(this IEvaluatable? expression, IScriptInspectable? context) =>
        expression is null ? null : ScriptConvert.ConvertToArray<T>(expression.Evaluate(context));

    /// <summary>Null also where the expression yields nothing, which would otherwise be one value that is missing.</summary>
    public static T[]? EvaluateAsArrayOrNull<T>(this IEvaluatable? expression, IScriptInspectable? context) =>
        expression?.Evaluate(context) is { } value && value.UnwrapGettable() is not null ? ScriptConvert.ConvertToArray<T>(value) : null;

    public static bool TryEvaluateAsArray<T>(
        this IEvaluatable? expression, IScriptInspectable? context, [NotNullWhen(true)] out T[]? result, List<string>? errors = null)
    {
        result = null;
        return expression is not null && expression.TryEvaluateSafely(context, out object? value, errors)
            && ScriptConvert.TryConvertToArray(value, out result);
    }

    /// <summary>Turns what a getter, a member or a node lets through into a message.</summary>
    internal static bool TryEvaluateSafely(
        this IEvaluatable expression, IScriptInspectable? context, out object? result, List<string>? errors, bool unwrap = false)
    {
        try
        {
            bool succeeds = expression.TryEvaluate(context, out result, errors);
            if (unwrap) result = result.UnwrapGettable();
            return succeeds;
        }
        catch (Exception error)
        {
            errors?.Add(error.GetMessages());
            result = null;
            return false;
        }
    }

    private static IScriptInspectable? ScopeFor(Type? type, IScriptInspectable? context) =>
        type is { IsEnum: true } ? new EnumContext(type, context) : context;
}
