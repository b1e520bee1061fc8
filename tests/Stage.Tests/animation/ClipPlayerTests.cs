/*
 * Plays clips through a ClipPlayer on "body" and reads the results from the height of its child
 * "arm", the states' times and weights, and the calls noted by a Listener. The constructor adds
 * "idle", which holds the arm at 0, and "move", which raises it from 0 to 10 in one second, so the
 * height is ten times the seconds played. Clips act when frames run or when Sample is called. The
 * first frame after Play shows time 0 and each later one adds 1/60 second, which is why the tests
 * run one frame more than the time they want.
 */
using System;
using System.Collections.Generic;
using System.Numerics;
using Stage.Animation;
using Stage.Drawing;
using Xunit;

namespace Stage.Tests.Animation;

public class ClipPlayerTests : EngineTest
{
    private readonly ClipPlayer _player;
    private readonly Listener _listener;
    private readonly Transform _arm;

    public ClipPlayerTests()
    {
        SceneObject body = Engine.Scenes.Create("body");
        _arm = Engine.Scenes.Create("arm").Transform;
        _arm.SetParent(body.Transform);
        _listener = body.Add<Listener>();
        _player = body.Add<ClipPlayer>();
        _player.Add(Clip("idle", 0, 0, WrapMode.Loop));
        _player.Add(Clip("move", 0, 10, WrapMode.Default));
    }

    private float Height => _arm.LocalPosition.Y;

    [Fact]
    public void A_clip_on_a_higher_layer_covers_the_lower_one_until_it_ends()
    {
        // Play stops what runs on the same layer. On a layer of its own, "move" leaves "idle"
        // running below.
        _player["move"]!.Layer = 1;
        _player.Play("idle");
        _player.Play("move");
        Engine.Run(frames: 1);
        Assert.Equal(0, Height);
        Engine.Run(frames: 30);
        Assert.Equal(5, Height, 2);
        Engine.Run(frames: 30);
        // In the frame that ends the clip its last pose is still shown, although it no longer
        // counts as playing. The frame after that uncovers "idle" and the arm drops to 0.
        Assert.Equal((10, false, true), (Height, _player.IsPlaying("move"), _player.IsPlaying("idle")));
        Engine.Run(frames: 1);
        Assert.Equal((0, 0), (Height, _player["move"]!.Time));
    }

    [Fact]
    public void Poses_that_no_camera_sees_can_be_left_out()
    {
        _arm.SceneObject.Add<SpriteRenderer>().Sprite = new Sprite { Texture = Texture.White };
        var camera = Engine.Scenes.Create("camera").Add<Camera>();
        // Far above the arm, so that its sprite is out of view. The time still runs on to 0.5
        // while the pose is left out, and once the camera sees the arm again the pose matches the
        // time at once.
        camera.Transform.Position = new Vector3(0, 1000, -10);
        _player["move"]!.WrapMode = WrapMode.ClampForever;
        _player.Culling = CullingMode.WhenVisible;
        _player.Play("move");
        Engine.Run(frames: 31);
        Assert.Equal((0, 0.5f), (Height, MathF.Round(_player["move"]!.Time, 3)));
        camera.Transform.Position = new Vector3(0, 5, -20);
        Engine.Run(frames: 30);
        Assert.Equal(10, Height);
    }

    [Fact]
    public void Clips_change_what_an_object_is_drawn_with_and_leave_others_alone()
    {
        var shared = new Material(Shader.Find("Sprite"));
        var (arm, other) = (_arm.SceneObject.Add<SpriteRenderer>(), Engine.Scenes.Create("other").Add<SpriteRenderer>());
        // Both renderers start with the same material. If the clip wrote into it, the other object
        // would lose its green as well.
        arm.SharedMaterial = other.SharedMaterial = shared;
        var clip = new AnimationClip { Name = "glow", WrapMode = WrapMode.ClampForever };
        clip.Add("arm:material_Color.g", new Curve([new(0, 1), new(1, 0)]));
        _player.Add(clip);
        _player.Play("glow");
        Engine.Run(frames: 62);
        Assert.Equal((new Colour(1, 0, 1), Colour.White), (arm.Material!.Colour, other.Material!.Colour));
    }

