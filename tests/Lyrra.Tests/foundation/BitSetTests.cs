using System;
using System.IO;
using System.Linq;
using System.Text.Json.Nodes;
using CV.Core;
using Xunit;

namespace Lyrra.Tests;

public class BitSetTests
{
    private static BitSet Of(int length, params int[] bits)
    {
        var set = new BitSet(length);
        foreach (int bit in bits) set[bit] = true;
        return set;
    }

    private static ulong[] Words(BitSet set)
    {
        var words = new ulong[set.LengthInWords];
        set.CopyTo(words, 0);
        return words;
    }

    [Fact]
    public void The_first_bit_is_the_highest_of_its_word()
    {
        Assert.Equal([ulong.MaxValue, 0xFC00_0000_0000_0000], Words(new BitSet(70, true)));
        Assert.Throws<ArgumentOutOfRangeException>(() => new BitSet(70, true)[70]);

        var set = new BitSet(128);
        set.SetBits(60, 8);
        Assert.Equal([0xF, 0xF000_0000_0000_0000], Words(set));
        Assert.Equal(8, set.Cardinality);
        Assert.True(set.TestBits(0, 64) && !set.TestBits(68, 60) && set[67, 68] && !set[5, 5]);

        var bytes = new byte[16];
        set.CopyTo(bytes, 0);
        Assert.Equal(set.ToBinaryString(), new BitSet(bytes).ToBinaryString());
        Assert.Equal(Enumerable.Range(0, 8).Select(i => i == 0), new BitSet([0x80]));
    }

    [Fact]
    public void Ranges_change_exactly_their_bits_and_the_count_follows()
    {
        foreach ((int start, int count) in new[] { (0, 64), (10, 200), (63, 2), (64, 64), (255, 1), (7, 0) })
        {
            var set = new BitSet(256);
            set.ToggleBits(start, count);
            Assert.Equal(Enumerable.Range(start, count), set.SetBitIndices);
            Assert.Equal(count, set.Cardinality);
            set.Not().ClearBits(0, 256);
            Assert.True(set.IsAllClear);
        }

        Assert.Throws<ArgumentOutOfRangeException>(() => new BitSet(10).SetBits(5, 6));
    }

    [Fact]
    public void Sets_combine_over_the_words_that_both_have()
    {
        BitSet full = new(200, true), shorter = new(70, true);
        Assert.Equal(142, new BitSet(full).And(shorter).Cardinality);
        Assert.Equal(200, new BitSet(full).And(new BitSet()).Cardinality);
        Assert.Equal(70, new BitSet(70).Or(full).Cardinality);
        Assert.Equal([3], Of(10, 3, 4).AndNot(Of(10, 4, 5)).SetBitIndices);
        Assert.Equal([3, 5], Of(10, 3, 4).Xor(Of(10, 4, 5)).SetBitIndices);
        Assert.True(full.Xor(full).IsAllClear);
        Assert.Throws<ArgumentNullException>(() => full.Or(null!));
    }

    [Fact]
    public void Sets_compare_by_length_and_count_and_contain_each_other_as_prefixes()
    {
        Assert.Equal(new BitSet(), new BitSet(0, true));
        BitSet first = Of(64, 0), second = Of(64, 1);
        Assert.True(first.CompareTo(second) == 0 && first.GetHashCode() == second.GetHashCode() && !first.Equals(second));
        Assert.Equal(-2, new BitSet(10).CompareTo(new BitSet(12)));
        Assert.True(!Of(2, 0).IsSubsetOf(Of(2, 0, 1)) && Of(2, 0).IsSubsetOf(Of(5, 0, 4)) && Of(5, 0, 4).IsSupersetOf(Of(2, 0)));
        BitSet full = new(10, true), empty = new(10);
        Assert.True(full.Overlaps(empty) && !full.OverlapsSansZeros(empty));
    }

