using System;
using System.Globalization;
using Any = CV.Core.TypeMap.Any;
using Null = CV.Core.TypeMap.Null;
using Number = CV.Core.TypeMap.Number;
using static CV.Core.ScriptMath;

namespace CV.Core;

/// <summary>
/// What the operators compute with the values that scripts know from the start. Numbers are 64-bit integers, which wrap, or fixed-point
/// numbers, which fail when they overflow; an integer beside a fixed-point number becomes one. Other types add rules for themselves.
/// </summary>
internal static partial class OperatorRules
{
    /// <summary>From this exponent on, a power is squared and multiplied. Below it, fixed-point powers are cut at every step.</summary>
    private const long LongPower = 1000;

    public static void Register()
    {
        RegisterNumbers();
        RegisterTexts();
        RegisterTimes();
        RegisterGeometry();
        RegisterLists();
        RegisterDictionaries();
        RegisterOrder();
        RegisterEquality();
    }

    private static void RegisterNumbers()
    {
        DefineNumbers(Add, static (a, b) => Boxed.Of(a + b), static (a, b) => a + b);
        DefineNumbers(Sub, static (a, b) => Boxed.Of(a - b), static (a, b) => a - b);
        DefineNumbers(Mul, static (a, b) => Boxed.Of(a * b), static (a, b) => a * b);
        DefineNumbers(Div, Divide, static (a, b) => a / b);
        // The platform refuses the smallest integer by -1.
        DefineNumbers(Mod, static (a, b) => Boxed.Of(b == -1 ? 0 : a % b), static (a, b) => a % b);
        Pow.Register<Any, Number>(Power);
    }

    private static void RegisterTexts()
    {
        Add.Register<LocalizedString, Any>(static (a, b) => LocalizedString.Invalid(Join(a, b)));
        Add.Register<Any, LocalizedString>(static (a, b) => LocalizedString.Invalid(Join(a, b)));
        Add.Register<string, Any>(Join);
        Add.Register<Any, string>(Join);
        Add.Register<string, Null>(static (text, _) => text, symmetric_: true);
    }

    /// <summary>A number beside a time span counts seconds.</summary>
    private static void RegisterTimes()
    {
        Add.Define<DateTime, TimeSpan>(static (date, span) => date + span, symmetric_: true);
        Add.Define<TimeSpan, TimeSpan>(static (a, b) => a + b);
        Add.Register<TimeSpan, Number>(static (span, number) => (TimeSpan)span! + Seconds(number), symmetric_: true);
        Sub.Define<DateTime, DateTime>(static (a, b) => a - b);
        Sub.Define<DateTime, TimeSpan>(static (date, span) => date - span);
        Sub.Define<TimeSpan, TimeSpan>(static (a, b) => a - b);
        Sub.Register<TimeSpan, Number>(static (span, number) => (TimeSpan)span! - Seconds(number));
        Sub.Register<Number, TimeSpan>(static (number, span) => Seconds(number) - (TimeSpan)span!);
        Mul.Register<TimeSpan, Number>(
            static (span, number) => TimeUtils.FromMilliseconds(((TimeSpan)span!).TotalMilliseconds * Real(number)), symmetric_: true);
        Div.Register<TimeSpan, Number>(
            static (span, number) => TimeUtils.FromMilliseconds(((TimeSpan)span!).TotalMilliseconds / Divisor(Real(number))));
        Div.Define<TimeSpan, TimeSpan>(static (a, b) => a.TotalSeconds / Divisor(b.TotalSeconds));
    }

    private static void RegisterGeometry()
    {
        Add.Define<FVector2, FVector2>(static (a, b) => a + b);
        Add.Define<FVector3, FVector3>(static (a, b) => a + b);
        Add.Define<CVColor, CVColor>(static (a, b) => a + b);
        Add.Define<ITransform, ITransform>(static (a, b) => a.ToFTransform() + b.ToFTransform());
        Sub.Define<FVector2, FVector2>(static (a, b) => a - b);
        Sub.Define<FVector3, FVector3>(static (a, b) => a - b);
        Sub.Define<CVColor, CVColor>(static (a, b) => a - b);
        Sub.Define<ITransform, ITransform>(static (a, b) => a.ToFTransform() - b.ToFTransform());
        Mul.Register<FVector2, Number>(static (vector, number) => (FVector2)vector! * Fixed(number), symmetric_: true);
        Mul.Register<IVector3, Number>(static (vector, number) => ((IVector3)vector!).ToFVector3() * Fixed(number), symmetric_: true);
        Mul.Define<IVector3, IVector3>(static (a, b) => a.ToFVector3() * b.ToFVector3());
        Mul.Register<CVColor, Number>(static (color, number) => (CVColor)color! * Fixed(number), symmetric_: true);
        Div.Register<IVector3, Number>(static (vector, number) => ((IVector3)vector!).ToFVector3() / Fixed(number));
    }

    private static void DefineNumbers(
        InFixOperator<object?> operator_,
        Func<long, long, object> integers,
        Func<FixedPointNumber, FixedPointNumber, FixedPointNumber> fractions) =>
        operator_.Register<Number, Number>((a, b) =>
        {
            if (a is long i && b is long j) return integers(i, j);
            object? x = a.ToScriptNumber(), y = b.ToScriptNumber();
            return IsInteger(x) && IsInteger(y) ? integers((long)x!, (long)y!) : fractions(Fixed(x ?? a), Fixed(y ?? b));
        });

    /// <summary>Asked of script numbers. A 64-bit enumeration is no long, though it can be read as one.</summary>
    private static bool IsInteger(object? number) => number is not (null or FixedPointNumber);

    private static object Divide(long a, long b) =>
        b == -1 ? Boxed.Of(-a) : a % b == 0 ? Boxed.Of(a / b) : FixedPointNumber.Create(a) / FixedPointNumber.Create(b);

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

    private static string Join(object? a, object? b) => string.Create(CultureInfo.InvariantCulture, $"{a}{b}");

    private static FixedPointNumber Fixed(object? number) => ScriptConvert.Convert<FixedPointNumber>(number);

    private static double Real(object? number) => ScriptConvert.Convert<double>(number);

    private static TimeSpan Seconds(object? number) => TimeUtils.FromMilliseconds(Real(number) * 1000);

    private static double Divisor(double number) => number != 0 ? number : throw new DivideByZeroException();
}
