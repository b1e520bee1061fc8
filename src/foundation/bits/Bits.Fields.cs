using System.Numerics;

namespace CV.Core;

/// <remarks>
/// Small fields packed into a 32- or 64-bit word. A field is given by its lowest bit and the mask of its width. The forms that take the
/// index by reference leave it at the next field.
/// </remarks>
public static partial class Bits
{
    public static T BitDecode<T>(T bits, int bitIndex, T bitMask) where T : IBinaryInteger<T> =>
        bits >> bitIndex & bitMask;

    /// <summary>A field in which 0 stands for none, which reads as -1.</summary>
    public static int BitDecodeNoneable(uint bits, int bitIndex, uint bitMask) => (int)BitDecode(bits, bitIndex, bitMask) - 1;

    public static long BitDecodeNoneable(ulong bits, int bitIndex, ulong bitMask) => (long)BitDecode(bits, bitIndex, bitMask) - 1;

    public static T BitEncode<T>(T value, T bits, int bitIndex, T bitMask) where T : IBinaryInteger<T> =>
        BitEncodeFlags(value, bits & ~(bitMask << bitIndex), bitIndex, bitMask);

    public static T BitEncodeEnum<T>(T value, T bits, int bitIndex, T bitMask) where T : IBinaryInteger<T> =>
        BitEncode(value, bits, bitIndex, bitMask);

    /// <summary>Adds flags to those that the field has.</summary>
    public static T BitEncodeFlags<T>(T value, T bits, int bitIndex, T bitMask) where T : IBinaryInteger<T> =>
        bits | (value & bitMask) << bitIndex;

    public static T BitDecode<T>(T bits, ref int bitIndex, T bitMask) where T : IBinaryInteger<T> =>
        BitDecode(bits, Advance(ref bitIndex, bitMask), bitMask);

    public static int BitDecodeNoneable(uint bits, ref int bitIndex, uint bitMask) =>
        BitDecodeNoneable(bits, Advance(ref bitIndex, bitMask), bitMask);

    public static long BitDecodeNoneable(ulong bits, ref int bitIndex, ulong bitMask) =>
        BitDecodeNoneable(bits, Advance(ref bitIndex, bitMask), bitMask);

    public static void BitEncode<T>(T value, ref T bits, ref int bitIndex, T bitMask) where T : IBinaryInteger<T> =>
        bits = BitEncode(value, bits, Advance(ref bitIndex, bitMask), bitMask);

    public static void BitEncodeEnum<T>(T value, ref T bits, ref int bitIndex, T bitMask) where T : IBinaryInteger<T> =>
        BitEncode(value, ref bits, ref bitIndex, bitMask);

    public static void BitEncodeFlags<T>(T value, ref T bits, ref int bitIndex, T bitMask) where T : IBinaryInteger<T> =>
        bits = BitEncodeFlags(value, bits, Advance(ref bitIndex, bitMask), bitMask);

    public static T BitDecode<T>(T bits, BitFieldTraits traits) where T : IBinaryInteger<T> =>
        BitDecode(bits, traits.BitIndex, T.CreateTruncating(traits.Bitmask64));

    public static int BitDecodeNoneable(uint bits, BitFieldTraits traits) => BitDecodeNoneable(bits, traits.BitIndex, traits.Bitmask32);

    public static long BitDecodeNoneable(ulong bits, BitFieldTraits traits) => BitDecodeNoneable(bits, traits.BitIndex, traits.Bitmask64);

    public static T BitEncode<T>(T value, T bits, BitFieldTraits traits) where T : IBinaryInteger<T> =>
        BitEncode(value, bits, traits.BitIndex, T.CreateTruncating(traits.Bitmask64));

    /// <summary>The mask of a field for none and the values from zero up to the given one.</summary>
    public static uint GetNoneableEncodingTraits(int maxValue, out int bitCount) =>
        BitCountToMask32(bitCount = GetMaxEnumBits(maxValue + 1));

    public static ulong GetNoneableEncodingTraits(long maxValue, out int bitCount) =>
        BitCountToMask64(bitCount = GetMaxEnumBits(maxValue + 1));

    private static int Advance<T>(ref int bitIndex, T bitMask) where T : IBinaryInteger<T>
    {
        int index = bitIndex;
        bitIndex += BitCount(bitMask);
        return index;
    }
}
