using System;
using System.Collections.Generic;
using System.Diagnostics.CodeAnalysis;

namespace CV.Core;

/// <remarks>Arrays and tables of named expressions.</remarks>
public static partial class ExpressionExtensions
{
    /// <summary>The plain values behind gettables.</summary>
    [return: NotNullIfNotNull(nameof(expressions))]
    public static object?[]? Evaluate(this IEvaluatable[]? expressions, IScriptInspectable? context) =>
        expressions is null ? null : Array.ConvertAll(expressions, expression => expression.Evaluate(context).UnwrapGettable());

    /// <summary>Evaluates all expressions to plain values and reports each one that fails. Without an array it succeeds.</summary>
    public static bool TryEvaluate(
        this IEvaluatable[]? expressions, IScriptInspectable? context, out object?[]? values, List<string>? errors = null)
    {
        values = null;
        if (expressions is null) return true;
        int firstMessage = errors?.Count ?? 0;
        var results = new object?[expressions.Length];
        bool succeeds = true;
        for (int i = 0; i < results.Length; i++)
        {
            if (expressions[i].TryEvaluateSafely(context, out results[i], errors, unwrap: true)) continue;
            errors?.Insert(firstMessage, "Failed to Evaluate Expression: " + expressions[i]);
            succeeds = false;
        }
        if (succeeds) values = results;
        return succeeds;
    }

    /// <summary>
    /// Each expression sees the values of those before it, which hide equal names of the scope. A name without an expression gets null.
    /// </summary>
    /// <param name="failures">Takes the errors of those that fail, which are left out then. Without it, the first one is raised.</param>
    [return: NotNullIfNotNull(nameof(expressions))]
    public static Dictionary<string, object?>? Evaluate<T>(
        this IReadOnlyDictionary<string, T>? expressions, IScriptInspectable? context, bool unwrap = false, List<Exception>? failures = null)
        where T : IEvaluatable
    {
        if (expressions is null) return null;
        var results = new Dictionary<string, object?>(expressions.Count);
        Context scope = Context.Create(results, context);
        foreach ((string name, T expression) in expressions)
        {
            try
            {
                object? value = expression?.Evaluate(scope);
                results[name] = unwrap ? value.UnwrapGettable() : value;
            }
            catch (Exception error) when (failures is not null)
            {
                failures.Add(error);
            }
        }
        return results;
    }

    /// <summary>
    /// Evaluates the expressions in turn, each in sight of the values before it, up to the first that fails. Without a table it succeeds.
    /// </summary>
    public static bool TryEvaluate<T>(
        this IReadOnlyDictionary<string, T>? expressions, IScriptInspectable? context, out Dictionary<string, object?>? values,
        List<string>? errors = null, bool unwrap = false) where T : IEvaluatable
    {
        values = null;
        if (expressions is null) return true;
        var results = new Dictionary<string, object?>(expressions.Count);
        Context scope = Context.Create(results, context);
        foreach ((string name, T expression) in expressions)
        {
            object? value = null;
            if (expression is not null && !expression.TryEvaluateSafely(scope, out value, errors, unwrap))
            {
                errors?.Insert(0, "Failed to Evaluate Expression: " + expression);
                return false;
            }
            results[name] = value;
        }
        values = results;
        return true;
    }

    /// <summary>
    /// Adds the values of all names that the table lacks. The expressions see the scope, then the table, and the table itself under the
    /// given name.
    /// </summary>
    [return: NotNullIfNotNull(nameof(dictionary)), NotNullIfNotNull(nameof(expressions))]
    public static Dictionary<string, object?>? Merge<T>(
        this Dictionary<string, object?>? dictionary, IReadOnlyDictionary<string, T>? expressions, IScriptInspectable? context,
        string? mergedName = null) where T : IEvaluatable
    {
        if (expressions is null) return dictionary;
        dictionary ??= new Dictionary<string, object?>(expressions.Count);
        Context scope = Context.Create(context, dictionary);
        if (!string.IsNullOrEmpty(mergedName)) scope.Set(mergedName, dictionary);
        foreach ((string name, T expression) in expressions)
        {
            if (!dictionary.ContainsKey(name)) dictionary.Add(name, expression.Evaluate(scope));
        }
        return dictionary;
    }

    /// <summary>A copy of the table, with the values of all names that it lacks.</summary>
    [return: NotNullIfNotNull(nameof(dictionary)), NotNullIfNotNull(nameof(expressions))]
    public static Dictionary<string, object?>? Merged<T>(
        this IReadOnlyDictionary<string, object?>? dictionary, IReadOnlyDictionary<string, T>? expressions, IScriptInspectable? context,
        string? name = null) where T : IEvaluatable =>
        dictionary.CopyOrNull().Merge(expressions, context, name);

    /// <summary>Adds what the table lacks of one that an expression gives.</summary>
    public static Dictionary<string, object?>? Merge(
        this Dictionary<string, object?>? dictionary, IEvaluatable? expression, IScriptInspectable? context) =>
        dictionary.Merge(expression.EvaluateAs<Dictionary<string, object?>>(context));

    /// <summary>A copy of the table, with what it lacks of one that an expression gives.</summary>
    public static Dictionary<string, object?>? Merged(
        this IReadOnlyDictionary<string, object?>? dictionary, IEvaluatable? expression, IScriptInspectable? context) =>
        dictionary.CopyOrNull().Merge(expression, context);
}
