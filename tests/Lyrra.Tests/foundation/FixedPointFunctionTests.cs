using System;
using System.Collections.Generic;
using System.Linq;
using CV.Core;
using Xunit;
using static CV.Core.FixedPointNumber;

namespace Lyrra.Tests;

public class FixedPointFunctionTests
{
    [Fact]
    public void Functions_give_the_same_bits_everywhere()
    {
        FixedPointNumber four = Create(4L);
        (FixedPointNumber Result, long Raw)[] cases =
        [
            (Sqrt(Create(10L)), 53_054_215), (Sqrt(Two), 23_726_566), (four.Sqrt(), 2 * OneL), (Sqrt(OneQuarter), OneL / 2),
            (Sqrt(Zero), 0), (Pow(Zero, 0), 0), (Pow(One, -3), OneL), (Pow(Two, -1), 0), (Pow(Two, 10), 1024 * OneL), (Pow(Two, 0), OneL),
            (Power(four, OneHalf, Epsilon), 2 * OneL), (Power(Two, NegativeOne, Epsilon), OneL / 2), (Power(Zero, Zero, One), OneL),
            (Power(Two, Create(12L), Epsilon), 4096 * OneL), (Power(-Two, Create(-3L), Epsilon), -OneL / 8),
            (Sin(One), 14_116_422), (Sin(Zero), 0), (Sin(HalfPi), OneL), (Sin(Pi), 0), (Sin(ThreeHalvesPi), -OneL), (Sin(-HalfPi), -OneL),
            (Cos(Zero), OneL), (Cos(TwoPi), OneL), (Asin(One), HalfPi.Raw), (Asin(NegativeOne), -HalfPi.Raw), (Acos(One), 0),
            (Asin(Create(0.0001)), 0), (Asin(Create(-0.0001)), -8_196), (RadToDeg, 961_263_678), (DegToRad, 292_817),
            (Round(Create(2.5)), 3 * OneL), (Round(Create(-2.5)), -2 * OneL), (Round(Create(1.23456), 2), 20_635_975),
            (Floor(-OneHalf), -OneL), (Ceil(-OneHalf), 0), (Ceil(Two), 2 * OneL), (Clamp(Create(5L), Create(10L), Zero), 10 * OneL),
            (Clamp(Two, Zero, One), OneL), (Clamp(Two, Zero, four), 2 * OneL),
        ];
        Assert.Equal(cases.Select(row => row.Raw), cases.Select(row => row.Result.Raw));
        Assert.Equal(100_000_000_000, Pow(10L, 11));
    }

    [Fact]
    public void Arguments_without_a_result_are_refused()
    {
        Assert.Equal("Sqrt called on negative number", Assert.Throws<ArithmeticException>(() => Sqrt(NegativeOne)).Message);
        Assert.Throws<ArgumentOutOfRangeException>("x", () => Asin(One + Epsilon));
        Assert.Contains("Expected 0 to 5. Got 6.", Assert.Throws<ArgumentOutOfRangeException>("precision", () => Round(One, 6)).Message);
        Assert.Throws<ArgumentException>(() => BuildSineTable(1));
    }

    [Fact]
    public void The_tables_are_the_ones_that_saved_games_were_played_with()
    {
        Assert.Equal(21_871_794_628, FPNLookupTable.Sine.Sum());
        Assert.Equal(19_616_120_183, FPNLookupTable.ArcSine.Sum());
        Assert.Equal([16_777_211, 16_777_216], FPNLookupTable.Sine[^2..]);
        Assert.Equal([25_829_151, 26_353_589], FPNLookupTable.ArcSine[^2..]);
    }
}
