/*
 * Checks how animations follow, fade into and cover each other on the tracks of a skeleton. Tests
 * queue entries with Set, Add and their empty forms, let frames of a sixtieth of a second pass and
 * compare the arm's angle. In the tests "raise" holds the arm at 40 degrees and "turn" takes it
 * from 0 to 90 in a second, so an angle tells both the time played and the share of a fade. Many
 * runs are written as 1 + n, because an entry stands at time 0 in its first frame.
 */
using System;
using System.Collections.Generic;
using System.Linq;
using Stage.Skeletons;
using Xunit;

namespace Stage.Tests.Skeletons;

/// <summary>
/// These animations are joined to the ones of the base class, which is why the text ends with a
/// comma.
/// </summary>
public class SkeletonStateTests() : SkeletonTest("""
    "left": { "curves": { "arm:rotation": { "keys": [[0, 170], [1, 170]] } } },
    "right": { "curves": { "arm:rotation": { "keys": [[0, -170], [1, -170]] } } },
    "stretch": { "curves": { "arm:scale": { "keys": [[0, 3]] }, "hand:x": { "keys": [[0, 5]] } } },
    """)
{
    [Fact]
    public void The_first_animation_fades_in_behind_an_empty_one_and_begins_in_its_own_frame()
    {
        State.SetEmpty(0, 0).MixDuration = 0.2f;
        TrackEntry entry = State.Add(0, "raise", loop: true);
        Engine.Run(frames: 1);
        Assert.Equal((0, 0), (Angle, entry.Time));
        Engine.Run(frames: 6);
        // Six frames are 0.1 seconds, half of a fade of 0.2, so half of the 40 degrees shows.
        Assert.Equal((20, 0.1f), (Angle, MathF.Round(entry.Time, 4)));
        Engine.Run(frames: 6);
        Assert.Equal(40, Angle);
    }

    [Fact]
    public void A_stop_after_some_time_counts_from_the_call()
    {
        State.Set(0, "raise", loop: true);
        Engine.Run(frames: 1 + 618);
        Assert.Equal(40, Angle);
        // More than ten seconds have been played by now. A delay counted from the start of the
        // entry would be over already and the arm would begin to drop at once.
        State.AddEmpty(0, 0.2f, delay: 2);
        Engine.Run(frames: 120);
        Assert.Equal(40, Angle);
        Engine.Run(frames: 6);
        Assert.Equal(20, Angle);
        Engine.Run(frames: 60);
        Assert.Equal(0, Angle);
    }

    /// <summary>The first turns by 90 degrees in a second, and has played for 1.25 seconds.</summary>
    [Theory]
    [InlineData(true, 44, 88.5f)]
    [InlineData(true, 60, (22.5f + 40) / 2)]
    [InlineData(false, 1, 90)]
    [InlineData(false, 16, (90 + 40) / 2)]
    public void The_next_waits_for_the_end_of_a_pass(bool loops, int frames, float angle)
    {
        State.Set(0, "turn", loops);
        Engine.Run(frames: 1 + 75);
        State.Add(0, "raise", loop: false);
        // A looping turn has 45 frames left in its pass: after 44 it is at 88.5 with no fade yet,
        // and after 60 the fade is half done with the turn at 22.5. One that doesn't loop is over
        // already, so the fade begins in the next frame and is half done after 16.
        Engine.Run(frames);
        Assert.Equal(angle, Angle, 0.01f);
    }

    [Fact]
    public void An_empty_one_comes_early_enough_to_end_with_the_pass()
    {
        TrackEntry entry = State.Set(0, "raise", loop: false);
        State.AddEmpty(0, 0.25f);
        // The fade of 0.25 has to end at 1 second, so it begins at 0.75, after 45 frames, with the
        // arm still at 40.
        Engine.Run(frames: 1 + 45);
        Assert.Equal((40, 0.75f), (Angle, MathF.Round(entry.Time, 4)));
        Engine.Run(frames: 15);
        Assert.Equal(0, Angle);
    }

    [Fact]
    public void An_animation_that_loops_no_more_ends_its_pass()
    {
        TrackEntry entry = State.Set(0, "turn", loop: true);
        Engine.Run(frames: 1 + 150);
        // The time already played is 2.5 seconds. It must be brought into the current pass, or the
        // arm would jump from 45 to the end at 90.
        entry.Loop = false;
        Assert.Equal(45, Angle);
        Engine.Run(frames: 15);
        Assert.Equal(67.5f, Angle);
        Engine.Run(frames: 100);
        Assert.Equal((90, 1), (Angle, entry.Time));
        // Looping goes on from the end where it was held: 15 frames later the arm is a quarter
        // into a new pass.
        entry.Loop = true;
        Engine.Run(frames: 15);
        Assert.Equal(22.5f, Angle);
    }

    [Fact]
    public void Setting_replaces_all_that_waits_and_fades_from_what_is_seen()
    {
        TrackEntry first = State.Set(0, "raise", loop: true);
        State.Add(0, "turn", loop: true, delay: 0.1f);
        Assert.NotNull(first.Next);
        Engine.Run(frames: 1);
        // Replaced before a frame has run, so it is never seen; the fade that follows starts from
        // "raise" at 40.
        State.Set(0, "stretch", loop: true);
        TrackEntry turn = State.Set(0, "turn", loop: false);
        Assert.Equal((null, 0.5f), (first.Next, turn.MixDuration));
        Engine.Run(frames: 1);
        Assert.Equal(40, Angle);
        Engine.Run(frames: 15);
        // Half of the fade of 0.5 seconds is over and the turn itself has reached 22.5.
        Assert.Equal((40 + 22.5f) / 2, Angle, 0.01f);
    }

    [Fact]
    public void Turns_go_the_short_way_and_stay_on_it()
    {
        State.Set(0, "left", loop: true);
        Engine.Run(frames: 1);
        State.Set(0, "right", loop: true);
        Engine.Run(frames: 1 + 15);
        // From 170 to -170 is 20 degrees across 180, not 340 back through 0. Halfway may read as
        // 180 or -180, so the sign is dropped.
        Assert.Equal(180, MathF.Abs(Angle));
    }

    [Fact]
    public void Higher_tracks_cover_lower_ones_by_their_weight_and_only_where_they_move_something()
    {
        // Set first but on the highest track: the number of the track decides what covers what,
        // not the order of the calls.
        State.Set(3, "turn", loop: false).Weight = 0.5f;
        State.Set(1, "raise", loop: true);
        State.Set(2, "stretch", loop: true);
        Engine.Run(frames: 1 + 60);
        // "stretch" has no rotation and lets the 40 below it through; half of the turn's 90 on top
        // gives 65.
        Assert.Equal(65, Angle);
        // 45 is 15 times the arm's scale of 3: the key that moves the hand by 5 is stretched along
        // with its offset.
        Assert.Equal(45, new System.Numerics.Vector2(View.Skeleton!.Places[1].M31, View.Skeleton.Places[1].M32).Length(), 0.01f);
    }

    [Fact]
    public void Events_reach_the_object_and_an_error_names_an_unknown_animation()
    {
        Listener listener = View.SceneObject.Add<Listener>();
        State.Set(0, "turn", loop: true);
        Engine.Run(frames: 1 + 120);
        // Two seconds are two passes, with one event in each.
        Assert.Equal(["half", "half"], listener.Notes);
        Assert.Contains("'fly'", Assert.Throws<ArgumentException>(() => State.Set(0, "fly", loop: true)).Message);
        Assert.Equal("turn", Data.Animations.Last().Name);
    }

    [Fact]
    public void What_belongs_to_a_destroyed_view_reads_as_nothing()
    {
        // All of these are taken while the view lives, to test references that someone still holds
        // afterwards.
        TrackEntry entry = State.Set(0, "turn", loop: true);
        (SkeletonState state, Skeleton skeleton) = (State, View.Skeleton!);
        View.SceneObject.DestroyNow();
        (entry.Weight, entry.Loop, skeleton.ScaleX, skeleton.Slots[0].Colour) = (3, true, -1, Colour.Black);
        state.Set(0, "raise", loop: true);
        // Writing to them neither throws nor sticks: what is read back is the default of each
        // type, not the values just set.
        Assert.Equal((0, false, 0, default, null), (entry.Weight, entry.Loop, skeleton.ScaleX, skeleton.Slots[0].Colour, entry.Animation));
        Assert.False(View.IsValid);
    }

    private sealed class Listener : ScriptBehaviour
    {
        public List<string> Notes { get; } = [];

        /// <summary>
        /// Reached by its name, so it can be private; renaming it would lose the events.
        /// </summary>
        private void Note(string text) => Notes.Add(text);
    }
}
