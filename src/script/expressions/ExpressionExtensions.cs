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
    public static T Evaluate<T>(this IEvaluatable expression_, IScriptInspectable? context_) =>
        ScriptConvert.Convert<T>(expression_.Evaluate(ScopeFor(typeof(T), context_)));

    /// <summary>The default stays when the evaluation fails, but not when the conversion does.</summary>
    public static bool TryEvaluate<T>(
        this IEvaluatable expression_, IScriptInspectable? context_, out T? result_, T? default_ = default, List<string>? errors_ = null)
    {
        result_ = default_;
        return expression_.TryEvaluateSafely(ScopeFor(typeof(T), context_), out object? value, errors_)
            && ScriptConvert.TryConvert(value, out result_);
    }

    [return: NotNullIfNotNull(nameof(default_))]
    public static T? EvaluateAs<T>(this IEvaluatable? expression_, IScriptInspectable? context_, T? default_ = default) =>
        expression_ is not null && expression_.TryEvaluateSafely(ScopeFor(typeof(T), context_), out object? value, null)
            ? ScriptConvert.ConvertOrDefault(value, default_)
            : default_;

    /// <summary>
    /// Evaluates to a native type. The errors also name a value that doesn't convert, and the usual reason why a text isn't found.
    /// </summary>
    public static bool TryEvaluateAs<T>(
        this IEvaluatable? expression_, IScriptInspectable? context_, [MaybeNullWhen(false)] out T result_, List<string>? errors_ = null)
    {
        if (expression_ is not null && expression_.TryEvaluateSafely(ScopeFor(typeof(T), context_), out object? value, errors_))
        {
            if (ScriptConvert.TryConvert(value, out result_)) return true;
            string from = value.GetTypeDeclarationName(false), to = typeof(T).DeclarationName(false);
            errors_?.Add($"{expression_}: Unable to cast ({from}){value.ForMessage()} to {to}");
        }
        if (typeof(T) == typeof(string)) errors_?.Insert(0, "Did you forget single-quotes?");
        result_ = default;
        return false;
    }

    /// <summary>Without a type the value stays as it is.</summary>
    public static bool TryEvaluateAsType(
        this IEvaluatable expression_, IScriptInspectable? context_, Type? type_, out object? result_, List<string>? errors_ = null)
    {
        if (!expression_.TryEvaluateSafely(ScopeFor(type_, context_), out result_, errors_)) return false;
        return type_ is null || ScriptConvert.TryConvert(result_, type_, out result_);
    }

    /// <summary>Without an expression, the member of that name in the scope.</summary>
    [return: NotNullIfNotNull(nameof(default_))]
    public static T? EvaluateOrGet<T>(this IEvaluatable? expression_, IScriptInspectable? context_, string? name_, T? default_ = default) =>
        expression_ is not null ? expression_.Evaluate<T>(context_)
        : string.IsNullOrEmpty(name_) ? default_
        : context_.ScriptGetOrDefault(name_, default_);

    /// <summary>One value becomes an array of one.</summary>
    public static T[]? EvaluateAsArray<T>(this IEvaluatable? expression_, IScriptInspectable? context_) =>
        expression_ is null ? null : ScriptConvert.ConvertToArray<T>(expression_.Evaluate(context_));

    public static bool TryEvaluateAsArray<T>(
        this IEvaluatable? expression_, IScriptInspectable? context_, [NotNullWhen(true)] out T[]? result_, List<string>? errors_ = null)
    {
        result_ = null;
        return expression_ is not null && expression_.TryEvaluateSafely(context_, out object? value, errors_)
            && ScriptConvert.TryConvertToArray(value, out result_);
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
