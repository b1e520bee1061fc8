/*
 * Checks sequences of tweens: how parts line up in time, how passes repeat, when calls are made
 * and how a sequence ends. The tests build a sequence, start it with Begin and move the clock on,
 * either in frames or by one long skip before a frame. They then compare the box's transform or
 * the list of calls made.
 */
using System.Collections.Generic;
using System.Numerics;
using Stage.Tweens;
using Xunit;

namespace Stage.Tests.Tweens;

public class SequenceTests : TweenTest
{
    [Fact]
    public void The_ease_of_a_sequence_alone_shapes_what_has_none()
    {
        Tween.Sequence().Insert(0, Tween.To(Box, Properties.LocalPosition.X, 100, 0.25f)).AppendGap(0.25f).With(Ease.InOutQuad);
        Begin();
        // The frame that follows adds its own sixtieth of a second, which brings the time to
        // 0.125.
        Platform.Skip(0.125 - 1 / 60.0);
        Engine.Run(frames: 1);
        // A quarter of the half second is eased to 2 × 0.25² = 0.125 of it, or 0.0625 seconds.
        // That is a quarter of the inner tween, so 25, provided the inner tween adds no ease of
        // its own.
        Assert.Equal(25, X, 3);
    }

    [Fact]
    public void Steps_go_on_from_each_other_and_play_the_same_way_in_every_pass()
    {
        Tween.Sequence()
            .Append(Tween.To(Box, Properties.LocalPosition.X, 100, 0.5f).With(Ease.Linear))
            .Join(Tween.To(Box, Properties.LocalScale.X, 3, 0.25f))
            .Append(Tween.To(Box, Properties.LocalPosition.X, 200, 0.5f).With(Ease.Linear))
            .Repeat(2);
        Begin();
        foreach (int pass in (int[])[1, 2])
        {
            Pass(0.25);
            // Join starts along with the step before it, so the scale is done after 0.25 when the
            // place is halfway to 100. The second pass gives 50 again, as it starts from 0 and not
            // from the 200 reached before.
            Assert.Equal((pass, 50, 3), (pass, X, Box.LocalScale.X));
            Pass(0.5);
            Assert.Equal(150, X, 3);
            Pass(0.25);
        }

        Assert.Equal(200, X);
    }

    /// <summary>
    /// 0.33 seconds hold more than three passes of 0.1, but no more than three are wanted. They
    /// would hold 157 passes of 0.0021, where one frame stops at 100 calls.
    /// </summary>
    [Theory]
    [InlineData(0.1, 3, 3)]
    [InlineData(0.0021, 1000, 100)]
    public void A_long_frame_makes_the_calls_of_each_pass_but_not_for_ever(double length, int passes, int expected)
    {
        int calls = 0;
        Tween.Sequence().Insert(length, () => calls++).Repeat(passes);
        Begin();
        Platform.Skip(0.33);
        Engine.Run(frames: 1);
        Assert.Equal(expected, calls);
    }

    /// <summary>Grows for half a second after a pause of a quarter, and begins at the same size again.</summary>
    [Theory]
    [InlineData(1)]
    [InlineData(3600 / 0.75)]
    public void A_pulse_keeps_its_beat(double passes)
    {
        Box.LocalScale = new Vector3(0.7f);
        // The tween without length sets the size to 1 at the start of each pass. With the pause
        // and the growth a pass lasts 0.25 + 0.5 = 0.75 seconds.
        Tween pulse = Tween.Sequence().Append(Tween.To(Box, Properties.LocalScale, Vector3.One, 0))
            .Insert(0.25f, Tween.To(Box, Properties.LocalScale, new Vector3(1.5f), 0.5f)).Repeat(int.MaxValue);
        Tween.Sequence().Insert(0.5f, pulse).InRealTime();
        Begin();
        Assert.Equal(0.7f, Box.LocalScale.X);
        Pass(0.5);
        Assert.Equal(1, Box.LocalScale.X);
        // The second case skips 4799 passes, almost an hour, after which the beat must still be
        // right to a single frame.
        Platform.Skip((passes - 1) * 0.75);
        Pass(0.75 - 1 / 60.0);
        Assert.Equal(1.5f, Box.LocalScale.X, 2);
        Engine.Run(frames: 1);
        Assert.Equal(1, Box.LocalScale.X);
    }

    [Fact]
    public void Calls_come_once_in_each_pass_and_in_order_whatever_the_ease_does()
    {
        var calls = new List<string>();
        Tween inner = Tween.Sequence().AppendGap(0.5f).Append(() => calls.Add("inner")).WhenCompleted(() => calls.Add("told"));
        Tween outer = Tween.Sequence().Insert(1, () => calls.Add("end")).Insert(0, () => calls.Add("start")).Append(inner)
            .With(Ease.OutBounce).Repeat(2).WhenCompleted(() => calls.Add("over"));
        // Once it is part of another sequence, the inner one no longer runs by itself.
        Assert.False(inner.IsActive);
        Begin();
        Pass(1.5 - 1 / 60.0);
        // The calls follow their times, not the order in which they were added. The inner call
        // lies at 1.5, the very end of the pass, which is still one frame away, and OutBounce
        // running back on its way repeats nothing.
        Assert.Equal("start end", string.Join(' ', calls));
        Pass(2);
        Assert.Equal("start end inner told start end inner told over", string.Join(' ', calls));
        Assert.False(outer.IsActive);
    }

    [Fact]
    public void What_cannot_end_says_so()
    {
        // Neither the tween nor the sequence has a length, so endless passes would never let the
        // frame finish. The value is still set before it ends.
        Tween tween = Tween.Sequence().Append(Tween.To(Box, Properties.LocalPosition.X, 5, 0)).Repeat();
        Engine.Run(frames: 2);
        Assert.Equal((5, false), (X, tween.IsActive));
        Assert.Equal(["An endless tween without a length ends at once."], TakeLog());
    }

    [Fact]
    public void A_part_whose_target_has_gone_is_left_out()
    {
        bool ended = false;
        SceneObject dead = Engine.Scenes.Create("dead");
        dead.DestroyNow();
        Tween.Sequence().Append(Tween.To(dead.Transform, Properties.LocalPosition.X, 5, 9)).Insert(0.5f, () => ended = true);
        Begin();
        Pass(0.5);
        // The call at half a second comes although the nine-second tween beside it has no target
        // any more.
        Assert.True(ended);
    }

    [Fact]
    public void A_sequence_that_ends_itself_on_the_way_goes_no_further()
    {
        var calls = new List<string>();
        // The call below uses the variable, so it needs a value before the sequence is assigned to
        // it.
        Tween tween = default;
        // Appended calls take no time, so all three fall due in the same frame, and Kill has to
        // stop the sequence between two of them.
        tween = Tween.Sequence().Append(() => calls.Add("first")).Append(() => tween.Kill()).Append(() => calls.Add("second"));
        Engine.Run(frames: 3);
        Assert.Equal(["first"], calls);
    }
}
