using System;
using System.Collections;
using System.Linq;

namespace CV.Core;

/// <remarks>The operators. They read what gettables give, and raise an error for operands that they can't be applied to.</remarks>
public static partial class ScriptFunctions
{
    private static readonly object[] FACTORIALS = MakeFactorials(21);

    public static object? Add(object? a_, object? b_) => ScriptMath.Add.Invoke(a_.UnwrapGettable(), b_.UnwrapGettable());

    public static object? Sub(object? a_, object? b_) => ScriptMath.Sub.Invoke(a_.UnwrapGettable(), b_.UnwrapGettable());

    public static object? Mul(object? a_, object? b_) => ScriptMath.Mul.Invoke(a_.UnwrapGettable(), b_.UnwrapGettable());

    public static object? Div(object? a_, object? b_) => ScriptMath.Div.Invoke(a_.UnwrapGettable(), b_.UnwrapGettable());

    public static object? Pow(object? a_, object? b_) => ScriptMath.Pow.Invoke(a_.UnwrapGettable(), b_.UnwrapGettable());

    public static object? Mod(object? a_, object? b_) => ScriptMath.Mod.Invoke(a_.UnwrapGettable(), b_.UnwrapGettable());

    public static object? Negate(object? value_) => Mul(Boxed.Of(-1L), value_);

    public static bool Not(object? value_) => !ScriptConvert.Convert<bool>(value_);

    /// <summary>Whether scripts take two values for equal: numbers of any kind by value, lists by their elements.</summary>
    public static bool EqualTo(object? a_, object? b_)
    {
        object? a = a_.UnwrapGettable(), b = b_.UnwrapGettable();
        return a is null || b is null ? a == b : a.Equals(b) || ScriptMath.EqualTo.Invoke(a, b);
    }

    public static bool NotEqualTo(object? a_, object? b_) => !EqualTo(a_, b_);

    /// <summary>Values of different types are never equal here, not even numbers.</summary>
    public static bool StrictlyEqualTo(object? a_, object? b_)
    {
        object? a = a_.UnwrapGettable(), b = b_.UnwrapGettable();
        return a?.GetType() == b?.GetType() && Equals(a, b);
    }

    public static bool StrictlyNotEqualTo(object? a_, object? b_) => !StrictlyEqualTo(a_, b_);

    public static bool LessThan(object? a_, object? b_) => Compare(a_, b_) < 0;

    public static bool LessThanOrEqualTo(object? a_, object? b_) => Compare(a_, b_) <= 0;

    public static bool GreaterThan(object? a_, object? b_) => Compare(a_, b_) > 0;

    public static bool GreaterThanOrEqualTo(object? a_, object? b_) => Compare(a_, b_) >= 0;

    /// <summary>The second operand where the first is missing.</summary>
    public static object? Coalesce(IScriptInspectable? scope_, Expression a_, Expression b_) =>
        a_.Evaluate(scope_).UnwrapGettable() ?? b_.Evaluate(scope_);

    public static bool And(IScriptInspectable? scope_, Expression a_, Expression b_) => IsTrue(a_, scope_) && IsTrue(b_, scope_);

    public static bool Or(IScriptInspectable? scope_, Expression a_, Expression b_) => IsTrue(a_, scope_) || IsTrue(b_, scope_);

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

    /// <summary>Null for all but whole numbers from 0 to 20.</summary>
    public static object? Factorial(object? value_)
    {
        object? number = value_.ToScriptNumber();
        if (number is null || number is FixedPointNumber { Fraction.Raw: not 0 }) return null;
        long whole = number is FixedPointNumber fraction ? fraction.ToLong() : (long)number;
        return whole >= 0 && whole < FACTORIALS.Length ? FACTORIALS[whole] : null;
    }

    /// <summary>Null when one of the two is missing, which makes it neither less nor greater than the other.</summary>
    private static int? Compare(object? a_, object? b_)
    {
        object? a = a_.UnwrapGettable(), b = b_.UnwrapGettable();
        return a is null || b is null ? (a == b ? 0 : null) : ScriptMath.Compare.Invoke(a, b);
    }

    private static bool IsTrue(Expression condition, IScriptInspectable? scope) => ScriptConvert.Convert<bool>(condition.Evaluate(scope));

    private static object[] MakeFactorials(int count)
    {
        var factorials = new object[count];
        long product = 1;
        for (int i = 0; i < count; i++) factorials[i] = Boxed.Of(product *= Math.Max(i, 1));
        return factorials;
    }
}
