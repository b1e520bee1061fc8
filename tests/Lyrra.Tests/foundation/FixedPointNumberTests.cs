using System;
using System.IO;
using CV.Core;
using Xunit;
using static CV.Core.FixedPointNumber;

namespace Lyrra.Tests;

public class FixedPointNumberTests
{
    private static readonly long[] Raws =
    [
        0, 1, 2, 7, OneL - 1, OneL, OneL + 1, 10 * OneL, PiL, 1_677_722, (1L << 30) - 1, 1L << 30, (1L << 38) - 1, 1L << 38, (1L << 39) + 3,
        (1L << 43) + 12_345, (1L << 55) + 99, (1L << 57) - 1, 1L << 57, 1L << 61, (1L << 62) - 1, 1L << 62, long.MaxValue,
        -1, -7, -OneL, -PiL, -(1L << 30) + 1, -(1L << 30), -(1L << 38), -(1L << 57), -(1L << 62), long.MinValue,
    ];

    [Fact]
    public void Products_and_quotients_are_exact_and_cut_towards_zero()
    {
        foreach (long a in Raws)
            foreach (long b in Raws)
            {
                Int128 product = (Int128)a * b / OneL;
                Assert.Equal(product > long.MaxValue || product < -long.MaxValue ? null : (long)product, OrOverflow(() => MultiplyRaw(a, b)));

                if (b == 0) continue;
                Int128 whole = (Int128)a / b;
                long? quotient = OrOverflow(() => DivideRaw(a, b));
                if (whole > MaxValueToLong || whole < MinValueToLong) Assert.Null(quotient);
                // Remainders by huge divisors may find no room.
                else if (quotient.HasValue || b is > -(1L << 57) and < 1L << 57) Assert.Equal((long)(((Int128)a << 24) / b), quotient);
            }
    }

    private static long? OrOverflow(Func<long> operation)
    {
        try
        {
            return operation();
        }
        catch (OverflowException)
        {
            return null;
        }
    }

    [Fact]
    public void Whole_operands_count_as_whole_numbers()
    {
        FixedPointNumber half = OneHalf;
        (FixedPointNumber, double)[] cases =
        [
            (half + 2, 2.5), (2 + half, 2.5), (half - 2, -1.5), (2 - half, 1.5), (half * 3, 1.5), (3 * half, 1.5), (half / 2, 0.25),
            (2 / half, 4), (Pi % 3, Pi.ToDouble() - 3), (5 % (Two + half), 0), (-half, -0.5), (half << 2, 2), (half >> 1, 0.25),
            (Create(10L) / Create(7L), 23_967_451.0 / OneL), (Divide(15_000_000, 10_000_000), 1.5),
        ];
        Assert.All(cases, row => Assert.Equal(row.Item2, row.Item1.ToDouble()));
        Assert.Equal(15_000_000, (One + half).MultiplyToLong(10_000_000));
        Assert.Equal(-3, (-One - half).MultiplyToLong(Two));

        FixedPointNumber number = Two;
        Assert.Equal(number.Add(One), number);
        Assert.Equal(number.Negate().Abs(), Create(3L));
    }

    [Fact]
    public void What_does_not_fit_overflows_instead_of_wrapping()
    {
        Action[] operations =
        [
            () => Create(MaxValueToLong + 1), () => _ = (FixedPointNumber)ulong.MaxValue, () => _ = One + (MinValueToLong - 1),
            () => _ = MaxValue * 3, () => _ = CreateRaw(long.MaxValue) + Epsilon, () => _ = -CreateRaw(long.MinValue),
            () => Create(double.NaN), () => Create(1e12), () => Create(float.NegativeInfinity), () => _ = MaxValue / OneHalf,
            () => Sqrt(Create(1L << 35)), () => TryParse("274877906944", out _),
        ];
        Assert.All(operations, operation => Assert.Throws<OverflowException>(operation));
        Assert.Equal(1L << 62, (MaxValue + Epsilon).Raw);
        Assert.Throws<DivideByZeroException>(() => _ = One / Zero);
    }

