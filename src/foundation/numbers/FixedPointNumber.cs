using System;

namespace CV.Core;

/// <summary>
/// A signed number with 24 fraction bits in 64: the same inputs give the same bits on every machine. Only whole numbers, texts and the
/// stored form are held to the valid range; sums and products may leave it, and fail when 64 bits overflow.
/// </summary>
public partial struct FixedPointNumber : IEquatable<FixedPointNumber>, IComparable<FixedPointNumber>, IComparable, ICVSerializableValue
{
    public const int FractionalBits = 24;
    public const long OneL = 1L << FractionalBits;
    public const long FractionalMask = OneL - 1;

    /// <summary>The smallest and the largest whole part.</summary>
    public const long MinValueToLong = -(1L << 38), MaxValueToLong = (1L << 38) - 1;

    /// <summary>Fraction bits of the values from which <see cref="PiL"/> and the lookup tables are cut.</summary>
    public const int MaxBitPrecision = 62;
    public const ulong MaxPrecisionPi = 14_488_038_916_154_245_684;
    public const long PiL = (long)(MaxPrecisionPi >> (MaxBitPrecision - FractionalBits));

    private const double Step = 1.0 / OneL;

    private long _raw;

    private FixedPointNumber(long raw) => _raw = raw;

    public static FixedPointNumber NegativeOne => new(-OneL);
    public static FixedPointNumber Zero => default;
    public static FixedPointNumber OneHalf => new(OneL / 2);
    public static FixedPointNumber OneQuarter => new(OneL / 4);
    public static FixedPointNumber One => new(OneL);
    public static FixedPointNumber Two => new(OneL * 2);
    public static FixedPointNumber Pi => new(PiL);
    public static FixedPointNumber HalfPi => new(PiL / 2);
    public static FixedPointNumber QuarterPi => new(PiL / 4);
    public static FixedPointNumber ThreeHalvesPi => new(PiL + PiL / 2);
    public static FixedPointNumber TwoPi => new(PiL * 2);
    public static FixedPointNumber RadToDeg => new((180 * OneL << FractionalBits) / PiL);
    public static FixedPointNumber DegToRad => new(PiL / 180);
    public static FixedPointNumber MinValue => new(MinValueToLong << FractionalBits);
    public static FixedPointNumber MaxValue => new(~(MinValueToLong << FractionalBits));
    public static FixedPointNumber Epsilon => new(1);

    /// <summary>The value times 2^24.</summary>
    public readonly long Raw => _raw;

    /// <summary>Distance from the next whole number below: 0.75 for -0.25.</summary>
    public readonly FixedPointNumber Fraction => new(_raw & FractionalMask);

    public static FixedPointNumber CreateRaw(long rawValue) => new(rawValue);

    public static FixedPointNumber Create(long number) => new(ToRaw(number));

    /// <summary>The nearest number, halves going to the even one.</summary>
    public static FixedPointNumber Create(double number) => new(checked((long)Math.Round(number * OneL)));

    public static FixedPointNumber Create(float number) => Create((double)number);

    public static explicit operator FixedPointNumber(int number) => Create((long)number);
    public static explicit operator FixedPointNumber(long number) => Create(number);
    public static explicit operator FixedPointNumber(ulong number) => Create((long)Math.Min(number, long.MaxValue));
    public static explicit operator FixedPointNumber(float number) => Create(number);
    public static explicit operator FixedPointNumber(double number) => Create(number);

    public static explicit operator int(FixedPointNumber number) => number.ToInt();
    public static explicit operator long(FixedPointNumber number) => number.ToLong();
    public static explicit operator float(FixedPointNumber number) => number._raw * (float)Step;
    public static explicit operator double(FixedPointNumber number) => number.ToDouble();

    /// <summary>The next whole number below, as all conversions to integers give it.</summary>
    public readonly int ToInt() => (int)ToLong();

    public readonly long ToLong() => _raw >> FractionalBits;

    public readonly double ToDouble() => _raw * Step;

    public readonly float ToFloat() => (float)ToDouble();

    public readonly int CompareTo(FixedPointNumber other) => _raw.CompareTo(other._raw);

    /// <summary>Exact for every integer, also for those that no number reaches.</summary>
    public readonly int CompareTo(long number) =>
        number < MinValueToLong ? 1
        : number > MaxValueToLong ? -1
        : _raw.CompareTo(number << FractionalBits);

    public readonly int CompareTo(object? value) => (TypeMapExtensions.IsNumeric(value) ? value.ToScriptNumber() : null) switch
    {
        long whole => CompareTo(whole),
        FixedPointNumber number => CompareTo(number),
        _ => throw new ArgumentException("argument is not a FixedPointNumber"),
    };

    public readonly bool Equals(FixedPointNumber other) => _raw == other._raw;

    public readonly override bool Equals(object? obj) => obj is FixedPointNumber number && Equals(number);

    public readonly override int GetHashCode() => (int)_raw ^ (int)(_raw >> 32);
}