    /// <summary>
    /// The time isn't folded back into the clip: 1.25 seconds stay 1.25 in a loop while the pose is
    /// taken at 0.25. PingPong runs back during the second second, so 1.25 shows the pose of 0.75,
    /// and 2.25 goes forward again at 0.25. Once holds the last height but sets its time to 0 and
    /// switches the state off.
    /// </summary>
    [Theory]
    [InlineData(WrapMode.Once, 1.5f, 10, 0)]
    [InlineData(WrapMode.ClampForever, 1.5f, 10, 1.5f)]
    [InlineData(WrapMode.Loop, 1.25f, 2.5f, 1.25f)]
    [InlineData(WrapMode.PingPong, 1.25f, 7.5f, 1.25f)]
    [InlineData(WrapMode.PingPong, 2.25f, 2.5f, 2.25f)]
    public void A_clip_goes_on_as_it_is_told(WrapMode wrap, float seconds, float height, float time)
    {
        ClipState state = _player["move"]!;
        state.WrapMode = wrap;
        _player.Play("move");
        Engine.Run(frames: 1 + (long)(seconds * 60));
        Assert.Equal((height, time), (MathF.Round(Height, 2), MathF.Round(state.Time, 3)));
        Assert.Equal(time > 0, state.Enabled);
    }

    /// <summary>
    /// The second frame makes one jump of speed / 60 seconds. A speed of 150 jumps 2.5 seconds: a
    /// loop passes "a b" three times, and PingPong meets them in reverse on its way back. With 75
    /// the jump ends exactly at 1.25, where "a" still counts. With -60 the clip runs backwards from
    /// 0 and meets "b" first.
    /// </summary>
    [Theory]
    [InlineData(WrapMode.Loop, 150, "a b a b a b")]
    [InlineData(WrapMode.Loop, 75, "a b a")]
    [InlineData(WrapMode.PingPong, 150, "a b b a a b")]
    [InlineData(WrapMode.Once, 150, "a b")]
    [InlineData(WrapMode.Loop, -60, "b a")]
    public void Every_event_comes_each_time_its_moment_passes(WrapMode wrap, float speed, string calls)
    {
        AnimationClip clip = Clip("loud", 0, 1, wrap);
        // Added out of order, as calls must follow the events' times. The event without a receiver
        // must not disturb the others.
        clip.Add(new ClipEvent { Time = 0.4f, Method = "Note", Text = "b" });
        clip.Add(new ClipEvent { Time = 0.25f, Method = "Note", Text = "a" });
        clip.Add(new ClipEvent { Time = 0.25f, Method = "NoReceiver" });
        _player.Add(clip);
        _player["loud"]!.Speed = speed;
        _player.Play("loud");
        Engine.Run(frames: 2);
        Assert.Equal(calls, string.Join(' ', _listener.Notes));
    }

    /// <summary>
    /// At 1e12 one frame would cover more than ten thousand million rounds, so the calls per frame
    /// need a limit. Speeds that aren't finite must give no call.
    /// </summary>
    [Theory]
    [InlineData(1e12f, 102)]
    [InlineData(float.PositiveInfinity, 0)]
    [InlineData(float.NaN, 0)]
    public void Mad_speeds_hold_up_no_frame(float speed, int most)
    {
        AnimationClip clip = Clip("loud", 0, 1, WrapMode.Loop);
        clip.Add(new ClipEvent { Time = 0.25f, Method = "None" });
        _player.Add(clip);
        _player["loud"]!.Speed = speed;
        _player.Play("loud");
        Engine.Run(frames: 2);
        Assert.InRange(_listener.Notes.Count, 0, most);
        // This also fails for NaN, which .NET orders below 0.
        Assert.InRange(Height, 0, 1);
    }

    [Fact]
    public void Events_have_an_argument_of_their_kind_or_none_and_can_play_other_clips()
    {
        AnimationClip clip = Clip("loud", 0, 1, WrapMode.Loop);
        clip.Add(new ClipEvent { Method = "None" });
        clip.Add(new ClipEvent { Method = "Whole", Int = 3 });
        clip.Add(new ClipEvent { Time = 0.1f, Method = "Real", Float = 3 });
        clip.Add(new ClipEvent { Time = 0.1f, Method = "Note", Text = "never" });
        _player.Add(clip);
        _player.Play("loud");
        Engine.Run(frames: 1);
        // Events at time 0 come with the first frame. The method's parameter decides what it is
        // given: nothing, Int, Float or Text.
        Assert.Equal(["none", "whole 3"], _listener.Notes);
        // The call at 0.1 seconds starts "move" on the same layer, which stops "loud" in the
        // middle of its events. The one after it, at the same time, must then not come.
        _listener.WhenReal = () => _player.Play("move");
        Engine.Run(frames: 10);
        Assert.Equal(["none", "whole 3", "real 3"], _listener.Notes);
        Assert.Equal((false, true), (_player.IsPlaying("loud"), _player.IsPlaying("move")));
    }

