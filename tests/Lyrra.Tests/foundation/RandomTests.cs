using System;
using System.Collections.Generic;
using System.Linq;
using CV.Core;
using Xunit;
using Random = CV.Core.Random;

namespace Lyrra.Tests;

public class RandomTests
{
    private static readonly FixedPointNumber Half = FixedPointNumber.OneHalf, One = FixedPointNumber.One, Zero = FixedPointNumber.Zero;

    [Fact]
    public void A_seed_always_gives_the_same_numbers()
    {
        var random = new Random(7);
        Assert.Equal([1, 2_124_007_710, 2_137_062_224, 643_809_582], [random.Int(), random.Int(), random.Int(), random.Int()]);

        random = new Random(0);
        Assert.Equal([0, 3_404_820, 2_091_078_959], [random.Int(), random.Int(), random.Int()]);
        Assert.Equal(8_981_115_743_904_684_885, random.CurrentSeed);
        Assert.Equal(53_982_321, new Random(random.GetState()).Int());
    }

    [Fact]
    public void A_stored_generator_goes_on_where_it_was()
    {
        SerializableTypes types = SerializableTypes.Instance;
        foreach (Random random in new[] { new Random(0), new Random(5, 3, 7) })
        {
            Random read = CVDeserializer.Deserialize<Random>(CVSerializer.Serialize(random, types).Bytes, types)!;
            Assert.Equal(random.GetState(), read.GetState());
        }
    }

    [Fact]
    public void Every_kind_of_draw_takes_one_step_and_keeps_its_bounds()
    {
        (Func<Random, double> Draw, double Min, double Max)[] draws =
        [
            (r => r.Int(), 0, int.MaxValue), (r => r.Range(3, 3), 3, 3), (r => r.Range(-2, 2), -2, 2), (r => r.Range(5, 1), 3, 5),
            (r => r.Range(0, -1), 0, 0), (r => r.Float(), 0, 1), (r => r.Double(), 0, 1),
            (r => r.FixedPointNumber().ToDouble(), 0, 0.99999995),
            (r => r.Range(Half, Half).ToDouble(), 0.5, 0.5), (r => r.Range(-One, One).ToDouble(), -1, 0.99999995),
            (r => r.Chance(Half) ? 1 : 0, 0, 1), (r => r.Weights(Zero, Half, Half), 1, 2),
        ];
        Assert.All(draws, row =>
        {
            var random = new Random(7);
            double[] values = Enumerable.Range(0, 2_000).Select(_ => row.Draw(random)).ToArray();
            Assert.InRange(values.Min(), row.Min, row.Min + 0.01 * (row.Max - row.Min));
            Assert.InRange(values.Max(), row.Max - 0.01 * (row.Max - row.Min), row.Max);

            var steps = new Random(7);
            for (int i = 0; i < 2_000; i++) steps.Int();
            Assert.Equal(steps.CurrentSeed, random.CurrentSeed);
        });
    }

    [Fact]
    public void A_settled_outcome_takes_no_draw()
    {
        var random = new Random(7);
        Assert.Equal((true, false, -1, "a"), (random.Chance(One), random.Chance(Zero), random.Weights(Zero, Zero), random.Choose(["a"])));
        var error = Assert.Throws<InvalidOperationException>(() => random.Weights(One, -One));
        Assert.Equal("Negative weights are not supported", error.Message);
        Assert.Throws<ArgumentNullException>("values_", () => random.Choose<string>(null!));
        Assert.Throws<ArgumentException>(() => random.Choose(Array.Empty<string>()));
        Assert.Throws<IndexOutOfRangeException>(() => random.Choose([1, 2], [Zero, Zero]));
        Assert.Equal(7, random.CurrentSeed);
    }

    [Fact]
    public void Picks_follow_the_weights_and_never_repeat()
    {
        var random = new Random(7);
        string[] items = ["a", "b", "c", "d"];
        for (int i = 0; i < 100; i++)
        {
            Assert.Equal("c", random.Choose(items, [Zero, Zero, One, Zero]));
            Assert.Equal(["a", "d"], random.ChooseN(items, 2, [One, Zero, Zero, One]).Order());
            Assert.Equal(3, random.ChooseN(items, 3).Distinct().Count());
            Assert.Equal(items, random.ChooseN(items, 4).Order());
        }
    }

    [Fact]
    public void Shuffling_exchanges_from_the_end()
    {
        int[] expected = [0, 1, 2, 3, 4, 5];
        var draws = new Random(7);
        for (int last = 5; last > 0; last--)
        {
            int other = draws.Range(0, last);
            (expected[other], expected[last]) = (expected[last], expected[other]);
        }

        var random = new Random(7);
        Assert.Equal(expected, random.Shuffle(Enumerable.Range(0, 6)));
        Assert.Equal(draws.CurrentSeed, random.CurrentSeed);
    }

    [Fact]
    public void Numbers_and_doubles_change_places_throughout_a_tree()
    {
        var array = new object[] { One };
        var tree = new Dictionary<string, object?>
        {
            ["number"] = Half,
            ["none"] = null,
            ["list"] = new List<object?> { One, 3, array, new Dictionary<string, object?> { ["deep"] = Half } },
        };
        Assert.Same(tree, FixedPointConversionHelper.ConvertFixedPointNumbersToDouble(tree));
        var list = (List<object?>)tree["list"]!;
        Assert.Equal([0.5, 1.0, 3, 0.5], [tree["number"], list[0], list[1], ((Dictionary<string, object?>)list[3]!)["deep"]]);
        Assert.Equal(One, array[0]);

        FixedPointConversionHelper.ConvertDoubleToFixedPointNumbers(tree);
        Assert.Equal([Half, One, 3], [tree["number"], list[0], list[1]]);
    }
}
