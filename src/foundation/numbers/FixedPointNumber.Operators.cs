/*
 * Does arithmetic and comparisons on raw 64-bit integers, where 2^24 stands for one, and wraps the
 * results in new numbers. Sums and differences use the raw values as they are, but a raw product
 * carries 24 fraction bits too many and a raw quotient has lost them, so MultiplyRaw shifts down
 * and DivideRaw works out the missing bits. Plain integers pass through ToRaw, which throws
 * outside the whole-number range, except where they can multiply, divide or be compared without
 * scaling.
 */
using System;

namespace CV.Core;

/// <remarks>Arithmetic uses nothing but 64-bit integers, and cuts what doesn't fit 24 fraction bits off towards zero.</remarks>
public partial struct FixedPointNumber
{
    public static FixedPointNumber operator +(FixedPointNumber a, FixedPointNumber b) => new(AddRaw(a._raw, b._raw));
    public static FixedPointNumber operator +(FixedPointNumber a, long b) => new(AddRaw(a._raw, ToRaw(b)));
    public static FixedPointNumber operator +(long a, FixedPointNumber b) => new(AddRaw(ToRaw(a), b._raw));

    public static FixedPointNumber operator -(FixedPointNumber a, FixedPointNumber b) => new(SubtractRaw(a._raw, b._raw));
    public static FixedPointNumber operator -(FixedPointNumber a, long b) => new(SubtractRaw(a._raw, ToRaw(b)));
    public static FixedPointNumber operator -(long a, FixedPointNumber b) => new(SubtractRaw(ToRaw(a), b._raw));

    public static FixedPointNumber operator *(FixedPointNumber a, FixedPointNumber b) => new(MultiplyRaw(a._raw, b._raw));
    /// <summary>
    /// A plain factor needs no scaling, as the raw product already has 24 fraction bits: 1.5 * 2 is
    /// 25165824 * 2 = 50331648, which is 3. So b itself may lie outside the range, as long as the
    /// product fits 64 bits.
    /// </summary>
    public static FixedPointNumber operator *(FixedPointNumber a, long b) => new(checked(a._raw * b));
    public static FixedPointNumber operator *(long a, FixedPointNumber b) => new(checked(a * b._raw));

    public static FixedPointNumber operator /(FixedPointNumber a, FixedPointNumber b) => new(DivideRaw(a._raw, b._raw));
    public static FixedPointNumber operator /(FixedPointNumber a, long b) => new(a._raw / b);
    public static FixedPointNumber operator /(long a, FixedPointNumber b) => new(DivideRaw(ToRaw(a), b._raw));

    /// <summary>
    /// Both sides share one scale, so the raw remainder is exact. It takes the sign of the
    /// dividend: -1.5 % 1 gives -0.5.
    /// </summary>
    public static FixedPointNumber operator %(FixedPointNumber a, FixedPointNumber b) => new(a._raw % b._raw);
    public static FixedPointNumber operator %(FixedPointNumber a, long b) => new(a._raw % ToRaw(b));
    public static FixedPointNumber operator %(long a, FixedPointNumber b) => new(ToRaw(a) % b._raw);

    public static FixedPointNumber operator -(FixedPointNumber a) => new(checked(-a._raw));
    public static FixedPointNumber operator <<(FixedPointNumber a, int amount) => new(a._raw << amount);
    /// <summary>
    /// Rounds down, unlike division: raw -1 &gt;&gt; 1 stays -1, while raw -1 / 2 gives 0.
    /// </summary>
    public static FixedPointNumber operator >>(FixedPointNumber a, int amount) => new(a._raw >> amount);

    public static bool operator ==(FixedPointNumber a, FixedPointNumber b) => a._raw == b._raw;
    public static bool operator !=(FixedPointNumber a, FixedPointNumber b) => a._raw != b._raw;
    public static bool operator <(FixedPointNumber a, FixedPointNumber b) => a._raw < b._raw;
    public static bool operator <=(FixedPointNumber a, FixedPointNumber b) => a._raw <= b._raw;
    public static bool operator >(FixedPointNumber a, FixedPointNumber b) => a._raw > b._raw;
    public static bool operator >=(FixedPointNumber a, FixedPointNumber b) => a._raw >= b._raw;

    /// <summary>
    /// CompareTo settles integers beyond the range without scaling them, so these comparisons don't
    /// throw where ToRaw would.
    /// </summary>
    public static bool operator ==(FixedPointNumber a, long b) => a.CompareTo(b) == 0;
    public static bool operator !=(FixedPointNumber a, long b) => a.CompareTo(b) != 0;
    public static bool operator <(FixedPointNumber a, long b) => a.CompareTo(b) < 0;
    public static bool operator <=(FixedPointNumber a, long b) => a.CompareTo(b) <= 0;
    public static bool operator >(FixedPointNumber a, long b) => a.CompareTo(b) > 0;
    public static bool operator >=(FixedPointNumber a, long b) => a.CompareTo(b) >= 0;

    public static bool operator ==(long a, FixedPointNumber b) => b == a;
    public static bool operator !=(long a, FixedPointNumber b) => b != a;
    /// <summary>
    /// Swapping the sides turns the operator round: 3 &lt; b is answered by b &gt; 3.
    /// </summary>
    public static bool operator <(long a, FixedPointNumber b) => b > a;
    public static bool operator <=(long a, FixedPointNumber b) => b >= a;
    public static bool operator >(long a, FixedPointNumber b) => b < a;
    public static bool operator >=(long a, FixedPointNumber b) => b <= a;

