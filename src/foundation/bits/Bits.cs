using System.Numerics;
using System.Runtime.CompilerServices;

namespace CV.Core;

/// <summary>
/// Raw bit work on unsigned integers. Shift counts wrap at the width of what is shifted, so that a mask of no bits has them all.
/// </summary>
public static partial class Bits
{
    public const int kByteBitCount = 8, kByteBitShift = 3, kByteBitMod = 7;
    public const int kSByteBitCount = 8, kSByteBitShift = 3, kSByteBitMod = 7;
    public const int kUInt16BitCount = 16, kUInt16BitShift = 4, kUInt16BitMod = 15;
    public const int kInt16BitCount = 16, kInt16BitShift = 4, kInt16BitMod = 15;
    public const int kUInt32BitCount = 32, kUInt32BitShift = 5, kUInt32BitMod = 31;
    public const int kInt32BitCount = 32, kInt32BitShift = 5, kInt32BitMod = 31;
    public const int kUInt64BitCount = 64, kUInt64BitShift = 6, kUInt64BitMod = 63;
    public const int kInt64BitCount = 64, kInt64BitShift = 6, kInt64BitMod = 63;
    public const int kSingleBitCount = 32, kSingleBitShift = 5;
    public const int kDoubleBitCount = 64, kDoubleBitShift = 6;
    public const int kBooleanBitCount = 1;
    public const int kCharBitCount = 16;

    public static uint BitCountToMask32(int bitCount) => LowMask<uint>(bitCount);

    public static ulong BitCountToMask64(int bitCount) => LowMask<ulong>(bitCount);

    /// <summary>Counted from the lowest bit. 0 also when no bit is set.</summary>
    public static int IndexOfHighestBitSet(uint value) => BitOperations.Log2(value);

    public static int IndexOfHighestBitSet(ulong value) => BitOperations.Log2(value);

    public static int LeadingZerosCount<T>(T value) where T : IBinaryInteger<T> =>
        int.CreateTruncating(T.LeadingZeroCount(value));

    public static int TrailingZerosCount<T>(T value) where T : IBinaryInteger<T> =>
        int.CreateTruncating(T.TrailingZeroCount(value));

    public static int BitCount<T>(T bits) where T : IBinaryInteger<T> => int.CreateTruncating(T.PopCount(bits));

    /// <summary>Bits that the values from zero up to the given one take, which is not among them.</summary>
    public static int GetMaxEnumBits<T>(T maxValue) where T : IBinaryInteger<T> =>
        int.Max(1, Width<T>() - int.CreateTruncating(T.LeadingZeroCount(maxValue - T.One)));

    public static T GetBitmaskEnum<T>(T maxValue) where T : IBinaryInteger<T> => LowMask<T>(GetMaxEnumBits(maxValue));

    /// <summary>The mask of as many flags as there are values between zero and the given one.</summary>
    public static T GetBitmaskFlags<T>(T maxValue) where T : IBinaryInteger<T> =>
        LowMask<T>(int.CreateTruncating(maxValue - T.One));

    public static uint GetHighBits(ulong value) => (uint)(value >> 32);

    public static uint GetLowBits(ulong value) => (uint)value;

    public static int GetHighBitsSigned(uint value) => (int)(value >> 16);

    public static int GetLowBitsSigned(uint value) => (int)value;

    private static int Width<T>() => Unsafe.SizeOf<T>() * 8;

    private static T LowMask<T>(int count) where T : IBinaryInteger<T> => T.AllBitsSet >>> (-count & (Width<T>() - 1));
}
