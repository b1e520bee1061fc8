using System;
using static CV.Core.ScriptMath;
using Any = CV.Core.TypeMap.Any;
using Null = CV.Core.TypeMap.Null;
using Number = CV.Core.TypeMap.Number;

namespace CV.Core;

public static partial class ScriptMath
{
    public static readonly InFixOperator<int> Compare = new("<=>", static rule => (a, b) => -rule(b, a));
    public static readonly InFixOperator<bool> EqualTo = new("==");
}

public static partial class ScriptFunctions
{
    /// <summary>Whether scripts take two values for equal: numbers of any kind by value, lists by their elements.</summary>
    public static bool EqualTo(object? left, object? right)
    {
        object? a = left.UnwrapGettable(), b = right.UnwrapGettable();
        return a is null || b is null ? a == b : a.Equals(b) || ScriptMath.EqualTo.Invoke(a, b);
    }

    public static bool NotEqualTo(object? a, object? b) => !EqualTo(a, b);

    /// <summary>Values of different types are never equal here, not even numbers.</summary>
    public static bool StrictlyEqualTo(object? left, object? right)
    {
        object? a = left.UnwrapGettable(), b = right.UnwrapGettable();
        return a?.GetType() == b?.GetType() && Equals(a, b);
    }

    public static bool StrictlyNotEqualTo(object? a, object? b) => !StrictlyEqualTo(a, b);

    public static bool LessThan(object? a, object? b) => Compare(a, b) < 0;

    public static bool LessThanOrEqualTo(object? a, object? b) => Compare(a, b) <= 0;

    public static bool GreaterThan(object? a, object? b) => Compare(a, b) > 0;

    public static bool GreaterThanOrEqualTo(object? a, object? b) => Compare(a, b) >= 0;

    /// <summary>Null when one of the two is missing, which makes it neither less nor greater than the other.</summary>
    private static int? Compare(object? left, object? right)
    {
        if (left is long i && right is long j) return i.CompareTo(j);
        object? a = left.UnwrapGettable(), b = right.UnwrapGettable();
        return a is null || b is null ? (a == b ? 0 : null) : ScriptMath.Compare.Invoke(a, b);
    }
}

/// <summary>
/// The names of the comparing operators, and how they compare numbers, missing values, and values of which nothing else is known.
/// </summary>
internal static class Comparison
{
    private static readonly Func<object?, object?, int> _ownOrder = static (a, b) => a is IComparable comparable
        ? comparable.CompareTo(b)
        : throw new InvalidOperationException(a.GetTypeDeclarationName(false) + " is not IComparable");

    public static void Register()
    {
        ScriptFunctions.Register("infix ==", ScriptFunctions.EqualTo);
        ScriptFunctions.Register("infix !=", ScriptFunctions.NotEqualTo);
        ScriptFunctions.Register("infix ===", ScriptFunctions.StrictlyEqualTo);
        ScriptFunctions.Register("infix !==", ScriptFunctions.StrictlyNotEqualTo);
        ScriptFunctions.Register("infix <", ScriptFunctions.LessThan);
        ScriptFunctions.Register("infix <=", ScriptFunctions.LessThanOrEqualTo);
        ScriptFunctions.Register("infix >", ScriptFunctions.GreaterThan);
        ScriptFunctions.Register("infix >=", ScriptFunctions.GreaterThanOrEqualTo);

        Compare.Register<Number, Number>(CompareNumbers);
        Compare.Register<IGettable, Any>(static (gettable, other) => Compare.Apply(gettable.UnwrapGettable(), other), symmetric: true);
        Compare.Register<Any, Any>(_ownOrder);

        EqualTo.Register<Null, Null>(static (_, _) => true);
        EqualTo.Register<Null, Any>(static (_, _) => false, symmetric: true);
        EqualTo.Register<Number, Number>(AreEqualNumbers);
        EqualTo.Register<bool, Any>(
            static (flag, other) => ScriptConvert.TryConvert(other, out bool converted) && converted == (bool)flag!, symmetric: true);
        EqualTo.Register<Any, Any>(
            static (a, b) => a!.Equals(b) || HaveOrder(a, b!) && Compare.TryInvoke(a, b, out int order) && order == 0);
    }

    private static bool AreEqualNumbers(object? a, object? b)
    {
        try
        {
            return CompareNumbers(a, b) == 0;
        }
        catch (Exception)
        {
            // One of the values is infinite, or else no number that scripts could compute with.
            return a!.Equals(b);
        }
    }

    /// <summary>Exact also for integers that no fixed-point number reaches.</summary>
    private static int CompareNumbers(object? a, object? b)
    {
        if (a is long i && b is long j) return i.CompareTo(j);
        return (a.ToScriptNumber(), b.ToScriptNumber()) switch
        {
            (null, _) or (_, null) => ScriptConvert.Convert<FixedPointNumber>(a).CompareTo(ScriptConvert.Convert<FixedPointNumber>(b)),
            (FixedPointNumber x, FixedPointNumber y) => x.CompareTo(y),
            (FixedPointNumber x, var y) => x.CompareTo((long)y),
            (var x, FixedPointNumber y) => -y.CompareTo((long)x),
            var (x, y) => ((long)x).CompareTo((long)y),
        };
    }

    /// <summary>
    /// Whether it makes sense to compare two values of which nothing else is known. Texts and plain values raise an error for any other
    /// type, which would cost far more than the answer.
    /// </summary>
    private static bool HaveOrder(object a, object b)
    {
        if (!Compare.TryGet(a.GetType(), b.GetType(), out Func<object?, object?, int>? rule)) return false;
        return rule != _ownOrder || a is IComparable && (a.GetType() == b.GetType() || a is not (string or ValueType));
    }
}
