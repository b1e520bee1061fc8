using System;
using System.Linq;
using CV.Core;
using CV.Praxel;
using CV.Spine;
using Stage;
using Stage.Skeletons;
using Xunit;
using static Lyrra.Workshop.Terms;

namespace Lyrra.Tests.Presentation.Actors;

public sealed class TrackTests : DollTest
{
    private readonly ActorControllerSpine _doll;

    public TrackTests() => _doll = MakeDoll();

    private SkeletonState State => _doll.skeleton!.State!;

    [Fact]
    public void The_first_animation_of_a_track_mixes_in()
    {
        var request = new SpineTrackModel { Animation = "idle", Track = 3, Loop = true, Blend = 1.5f };
        _doll.PlayAnimation(request);
        Assert.Equal((true, 1f), (request.Queue, request.Blend));
        TrackEntry empty = State.GetCurrent(3)!;
        Assert.Equal((true, 0.2f, "idle"), (empty.IsEmpty, empty.MixDuration, empty.Next!.Animation!.Name));
        Engine.Run(frames: 7);
        Assert.Equal(5, AngleOf(_doll), 0.01f);
        Engine.Run(frames: 10);
        Assert.Equal(10, AngleOf(_doll));
        Assert.Null(State.GetCurrent(2));
    }

    [Fact]
    public void A_character_in_a_canvas_plays_and_dresses_too()
    {
        var view = Engine.Scenes.Create("portrait", rectangle: true).Add<SkeletonGraphic>();
        view.Data = _doll.skeleton!.Data;
        var controller = new SpineController(view);
        controller.PlayAnimation(new SpineTrackModel { Animation = "idle", Blend = 1, Loop = true });
        controller.SetSkin("coat");
        controller.Flip(true);
        Engine.Run(frames: 30);
        Assert.Equal((10, -1, "coat"), (MathF.Round(view.Skeleton!.FindBone("arm")!.Rotation, 2), view.Skeleton.ScaleX, view.Skeleton.Skin!.Name));
        view.SceneObject.DestroyNow();
        Assert.False(controller.Valid);
    }

    [Fact]
    public void What_plays_already_only_gets_another_weight()
    {
        Play("idle");
        Engine.Run(frames: 30);
        TrackEntry idle = State.GetCurrent(0)!;
        Play("idle", blend: 0.95f);
        Assert.Equal((idle, 0.95f), (State.GetCurrent(0), idle.Alpha));

        // A blend on its way takes the new end, also after a stop in the same frame.
        Play("idle", blend: 0);
        Engine.Run(frames: 6);
        Assert.Equal(0.95f * 5 / 12, idle.Alpha, 0.001f);
        Play("idle", blend: 1);
        Engine.Run(frames: 6);
        Assert.Equal((1 + 0.95f * 5 / 12) / 2, idle.Alpha, 0.001f);
        Play("idle", blend: 0.2f);
        Play("idle", blend: 0.7f);
        Assert.Equal(0.7f, idle.Alpha);
        Engine.Run(frames: 30);
        Assert.Equal((idle, 0.7f), (State.GetCurrent(0), idle.Alpha));
    }

    [Fact]
    public void An_update_changes_what_plays_and_starts_nothing()
    {
        Play("idle");
        Engine.Run(frames: 30);
        TrackEntry idle = State.GetCurrent(0)!;
        _doll.PlayAnimation(new SpineTrackModel { Animation = "wave", Blend = 0.5f, UpdateOnly = true });
        Assert.Equal((idle, false, 0.5f), (State.GetCurrent(0), idle.Loop, idle.Alpha));
        Engine.Run(frames: 200);
        Assert.Equal((true, 0f), (State.GetCurrent(0)!.IsEmpty, AngleOf(_doll)));

        // The animation has ended, so that it can be asked for again.
        Play("idle");
        Engine.Run(frames: 30);
        Assert.Equal(10, AngleOf(_doll));
    }

    [Fact]
    public void An_animation_that_plays_once_fades_out_with_its_end()
    {
        Play("idle");
        Play("wave", track: 1, loop: false);
        Engine.Run(frames: 109);
        Assert.Equal(40, AngleOf(_doll));
        Engine.Run(frames: 6);
        Assert.InRange(AngleOf(_doll), 15, 35);
        Engine.Run(frames: 8);
        Assert.Equal((10f, true), (AngleOf(_doll), State.GetCurrent(1)!.IsEmpty));
    }

    [Fact]
    public void One_that_is_shorter_than_its_fading_plays_whole()
    {
        _doll.DestroyNow();
        var doll = Template.Copy(default, System.Numerics.Quaternion.Identity);
        doll.Get<ActorControllerSpine>()!.PlayAnimation("idle");
        var controller = new SpineController(doll.GetBelow<SkeletonView>(), null) { MixInDuration = 0, MixOutDuration = 0.5f };
        controller.PlayAnimation(new SpineTrackModel { Animation = "blink", Track = 1, Blend = 1 });
        Engine.Run(frames: 15);
        Assert.Equal(20, MathF.Round(doll.GetBelow<SkeletonView>()!.Skeleton!.FindBone("arm")!.Rotation, 1));
        Engine.Run(frames: 40);
        Assert.Equal(10, MathF.Round(doll.GetBelow<SkeletonView>()!.Skeleton!.FindBone("arm")!.Rotation, 1));
    }

