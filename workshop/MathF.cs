using System;

namespace Lyrra.Workshop;

/// <summary>
/// Stands in for System.MathF, whose results differ in their last digits from one system to the next: here all drawings come out the same
/// everywhere, and drawing them again changes no file.
/// </summary>
internal static class MathF
{
    public const float PI = System.MathF.PI, Tau = System.MathF.Tau;

    public static float Sin(float angle) => (float)Math.Sin(angle);

    public static float Cos(float angle) => (float)Math.Cos(angle);

    public static (float Sin, float Cos) SinCos(float angle) => (Sin(angle), Cos(angle));

    public static float Acos(float value) => (float)Math.Acos(value);

    public static float Atan2(float y, float x) => (float)Math.Atan2(y, x);

    public static float Exp(float value) => (float)Math.Exp(value);

    public static float Pow(float value, float power) => (float)Math.Pow(value, power);

    public static float Sqrt(float value) => System.MathF.Sqrt(value);

    public static float Abs(float value) => System.MathF.Abs(value);

    public static float Floor(float value) => System.MathF.Floor(value);

    public static float Ceiling(float value) => System.MathF.Ceiling(value);

    public static float Max(float a, float b) => System.MathF.Max(a, b);

    public static float Round(float value, int digits = 0) => System.MathF.Round(value, digits);
}
