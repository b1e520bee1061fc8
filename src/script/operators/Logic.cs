using System;
using System.Collections;
using System.Linq;

namespace CV.Core;

public static partial class ScriptFunctions
{
    public static bool Not(object? value_) => !ScriptConvert.Convert<bool>(value_);

    public static bool And(IScriptInspectable? scope_, Expression a_, Expression b_) => IsTrue(a_, scope_) && IsTrue(b_, scope_);

    public static bool Or(IScriptInspectable? scope_, Expression a_, Expression b_) => IsTrue(a_, scope_) || IsTrue(b_, scope_);

    /// <summary>The second operand where the first is missing.</summary>
    public static object? Coalesce(IScriptInspectable? scope_, Expression a_, Expression b_) =>
        a_.Evaluate(scope_).UnwrapGettable() ?? b_.Evaluate(scope_);

    /// <summary>
    /// Whether a set of flags, a list or a text holds the needle, or any other value has a member of that name. The needle is evaluated
    /// anew for each element. In a set of flags, it may name one of them.
    /// </summary>
    public static bool In(IScriptInspectable? scope_, Expression needle_, Expression haystack_)
    {
        object? haystack = haystack_.Evaluate(scope_).UnwrapGettable();
        return haystack switch
        {
            null => false,
            Enum flags when flags.GetType().IsDefined(typeof(FlagsAttribute), false) =>
                ScriptConvert.TryConvert(needle_.Evaluate(new EnumContext(flags.GetType(), scope_)), flags.GetType(), out object? flag)
                && flags.HasFlag((Enum)flag!),
            string text => needle_.TryEvaluateAs(scope_, out string? part) && part is not null && text.Contains(part),
            IEnumerable items => items.Cast<object?>().Any(item => EqualTo(needle_.Evaluate(scope_), item)),
            _ => haystack.ScriptTryGet(needle_.Evaluate(scope_), out _),
        };
    }

    public static bool NotIn(IScriptInspectable? scope_, Expression needle_, Expression haystack_) => !In(scope_, needle_, haystack_);

    private static bool IsTrue(Expression condition, IScriptInspectable? scope) => ScriptConvert.Convert<bool>(condition.Evaluate(scope));
}

/// <summary>The names of the operators that test and choose. Most evaluate their second operand only when the first leaves it open.</summary>
internal static class Logic
{
    public static void Register()
    {
        ScriptFunctions.Register("prefix !", ScriptFunctions.Not);
        ScriptFunctions.Register("infix &&", ScriptFunctions.And, evaluateArgs_: false);
        ScriptFunctions.Register("infix ||", ScriptFunctions.Or, evaluateArgs_: false);
        ScriptFunctions.Register("infix ??", ScriptFunctions.Coalesce, evaluateArgs_: false);
        ScriptFunctions.Register("infix in", ScriptFunctions.In, evaluateArgs_: false);
        ScriptFunctions.Register("infix not in", ScriptFunctions.NotIn, evaluateArgs_: false);
    }
}