    [Fact]
    public void A_new_animation_is_not_ended_by_the_one_before()
    {
        Play("wave", loop: false);
        Engine.Run(frames: 30);
        Play("idle");
        Engine.Run(frames: 300);
        Assert.Equal(10, AngleOf(_doll));
        Play("wave", loop: false);
        _doll.PlayAnimation(new SpineTrackModel { Animation = "idle", Loop = true, Blend = 1, Queue = true });
        Engine.Run(frames: 300);
        Assert.Equal(10, AngleOf(_doll));
    }

    [Fact]
    public void What_plays_once_can_still_be_told_to_go_on()
    {
        Play("wave", loop: false);
        Engine.Run(frames: 30);
        TrackEntry wave = State.GetCurrent(0)!;
        Play("wave");
        Engine.Run(frames: 300);
        Assert.Equal((wave, 40f), (State.GetCurrent(0), AngleOf(_doll)));
    }

    [Fact]
    public void An_unknown_name_changes_nothing()
    {
        Play("idle");
        Engine.Run(frames: 1);
        Play("dance", loop: false);
        Play("dance", track: 2);
        Engine.Run(frames: 3600);
        Assert.Equal(10, AngleOf(_doll));
        Assert.Null(State.GetCurrent(2));
        Assert.All(TakeLog(), line => Assert.StartsWith("Spine threw an error, likely a missing animation dance \n ", line));
    }

    [Fact]
    public void Tracks_stop_at_once_or_later()
    {
        Play("");
        Assert.Null(State.GetCurrent(0));
        Play("idle");
        Engine.Run(frames: 30);
        _doll.PlayAnimation(new SpineTrackModel { Animation = "<none>", Delay = 1, Blend = 1 });
        Engine.Run(frames: 59);
        Assert.Equal(10, AngleOf(_doll));
        Engine.Run(frames: 15);
        Assert.Equal(0, AngleOf(_doll));

        ((Expression)Name("doll")["play_animation"].Call("idle")).Evaluate(Manager.Context.With("doll", _doll));
        Engine.Run(frames: 30);
        Assert.Equal((10f, true), (AngleOf(_doll), State.GetCurrent(0)!.Loop));
        _doll.PlayAnimation("<none>");
        Engine.Run(frames: 30);
        Assert.Equal(0, AngleOf(_doll));
    }

    [Fact]
    public void What_the_view_plays_by_itself_goes_on()
    {
        SceneObject template = Template.Copy(default, System.Numerics.Quaternion.Identity);
        var view = template.GetBelow<SkeletonView>()!;
        view.State!.SetAnimation(0, "idle", loop: true);
        Engine.Run(frames: 2);
        template.Get<ActorControllerSpine>()!.PlayAnimation("wave");
        Engine.Run(frames: 1);
        // Without an empty one between them, the arm never sinks.
        Assert.Equal("wave", view.State.GetCurrent(0)!.Animation!.Name);
    }

    [Fact]
    public void Talking_plays_once_on_a_track_of_its_own()
    {
        Play("idle");
        Engine.Run(frames: 30);
        var isTalking = (ISettable)_doll.ScriptGet("is_talking")!;
        isTalking.Set(true);
        TrackEntry talk = State.GetCurrent(2)!.Next!;
        isTalking.Set(true);
        Engine.Run(frames: 30);
        Assert.Equal((talk, false, 40f), (State.GetCurrent(2), talk.Loop, AngleOf(_doll)));
        isTalking.Set(false);
        Engine.Run(frames: 13);
        Assert.Equal((true, 10f), (State.GetCurrent(2)!.IsEmpty, AngleOf(_doll)));
    }

    [Fact]
    public void The_effect_plays_what_it_says()
    {
        Context scope = Manager.Context.With(("doll", _doll.SceneObject), ("gone", null));
        Workshop.Effects.PlaySpineAnimation(Name("doll"), "wave").Execute(scope);
        Engine.Run(frames: 14);
        Assert.Equal((40f, true), (AngleOf(_doll), State.GetCurrent(0)!.Loop));
        Workshop.Effects.PlaySpineAnimation(Name("doll"), "idle", track: 1, loop: false, blend: 0.5).Execute(scope);
        Engine.Run(frames: 14);
        Assert.Equal((25f, false), (AngleOf(_doll), State.GetCurrent(1)!.Loop));

        Workshop.Effects.PlaySpineAnimation(Optional(Name("gone")), "idle").Execute(scope);
        Assert.Equal("Missing controller.", Assert.Single(TakeLog()));
        Assert.Equal(
            "Unable to find controller: gone",
            Assert.Throws<InvalidOperationException>(() => Workshop.Effects.PlaySpineAnimation(Name("gone"), "idle").Execute(scope)).Message);
    }

    private void Play(string animation, int track = 0, bool loop = true, float blend = 1) =>
        _doll.PlayAnimation(new SpineTrackModel { Animation = animation, Track = track, Loop = loop, Blend = blend });
}
