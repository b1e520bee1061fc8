using System;
using System.Collections.Generic;
using System.Diagnostics.CodeAnalysis;

namespace CV.Core;

/// <remarks>Arrays and tables of named expressions.</remarks>
public static partial class ExpressionExtensions
{
    /// <summary>The plain values behind gettables.</summary>
    [return: NotNullIfNotNull(nameof(expressions_))]
    public static object?[]? Evaluate(this IEvaluatable[]? expressions_, IScriptInspectable? context_) =>
        expressions_ is null ? null : Array.ConvertAll(expressions_, expression => expression.Evaluate(context_).UnwrapGettable());

    /// <summary>Evaluates all expressions to plain values and reports each one that fails. Without an array it succeeds.</summary>
    public static bool TryEvaluate(
        this IEvaluatable[]? expressions_, IScriptInspectable? context_, out object?[]? results_, List<string>? errors_ = null)
    {
        results_ = null;
        if (expressions_ is null) return true;
        int firstMessage = errors_?.Count ?? 0;
        var results = new object?[expressions_.Length];
        bool succeeds = true;
        for (int i = 0; i < results.Length; i++)
        {
            if (expressions_[i].TryEvaluateSafely(context_, out results[i], errors_, unwrap: true)) continue;
            errors_?.Insert(firstMessage, "Failed to Evaluate Expression: " + expressions_[i]);
            succeeds = false;
        }
        if (succeeds) results_ = results;
        return succeeds;
    }

    /// <summary>
    /// Each expression sees the values of those before it, which hide equal names of the scope. A name without an expression gets null.
    /// </summary>
    [return: NotNullIfNotNull(nameof(expressions_))]
    public static Dictionary<string, object?>? Evaluate<T>(
        this IReadOnlyDictionary<string, T>? expressions_, IScriptInspectable? context_, bool unwrap_ = false) where T : IEvaluatable
    {
        if (expressions_ is null) return null;
        var results = new Dictionary<string, object?>(expressions_.Count);
        Context scope = Context.Create(results, context_);
        foreach ((string name, T expression) in expressions_)
        {
            object? value = expression?.Evaluate(scope);
            results[name] = unwrap_ ? value.UnwrapGettable() : value;
        }
        return results;
    }

    /// <summary>
    /// Evaluates the expressions in turn, each in sight of the values before it, up to the first that fails. Without a table it succeeds.
    /// </summary>
    public static bool TryEvaluate<T>(
        this IReadOnlyDictionary<string, T>? expressions_, IScriptInspectable? context_, out Dictionary<string, object?>? results_,
        List<string>? errors_ = null, bool unwrap_ = false) where T : IEvaluatable
    {
        results_ = null;
        if (expressions_ is null) return true;
        var results = new Dictionary<string, object?>(expressions_.Count);
        Context scope = Context.Create(results, context_);
        foreach ((string name, T expression) in expressions_)
        {
            object? value = null;
            if (expression is not null && !expression.TryEvaluateSafely(scope, out value, errors_, unwrap_))
            {
                errors_?.Insert(0, "Failed to Evaluate Expression: " + expression);
                return false;
            }
            results[name] = value;
        }
        results_ = results;
        return true;
    }

    /// <summary>
    /// Adds the values of all names that the table lacks. The expressions see the scope, then the table, and the table itself under the
    /// given name.
    /// </summary>
    [return: NotNullIfNotNull(nameof(this_)), NotNullIfNotNull(nameof(expressions_))]
    public static Dictionary<string, object?>? Merge<T>(
        this Dictionary<string, object?>? this_, IReadOnlyDictionary<string, T>? expressions_, IScriptInspectable? context_,
        string? name_ = null) where T : IEvaluatable
    {
        if (expressions_ is null) return this_;
        this_ ??= new Dictionary<string, object?>(expressions_.Count);
        Context scope = Context.Create(context_, this_);
        if (!string.IsNullOrEmpty(name_)) scope.Set(name_, this_);
        foreach ((string name, T expression) in expressions_)
        {
            if (!this_.ContainsKey(name)) this_.Add(name, expression.Evaluate(scope));
        }
        return this_;
    }

    /// <summary>A copy of the table, with the values of all names that it lacks.</summary>
    [return: NotNullIfNotNull(nameof(this_)), NotNullIfNotNull(nameof(expressions_))]
    public static Dictionary<string, object?>? Merged<T>(
        this IReadOnlyDictionary<string, object?>? this_, IReadOnlyDictionary<string, T>? expressions_, IScriptInspectable? context_,
        string? name_ = null) where T : IEvaluatable =>
        this_.CopyOrNull().Merge(expressions_, context_, name_);

    /// <summary>Adds what the table lacks of one that an expression gives.</summary>
    public static Dictionary<string, object?>? Merge(
        this Dictionary<string, object?>? this_, IEvaluatable? expression_, IScriptInspectable? context_) =>
        this_.Merge(expression_.EvaluateAs<Dictionary<string, object?>>(context_));

    /// <summary>A copy of the table, with what it lacks of one that an expression gives.</summary>
    public static Dictionary<string, object?>? Merged(
        this IReadOnlyDictionary<string, object?>? this_, IEvaluatable? expression_, IScriptInspectable? context_) =>
        this_.CopyOrNull().Merge(expression_, context_);
}
