/*
 * Checks how tweens live: when they begin and end, what their handles do afterwards, which
 * callbacks run and how tweens are found by their target. Time moves only by the frames that a
 * test runs, 60 to the second, after one frame in which new tweens begin. Expected values are
 * therefore exact to the frame, and adding or leaving out a single frame changes what a test
 * proves. Several tests play one tween through many states in a row, so their later lines depend
 * on the earlier ones.
 */
using System;
using System.Collections.Generic;
using System.Linq;
using System.Numerics;
using Stage.Tweens;
using Xunit;

namespace Stage.Tests.Tweens;

public class TweenTests : TweenTest
{
    [Fact]
    public void A_tween_stands_at_its_beginning_first_and_ends_to_the_frame()
    {
        var calls = new List<string>();
        Tween tween = Tween.To(Box, Properties.LocalPosition, Right(100), 0.5f).With(Ease.Linear).WhenCompleted(() => calls.Add("end"));
        Begin();
        Assert.Equal(0, X);
        Pass(0.25);
        Assert.Equal(50, X, 3);
        // 15 frames have gone by and these are 14 more, so the tween stands one frame before its
        // end at the 30th.
        Pass(0.25 - 1 / 60.0);
        Assert.Equal((true, 0), (tween.IsActive, calls.Count));
        Engine.Run(frames: 1);
        Assert.Equal((100, false, 1), (X, tween.IsActive, calls.Count));

        Tween.To(Box, Properties.LocalPosition.Y, 8, 1);
        Begin();
        Pass(0.5);
        // The ease that is used when none is given has done three quarters of the way at half the
        // time: 6 of 8. X keeps its 100, as only Y is moved.
        Assert.Equal(new Vector3(100, 6, 0), Box.LocalPosition);
    }

    [Fact]
    public void The_start_is_read_after_the_delay_and_the_action_that_comes_then()
    {
        // The action moves the box to -100 when the delay is over. Only if the start is read after
        // that does the way lead from -100 to 100 and pass 0 in the middle; read earlier it would
        // start at 0.
        Tween.To(Box, Properties.LocalPosition.X, 100, 1).With(Ease.Linear).After(0.5f).WhenStarted(() => Box.LocalPosition = Right(-100));
        Begin();
        Pass(0.5 - 1 / 60.0);
        Assert.Equal(0, X);
        Engine.Run(frames: 1);
        Assert.Equal(-100, X);
        Pass(0.5);
        Assert.Equal(0, X, 3);
    }

    /// <summary>A panel that slides in from outside mustn't flash up where it ends.</summary>
    [Theory]
    [InlineData(FrameSlot.Particles)]
    [InlineData(FrameSlot.Sound)]
    public void What_is_started_late_in_a_frame_begins_in_its_picture(FrameSlot slot)
    {
        Tween tween = default;
        Engine.Steps.Add(slot, 0, () =>
        {
            // The step runs in each frame, but a default handle isn't active and the new tween is,
            // so just the first frame makes one.
            if (!tween.IsActive) tween = Tween.To(Box, Properties.LocalPosition.X, 0, 1).With(Ease.Linear).WhenStarted(() => Box.LocalPosition = Right(-60));
        });
        Engine.Run(frames: 1);
        Assert.Equal(-60, X);
        Engine.Run(frames: 1);
        // 60 units in a second are one unit in a frame.
        Assert.Equal(-59, X, 3);
    }

    [Fact]
    public void A_killed_tween_stays_where_it_is_and_its_handle_never_touches_another()
    {
        bool called = false;
        Tween tween = Tween.To(Box, Properties.LocalPosition.X, 100, 1).With(Ease.Linear).WhenCompleted(() => called = true);
        Begin();
        Pass(0.5);
        tween.Kill();
        Pass(1);
        Assert.Equal((50, false, false), (MathF.Round(X), called, tween.IsActive));

        // If a new tween takes the place that the killed one had, the old handle could reach it. A
        // thousand of them make that likely to show in the calls below.
        Tween[] others = [.. Enumerable.Range(0, 1000).Select(_ => Tween.To(Box, Properties.LocalPosition.X, 100, 1))];
        Begin();
        tween.Complete();
        tween.Pause();
        // On a dead handle the whole chain must do nothing, and still give back something to chain
        // on.
        tween.With(Ease.InBack).After(9).WhenCompleted(() => called = true).Kill(complete: true);
        Assert.True(!tween.IsActive && others.All(other => other.IsActive));
        Pass(2);
        Assert.Equal((100, false), (X, called));
    }