    // These change the number they are called on, and return its new value.
    public FixedPointNumber Add(FixedPointNumber n) => this += n;
    /// <summary>
    /// Called through a readonly field or a property, these change only a temporary copy.
    /// </summary>
    public FixedPointNumber Sub(FixedPointNumber n) => this -= n;
    public FixedPointNumber Multiply(FixedPointNumber n) => this *= n;
    public FixedPointNumber Divide(FixedPointNumber n) => this /= n;
    public FixedPointNumber Negate() => this = -this;

    /// <summary>The whole part of the product.</summary>
    public readonly long MultiplyToLong(FixedPointNumber n) => MultiplyRawToLong(_raw, n._raw);

    /// <summary>The whole part of the product with a plain integer: seconds times ticks a second give ticks.</summary>
    public readonly long MultiplyToLong(long n) => MultiplyRaw(_raw, n);

    /// <summary>The quotient of two plain integers: ticks by ticks a second give seconds.</summary>
    public static FixedPointNumber Divide(long dividend, long divisor) => new(DivideRaw(dividend, divisor));

    public static void CheckOverflow(long n)
    {
        // A whole part from -2^38 to 2^38 - 1 can be shifted up by 24 bits and still stay within
        // 2^62 either way.
        if (n is < MinValueToLong or > MaxValueToLong) throw new OverflowException();
    }

    public static long AddRaw(long a, long b) => checked(a + b);

    public static long SubtractRaw(long a, long b) => checked(a - b);

    public static long MultiplyRaw(long a, long b)
    {
        // Most story values need no more than one multiplication.
        ulong x = Magnitude(a), y = Magnitude(b), low = x * y, high = (x | y) <= uint.MaxValue ? 0 : Math.BigMul(x, y, out low);
        // After the shift down by 24, the product fits 63 bits only while high is below 2^23. A
        // magnitude of exactly 2^63 is refused too, even if the result would be negative.
        if (high >= 1UL << FractionalBits - 1) throw new OverflowException();
        // sign is -1 when the signs differ, else 0; flipping the bits and subtracting -1 negates
        // the product. Cutting the magnitude first is what rounds towards zero.
        long product = (long)(high << 64 - FractionalBits | low >> FractionalBits), sign = (a ^ b) >> 63;
        return (product ^ sign) - sign;
    }

    /// <summary>The product as a whole number. Its last digit may be one short, since each part is cut by itself.</summary>
    public static long MultiplyRawToLong(long a, long b)
    {
        (ulong high, ulong middle, ulong low) = PartialProducts(a, b);
        // From 2^47 on, high << 16 would reach the sign bit or beyond. The sum of the three parts
        // can still pass 2^63, which WithSign catches.
        if (high >= 1UL << 47) throw new OverflowException();
        return WithSign((high << 16) + (middle >> 16) + (low >> 48), a ^ b);
    }

    /// <summary>Fails, besides overflow, for some divisors above 2^33, where a remainder has no room to be shifted.</summary>
    public static long DivideRaw(long dividend, long divisor)
    {
        // The whole part comes first and the remainder supplies the fraction: 7 by 2 gives 3 and
        // remainder 1, then (1 << 24) / 2 adds a half, so 3.5. A zero divisor throws here.
        long quotient = dividend / divisor;
        long remainder = dividend - quotient * divisor;
        CheckOverflow(quotient);
        // Small remainders have room for all 24 fraction bits at once.
        if (remainder is > -(1L << 39) and < 1L << 39) return (quotient << FractionalBits) + (remainder << FractionalBits) / divisor;

        // Long division in base 64: four rounds of 6 bits make up the 24 fraction bits. shift only
        // counts the rounds.
        for (int shift = 18; shift >= 0; shift -= 6)
        {
            // Within these bounds, shifting by 6 can't push the remainder out of 64 bits.
            if (remainder is < -(1L << 57) or >= 1L << 57) throw new OverflowException();
            remainder <<= 6;
            // The remainder was smaller than the divisor before the shift, so a digit lies between
            // -63 and 63. It has the sign of the true quotient, which keeps the rounding towards
            // zero.
            long digits = remainder / divisor;
            remainder -= digits * divisor;
            quotient = (quotient << 6) + digits;
        }

        return quotient;
    }

    private static long ToRaw(long number)
    {
        CheckOverflow(number);
        return number << FractionalBits;
    }

    /// <summary>The product of the magnitudes: high * 2^64 + middle * 2^32 + low.</summary>
    private static (ulong High, ulong Middle, ulong Low) PartialProducts(long a, long b)
    {
        ulong x = Magnitude(a), y = Magnitude(b);
        ulong xHigh = x >> 32, xLow = (uint)x, yHigh = y >> 32, yLow = (uint)y;
        // The middle sum can't overflow: magnitudes are at most 2^63, so both products stay below
        // 2^63.
        return (xHigh * yHigh, xLow * yHigh + xHigh * yLow, xLow * yLow);
    }

    /// <summary>
    /// Unchecked, -n leaves long.MinValue as it is, and the cast then reads it as 2^63, its right
    /// magnitude.
    /// </summary>
    private static ulong Magnitude(long n) => (ulong)(n < 0 ? -n : n);

    /// <summary>
    /// Only the sign bit of sign counts, so callers can pass a ^ b, which is negative just when the
    /// signs differ.
    /// </summary>
    private static long WithSign(ulong magnitude, long sign)
    {
        if (magnitude > long.MaxValue) throw new OverflowException();
        return sign < 0 ? -(long)magnitude : (long)magnitude;
    }
}
