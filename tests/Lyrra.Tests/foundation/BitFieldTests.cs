using System;
using System.Linq;
using CV.Core;
using Xunit;
using Field = CV.Core.BitField<CV.Core.Container<ulong>>;

namespace Lyrra.Tests;

public class BitFieldTests
{
    [Fact]
    public void Writing_beyond_the_end_makes_the_field_longer()
    {
        Field field = default;
        Assert.Equal((0, false, false, 17), (field.Count, field[5], field.Contains(false), field.GetHashCode()));

        field[10] = false;
        field[130] = true;
        field[130] = true;
        Assert.Equal((131, 1, false, true), (field.Count, field.SetCount, field[129], field[130]));
        Assert.Equal([130], field.Indexes);
        field.Add(true);
        Assert.Equal(Enumerable.Range(0, 132).Select(i => i >= 130), field);

        var bits = new bool[133];
        field.CopyTo(bits, 1);
        Assert.Equal(field, bits[1..]);
        Assert.Throws<ArgumentOutOfRangeException>("index_", () => default(Field).CopyTo([], 0));
        Assert.Throws<IndexOutOfRangeException>(() => field[-1]);
        field.Clear();
        Assert.Equal((0, 0), (field.Count, field.SetCount));
    }

    [Fact]
    public void Fields_compare_as_numbers_whatever_their_length()
    {
        Field low = default, same = default, high = default;
        for (int i = 0; i < 64; i++) low[i] = same[i] = true;
        same[300] = false;
        high[64] = true;
        Assert.True(low == same && low.GetHashCode() == same.GetHashCode() && high > low && low <= same && low != high);
    }

    [Fact]
    public void A_fixed_container_takes_no_more_than_its_words_hold()
    {
        BitField<StackArraySize16<ulong>> field = default;
        field[1_023] = true;
        Assert.Equal("Unable to resize fixed-size container", Assert.Throws<InvalidOperationException>(() => field.Add(true)).Message);
        Assert.Equal((1_024, true), (field.Count, field[1_023]));
        field.Clear();
        Assert.Empty(field.Indexes);
    }
}
