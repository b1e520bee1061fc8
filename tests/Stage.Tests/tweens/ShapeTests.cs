/*
 * Checks the values that tweens give on their way and at their end: punches, shakes, turns, added
 * changes, jumps, routes and snapped numbers. A test makes its tweens, runs the one frame that
 * begins them, lets frames go by at 60 to the second and compares the result with a sum that can
 * be done by hand. Where the whole swing matters, Watch keeps X after each frame.
 */
using System;
using System.Collections.Generic;
using System.Linq;
using System.Numerics;
using Stage.Tweens;
using Xunit;

namespace Stage.Tests.Tweens;

public class ShapeTests : TweenTest
{
    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    public void A_punch_swings_as_it_is_told_and_ends_where_it_began(float elasticity)
    {
        // Starting at 0.1 instead of 0 shows that the swing is added to the place, so its peak may
        // reach 10.1, and that the end is exactly the old value.
        Box.LocalPosition = Right(0.1f);
        Tween.Punch(Box, Properties.LocalPosition, Right(10), 1, elasticity: elasticity);
        List<float> places = Watch(60);
        Assert.Equal(0.1f, places[^1]);
        Assert.InRange(places.Max(), 9, 10.1f);
        Assert.Equal(elasticity > 0, places.Min() < 0);
    }

    [Fact]
    public void Values_of_materials_move_by_their_names()
    {
        var material = new Drawing.Material(Drawing.Shader.Find("Sprite"));
        Tween.To(material, Properties.MaterialValue("_Color").X, 0, 0.5f);
        // The first two numbers are the tiling, the last two the offset.
        Tween.To(material, Properties.MaterialTextureTiling("_MainTex"), new(2, 2, 0.5f, 0), 0.5f);
        Engine.Run(frames: 32);
        Assert.Equal((new Colour(0, 1, 1), new Vector2(2, 2), new Vector2(0.5f, 0)),
            (material.Colour, material.MainTextureScale, material.MainTextureOffset));
    }

    [Fact]
    public void A_shake_repeats_its_way_and_keeps_to_its_directions()
    {
        Tween.Shake(Box, Properties.LocalPosition, 0.5f, Right(10), randomness: 30, fadeOut: false).Repeat(2);
        List<float> places = Watch(60);
        Assert.True(places.Max() > 8 && places.Min() < -8, $"from {places.Min()} to {places.Max()}");
        // One round takes 30 frames, so the second must show the same places 30 frames later.
        for (int i = 0; i < 30; i++) Assert.Equal(places[i], places[i + 30], 2);
        Assert.Equal(Vector3.Zero, Box.LocalPosition);
    }

    /// <summary>
    /// From 350 to 10 the short way is 20 degrees up, half of it ending at 0; as written it is 340
    /// down, passing 180. Half of 760 is 380, which reads as 20.
    /// </summary>
    [Theory]
    [InlineData(350, 10, TurnMode.ShortWay, 0)]
    [InlineData(10, 350, TurnMode.ShortWay, 0)]
    [InlineData(0, 180, TurnMode.ShortWay, 90)]
    [InlineData(0, -180, TurnMode.ShortWay, 270)]
    [InlineData(350, 10, TurnMode.AsWritten, 180)]
    [InlineData(0, 720 + 40, TurnMode.AsWritten, 20)]
    [InlineData(30, 40, TurnMode.Added, 50)]
    public void Rotations_take_the_short_way_unless_told_otherwise(float from, float to, TurnMode mode, float halfWay)
    {
        Box.LocalEulerAngles = new Vector3(0, 0, from);
        Tween.Turn(Box, Properties.LocalRotation, new Vector3(0, 0, to), 1, mode).With(Ease.Linear);
        Begin();
        Pass(0.5);
        Assert.Equal(halfWay, Box.LocalEulerAngles.Z, 2);
    }

    [Fact]
    public void Changes_add_up()
    {
        Tween.By(Box, Properties.LocalPosition, Right(10), 1);
        Tween.By(Box, Properties.LocalPosition, Right(5), 0.5f);
        Tween.Blend(Box, Properties.LocalPosition, Right(100), 1);
        Tween.By(Box, Properties.LocalRotation, new Vector3(0, 0, 360 + 90), 1);
        Tween.By(Box, Properties.LocalRotation, new Vector3(0, 0, -30), 1);
        Begin();
        Pass(1);
        // 10 + 5 + 100 makes 115, and 450 - 30 makes 420, which reads as 60.
        Assert.Equal((115, 60), (MathF.Round(X, 3), MathF.Round(Box.LocalEulerAngles.Z, 2)));
    }

    [Fact]
    public void Jumps_and_routes_reach_their_places()
    {
        Tween.Jump(Box, Properties.LocalPosition, Right(8), 3, 2, 1);
        Begin();
        Pass(0.25);
        Assert.Equal(new Vector3(2, 3, 0), Box.LocalPosition);
        Pass(0.75);
        Assert.Equal(Right(8), Box.LocalPosition);

        // The route starts at the box: 2 up and 6 along are 8 in all, so half the time covers 4
        // and ends at (10, 2).
        Tween.Follow(Box, Properties.LocalPosition, [new(8, 2, 0), new(14, 2, 0)], 1).With(Ease.Linear);
        Begin();
        Pass(0.5);
        Assert.True(Vector3.Distance(new Vector3(10, 2, 0), Box.LocalPosition) < 0.001f);
        Pass(0.5);
        Assert.Equal(new Vector3(14, 2, 0), Box.LocalPosition);
    }

    [Fact]
    public void Values_of_functions_snap_and_pass_through_gradients()
    {
        float number = 0;
        Tween.To(() => number, value => number = value, 3, 1, snap: true).With(Ease.Linear);
        Begin();
        // A quarter of 3 is 0.75, which snaps to 1.
        Pass(0.25);
        Assert.Equal(1, number);
        Pass(0.75);
        Assert.Equal(3, number);
        Assert.Throws<NotSupportedException>(() => Tween.To(() => 0, _ => { }, 3, 1));
    }

    private List<float> Watch(int frames)
    {
        // The beginning itself isn't kept: entry i is the place i + 1 frames after it.
        var places = new List<float>();
        Begin();
        for (int i = 0; i < frames; i++)
        {
            Engine.Run(frames: 1);
            places.Add(X);
        }

        return places;
    }
}
