/*
 * Describes how fields lie in a packed word, and gives helpers for flags and for reading one piece
 * of memory as two types. A BitFieldTraits is laid out alone or behind a previous one, whose end
 * becomes its start, so a chain of them describes a whole word. The traits hold no value
 * themselves: they give positions and masks, the masks as an IntegerUnion from which callers take
 * 32 or 64 bits. The other types stand alone.
 */
using System;
using System.Numerics;
using System.Runtime.InteropServices;

namespace CV.Core;

/// <summary>Place and width of one field in a packed word of up to 64 bits.</summary>
public readonly struct BitFieldTraits
{
    public const int kMaxBitCount = 64;

    private readonly byte _bitCount;
    private readonly byte _bitIndex;

    public BitFieldTraits(int bitCount, int bitIndex = 0)
    {
        if (bitCount is < 1 or > kMaxBitCount) throw new ArgumentOutOfRangeException(nameof(bitCount));
        // A field that ends at bit 64 can't be followed by another: its successor would start at
        // 64 and is refused here.
        if (bitIndex is < 0 or >= kMaxBitCount) throw new ArgumentOutOfRangeException(nameof(bitIndex));
        // Each number may be in range and the sum still too large: 5 bits from bit 60 would end at
        // 65.
        if (bitIndex + bitCount > kMaxBitCount) throw new ArgumentException("The field ends behind the word.");
        (_bitCount, _bitIndex, Is32Bit) = ((byte)bitCount, (byte)bitIndex, bitCount <= 32);
    }

    /// <summary>The field that follows another one.</summary>
    public BitFieldTraits(int bitCount, BitFieldTraits prev) : this(bitCount, prev.NextFieldBitIndex)
    {
    }

    /// <summary>
    /// Skips the constructor and its checks, so the width is 0 and Is32Bit is false. As the
    /// previous field it gives a start of 0, so a chain can begin with it.
    /// </summary>
    public static BitFieldTraits Empty => default;

    public int BitCount => _bitCount;

    public int BitIndex => _bitIndex;

    public bool Is32Bit { get; }

    /// <summary>
    /// Also true for Empty; ask IsEmpty first where that matters.
    /// </summary>
    public bool Is64Bit => !Is32Bit;

    public bool IsEmpty => BitCount == 0;

    /// <summary>
    /// A field of 3 bits at 0 gives 3; one of 5 bits behind it starts there and gives 8.
    /// </summary>
    public int NextFieldBitIndex => BitIndex + BitCount;

    /// <summary>Bits that this field and those before it take.</summary>
    public int FieldsBitCount => NextFieldBitIndex;

    /// <summary>
    /// Depends on the width alone and isn't moved to BitIndex, so it fits a value that has already
    /// been shifted down.
    /// </summary>
    public IntegerUnion Bitmask => Is32Bit ? new(Bits.BitCountToMask32(BitCount)) : new(Bits.BitCountToMask64(BitCount));

    /// <summary>
    /// Only the lower half: a field wider than 32 bits needs Bitmask64.
    /// </summary>
    public uint Bitmask32 => Bitmask.u32;

    public ulong Bitmask64 => Bitmask.u64;

    /// <summary>
    /// Made from the end of the field, so it covers the fields before it too. The choice of width
    /// follows that sum: two fields of 20 bits need the 64-bit mask.
    /// </summary>
    public IntegerUnion FieldsBitmask =>
        FieldsBitCount <= 32 ? new(Bits.BitCountToMask32(FieldsBitCount)) : new(Bits.BitCountToMask64(FieldsBitCount));
}

/// <summary>Flags in integers of any width.</summary>
public static class Flags
{
    /// <summary>True when all bits of the flag are set.</summary>
    public static bool Test<T>(T value, T flag) where T : IBinaryInteger<T> => (value & flag) == flag;

    /// <summary>
    /// One common bit is enough: 0110 and 0011 pass here but fail Test. For a flag of zero this is
    /// false, while Test is true.
    /// </summary>
    public static bool TestAny<T>(T value, T flag) where T : IBinaryInteger<T> => (value & flag) != T.Zero;

    public static T Add<T>(T lhs, T rhs) where T : IBinaryInteger<T> => lhs | rhs;

    public static T Remove<T>(T lhs, T rhs) where T : IBinaryInteger<T> => lhs & ~rhs;

    public static T Toggle<T>(T lhs, T rhs) where T : IBinaryInteger<T> => lhs ^ rhs;

    public static T Modify<T>(bool addOrRemove, T lhs, T rhs) where T : IBinaryInteger<T> =>
        addOrRemove ? Add(lhs, rhs) : Remove(lhs, rhs);

    public static void Add<T>(ref T lhs, T rhs) where T : IBinaryInteger<T> => lhs = Add(lhs, rhs);

    public static void Remove<T>(ref T lhs, T rhs) where T : IBinaryInteger<T> => lhs = Remove(lhs, rhs);

    public static void Toggle<T>(ref T lhs, T rhs) where T : IBinaryInteger<T> => lhs = Toggle(lhs, rhs);

    /// <summary>
    /// Returns the state asked for, not whether the value changed.
    /// </summary>
    public static bool Modify<T>(bool addOrRemove, ref T lhs, T rhs) where T : IBinaryInteger<T>
    {
        lhs = Modify(addOrRemove, lhs, rhs);
        return addOrRemove;
    }
}

/// <summary>A 64-bit integer whose lower half can be read and written by itself.</summary>
[StructLayout(LayoutKind.Explicit)]
public struct IntegerUnion
{
    /// <summary>
    /// Both fields start at the same byte, so on a little-endian machine u32 is the lower half.
    /// Writing 5 to it turns 0x100000002 into 0x100000005.
    /// </summary>
    [FieldOffset(0)] public ulong u64;
    [FieldOffset(0)] public uint u32;

    public IntegerUnion(ulong value) => u64 = value;

    /// <summary>
    /// Widens into u64, so that the upper half is zero.
    /// </summary>
    public IntegerUnion(uint value) => u64 = value;

    public static IntegerUnion FromUInt32(uint value) => new(value);

    public static IntegerUnion FromUInt64(ulong value) => new(value);
}

/// <summary>A float and the integer of the same bits.</summary>
[StructLayout(LayoutKind.Explicit)]
public struct SingleUnion
{
    /// <summary>
    /// Shares its bytes with Real, so nothing is converted: 1.0 reads as 0x3F800000, and 0.0 and
    /// -0.0, equal as floats, differ here.
    /// </summary>
    [FieldOffset(0)] public uint Integer;
    [FieldOffset(0)] public float Real;

    public SingleUnion(uint integer) => Integer = integer;

    public SingleUnion(float real) => Real = real;
}

/// <summary>A double and the integer of the same bits.</summary>
[StructLayout(LayoutKind.Explicit)]
public struct DoubleUnion
{
    /// <summary>
    /// The same for 64 bits: 1.0 reads as 0x3FF0000000000000.
    /// </summary>
    [FieldOffset(0)] public ulong Integer;
    [FieldOffset(0)] public double Real;

    public DoubleUnion(ulong integer) => Integer = integer;

    public DoubleUnion(double real) => Real = real;
}
