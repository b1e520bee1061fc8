/*
 * Checks the curves behind Ease: their ends, their symmetry, some known values, and what amplitude
 * and period do. The first test goes through all values of the enum and pairs them by name, so a
 * new ease has to follow the naming by In, Out and InOut.
 */
using System;
using System.Linq;
using Stage.Tweens;
using Xunit;

namespace Stage.Tests.Tweens;

public class EasingTests
{
    [Fact]
    public void Every_ease_leads_from_start_to_end_and_mirrors_its_way_in()
    {
        Ease[] eases = Enum.GetValues<Ease>();
        Assert.Equal(31, eases.Length);
        Assert.All(eases, ease =>
        {
            // The start is compared to two places only, as a curve may begin slightly off 0.
            Assert.Equal((0, 1), (Math.Round(ease.At(0), 2), Math.Round(ease.At(1), 12)));
            string name = ease.ToString();
            // InOut has to be asked first, since those names begin with "In" too. For a square, 1
            // - 0.3² and the Out ease at 0.7 both give 0.91.
            if (name.StartsWith("InOut")) Assert.Equal(0.5, ease.At(0.5), 12);
            else if (name.StartsWith("In")) Assert.Equal(1 - ease.At(0.3), Enum.Parse<Ease>("Out" + name[2..]).At(0.7), 12);
        });
        Assert.Equal([false, true, true, false], ((int[])[-1, 0, 30, 31]).Select(number => ((Ease)number).IsDefined()));
    }

    /// <summary>
    /// For instance InOutQuad at a quarter is 2 × 0.25² = 0.125, and OutCubic at half is 1 - 0.5³ =
    /// 0.875.
    /// </summary>
    [Theory]
    [InlineData(Ease.InSine, 0.5, 0.292893)]
    [InlineData(Ease.InOutQuad, 0.25, 0.125)]
    [InlineData(Ease.OutCubic, 0.5, 0.875)]
    [InlineData(Ease.InExpo, 0.5, 0.03125)]
    [InlineData(Ease.InBack, 0.5, -0.087698)]
    [InlineData(Ease.OutBounce, 0.5, 0.765625)]
    [InlineData(Ease.OutElastic, 0.1, 1.25)]
    public void Eases_have_their_known_shapes(Ease ease, double time, double way) => Assert.Equal(way, ease.At(time), 6);

    [Fact]
    public void Elastic_eases_swing_as_far_and_as_often_as_they_are_told()
    {
        static double Highest(double amplitude, double period) =>
            Enumerable.Range(0, 1000).Max(i => Ease.OutElastic.At(i / 1000.0, amplitude, period));

        // An amplitude below 1 counts as 1.
        Assert.Equal(Highest(1, 0.3), Highest(0.15, 0.3));
        Assert.True(Highest(2, 0.3) > Highest(1.2, 0.3) && Highest(1.2, 0.3) > Highest(1, 0.3));
        Assert.True(Highest(1, 0.1) > Highest(1, 0.6));
        // A bounce takes no notice of amplitude and period.
        Assert.Equal(Ease.OutBounce.At(0.4), Ease.OutBounce.At(0.4, 0.15, 0.45));
    }
}