    [Fact]
    public void Clips_fade_into_each_other_and_into_their_own_beginning()
    {
        ClipState move = _player["move"]!, idle = _player["idle"]!;
        move.WrapMode = WrapMode.ClampForever;
        _player.Play("move");
        Engine.Run(frames: 61);
        _player.CrossFade("idle", 0.5f);
        Engine.Run(frames: 16);
        // 15 steps are 0.25 of 0.5 seconds, so both weights are 0.5 and the height is half of 10.
        // When the fade is over, the old state is switched off and back at time 0.
        Assert.Equal((5, 0.5f, 0.5f), (MathF.Round(Height, 2), MathF.Round(idle.Weight, 3), MathF.Round(move.Weight, 3)));
        Engine.Run(frames: 15);
        Assert.Equal((0, false, 0), (Height, move.Enabled, move.Time));

        // At speed 0 the two ends of the fade stay put. The known state jumps to time 0 and height
        // 0, while an extra third state carries on the old pose at time 1 and height 10, so their
        // middle is 5.
        move.Speed = 0;
        move.Time = 1;
        _player.Play("move");
        _player.CrossFadeAnew("move", 0.5f);
        Engine.Run(frames: 16);
        Assert.Equal((5, 0, 3), (MathF.Round(Height, 2), move.Time, _player.States.Count));
        Assert.True(_player["move"] == move && _player.States[2].Name.StartsWith("move"));
        // Stops the new beginning alone. The clip still counts as playing through the extra state,
        // until that has faded out and leaves the list.
        move.Stop();
        Assert.True(_player.IsPlaying("move"));
        Engine.Run(frames: 15);
        Assert.Equal((false, 2), (_player.IsPlaying("move"), _player.States.Count));
    }

    [Fact]
    public void A_pose_can_be_taken_at_any_time()
    {
        ClipState move = _player["move"]!;
        (move.Enabled, move.NormalizedTime) = (true, 0.3f);
        // Sets the pose at once, without a frame. Switching a state on by hand is enough, with no
        // call to Play.
        _player.Sample();
        Assert.Equal((3, 0.3f), (MathF.Round(Height, 3), move.Time));
        (move.Speed, move.Time) = (0, 0.7f);
        Engine.Run(frames: 20);
        Assert.Equal((7, true), (MathF.Round(Height, 3), move.Enabled));
    }

    [Fact]
    public void Switching_off_stops_and_switching_on_plays_the_default_clip()
    {
        _player.DefaultClip = _player["move"]!.Clip;
        _player.Play("idle");
        // Switching off forgets "idle", so what plays after switching on is the default clip.
        _player.Enabled = false;
        Assert.False(_player.IsPlaying());
        _player.Enabled = true;
        Assert.True(_player.IsPlaying("move"));
        Assert.False(_player.Play("unknown"));
    }

    /// <summary>Late updates come after all animation, and the ends of sounds after everything but the picture.</summary>
    [Theory]
    [InlineData(FrameSlot.Pointer, true)]
    [InlineData(FrameSlot.Layout, false)]
    [InlineData(FrameSlot.Sound, false)]
    public void What_comes_late_in_a_frame_is_never_seen_as_it_was_made(FrameSlot slot, bool withPhysics)
    {
        Transform? arm = null;
        // The step runs in every frame, so Make returns early once the object is there.
        Engine.Steps.Add(slot, int.MinValue, Make);
        Engine.Run(frames: 1);
        Assert.Equal(7, arm!.LocalPosition.Y);
        Engine.Run(frames: 1);
        // "rise" climbs one unit per second from 7, so the second frame adds exactly one step: the
        // fixed one with physics, else 1/60. The 7 after the first frame shows that the pose was
        // set in the very frame that made the object, instead of leaving it at 0.
        Assert.Equal(withPhysics ? 7 + Time.FixedStep : 7 + 1 / 60f, arm.LocalPosition.Y, 4);

        void Make()
        {
            if (arm is not null) return;
            var late = Engine.Scenes.Create("late").Add<ClipPlayer>();
            arm = Engine.Scenes.Create("arm").Transform;
            arm.SetParent(late.Transform);
            late.Add(Clip("rise", 7, 8, WrapMode.Loop));
            late.AnimatePhysics = withPhysics;
            late.Play("rise");
        }
    }

    [Fact]
    public void States_live_with_their_clips()
    {
        ClipState move = _player["move"]!, idle = _player["idle"]!;
        // A clip of the same name replaces the old one. Its old state is cut off: it ignores the
        // new speed and reads zeros, but keeps its name.
        _player.Add(Clip("move", 0, 3, WrapMode.Once));
        move.Speed = 5;
        Assert.Equal((0, 0, "move"), (move.Speed, move.Length, move.Name));
        Assert.NotSame(move, _player["move"]);
        // Destroying the object cuts off the states that callers still hold in the same way.
        _player.SceneObject.DestroyNow();
        (idle.Weight, idle.Enabled) = (0.5f, true);
        Assert.Equal((0, false, 0, null), (idle.Weight, idle.Enabled, _player.States.Count, _player["idle"]));
    }