    [Fact]
    public void A_shorter_length_drops_bits_for_good()
    {
        var set = new BitSet(100, true) { Length = 64 };
        Assert.Equal((64, 2), (set.Cardinality, set.UnderlyingWordCount));
        set.TrimExcess();
        Assert.Equal(1, set.UnderlyingWordCount);
        set.Length = 130;
        Assert.Equal((64, 64), (set.Cardinality, set.NextClearBitIndex(0)));
        set.FixedLength = true;
        Assert.Throws<InvalidOperationException>(() => set.Length = 5);
    }

    [Fact]
    public void Searches_and_walks_find_bits_in_order()
    {
        BitSet set = Of(100, 3, 70, 99);
        Assert.Equal([70, 3, -1], [set.NextSetBitIndex(5), set.NextSetBitIndex(0), new BitSet(100, true).NextClearBitIndex(0)]);
        Assert.Throws<ArgumentOutOfRangeException>(() => new BitSet().NextSetBitIndex(0));
        Assert.Equal([3, 70, 99], set.SetBitIndices);
        Assert.Equal([0, 1, 3], Of(4, 2).ClearBitIndices);

        BitSet.StateEnumerator walk = set.GetEnumerator();
        Assert.Equal("Enumeration has not started", Assert.Throws<InvalidOperationException>(() => walk.Current).Message);
        set.Toggle(0);
        Assert.Throws<InvalidOperationException>(() => walk.Reset());
    }

    [Fact]
    public void Texts_hold_a_digit_for_each_bit()
    {
        Assert.Equal("10010", Of(5, 0, 3).ToBinaryString());
        var json = new JsonObject();
        BitSet.FromBinaryString("1xx1").ToJson(json, "bits");
        BitSet read = BitSet.FromJson(json, "bits");
        Assert.Equal(("1001", true), (read.ToBinaryString(), read.FixedLength));
        Assert.Equal(0, BitSet.FromJson(json, "none").Length);
    }

    private static byte[] Save(BitSet set, bool useRle)
    {
        var stream = new MemoryStream();
        set.Save(new BinaryWriter(stream), useRle);
        return stream.ToArray();
    }

    private static BitSet Load(byte[] bytes, bool useRle)
    {
        var set = new BitSet(5, true, true);
        set.Load(new BinaryReader(new MemoryStream(bytes)), useRle);
        return set;
    }

    [Fact]
    public void Saved_sets_keep_runs_of_equal_words_short()
    {
        BitSet set = Of(200, 130);
        set.SetBits(0, 64);
        Assert.Equal("C80101010001020180808080808080802000" + "01", Convert.ToHexString(Save(set, true)));
        Assert.Equal("C801FFFFFFFFFFFFFFFF00000000000000000000000000000020" + "0000000000000000", Convert.ToHexString(Save(set, false)));
        Assert.Equal((0x40, 0xC0), (Save(new BitSet(64), true)[0], Save(new BitSet(64), false)[0]));

        foreach (bool useRle in new[] { true, false })
        {
            BitSet read = Load(Save(set, useRle), useRle);
            Assert.Equal((set, true, set.Cardinality), (read, read.FixedLength, read.Cardinality));
            Assert.Equal([0], Save(new BitSet(), useRle));
        }
    }

    [Fact]
    public void Damaged_sets_are_refused_before_they_take_room()
    {
        Assert.Equal("Bad RLE bitstream starting at 0. RLE block at 2 has invalid mode 3",
            Assert.Throws<InvalidDataException>(() => Load([0xC8, 1, 3, 1], true)).Message);
        Assert.Throws<InvalidDataException>(() => Load([0xFF, 0xFF, 0xFF, 0xFF, 0x07], true));
        Assert.Throws<InvalidDataException>(() => Load([0x7F], false));
        Assert.Throws<IndexOutOfRangeException>(() => Load([64, 0, 2], true));
        Assert.Throws<EndOfStreamException>(() => Load([64, 2, 1], true));
        Assert.Equal(3, Load([3, 1, 1], true).Cardinality);
    }
}