    [Fact]
    public void Doubles_round_to_the_nearest_step_and_integers_take_the_floor()
    {
        double step = 1.0 / OneL;
        (double Value, long Raw)[] cases =
            [(0.5 * step, 0), (1.5 * step, 2), (2.5 * step, 2), (-1.5 * step, -2), (0.1, 1_677_722), ((1L << 28) + step, (1L << 52) + 1)];
        Assert.All(cases, row => Assert.Equal(row.Raw, Create(row.Value).Raw));
        Assert.Equal((-1, -1L, 0.75), ((int)Create(-0.25), Create(-0.25).ToLong(), Create(-0.25).Fraction.ToDouble()));
        Assert.Equal(16_777_216, 16_777_217UL.ToFixedPointNumber().ToLong());
        Assert.Equal(2.5m, Convert.ChangeType(Create(2.5), typeof(decimal)));
    }

    [Fact]
    public void Comparison_with_integers_is_exact()
    {
        FixedPointNumber top = Create(MaxValueToLong) + OneHalf;
        Assert.True(top > MaxValueToLong && top < MaxValueToLong + 1 && top != MaxValueToLong);
        Assert.True(CreateRaw(long.MinValue) > MinValueToLong - 1);
        Assert.True(Two == 2 && 2 == Two && 3 > Two && 2 <= Two && Two >= 2 && OneHalf != 0);
        Assert.Equal([1, -1, 0], [Two.CompareTo((object)(byte)1), Two.CompareTo((object)2.5), Two.CompareTo((object)Two)]);
        Assert.All(new object?[] { null, true, "2" }, value => Assert.Throws<ArgumentException>(() => Two.CompareTo(value)));
        Assert.False(Two.Equals(2));
    }

    [Theory]
    [InlineData("12.5", 209_715_200L)]
    [InlineData("0.1", 1_677_721L)]
    [InlineData("-.5", -OneL / 2)]
    [InlineData("+5.", 5 * OneL)]
    [InlineData("-", 0L)]
    [InlineData("000000000000000000000001", OneL)]
    [InlineData("0.000000059604644775390624999999999999999999", 0L)]
    [InlineData("0.000000059604644775390625", 1L)]
    [InlineData("0.999999999999999999999999999999999999999999", OneL - 1)]
    [InlineData("", null)]
    [InlineData("1e3", null)]
    [InlineData(" 1", null)]
    [InlineData("1.2.3", null)]
    [InlineData("--1", null)]
    [InlineData("99999999999999999999", null)]
    public void Texts_are_read_digit_for_digit(string text, long? raw)
    {
        Assert.Equal(raw.HasValue, TryParse(text, out FixedPointNumber number));
        Assert.Equal(raw ?? 0, number.Raw);
    }

    [Fact]
    public void Numbers_print_alike_in_every_culture()
    {
        Assert.Equal(["0.5", "1.50", "1.5", "2", "-3"],
            [OneHalf.ToString(), Create(1.5).ToString(2), Create(1.5).ToString(2, true), Two.ToString(2, true), $"{Create(-3L)}"]);
        Assert.Equal("0.100000023841858", Convert.ToString((object)Create(0.1)));
    }

    [Theory]
    [InlineData(1, new byte[] { 1, 0, 0, 0 })]
    [InlineData(-1, new byte[] { 255, 255, 255, 191 })]
    [InlineData(-OneL / 2, new byte[] { 0, 0, 128, 191 })]
    [InlineData(1L << 30, new byte[] { 0, 0, 0, 64, 0, 0, 0, 64 })]
    [InlineData(-(1L << 30), new byte[] { 255, 255, 255, 255, 0, 0, 0, 192 })]
    public void The_stored_form_is_short_for_small_numbers(long raw, byte[] bytes)
    {
        var stream = new MemoryStream();
        CreateRaw(raw).Serialize(new BinaryWriter(stream));
        Assert.Equal(bytes, stream.ToArray());
    }

    [Fact]
    public void Every_valid_number_is_read_back_and_others_are_not_written()
    {
        foreach (long raw in Raws)
        {
            var stream = new MemoryStream();
            FixedPointNumber number = CreateRaw(raw);
            if (number < MinValue || number > MaxValue)
            {
                Assert.Throws<InvalidOperationException>(() => number.Serialize(new BinaryWriter(stream)));
                Assert.Equal(0, stream.Length);
                continue;
            }

            number.Serialize(new BinaryWriter(stream));
            stream.Position = 0;
            FixedPointNumber read = default;
            read.Deserialize(new BinaryReader(stream));
            Assert.Equal((number, stream.Length), (read, stream.Position));
        }
    }
}