    [Fact]
    public void Templates_can_be_asked_for_their_clips()
    {
        SceneObject template = SceneObject.CreateTemplate("walker");
        template.Add<ClipPlayer>().Add(Clip("walk", 0, 1, WrapMode.Loop));
        template.Get<ClipPlayer>()!.DefaultClip = template.Get<ClipPlayer>()!["walk"]!.Clip;
        ClipPlayer copy = template.Copy().Get<ClipPlayer>()!;
        // A copy shares the clip object with its template and plays it by itself, while the
        // template can be read but doesn't play.
        Assert.True(copy["walk"]!.Clip == template.Get<ClipPlayer>()!["walk"]!.Clip && copy.IsPlaying("walk"));
        Assert.False(template.Get<ClipPlayer>()!.IsPlaying());
    }

    [Fact]
    public void Layers_cover_only_what_they_speak_of()
    {
        // "turn" covers x, the turn about z and the scale, but not y, and its curve for a missing
        // child is passed over.
        AnimationClip turn = new() { Name = "turn", Length = 1 }, add = new() { Name = "add" };
        turn.Add("arm:localPosition.x", Curve.Straight(0, 4, 1, 4));
        turn.Add("arm:localRotation.z", Curve.Straight(0, 90, 1, 90));
        turn.Add("arm:localScale", Curve.Straight(0, 2, 1, 2));
        turn.Add("missing:active", new Curve());
        add.Add("arm:localPosition.y", Curve.Straight(0, 5, 1, 7));
        _player.Add(turn);
        _player.Add(add);
        _arm.LocalEulerAngles = new Vector3(0, 180, 0);
        (_player["turn"]!.Layer, _player["turn"]!.WrapMode) = (2, WrapMode.Loop);
        (_player["add"]!.BlendMode, _player["add"]!.Layer, _player["add"]!.WrapMode) = (BlendMode.Additive, 3, WrapMode.ClampForever);
        _player["move"]!.WrapMode = WrapMode.ClampForever;
        foreach (string name in (string[])["move", "turn", "add"]) _player.Play(name);
        Engine.Run(frames: 70);
        // Past one second "move" stands at 10. The additive clip adds its change since its start,
        // 7 - 5 = 2, rather than its value of 7, which makes 12.
        Assert.Equal((new Vector3(4, 12, 0), new Vector3(2)), (_arm.LocalPosition, _arm.LocalScale));
        // The clip speaks of z alone, so the 180 degrees about y that were set by hand remain.
        Assert.Equal(0, Rotation.Angle(Rotation.FromEuler(0, 180, 90), _arm.LocalRotation), 2);
    }

    [Fact]
    public void A_constraint_follows_what_was_animated_in_the_same_frame()
    {
        var constraint = Engine.Scenes.Create("lamp").Add<PositionConstraint>();
        constraint.Sources.Add(new PositionConstraint.Source { Transform = _arm, Weight = 3 });
        constraint.Sources.Add(new PositionConstraint.Source { Transform = _player.Transform });
        constraint.Active = true;
        _player.Play("move");
        Engine.Run(frames: 31);
        // The second source has the weight 1, so the result is (3 * 5 + 1 * 0) / 4 = 3.75.
        // Following one frame late would give 3.625.
        Assert.Equal(3.75f, constraint.Transform.Position.Y, 2);
    }

    [Fact]
    public void Playing_allocates_nothing()
    {
        _player["move"]!.WrapMode = WrapMode.Loop;
        _player["idle"]!.Layer = 1;
        _player.Play("move");
        _player.Play("idle");
        // Warms up, so that one-time allocations aren't counted. The 100 measured frames take
        // longer than the clip and include its jump back to the start.
        Engine.Run(frames: 100);
        long before = GC.GetAllocatedBytesForCurrentThread();
        Engine.Run(frames: 100);
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
    }

    /// <summary>
    /// Makes a clip of one second that moves the arm in a straight line, so a pose at time t has
    /// the height from + (to - from) * t.
    /// </summary>
    private static AnimationClip Clip(string name, float from, float to, WrapMode wrap)
    {
        var clip = new AnimationClip { Name = name, WrapMode = wrap };
        clip.Add("arm:localPosition.y", Curve.Straight(0, from, 1, to));
        return clip;
    }

    /// <summary>
    /// Takes the calls of the clips' events, which find its private methods by name. It has to sit
    /// on the same object as the player.
    /// </summary>
    private sealed class Listener : ScriptBehaviour
    {
        public List<string> Notes { get; } = [];

        public Action? WhenReal { get; set; }

        private void Note(string text) => Notes.Add(text);

        private void None() => Notes.Add("none");

        private void Whole(int number) => Notes.Add($"whole {number}");

        private void Real(float number)
        {
            Notes.Add($"real {number}");
            WhenReal?.Invoke();
        }
    }
}
