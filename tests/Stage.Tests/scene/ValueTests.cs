/*
 * Checks the plain value types on their own: curves, gradients, boxes, random numbers, layer masks
 * and vector comparisons. Most tests build a value, ask it something at or beyond the edge of its
 * range and compare with a number that can be worked out by hand. The random generator is the
 * exception, as its state is static, so its test seeds it first and puts a saved state back to
 * repeat a run.
 */
using System;
using System.Linq;
using System.Numerics;
using Xunit;

namespace Stage.Tests.Values;

/// <summary>Some of these values are shared by all that runs: no engine may run beside them.</summary>
[Collection("Engine")]
public class ValueTests
{
    /// <summary>
    /// Two equal humps, flat at each key. A quarter of the way up the first, at 0.0625, the height
    /// is 2 * (3 * 0.25² - 2 * 0.25³) = 0.3125.
    /// </summary>
    private static readonly Curve _wave = new(new(0, 0), new(0.25f, 2), new(0.5f, 0), new(0.75f, 2), new(1, 0));

    [Theory]
    [InlineData(CurveWrap.Clamp, 0.125f, 1)]
    [InlineData(CurveWrap.Clamp, 1.0625f, 0)]
    [InlineData(CurveWrap.Loop, 1.0625f, 0.3125f)]
    [InlineData(CurveWrap.Loop, -0.75f, 2)]
    [InlineData(CurveWrap.PingPong, 1.0625f, 0.3125f)]
    [InlineData(CurveWrap.PingPong, 0.25f, 2)]
    public void A_curve_is_smooth_between_its_keys_and_goes_on_as_it_is_told(CurveWrap wrap, float time, float value)
    {
        // The wave is shared by all cases and the wrap is written on the curve itself, so each
        // case changes a copy.
        Curve curve = _wave.Copy();
        (curve.Before, curve.After) = (wrap, wrap);
        // Looping takes 1.0625 to 0.0625 and -0.75 to 0.25. Going back and forth takes 1.0625 to
        // 0.9375, which has the same height since the wave is symmetrical.
        Assert.Equal(value, curve.Evaluate(time), 5);
    }

    [Fact]
    public void Curves_keep_their_keys_in_order()
    {
        Curve curve = Curve.Straight(1, 0, 3, 4);
        Assert.Equal(1, curve.Evaluate(1.5f), 5);
        // The key at 2 goes between those at 1 and 3, and Add returns the index it got.
        Assert.Equal(1, curve.Add(new CurveKey(2, 7)));
        Assert.Equal((3, 7, 0), (curve.Count, curve.Evaluate(2), new Curve().Evaluate(5)));
        // A single key spans no time, so looping has no length to wrap by; the key's value is the
        // answer. A curve without keys gives 0.
        Assert.Equal(3, new Curve(new CurveKey(1, 3)) { After = CurveWrap.Loop }.Evaluate(9));
    }

    [Fact]
    public void A_gradient_mixes_colours_and_opacity_apart()
    {
        // The colour keys are given back to front and must be sorted. Opacity has keys of its own,
        // so at 0.25 it is still held at 1 before its first key while the colour is already
        // mixing.
        var gradient = new Gradient([new(1, Colour.White), new(0, Colour.Black)], [new(0.5f, 1), new(1, 0)]);
        Assert.Equal(new Colour(0.25f, 0.25f, 0.25f, 1), gradient.Evaluate(0.25f));
        Assert.Equal(new Colour(0.75f, 0.75f, 0.75f, 0.5f), gradient.Evaluate(0.75f));
        Assert.Equal(new Colour(1, 1, 1, 0), gradient.Evaluate(2));
    }

