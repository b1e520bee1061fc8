using System;
using System.Collections;

namespace CV.Core;

/// <remarks>Functions of numbers, most of which also take the other types that the operators know.</remarks>
public static partial class ScriptFunctions
{
    public static object Abs(object? value_) => value_.ToScriptNumber() switch
    {
        null => throw new InvalidOperationException($"{Print(value_)} is not a number"),
        FixedPointNumber number => FixedPointNumber.Abs(number),
        var number => Boxed.Of((long)number < 0 ? -(long)number : (long)number),
    };

    /// <summary>The distance from the next whole number below.</summary>
    public static FixedPointNumber Frac(object? value_) =>
        value_.ToScriptNumber() is FixedPointNumber number ? number.Fraction : FixedPointNumber.Zero;

    public static object? Floor(object? value_) =>
        value_.ToScriptNumber() is var number && number is FixedPointNumber fraction ? FixedPointNumber.Floor(fraction) : number;

    public static object? Ceil(object? value_) =>
        value_.ToScriptNumber() is var number && number is FixedPointNumber fraction ? FixedPointNumber.Ceil(fraction) : number;

    public static object? Round(object? value_, int precision_ = 0) =>
        value_.ToScriptNumber() is var number && number is FixedPointNumber fraction
            ? FixedPointNumber.Round(fraction, precision_)
            : number;

    public static FixedPointNumber Sqrt(object? value_) => ScriptConvert.Convert<FixedPointNumber>(value_).Sqrt();

    public static FixedPointNumber DegreesToRadians(FixedPointNumber degrees_) => degrees_ * FixedPointNumber.DegToRad;

    public static FixedPointNumber RadiansToDegrees(FixedPointNumber radians_) => radians_ * FixedPointNumber.RadToDeg;

    public static object? Lerp(object? a_, object? b_, object? t_) => Add(a_, Mul(Sub(b_, a_), t_));

    public static object? InverseLerp(object? a_, object? b_, object? t_) => Div(Sub(t_, a_), Sub(b_, a_));

    public static object? Clamp(object? value_, object? min_, object? max_) => Max(min_, Min(max_, value_));

    /// <summary>How many of the thresholds the value has reached, up to the first that it hasn't.</summary>
    public static long Bucket(object? value_, params object?[] thresholds_)
    {
        IList thresholds = Items(thresholds_);
        int count = 0;
        while (count < thresholds.Count && GreaterThanOrEqualTo(value_, thresholds[count])) count++;
        return count;
    }

    /// <summary>How many thresholds the value has reached, where each is given by its distance from the one before.</summary>
    public static long CumulativeBucket(object? value_, params object?[] widths_)
    {
        IList widths = Items(widths_);
        int count = 0;
        while (count < widths.Count && GreaterThanOrEqualTo(value_, widths[count])) value_ = Sub(value_, widths[count++]);
        return count;
    }
}
