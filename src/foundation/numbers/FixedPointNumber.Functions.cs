using System;
using System.Collections.Immutable;
using System.Linq;

namespace CV.Core;

public partial struct FixedPointNumber
{
    private static readonly int[] POWERS_OF_10 = [1, 10, 100, 1_000, 10_000, 100_000];

    public static FixedPointNumber Abs(FixedPointNumber number) => new(number._raw < 0 ? -number._raw : number._raw);

    /// <summary>Changes the number to its magnitude.</summary>
    public FixedPointNumber Abs() => this = Abs(this);

    public static FixedPointNumber Min(FixedPointNumber a, FixedPointNumber b) => b < a ? b : a;

    public static FixedPointNumber Max(FixedPointNumber a, FixedPointNumber b) => a < b ? b : a;

    /// <summary>The lower bound counts when the bounds are crossed.</summary>
    public static FixedPointNumber Clamp(FixedPointNumber val, FixedPointNumber min, FixedPointNumber max) =>
        min < val ? Min(max, val) : min;

    public static FixedPointNumber Floor(FixedPointNumber val) => new(val._raw & ~FractionalMask);

    public static FixedPointNumber Ceil(FixedPointNumber val) => Floor(new(val._raw + FractionalMask));

    /// <summary>Halves go up, for either sign.</summary>
    public static FixedPointNumber Round(FixedPointNumber val) => Floor(new(val._raw + OneL / 2));

    /// <summary>Rounds to 0 to 5 decimals. The result is the number at the decimal or next to it, towards zero.</summary>
    public static FixedPointNumber Round(FixedPointNumber val, int precision)
    {
        if ((uint)precision >= POWERS_OF_10.Length)
            throw new ArgumentOutOfRangeException(nameof(precision), $"Expected 0 to {POWERS_OF_10.Length - 1}. Got {precision}.");
        return Round(val * POWERS_OF_10[precision]) / POWERS_OF_10[precision];
    }

    public static int FloorToInt(FixedPointNumber val) => Floor(val).ToInt();

    public static int CeilToInt(FixedPointNumber val) => Ceil(val).ToInt();

    public static int RoundToInt(FixedPointNumber val) => Round(val).ToInt();

    /// <summary>Exact to the last bit or two. Overflows for values from about 2^33 on.</summary>
    public static FixedPointNumber Sqrt(FixedPointNumber number)
    {
        if (number._raw < 0) throw new ArithmeticException("Sqrt called on negative number");
        if (number._raw == 0) return Zero;

        FixedPointNumber root = (number + One) >> 1;
        for (int i = 0; i < 30; i++)
        {
            FixedPointNumber last = root;
            root = (root + number / root) >> 1;
            if (root >= last) break;
        }

        return root._raw < 0 ? throw new ArithmeticException("Overflow") : root;
    }

    public readonly FixedPointNumber Sqrt() => Sqrt(this);

    /// <summary>Zero for zero and for negative powers, except that one stays one.</summary>
    public static FixedPointNumber Pow(FixedPointNumber x, int y)
    {
        if (x == One) return One;
        if (x == Zero || y < 0) return Zero;

        FixedPointNumber result = (y & 1) != 0 ? x : One;
        while ((y >>= 1) != 0)
        {
            x *= x;
            if ((y & 1) != 0) result *= x;
        }

        return result;
    }

    /// <summary>Powers of integers, with the same exceptions. Products that are too large wrap.</summary>
    public static long Pow(long x, int y)
    {
        if (x == 1) return 1;
        if (x == 0 || y < 0) return 0;

        long result = 1;
        for (; y != 0; y >>= 1, x *= x)
        {
            if ((y & 1) != 0) result *= x;
        }

        return result;
    }

    /// <summary>
    /// A power with a fraction. Each binary digit of the fraction takes a square root and doubles the precision, until that reaches one.
    /// </summary>
    public static FixedPointNumber Power(FixedPointNumber value, FixedPointNumber power, FixedPointNumber precision)
    {
        if (power == Zero) return One;
        if (precision <= Zero) precision = Epsilon;

        if (power < Zero)
        {
            FixedPointNumber divisor = Power(value, -power, precision);
            return One / (divisor == Zero ? Epsilon : divisor);
        }

        if (power >= 10)
        {
            FixedPointNumber half = Power(value, power >> 1, Max(Epsilon, precision >> 1));
            return half * half;
        }

        if (power >= One) return value * Power(value, power - One, precision);
        return Sqrt(precision < One ? Power(value, power << 1, precision << 1) : value);
    }

    public static FixedPointNumber Sin(FixedPointNumber radians)
    {
        FixedPointNumber angle = WrapToTwoPi(radians);
        int index = (int)((angle % HalfPi / HalfPi)._raw * FPNLookupTable.Length >> FractionalBits);
        int mirrored = FPNLookupTable.Length - 1 - index;
        return angle < HalfPi ? new(FPNLookupTable.Sine[index])
            : angle < Pi ? new(FPNLookupTable.Sine[mirrored])
            : angle < ThreeHalvesPi ? new(-FPNLookupTable.Sine[index])
            : new(-FPNLookupTable.Sine[mirrored]);
    }

    public static FixedPointNumber Cos(FixedPointNumber radians) => Sin(radians + HalfPi);

    public static FixedPointNumber Tan(FixedPointNumber radians) => Sin(radians) / Cos(radians);

    public static FixedPointNumber Asin(FixedPointNumber x)
    {
        if (x < NegativeOne || x > One) throw new ArgumentOutOfRangeException(nameof(x));
        int index = FloorToInt(x * (FPNLookupTable.Length - 1));
        return new(index < 0 ? -FPNLookupTable.ArcSine[-index] : FPNLookupTable.ArcSine[index]);
    }

    public static FixedPointNumber Acos(FixedPointNumber x) => HalfPi - Asin(x);

    /// <summary>Brings an angle into the range from zero up to a full turn.</summary>
    public static FixedPointNumber WrapToTwoPi(FixedPointNumber radians)
    {
        FixedPointNumber angle = radians % TwoPi;
        return angle < Zero ? angle + TwoPi : angle;
    }

    /// <summary>A quarter of the sine wave in evenly spaced steps, with 62 fraction bits.</summary>
    public static ulong[] BuildSineTable(int count) => BuildTable(count, share => Math.Sin(share * (Math.PI / 2)));

    /// <summary>The arcsine of 0 to 1 in evenly spaced steps, with 62 fraction bits.</summary>
    public static ulong[] BuildArcSineTable(int count) => BuildTable(count, Math.Asin);

    private static ulong[] BuildTable(int count, Func<double, double> function)
    {
        if (count < 2) throw new ArgumentException("count must greater than one");
        var table = new ulong[count];
        for (int i = 0; i < count; i++) table[i] = (ulong)(function(i / (count - 1.0)) * (1L << MaxBitPrecision));
        return table;
    }
}

/// <summary>Raw values of a quarter of the sine wave and of the arcsine of 0 to 1, evenly spaced.</summary>
public static class FPNLookupTable
{
    public const int Length = 2_048;

    // The sine of a right angle is one, even where a platform's last digit says otherwise.
    public static readonly ImmutableArray<long> Sine =
        [.. FixedPointNumber.BuildSineTable(Length).SkipLast(1).Select(ToRaw), FixedPointNumber.OneL];

    public static readonly ImmutableArray<long> ArcSine = [.. FixedPointNumber.BuildArcSineTable(Length).Select(ToRaw)];

    private static long ToRaw(ulong value) => (long)(value >> (FixedPointNumber.MaxBitPrecision - FixedPointNumber.FractionalBits));
}
