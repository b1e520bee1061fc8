using System;
using System.Collections;

namespace CV.Core;

/// <remarks>Functions of numbers, most of which also take the other types that the operators know.</remarks>
public static partial class ScriptFunctions
{
    public static object Abs(object? value) => value.ToScriptNumber() switch
    {
        null => throw new InvalidOperationException($"{Print(value)} is not a number"),
        FixedPointNumber number => FixedPointNumber.Abs(number),
        var number => Boxed.Of((long)number < 0 ? -(long)number : (long)number),
    };

    /// <summary>The distance from the next whole number below.</summary>
    public static FixedPointNumber Frac(object? value) =>
        value.ToScriptNumber() is FixedPointNumber number ? number.Fraction : FixedPointNumber.Zero;

    public static object? Floor(object? value) =>
        value.ToScriptNumber() is var number && number is FixedPointNumber fraction ? FixedPointNumber.Floor(fraction) : number;

    public static object? Ceil(object? value) =>
        value.ToScriptNumber() is var number && number is FixedPointNumber fraction ? FixedPointNumber.Ceil(fraction) : number;

    public static object? Round(object? value, int precision = 0) =>
        value.ToScriptNumber() is var number && number is FixedPointNumber fraction
            ? FixedPointNumber.Round(fraction, precision)
            : number;

    public static FixedPointNumber Sqrt(object? value) => ScriptConvert.Convert<FixedPointNumber>(value).Sqrt();

    public static FixedPointNumber DegreesToRadians(FixedPointNumber degrees) => degrees * FixedPointNumber.DegToRad;

    public static FixedPointNumber RadiansToDegrees(FixedPointNumber radians) => radians * FixedPointNumber.RadToDeg;

    public static object? Lerp(object? a, object? b, object? t) => Add(a, Mul(Sub(b, a), t));

    public static object? InverseLerp(object? a, object? b, object? t) => Div(Sub(t, a), Sub(b, a));

    public static object? Clamp(object? value, object? min, object? max) => Max(min, Min(max, value));

    /// <summary>How many of the thresholds the value has reached, up to the first that it hasn't.</summary>
    public static long Bucket(object? value, params object?[] limits)
    {
        IList thresholds = Items(limits);
        int count = 0;
        while (count < thresholds.Count && GreaterThanOrEqualTo(value, thresholds[count])) count++;
        return count;
    }

    /// <summary>How many thresholds the value has reached, where each is given by its distance from the one before.</summary>
    public static long CumulativeBucket(object? value, params object?[] steps)
    {
        IList widths = Items(steps);
        int count = 0;
        while (count < widths.Count && GreaterThanOrEqualTo(value, widths[count])) value = Sub(value, widths[count++]);
        return count;
    }
}