    [Fact]
    public void Completing_sets_the_end_and_calls_only_when_asked()
    {
        var calls = new List<string>();
        // The name is added by a callback inside the sequence and the name with "end" by the one
        // for its completion, so the list shows which of them ran and in what order.
        Tween Make(string name) => Tween.Sequence().Append(Tween.To(Box, Properties.LocalPosition.X, 100, 1)).Append(() => calls.Add(name))
            .WhenCompleted(() => calls.Add(name + " end"));
        // No frame has run yet: completing alone has to put the box at its end. Had it called
        // anything, "silent" would stand in the list below.
        Make("silent").Complete();
        Assert.Equal(100, X);
        Box.LocalPosition = default;
        Tween tween = Make("loud");
        tween.Complete(withCalls: true);
        Assert.Equal((100, false, "loud,loud end"), (X, tween.IsActive, string.Join(',', calls)));
    }

    /// <summary>
    /// 0f / 0 is not a number and 3f / 0 is infinite. Either one is taken as 0, so the tween ends
    /// within two frames, once, and leaves a single message in the log.
    /// </summary>
    [Theory]
    [InlineData(0f / 0, 0)]
    [InlineData(3f / 0, 0)]
    [InlineData(0, 0f / 0)]
    [InlineData(0, 3f / 0)]
    public void Lengths_and_delays_that_make_no_sense_count_as_nothing(float duration, float delay)
    {
        int ended = 0;
        Tween.To(Box, Properties.LocalPosition.X, 5, duration).After(delay).WhenCompleted(() => ended++);
        Engine.Run(frames: 2);
        Assert.Equal((1, 5), (ended, X));
        Assert.Contains("can't take or wait", Assert.Single(TakeLog()), StringComparison.Ordinal);
    }

    [Fact]
    public void An_awaited_end_comes_when_the_target_has_gone()
    {
        int ended = 0;
        SceneObject doomed = Engine.Scenes.Create("doomed");
        Tween.To(doomed.Transform, Properties.LocalPosition.X, 100, 0.5f).WhenCompleted(() => ended++);
        // Repeat without a number has no end that anyone could wait for. When the target goes it
        // just stops, so of the two actions that could raise the count only one does.
        Tween endless = Tween.To(doomed.Transform, Properties.LocalPosition.X, 100, 0.5f).Repeat().WhenCompleted(() => ended++);
        Tween paused = Tween.Sequence().Append(Tween.To(doomed.Transform, Properties.LocalScale.X, 2, 1)).Repeat();
        paused.Pause();
        Begin();
        Assert.True(paused.IsActive);
        doomed.DestroyNow();
        Pass(1);
        Assert.Equal((1, false, false), (ended, endless.IsActive, paused.IsActive));

        // A tween for a target that is already gone is dead from the start, and its action isn't
        // called either.
        Tween late = Tween.To(doomed.Transform, Properties.LocalPosition.X, 100, 0.5f).WhenCompleted(() => ended++);
        Assert.False(late.IsActive);
        Pass(1);
        Assert.Equal(1, ended);
    }

    [Fact]
    public void Callbacks_can_end_start_and_repeat_tweens()
    {
        int rounds = 0;
        Tween victim = Tween.To(Box, Properties.LocalScale.X, 5, 9);
        Tween tween = default;
        tween = Tween.To(Box, Properties.LocalPosition.X, 100, 0.1f).WhenCompleted(() =>
        {
            victim.Kill();
            // During its own completion the tween is still active, which is what lets Restart work
            // here. A failed check would throw before the rounds are counted, so the numbers below
            // would be wrong too.
            Assert.True(tween is { IsActive: true, IsComplete: true });
            if (++rounds < 3) tween.Restart();
            else Tween.To(Box, Properties.LocalPosition.X, 7, 0).WhenStarted(() => rounds += 10);
        });
        Begin();
        // A round takes 6 frames, so 15 frames hold two ends, at 6 and 12.
        Pass(0.25);
        Assert.Equal((2, false), (rounds, victim.IsActive));
        // The third end falls on frame 18, the last of these. The tween made there has no length
        // and must start and finish in that same frame: 3 + 10 rounds, and X at 7.
        Pass(0.05);
        Assert.Equal((13, 7, false), (rounds, X, tween.IsActive));
    }

