using System;
using System.Collections.Generic;
using System.Runtime.CompilerServices;
using CV.Core;

namespace CV.Ivra;

/// <summary>Follows the expressions by which rules name others that count in their place.</summary>
internal static class Reference
{
    /// <summary>The rule that the expression names. Null if there is none and the expression may do without.</summary>
    /// <param name="convert">Null for what doesn't fit.</param>
    /// <param name="message">The error when there is nothing that fits.</param>
    public static T? Follow<T>(Expression reference, IScriptInspectable? context, Func<object?, T?> convert, string message)
        where T : class
    {
        List<string> errors = [];
        T? target = reference.TryEvaluateSafely(context, out object? value, errors, unwrap: true) ? convert(value) : null;
        if (target is not null || reference is OptionalExpression) return target;
        throw new InvalidOperationException(message, errors.Count == 0 ? null : new InvalidOperationException(errors.JoinMessages()));
    }

    /// <summary>Called before each step, since references can lead back to where they began.</summary>
    public static void EnsureEnd(ProtoBase rule, string? name)
    {
        if (!RuntimeHelpers.TryEnsureSufficientExecutionStack())
            throw new InvalidOperationException($"{rule.GetType().Name} '{name}' leads back to itself, or is nested too deep");
    }
}
