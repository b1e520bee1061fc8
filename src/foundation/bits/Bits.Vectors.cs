/*
 * Turns a position in a row of bits into the element that holds it and a mask within that element,
 * for elements of 8, 16, 32 and 64 bits. The public methods mostly just fix the element type, and
 * often the bit order, of a few private generic helpers, so a change to a helper reaches all
 * widths. Callers pair index and mask themselves, as BitSet does with the 64-bit big-order forms.
 */
using System;
using System.Numerics;

namespace CV.Core;

/// <remarks>
/// Bits that lie in a row of elements. In little order (LE) an element's first bit is its lowest one, in big order (BE) its highest.
/// </remarks>
public static partial class Bits
{
    /// <summary>
    /// Values for the byteOrder parameters. They choose the end of an element at which its first
    /// bit lies, not the order of bytes in memory.
    /// </summary>
    public const bool EndianFormatLittle = false, EndianFormatBig = true;

    /// <summary>The order that <see cref="BitSet"/> has in its words.</summary>
    public const bool kVectorWordFormat = EndianFormatBig;

    /// <summary>
    /// A partly filled last element counts whole: 9 bits take 2 bytes, and 0 bits take none.
    /// </summary>
    public static int VectorLengthInBytes(int bitsCount) => Length<byte>(bitsCount);
    public static int VectorLengthInInt16(int bitsCount) => Length<ushort>(bitsCount);
    public static int VectorLengthInInt32(int bitsCount) => Length<uint>(bitsCount);
    public static int VectorLengthInInt64(int bitsCount) => Length<ulong>(bitsCount);

    /// <summary>
    /// Rounds down, so bits 64 to 127 lie in element 1 of a row of 64-bit ones.
    /// </summary>
    public static int VectorIndexInBytes(int bitIndex) => Index<byte>(bitIndex);
    public static int VectorIndexInInt16(int bitIndex) => Index<ushort>(bitIndex);
    public static int VectorIndexInInt32(int bitIndex) => Index<uint>(bitIndex);
    public static int VectorIndexInInt64(int bitIndex) => Index<ulong>(bitIndex);

    /// <summary>
    /// Goes back from element and offset to the position: element 1 and offset 6 give 70 for 64-bit
    /// elements. BitSet passes a count of leading zeros as the offset, which fits because its first
    /// bit is the highest.
    /// </summary>
    public static int VectorBitIndexInBytes(int index, int bitOffset) => BitIndex<byte>(index, bitOffset);
    public static int VectorBitIndexInInt16(int index, int bitOffset) => BitIndex<ushort>(index, bitOffset);
    public static int VectorBitIndexInInt32(int index, int bitOffset) => BitIndex<uint>(index, bitOffset);
    public static int VectorBitIndexInInt64(int index, int bitOffset) => BitIndex<ulong>(index, bitOffset);

    /// <summary>
    /// Bit 10 gives byte 1 and offset 2. The offset counts from the element's first bit, so the bit
    /// order must be known before it can serve as a shift.
    /// </summary>
    public static void VectorBitCursorInBytes(int bitIndex, out int index, out int bitOffset) =>
        (index, bitOffset) = (Index<byte>(bitIndex), Offset<byte>(bitIndex));
    public static void VectorBitCursorInInt16(int bitIndex, out int index, out int bitOffset) =>
        (index, bitOffset) = (Index<ushort>(bitIndex), Offset<ushort>(bitIndex));
    public static void VectorBitCursorInInt32(int bitIndex, out int index, out int bitOffset) =>
        (index, bitOffset) = (Index<uint>(bitIndex), Offset<uint>(bitIndex));
    public static void VectorBitCursorInInt64(int bitIndex, out int index, out int bitOffset) =>
        (index, bitOffset) = (Index<ulong>(bitIndex), Offset<ulong>(bitIndex));

    /// <summary>
    /// Takes the position in the whole row, of which only the remainder by the width matters: for
    /// bytes, bit 10 gives 0x04 in little order and 0x20 in big order.
    /// </summary>
    public static byte VectorElementBitMaskInBytesLE(int bitIndex) => Bit<byte>(bitIndex, EndianFormatLittle);
    public static ushort VectorElementBitMaskInInt16LE(int bitIndex) => Bit<ushort>(bitIndex, EndianFormatLittle);
    public static uint VectorElementBitMaskInInt32LE(int bitIndex) => Bit<uint>(bitIndex, EndianFormatLittle);
    public static ulong VectorElementBitMaskInInt64LE(int bitIndex) => Bit<ulong>(bitIndex, EndianFormatLittle);

