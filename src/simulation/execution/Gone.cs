using System;
using System.Linq;
using System.Runtime.CompilerServices;
using CV.Core;
using Stage;

namespace CV.Ivra;

/// <summary>
/// Tells what went in the meantime from what never was. Effects that take something away, or change it, have nothing left to do then: a cup
/// goes with the table that it stood on, and scripts still name it.
/// </summary>
internal static class Gone
{
    /// <summary>Whether the value is something that has gone, or holds or shows it.</summary>
    public static bool HasGone(this object? value)
    {
        for (int steps = 0; value is not null; value = ((IGettable)value).Step(ref steps))
        {
            if (value is EngineObject { IsAlive: false } or IDelayedRemovable { IsAlive: false } or IGrounded { Holds: false }) return true;
            // Some functions run when they are read.
            if (value is not IGettable or IScriptInvokable) return false;
        }
        return false;
    }

    /// <summary>
    /// Whether the expression names something that has gone, or leads there by way of it, as <c>table.cup</c> and <c>get_ux(rat)</c> do.
    /// </summary>
    public static bool NamesGone(this Expression? expression, IScriptInspectable? context) => Follow(expression, context, out _);

    /// <summary>
    /// Evaluates what an effect takes away or changes. False where that has gone with what leads there, and where an optional expression
    /// finds nothing.
    /// </summary>
    public static bool TryFind(this Expression? expression, IScriptInspectable? context, out object? found)
    {
        found = null;
        try
        {
            found = expression?.Evaluate(context);
        }
        catch (Exception) when (expression.NamesGone(context))
        {
            return false;
        }
        return found is not null || expression is not OptionalExpression && !expression.NamesGone(context);
    }

    /// <summary>
    /// What runs on something: of the thing that the expression names, or else the scope's own. Null where that thing has gone, and what ran
    /// on it with it: nothing else is meant.
    /// </summary>
    public static T? FindOrGet<T>(this Expression? expression, IScriptInspectable? context, string name) where T : class =>
        expression.EvaluateAs<T>(context) ?? (expression.NamesGone(context) ? null : context.ScriptGet(name) as T);

    /// <summary>Calls no function a second time: what they give isn't followed.</summary>
    private static bool Follow(Expression? expression, IScriptInspectable? context, out object? value)
    {
        RuntimeHelpers.EnsureSufficientExecutionStack();
        value = null;
        switch (expression)
        {
            case FunctionExpression call:
                return (call.Function as PropertyExpression)?.Root.NamesGone(context) == true
                    || call.Arguments?.Any(argument => argument.NamesGone(context)) == true;
            case PropertyExpression { Root: { } root, Key: { } key }:
                bool isOfGone = Follow(root, context, out object? owner);
                if (owner is null) return isOfGone;
                bool isKnown = IsComputed(key) && key.TryEvaluateSafely(context, out object? name, null) && owner.ScriptTryGet(name, out value);
                // Shown and simulated objects know their members to the end, where scripts still run: any other name is a mistake.
                if (isOfGone && (isKnown || owner is not IDelayedRemovable)) return true;
                break;
            case PropertyExpression:
                expression.TryEvaluateSafely(context, out value, null);
                break;
        }
        return value.HasGone();
    }

    /// <summary>Whether a key can be read again. Operators only compute, but other functions may draw or change something.</summary>
    private static bool IsComputed(Expression? key) => key switch
    {
        FunctionExpression call => call.Function is PropertyExpression { Root: null, Key: LiteralExpression { Value: string name } }
            && Context.IsOperator(name) && call.Arguments?.All(IsComputed) != false,
        PropertyExpression member => IsComputed(member.Root) && IsComputed(member.Key),
        _ => true,
    };
}
