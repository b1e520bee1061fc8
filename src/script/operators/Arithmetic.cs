using System;
using static CV.Core.ScriptMath;
using Any = CV.Core.TypeMap.Any;
using Number = CV.Core.TypeMap.Number;

namespace CV.Core;

public static partial class ScriptMath
{
    public static readonly InFixOperator<object?> Add = new("+");
    public static readonly InFixOperator<object?> Sub = new("-");
    public static readonly InFixOperator<object?> Mul = new("*");
    public static readonly InFixOperator<object?> Div = new("/");
    public static readonly InFixOperator<object?> Mod = new("%");
    public static readonly InFixOperator<object?> Pow = new("^");
}

/// <remarks>
/// The operators. They read what gettables give, and raise an error for operands that they can't be applied to. Two integers, which most
/// operands are, take a short way.
/// </remarks>
public static partial class ScriptFunctions
{
    private static readonly object[] FACTORIALS = MakeFactorials(21);

    public static object? Add(object? left, object? right) =>
        left is long a && right is long b ? Boxed.Of(a + b) : ScriptMath.Add.Invoke(left.UnwrapGettable(), right.UnwrapGettable());

    public static object? Sub(object? left, object? right) =>
        left is long a && right is long b ? Boxed.Of(a - b) : ScriptMath.Sub.Invoke(left.UnwrapGettable(), right.UnwrapGettable());

    public static object? Mul(object? left, object? right) =>
        left is long a && right is long b ? Boxed.Of(a * b) : ScriptMath.Mul.Invoke(left.UnwrapGettable(), right.UnwrapGettable());

    public static object? Div(object? a, object? b) => ScriptMath.Div.Invoke(a.UnwrapGettable(), b.UnwrapGettable());

    public static object? Pow(object? a, object? b) => ScriptMath.Pow.Invoke(a.UnwrapGettable(), b.UnwrapGettable());

    public static object? Mod(object? a, object? b) => ScriptMath.Mod.Invoke(a.UnwrapGettable(), b.UnwrapGettable());

    public static object? Negate(object? value) => Mul(Boxed.Of(-1L), value);

    /// <summary>Null for all but whole numbers from 0 to 20.</summary>
    public static object? Factorial(object? value)
    {
        object? number = value.ToScriptNumber();
        if (number is null || number is FixedPointNumber { Fraction.Raw: not 0 }) return null;
        long whole = number is FixedPointNumber fraction ? fraction.ToLong() : (long)number;
        return whole >= 0 && whole < FACTORIALS.Length ? FACTORIALS[whole] : null;
    }

    private static object[] MakeFactorials(int count)
    {
        var factorials = new object[count];
        long product = 1;
        for (int i = 0; i < count; i++) factorials[i] = Boxed.Of(product *= Math.Max(i, 1));
        return factorials;
    }
}

/// <summary>
/// The names of the arithmetic operators, and what they compute with numbers: 64-bit integers, which wrap, or fixed-point numbers, which
/// fail when they overflow; an integer beside a fixed-point number becomes one. Other types add rules for themselves.
/// </summary>
internal static class Arithmetic
{
    /// <summary>From this exponent on, a power is squared and multiplied. Below it, fixed-point powers are cut at every step.</summary>
    private const long LongPower = 1000;

    public static void Register()
    {
        ScriptFunctions.Register("infix +", ScriptFunctions.Add);
        ScriptFunctions.Register("infix -", ScriptFunctions.Sub);
        ScriptFunctions.Register("infix *", ScriptFunctions.Mul);
        ScriptFunctions.Register("infix /", ScriptFunctions.Div);
        ScriptFunctions.Register("infix %", ScriptFunctions.Mod);
        ScriptFunctions.Register("infix ^", ScriptFunctions.Pow);
        ScriptFunctions.Register("prefix -", ScriptFunctions.Negate);
        ScriptFunctions.Register("postfix !", ScriptFunctions.Factorial);

        DefineNumbers(Add, static (a, b) => Boxed.Of(a + b), static (a, b) => a + b);
        DefineNumbers(Sub, static (a, b) => Boxed.Of(a - b), static (a, b) => a - b);
        DefineNumbers(Mul, static (a, b) => Boxed.Of(a * b), static (a, b) => a * b);
        DefineNumbers(Div, Divide, static (a, b) => a / b);
        // The platform refuses the smallest integer by -1.
        DefineNumbers(Mod, static (a, b) => Boxed.Of(b == -1 ? 0 : a % b), static (a, b) => a % b);
        Pow.Register<Any, Number>(Power);
    }

    private static void DefineNumbers(
        InFixOperator<object?> symbol,
        Func<long, long, object> integers,
        Func<FixedPointNumber, FixedPointNumber, FixedPointNumber> fractions) =>
        symbol.Register<Number, Number>((a, b) =>
        {
            if (a is long i && b is long j) return integers(i, j);
            object? x = a.ToScriptNumber(), y = b.ToScriptNumber();
            return IsInteger(x) && IsInteger(y) ? integers((long)x!, (long)y!) : fractions(Fixed(x ?? a), Fixed(y ?? b));
        });

    /// <summary>Asked of script numbers. A 64-bit enumeration is no long, though it can be read as one.</summary>
    private static bool IsInteger(object? number) => number is not (null or FixedPointNumber);

    private static object Divide(long a, long b) =>
        b == -1 ? Boxed.Of(-a)
        : a % b == 0 ? Boxed.Of(a / b)
        : FixedPointNumber.Create(a) / FixedPointNumber.Create(b);

    private static object? Power(object? value, object? power)
    {
        object? number = power.ToScriptNumber();
        if (number is null || number is FixedPointNumber { Fraction: var fraction } && fraction != FixedPointNumber.Zero)
            return FixedPointNumber.Power(Fixed(value), Fixed(power), FixedPointNumber.Epsilon);

        long exponent = number is FixedPointNumber whole ? whole.ToLong() : (long)number;
        if (exponent > 0) return Repeat(value, (ulong)exponent);
        if (exponent < 0) return Div.Apply(1, Repeat(value, 0 - (ulong)exponent));
        return value.ToScriptNumber() switch
        {
            FixedPointNumber => FixedPointNumber.One,
            null => throw new InvalidOperationException("Unsupported type for Pow to 0: " + value.GetTypeDeclarationName(false)),
            _ => Boxed.Of(1L),
        };
    }

    /// <summary>The product of that many equal values, of any kind that can be multiplied.</summary>
    private static object? Repeat(object? value, ulong times)
    {
        object? result = value;
        if (times <= LongPower)
        {
            for (ulong i = 1; i < times; i++) result = Mul.Apply(result, value);
            return result;
        }
        for (times--; ; value = Mul.Apply(value, value))
        {
            if ((times & 1) != 0) result = Mul.Apply(result, value);
            if ((times >>= 1) == 0) return result;
        }
    }

    private static FixedPointNumber Fixed(object? number) => ScriptConvert.Convert<FixedPointNumber>(number);
}
