using System;
using System.Numerics;
using Any = CV.Core.TypeMap.Any;
using Null = CV.Core.TypeMap.Null;
using Number = CV.Core.TypeMap.Number;

namespace CV.Core;

/// <summary>What the operators compute with the values that scripts know from the start.</summary>
internal static class OperatorRules
{
    public static void Register()
    {
        RegisterNumbers(ScriptMath.Add, static (a, b) => a + b, static (a, b) => a + b);
        RegisterNumbers(ScriptMath.Sub, static (a, b) => a - b, static (a, b) => a - b);
        RegisterNumbers(ScriptMath.Mul, static (a, b) => a * b, static (a, b) => a * b);
        ScriptMath.Div.Register<Number, Number>(static (a, b) => Fraction(a) / Fraction(b));
        ScriptMath.Add.Register<string, Any>(static (a, b) => $"{a}{b}", symmetric_: false);
        ScriptMath.Add.Register<Any, string>(static (a, b) => $"{a}{b}", symmetric_: false);
        ScriptMath.Compare.Register<Number, Number>(static (a, b) =>
            a is long i && b is long j ? i.CompareTo(j) : Fraction(a).CompareTo(Fraction(b)));
        ScriptMath.Compare.Register<Any, Any>(static (a, b) => ((IComparable)a!).CompareTo(b));
        ScriptMath.EqualTo.Register<Null, Null>(static (_, _) => true);
        ScriptMath.EqualTo.Register<Number, Number>(static (a, b) => Fraction(a) == Fraction(b));
        ScriptMath.EqualTo.Register<Any, Any>(static (a, b) => a!.Equals(b));
    }

    private static void RegisterNumbers(
        InFixOperator<object?> operator_,
        Func<long, long, long> integers,
        Func<FixedPointNumber, FixedPointNumber, FixedPointNumber> fractions) =>
        operator_.Register<Number, Number>((a, b) =>
        {
            if (a is long m && b is long n) return Boxed.Of(integers(m, n));
            object? x = a.ToScriptNumber(), y = b.ToScriptNumber();
            return x is long i && y is long j ? Boxed.Of(integers(i, j)) : fractions(Fraction(x), Fraction(y));
        });

    private static FixedPointNumber Fraction(object? number) => ScriptConvert.Convert<FixedPointNumber>(number);
}
