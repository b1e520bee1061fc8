using System;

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
        if (bitIndex is < 0 or >= kMaxBitCount) throw new ArgumentOutOfRangeException(nameof(bitIndex));
        if (bitIndex + bitCount > kMaxBitCount) throw new ArgumentException("The field ends behind the word.");
        (_bitCount, _bitIndex, Is32Bit) = ((byte)bitCount, (byte)bitIndex, bitCount <= 32);
    }

    /// <summary>The field that follows another one.</summary>
    public BitFieldTraits(int bitCount, BitFieldTraits prev) : this(bitCount, prev.NextFieldBitIndex)
    {
    }

    public static BitFieldTraits Empty => default;

    public int BitCount => _bitCount;

    public int BitIndex => _bitIndex;

    public bool Is32Bit { get; }

    public bool Is64Bit => !Is32Bit;

    public bool IsEmpty => BitCount == 0;

    public int NextFieldBitIndex => BitIndex + BitCount;

    /// <summary>Bits that this field and those before it take.</summary>
    public int FieldsBitCount => NextFieldBitIndex;

    public IntegerUnion Bitmask => Is32Bit ? new(Bits.BitCountToMask32(BitCount)) : new(Bits.BitCountToMask64(BitCount));

    public uint Bitmask32 => Bitmask.u32;

    public ulong Bitmask64 => Bitmask.u64;

    public IntegerUnion FieldsBitmask =>
        FieldsBitCount <= 32 ? new(Bits.BitCountToMask32(FieldsBitCount)) : new(Bits.BitCountToMask64(FieldsBitCount));
}