    public static byte VectorElementBitMaskInBytesBE(int bitIndex) => Bit<byte>(bitIndex, EndianFormatBig);
    public static ushort VectorElementBitMaskInInt16BE(int bitIndex) => Bit<ushort>(bitIndex, EndianFormatBig);
    public static uint VectorElementBitMaskInInt32BE(int bitIndex) => Bit<uint>(bitIndex, EndianFormatBig);
    public static ulong VectorElementBitMaskInInt64BE(int bitIndex) => Bit<ulong>(bitIndex, EndianFormatBig);

    public static byte VectorElementBitMaskInBytes(int bitIndex, bool byteOrder) => Bit<byte>(bitIndex, byteOrder);
    public static ushort VectorElementBitMaskInInt16(int bitIndex, bool byteOrder) => Bit<ushort>(bitIndex, byteOrder);
    public static uint VectorElementBitMaskInInt32(int bitIndex, bool byteOrder) => Bit<uint>(bitIndex, byteOrder);
    public static ulong VectorElementBitMaskInInt64(int bitIndex, bool byteOrder) => Bit<ulong>(bitIndex, byteOrder);

    /// <summary>
    /// Covers the start bit and those after it in the same element: from bit 10 a byte's mask is
    /// 0xFC in little order and 0x3F in big order. At an element's first bit the mask is full.
    /// </summary>
    public static byte VectorElementSectionBitMaskInBytesLE(int startBitIndex) => Section<byte>(startBitIndex, EndianFormatLittle);
    public static ushort VectorElementSectionBitMaskInInt16LE(int startBitIndex) => Section<ushort>(startBitIndex, EndianFormatLittle);
    public static uint VectorElementSectionBitMaskInInt32LE(int startBitIndex) => Section<uint>(startBitIndex, EndianFormatLittle);
    public static ulong VectorElementSectionBitMaskInInt64LE(int startBitIndex) => Section<ulong>(startBitIndex, EndianFormatLittle);

    public static byte VectorElementSectionBitMaskInBytesBE(int startBitIndex) => Section<byte>(startBitIndex, EndianFormatBig);
    public static ushort VectorElementSectionBitMaskInInt16BE(int startBitIndex) => Section<ushort>(startBitIndex, EndianFormatBig);
    public static uint VectorElementSectionBitMaskInInt32BE(int startBitIndex) => Section<uint>(startBitIndex, EndianFormatBig);
    public static ulong VectorElementSectionBitMaskInInt64BE(int startBitIndex) => Section<ulong>(startBitIndex, EndianFormatBig);

    public static byte VectorElementSectionBitMaskInBytes(int startBitIndex, bool byteOrder) => Section<byte>(startBitIndex, byteOrder);
    public static ushort VectorElementSectionBitMaskInInt16(int startBitIndex, bool byteOrder) => Section<ushort>(startBitIndex, byteOrder);
    public static uint VectorElementSectionBitMaskInInt32(int startBitIndex, bool byteOrder) => Section<uint>(startBitIndex, byteOrder);
    public static ulong VectorElementSectionBitMaskInInt64(int startBitIndex, bool byteOrder) => Section<ulong>(startBitIndex, byteOrder);

    /// <summary>Reads the element that starts at a byte of the buffer, its lowest byte first.</summary>
    public static void VectorElementFromBufferInT<T>(byte[] buffer, int index, ref T element)
        where T : IBinaryInteger<T>, IUnsignedNumber<T> =>
        element = T.ReadLittleEndian(buffer.AsSpan(index, Width<T>() / 8), isUnsigned: true);

    /// <summary>
    /// Adding the width less one before dividing rounds up. The sum is unsigned, so even the
    /// greatest int doesn't overflow it.
    /// </summary>
    private static int Length<T>(int bitsCount) => (int)((Positive(bitsCount) + (uint)Width<T>() - 1) / (uint)Width<T>());

    private static int Index<T>(int bitIndex) => (int)(Positive(bitIndex) / (uint)Width<T>());

    private static int Offset<T>(int bitIndex) => (int)(Positive(bitIndex) % (uint)Width<T>());

    private static int BitIndex<T>(int index, int bitOffset) => (int)(Positive(index) * (uint)Width<T>() + Positive(bitOffset));

    private static T Bit<T>(int bitIndex, bool byteOrder) where T : IBinaryInteger<T> =>
        byteOrder == EndianFormatLittle ? T.One << Offset<T>(bitIndex) : T.One << (Width<T>() - 1 - Offset<T>(bitIndex));

    /// <summary>The bits from a position to the end of its element.</summary>
    private static T Section<T>(int startBitIndex, bool byteOrder) where T : IBinaryInteger<T> =>
        byteOrder == EndianFormatLittle ? T.AllBitsSet << Offset<T>(startBitIndex) : T.AllBitsSet >>> Offset<T>(startBitIndex);

    private static uint Positive(int value)
    {
        // Must come before the cast, which would turn -1 into a huge position instead of an error.
        // The exception names this method's parameter, not the caller's.
        ArgumentOutOfRangeException.ThrowIfNegative(value);
        return (uint)value;
    }
}
