using System;
using CV.Core;
using Xunit;

namespace Lyrra.Tests;

public class CVColorTests
{
    [Theory]
    [InlineData("#FF0000", "ff0000ff")]
    [InlineData("ff000080", "ff00007f")]
    [InlineData("#F00", "ef0000ff")]
    [InlineData("", "000000ff")]
    [InlineData("3366CC", "3265cbff")]
    public void Short_texts_are_filled_up_and_a_shade_can_be_lost(string text, string hex) =>
        Assert.Equal(hex, CVColor.FromHex(text).HexString);

    [Fact]
    public void Texts_that_name_no_colour_are_refused()
    {
        Assert.Equal("Invalid hex string (0xFF0000) for CVColor",
            Assert.Throws<InvalidOperationException>(() => CVColor.FromHex("0xFF0000")).Message);
        Assert.Throws<FormatException>(() => CVColor.FromHex("0xFF000080"));
        Assert.Throws<OverflowException>(() => CVColor.FromHex("112233445"));
        Assert.Throws<ArgumentNullException>("hex_", () => CVColor.FromHex(null!));
    }

    [Fact]
    public void Channels_are_cut_only_in_texts()
    {
        var bright = new CVColor(1.5, -0.5, 0.5, 1);
        Assert.Equal(("ff007fff", 1.5f, -0.5f), (bright.HexString, bright.ToEngineColor().R, bright.ToEngineColor().G));
        Assert.Equal(bright, new CVColor(bright.ToEngineColor()));
        Assert.Equal(new CVColor(2, 0, 0, 2), CVColor.red + CVColor.white - CVColor.cyan with { a = default });
        Assert.Equal(new CVColor(0.5, 0, 0, 0.5), CVColor.red * FixedPointNumber.OneHalf);
        Assert.Equal((15_435_039, 2_684_355), (CVColor.yellow.g.Raw, CVColor.yellow.b.Raw));
    }

    [Theory]
    [InlineData(1, 0, 0, 0, 1, 1)]
    [InlineData(0, 0.5, 0, 120, 1, 0.5)]
    [InlineData(0, 0, 1, 240, 1, 1)]
    [InlineData(1, 0, 1, 300, 1, 1)]
    [InlineData(0.5, 0.5, 0.5, 0, 0, 0.5)]
    [InlineData(-1, -1, 0, -1, 0, 0)]
    public void Hue_saturation_and_value_lead_there_and_back(double r, double g, double b, double h, double s, double v)
    {
        CVColor colour = new(r, g, b, 1);
        CVColor.RGBtoHSV(colour, out FixedPointNumber hue, out FixedPointNumber saturation, out FixedPointNumber value);
        Assert.Equal((h, s, v), (hue.ToDouble(), saturation.ToDouble(), value.ToDouble()));
        if (h < 0) return;

        CVColor.HSVtoRGB(hue, saturation, value, out FixedPointNumber red, out FixedPointNumber green, out FixedPointNumber blue);
        Assert.Equal(colour, new CVColor(red, green, blue));
    }

    [Fact]
    public void A_full_turn_of_hue_is_magenta()
    {
        FixedPointNumber one = FixedPointNumber.One;
        CVColor.HSVtoRGB(one * 360, one, one, out FixedPointNumber r, out FixedPointNumber g, out FixedPointNumber b);
        Assert.Equal(CVColor.magenta, new CVColor(r, g, b));
    }
}
