using System;

namespace CV.Core;

/// <summary>A signed number with 24 fraction bits: the same inputs give the same bits on every machine.</summary>
public struct FixedPointNumber : IEquatable<FixedPointNumber>, IComparable<FixedPointNumber>
{
    public const int FractionalBits = 24;
    public const long OneL = 1L << FractionalBits;

    private long m_rawValue;

    public readonly long Raw => m_rawValue;

    public static FixedPointNumber CreateRaw(long rawValue) => new() { m_rawValue = rawValue };

    public static FixedPointNumber Create(long number) => CreateRaw(number << FractionalBits);

    public static FixedPointNumber Create(double number) => CreateRaw((long)Math.Round(number * OneL, MidpointRounding.ToEven));

    public readonly int ToInt() => (int)(m_rawValue >> FractionalBits);

    public readonly long ToLong() => m_rawValue >> FractionalBits;

    public readonly double ToDouble() => m_rawValue / (double)OneL;

    public readonly int CompareTo(FixedPointNumber other) => m_rawValue.CompareTo(other.m_rawValue);

    public readonly bool Equals(FixedPointNumber other) => m_rawValue == other.m_rawValue;

    public readonly override bool Equals(object? obj) => obj is FixedPointNumber number && Equals(number);

    public readonly override int GetHashCode() => m_rawValue.GetHashCode();
}
