using System;
using System.Linq;
using CV.Core;
using CV.Core.Collections;
using Xunit;

namespace Lyrra.Tests;

public class BitsTests
{
    [Fact]
    public void Counts_and_masks_hold_at_the_edges_of_each_width()
    {
        (ulong Result, ulong Expected)[] cases =
        [
            (Bits.BitCountToMask32(0), 0xFFFF_FFFF), (Bits.BitCountToMask32(32), 0xFFFF_FFFF), (Bits.BitCountToMask32(33), 1),
            (Bits.BitCountToMask32(5), 31), (Bits.BitCountToMask64(0), ulong.MaxValue), (Bits.BitCountToMask64(63), ulong.MaxValue >> 1),
            (Bits.GetBitmaskFlags(1u), 0xFFFF_FFFF), (Bits.GetBitmaskFlags(9u), 0xFF), (Bits.GetBitmaskFlags(0u), 0x7FFF_FFFF),
            (Bits.GetBitmaskEnum(5u), 7), (Bits.GetNoneableEncodingTraits(3, out int noneableBits), 3),
            (Bits.VectorElementBitMaskInInt64BE(0), 1UL << 63), (Bits.VectorElementBitMaskInInt64BE(70), 1UL << 57),
            (Bits.VectorElementBitMaskInBytes(9, Bits.EndianFormatLittle), 2), (Bits.VectorElementBitMaskInInt16BE(17), 0x4000),
            (Bits.VectorElementSectionBitMaskInInt64BE(2), ulong.MaxValue >> 2), (Bits.VectorElementSectionBitMaskInBytesLE(9), 0xFE),
            (Bits.VectorElementSectionBitMaskInInt32(35, Bits.EndianFormatBig), uint.MaxValue >> 3),
        ];
        Assert.Equal(cases.Select(row => row.Expected), cases.Select(row => row.Result));
        Assert.Equal(2, noneableBits);

        Assert.Equal([0, 0, 31, 32], [Bits.IndexOfHighestBitSet(0u), Bits.IndexOfHighestBitSet(1u), Bits.IndexOfHighestBitSet(1u << 31),
            Bits.IndexOfHighestBitSet(1UL << 32)]);
        Assert.Equal([8, 16, 7, 0], [Bits.LeadingZerosCount((byte)0), Bits.LeadingZerosCount((ushort)0), Bits.LeadingZerosCount((byte)1),
            Bits.LeadingZerosCount(1UL << 63)]);
        Assert.Equal([32, 32, 3], [Bits.TrailingZerosCount(0u), Bits.TrailingZerosCount(1UL << 32), Bits.BitCount((byte)0b10101)]);
        Assert.Equal([32, 1, 1, 2, 3, 4, 8, 9, 32], new uint[] { 0, 1, 2, 4, 5, 9, 256, 257, uint.MaxValue }.Select(Bits.GetMaxEnumBits));
        Assert.Equal([0, 1, 1, 2], new[] { 0, 1, 64, 65 }.Select(Bits.VectorLengthInInt64));
        Assert.Throws<ArgumentOutOfRangeException>(() => Bits.VectorIndexInBytes(-1));

        ushort element = 0;
        Bits.VectorElementFromBufferInT([1, 2, 3], 1, ref element);
        Assert.Equal(0x302, element);
    }

    [Fact]
    public void Fields_share_a_word()
    {
        Assert.Equal((0x0Fu, 0x0Fu, 0xFFu), (Bits.BitEncode(0u, 0xFFu, 4, 0xFu), Bits.BitEncodeEnum(0u, 0xFFu, 4, 0xFu),
            Bits.BitEncodeFlags(0u, 0xFFu, 4, 0xFu)));

        (uint word, int index) = (0, 0);
        Bits.BitEncode(3u, ref word, ref index, 3u);
        Bits.BitEncode(1u, ref word, ref index, 1u);
        Assert.Equal((0b111u, 3), (word, index));
        index = 0;
        Assert.Equal((3u, 0, 3), (Bits.BitDecode(word, ref index, 3u), Bits.BitDecodeNoneable(word, ref index, 1u), index));

        var first = new BitFieldTraits(12, 8);
        var second = new BitFieldTraits(40, first);
        Assert.Equal((20, 60, false, true), (second.BitIndex, second.FieldsBitCount, second.Is32Bit, BitFieldTraits.Empty.IsEmpty));
        Assert.Equal((0xFFFUL, ulong.MaxValue), (first.Bitmask64, BitFieldTraits.Empty.Bitmask64));
        ulong packed = Bits.BitEncode(1UL << 39, Bits.BitEncode(0xABCUL, 0UL, first), second);
        Assert.Equal((0xABCUL, 1UL << 39), (Bits.BitDecode(packed, first), Bits.BitDecode(packed, second)));
        Assert.Throws<ArgumentOutOfRangeException>(() => new BitFieldTraits(0));
        Assert.Throws<ArgumentException>(() => new BitFieldTraits(8, 60));

        Assert.Equal((0x2345_6789u, 0x3F80_0000u), (new IntegerUnion(0x1_2345_6789).u32, new SingleUnion(1f).Integer));
    }

    [Fact]
    public void Flags_are_tested_and_changed()
    {
        Assert.Equal([true, false, true, false], [Flags.Test(0b1010, 0b1000), Flags.Test(0b1010, 0b1100), Flags.Test(5, 0),
            Flags.TestAny(0b1010, 0b0101)]);
        byte value = 0b1111;
        Assert.False(Flags.Modify(false, ref value, (byte)0b0101));
        Assert.Equal(0b1010, value);
        Flags.Toggle(ref value, (byte)0b0010);
        Assert.Equal(0b1000, value);
    }

    [Fact]
    public void A_tag_that_was_given_back_is_out_of_date()
    {
        var generator = new BitTag.Generator();
        BitTag[] tags = Enumerable.Range(0, 32).Select(_ => generator.Create()).ToArray();
        Assert.Equal([new BitTag(1, 1), new BitTag(2, 1), new BitTag(4, 1)], tags[..3]);
        Assert.Equal("unable to assign more than 32 tags simultaneously",
            Assert.Throws<InvalidOperationException>(() => generator.Create()).Message);

        Assert.True(generator.Return(tags[5]));
        Assert.False(generator.TryGet(5, out _));
        Assert.Equal(new BitTag(32, 2), generator.Create());
        Assert.False(generator.Return(tags[5]));
        Assert.True(generator.Valid(generator.Get(5)));
        Assert.Throws<ArgumentException>("index", () => generator.Get(40));

        generator.Return(tags[0]);
        generator.Return(tags[1]);
        Assert.Equal(0, generator.Create().BitIndex);
    }

    [Fact]
    public void Tags_change_one_bit_of_a_word()
    {
        var tag = new BitTag(4, 1);
        Assert.Equal((true, 5u), (tag.TryApply(1, out uint result), result));
        Assert.Equal((false, 5u), (tag.TryApply(5, out result), result));
        Assert.Equal((true, 1u), (tag.TryRemove(5, out result), result));
        Assert.Equal([-1, -1, 31], new uint[] { 0, 3, 1u << 31 }.Select(BitTag.MaskToIndex));

        var set = new BitTagSet<string>();
        BitTag named = set.Create("a");
        Assert.Equal(named, set.GetOrCreate("a"));
        Assert.Throws<ArgumentException>(() => set.Create("a"));
        Assert.True(set.Remove("a", out BitTag removed) && removed == named && !set.Valid(named) && !set.Remove("a"));
    }
}