    [Fact]
    public void Boxes_grow_touch_and_measure()
    {
        var box = new Bounds(Vector3.Zero, new Vector3(2));
        Bounds grown = box.Including(new Vector3(3, 0, 0));
        Assert.Equal((new Vector3(-1), new Vector3(3, 1, 1)), (grown.Min, grown.Max));
        // This box is flat in y and z and reaches from 1 to 3 in x, so it adds just what the point
        // did.
        Assert.Equal(grown, box.Including(new Bounds(new Vector3(2, 0, 0), new Vector3(2, 0, 0))));
        Assert.Equal((0, 4), (box.SquaredDistance(Vector3.One), box.SquaredDistance(new Vector3(3, 0, 0))));
        // The two share only the face at x = 1, and that counts as touching; at 2.1 the other
        // begins at 1.1 and leaves a gap.
        Assert.True(box.Touches(new Bounds(new Vector3(2, 0, 0), new Vector3(2))));
        Assert.False(box.Touches(new Bounds(new Vector3(2.1f, 0, 0), new Vector3(2))));
    }

    [Fact]
    public void Random_numbers_keep_to_their_range_and_can_be_heard_again()
    {
        SharedRandom.Seed(-1);
        // Taken after seeding and before the first draw, so putting it back replays the same 2000
        // numbers whatever was drawn between.
        RandomState state = SharedRandom.State;
        int[] numbers = [.. Enumerable.Range(0, 2000).Select(_ => SharedRandom.Next(-2, 2))];
        Assert.Equal([-2, -1, 0, 1], numbers.Distinct().Order());
        // Four numbers over 2000 draws make about 500 each. The seed is fixed, so the counts are
        // the same in each run.
        Assert.All(Enumerable.Range(-2, 4), number => Assert.InRange(numbers.Count(drawn => drawn == number), 400, 600));
        Assert.Equal([5, 6], Enumerable.Range(0, 100).Select(_ => SharedRandom.NextIncluding(5, 6)).Distinct().Order());
        // Where the upper end isn't above the lower one, the lower one is returned, without an
        // error.
        Assert.Equal((3, 3, 7), (SharedRandom.Next(3, 3), SharedRandom.Next(3, 1), SharedRandom.NextIncluding(7, 7)));
        // The range holds 2^32 numbers, which overflows a 32-bit count, so the call must get
        // through without failing on its own arithmetic.
        Assert.InRange(SharedRandom.NextIncluding(int.MinValue, int.MaxValue), int.MinValue, int.MaxValue);
        Assert.All(Enumerable.Range(0, 1000), _ => Assert.InRange(SharedRandom.NextFloat(2, 3), 2, 3));
        SharedRandom.State = state;
        Assert.Equal(numbers, Enumerable.Range(0, 2000).Select(_ => SharedRandom.Next(-2, 2)));
        SharedRandom.Seed(0);
        Assert.NotEqual(SharedRandom.NextFloat(), SharedRandom.NextFloat());
    }

    [Theory]
    [InlineData("", 0)]
    [InlineData("UI", 1 << 5)]
    [InlineData("Default UI Unknown", 1 << 5 | 1)]
    public void Masks_are_made_of_layer_names(string names, int mask)
    {
        LayerMask made = LayerMask.Of(names.Split(' '));
        Assert.Equal(mask, made.Value);
        Assert.Equal((mask & 32) != 0, made.Contains(5));
        // C# takes shift counts modulo 32, so a bare shift by 32 would test bit 0 and find
        // "Default" in the last case. Layers out of range must be turned away first.
        Assert.False(made.Contains(-1) || made.Contains(32));
    }

    [Fact]
    public void Nearly_equal_is_asked_for_by_name()
    {
        Vector3 close = new(0.000009f, 0, 0);
        Assert.True(close.NearlyEquals(Vector3.Zero) && close != Vector3.Zero);
        Assert.False(new Vector3(0.000011f, 0, 0).NearlyEquals(Vector3.Zero));
        // A vector shorter than the tolerance has no usable direction and becomes zero instead of
        // being blown up to length 1.
        Assert.Equal((Vector3.Zero, Vector3.UnitX), (close.Normalized(), new Vector3(0.0001f, 0, 0).Normalized()));
    }
}
