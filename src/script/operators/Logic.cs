using System;
using System.Collections;
using System.Linq;

namespace CV.Core;

public static partial class ScriptFunctions
{
    public static bool Not(object? value) => !ScriptConvert.Convert<bool>(value);

    public static bool And(IScriptInspectable? scope, Expression a, Expression b) => IsTrue(a, scope) && IsTrue(b, scope);

    public static bool Or(IScriptInspectable? scope, Expression a, Expression b) => IsTrue(a, scope) || IsTrue(b, scope);

    /// <summary>The second operand where the first is missing.</summary>
    public static object? Coalesce(IScriptInspectable? scope, Expression a, Expression b) =>
        a.Evaluate(scope).UnwrapGettable() ?? b.Evaluate(scope);

    /// <summary>
    /// Whether a set of flags, a list or a text holds the needle, or any other value has a member of that name. The needle is evaluated
    /// anew for each element. In a set of flags, it may name one of them.
    /// </summary>
    public static bool In(IScriptInspectable? scope, Expression needle, Expression source)
    {
        object? haystack = source.Evaluate(scope).UnwrapGettable();
        return haystack switch
        {
            null => false,
            Enum flags when flags.GetType().IsDefined(typeof(FlagsAttribute), false) =>
                ScriptConvert.TryConvert(needle.Evaluate(new EnumContext(flags.GetType(), scope)), flags.GetType(), out object? flag)
                && flags.HasFlag((Enum)flag!),
            string text => needle.TryEvaluateAs(scope, out string? part) && part is not null && text.Contains(part),
            IEnumerable items => items.Cast<object?>().Any(item => EqualTo(needle.Evaluate(scope), item)),
            _ => haystack.ScriptTryGet(needle.Evaluate(scope), out _),
        };
    }

    public static bool NotIn(IScriptInspectable? scope, Expression needle, Expression haystack) => !In(scope, needle, haystack);

    private static bool IsTrue(Expression condition, IScriptInspectable? scope) => ScriptConvert.Convert<bool>(condition.Evaluate(scope));
}

/// <summary>The names of the operators that test and choose. Most evaluate their second operand only when the first leaves it open.</summary>
internal static class Logic
{
    public static void Register()
    {
        ScriptFunctions.Register("prefix !", ScriptFunctions.Not);
        ScriptFunctions.Register("infix &&", ScriptFunctions.And, evaluateArgs: false);
        ScriptFunctions.Register("infix ||", ScriptFunctions.Or, evaluateArgs: false);
        ScriptFunctions.Register("infix ??", ScriptFunctions.Coalesce, evaluateArgs: false);
        ScriptFunctions.Register("infix in", ScriptFunctions.In, evaluateArgs: false);
        ScriptFunctions.Register("infix not in", ScriptFunctions.NotIn, evaluateArgs: false);
    }
}