    [Fact]
    public void Errors_in_callbacks_are_logged_and_the_rest_goes_on()
    {
        bool ended = false;
        Tween.Call(0.1f, () => throw new InvalidOperationException("no"));
        Tween.To(() => 0f, _ => throw new InvalidOperationException("set"), 1, 0.2f).WhenCompleted(() => ended = true);
        Tween.To(Box, Properties.LocalPosition.X, 100, 0.2f);
        Begin();
        Pass(0.2);
        Assert.Equal((true, 100), (ended, X));
        // The setter throws at its first write, before the call at 0.1 seconds does. It is logged
        // once although the tween lasts for 12 frames, and its end is still called.
        Assert.Equal(["InvalidOperationException: set", "InvalidOperationException: no"], TakeLog());
    }

    [Fact]
    public void Real_time_goes_on_while_scaled_time_stands()
    {
        var calls = new List<string>();
        Time.Scale = 0;
        Tween.Call(0.2f, () => calls.Add("scaled"));
        // Half a second of frames goes by at scale 0, enough for a wait of 0.2 in real time but
        // none at all for the scaled one.
        Tween.Call(0.2f, () => calls.Add("real")).InRealTime();
        Tween.Call(0.2f, () => calls.Add("off")).InRealTime().Kill();
        Engine.Run(frames: 30);
        Assert.Equal(["real"], calls);
        Time.Scale = 1;
        Engine.Run(frames: 30);
        Assert.Equal(["real", "scaled"], calls);
    }

    [Fact]
    public void Tweens_are_found_by_what_they_move()
    {
        SceneObject other = Engine.Scenes.Create("other");
        Tween move = Tween.To(Box, Properties.LocalPosition.X, 100, 1).With(Ease.Linear);
        Tween grow = Tween.To(Box, Properties.LocalScale.X, 2, 1);
        Tween.To(other.Transform, Properties.LocalPosition.X, 100, 1);
        Tween.Sequence().Append(Tween.To(Box, Properties.LocalScale.Y, 2, 1));
        Begin();
        Pass(0.5);
        // The tween inside the sequence isn't counted, so two are found, by the transform as well
        // as by its object. Playing backwards also ends the pause: X goes from 50 to 25 in the
        // next quarter of a second.
        Assert.Equal((2, 2), (Tween.Of(Box).Pause(), Tween.Of(Box.SceneObject).PlayBackwards()));
        Assert.Equal((1, 0), (Tween.Of(other).Flip(), Tween.Of(null).Kill()));
        Pass(0.25);
        Assert.Equal(25, X, 3);
        Assert.Equal(2, Tween.Of(Box).GoTo(0.75f));
        // GoTo leaves the tweens standing, so X is still 75 after these frames.
        Pass(0.25);
        Assert.Equal(75, X, 3);
        Assert.Equal(2, Tween.Of(Box).Rewind());
        Assert.Equal((0, 1, true), (X, Box.LocalScale.X, move.IsActive));
        // Restart plays forwards again from the beginning, in spite of the turn back before.
        Assert.Equal(2, Tween.Of(Box).Restart());
        Pass(1);
        Assert.Equal((100, 2, false, 0), (X, Box.LocalScale.X, grow.IsActive, Tween.Of(Box).Complete()));
    }

    [Fact]
    public void Starting_and_playing_allocate_nothing()
    {
        void StartAll()
        {
            for (int i = 0; i < 100; i++)
            {
                Tween.To(Box, Properties.LocalPosition, Right(i), 0.1f).With(Ease.OutBack);
                Tween.Sequence().Append(Tween.By(Box, Properties.LocalScale, Vector3.One, 0.1f)).Repeat(2);
            }
        }

        // The first rounds let stores grow to their size and code be compiled, which allocates.
        // Each round runs long enough for its tweens to end, the repeated ones after 0.2 seconds,
        // so that the next can use their places again.
        for (int i = 0; i < 3; i++)
        {
            StartAll();
            Pass(0.5);
        }

        long before = GC.GetAllocatedBytesForCurrentThread();
        StartAll();
        Pass(0.5);
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
    }
}
