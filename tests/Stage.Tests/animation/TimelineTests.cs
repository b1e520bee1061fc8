using System;
using System.Collections.Generic;
using System.Numerics;
using Stage.Animation;
using Stage.Drawing;
using Xunit;

namespace Stage.Tests.Animation;

public class TimelineTests : ContentTest
{
    private readonly List<string> _calls = [];

    [Fact]
    public void A_cutscene_moves_shows_calls_and_takes_over_the_camera()
    {
        WriteClip("rise", 0, 10);
        WriteClip("wait", 100, 100);
        WriteClip("sink", 10, 0);
        Write("idle.json", """
            { "data": "AnimatorController", "fields": { "layers": [ { "states": { "Idle": { "clip": "wait" } } } ] } }
            """);
        Write("cut.json", """
            { "data": "Timeline", "fields": { "tracks": [
                { "$type": "AnimationTrack", "name": "Hero",
                  "clips": [ { "clip": "sink", "start": 1.5 }, { "clip": "rise", "start": 0.5 } ] },
                { "$type": "ActivationTrack", "name": "Sparks", "active": [ { "start": 1, "duration": 0.5 }, { "start": 2 } ] },
                { "$type": "CameraTrack", "name": "Camera",
                  "shots": [ { "camera": "Wide", "duration": 1.5 }, { "camera": "Near", "start": 1, "duration": 1 } ] },
                { "$type": "MarkerTrack", "name": "Markers",
                  "markers": [ { "time": 1, "method": "Say", "text": "b" }, { "method": "Say", "text": "a" } ] } ] } }
            """);
        Write("scene.prefab.json", """
            { "object": { "components": { "TimelinePlayer": { "timeline": "cut",
                "bindings": { "Hero": "#hero:Animator", "Sparks": "#sparks", "Camera": "#camera:CameraBrain", "Near": "#near" } } },
              "children": [
                { "id": "hero", "components": { "Animator": { "controller": "idle" } }, "children": [ { "name": "arm" } ] },
                { "id": "sparks" },
                { "id": "camera", "components": { "Camera": {}, "CameraBrain": { "blendTime": 0 } } },
                { "name": "Wide", "transform": { "position": [8, 0, 0] },
                  "components": { "VirtualCamera": { "fieldOfView": 90, "priority": -1 } } },
                { "id": "near", "transform": { "position": [4, 0, 0] },
                  "components": { "VirtualCamera": { "fieldOfView": 30, "priority": -1 } } },
                { "name": "Other", "components": { "VirtualCamera": {} } } ] } }
            """);
        TimelinePlayer player = Engine.Assets.Load<SceneObject>("scene.prefab").Wait()!.Copy().Get<TimelinePlayer>()!;
        player.SceneObject.Add<Speaker>().Calls = _calls;
        Transform arm = player.Transform.Find("hero/arm")!;
        var camera = player.Transform.Find("camera")!.SceneObject.Get<Camera>()!;
        bool AreSparksOn() => player.Transform.Find("sparks")!.SceneObject.IsActive;
        (float, bool, float, float, string) Look() => (
            MathF.Round(arm.LocalPosition.Y, 2), AreSparksOn(),
            MathF.Round(camera.Transform.Position.X, 2), MathF.Round(camera.FieldOfView), string.Join("", _calls));

        Engine.Run(frames: 1);
        Assert.Equal((100, false, 8, 90, "a"), Look());
        Engine.Run(frames: 60);
        Assert.Equal((5, true, 8, 90, "ab"), Look());
        Engine.Run(frames: 6);
        Assert.Equal((6, true, 7.62f, 84, "ab"), Look());
        Engine.Run(frames: 9);
        Assert.Equal((7.5f, true, 6, 60, "ab"), Look());
        Assert.Equal((1.25, 2.5, PlayState.Playing), (Math.Round(player.Time, 4), player.Duration, player.State));
        Engine.Run(frames: 30);
        Assert.Equal((7.5f, false, 4, 30, "ab"), Look());
        Engine.Run(frames: 42);
        Assert.Equal((0.5f, true, 0, 60, "ab"), Look());
        Engine.Run(frames: 3);
        Assert.Equal((100, PlayState.Stopped), (arm.LocalPosition.Y, player.State));
    }

    [Fact]
    public void A_character_whose_animator_is_off_is_left_alone()
    {
        WriteClip("rise", 0, 10);
        TimelinePlayer player = Make("""{ "$type": "AnimationTrack", "name": "Hero", "clips": [ { "clip": "rise" } ] }""");
        SceneObject hero = Engine.Scenes.Create("hero"), arm = Engine.Scenes.Create("arm");
        arm.Transform.SetParent(hero.Transform);
        var animator = hero.Add<Animator>();
        player.SetBinding(player.Timeline!.Tracks[0], animator);
        Engine.Run(frames: 13);
        animator.Enabled = false;
        arm.Transform.LocalPosition = new Vector3(0, 70, 0);
        Engine.Run(frames: 12);
        Assert.Equal(70, arm.Transform.LocalPosition.Y);
        animator.Enabled = true;
        Engine.Run(frames: 6);
        Assert.Equal(5, arm.Transform.LocalPosition.Y, 0.01f);
    }

    /// <summary>The second clip begins at a time that doesn't leave its exact length until the end.</summary>
    [Theory]
    [InlineData(0.2)]
    [InlineData(0.3)]
    [InlineData(1.1)]
    [InlineData(2.2)]
    [InlineData(5.3)]
    public void What_happens_at_the_very_end_happens_once(double end)
    {
        foreach ((string name, double length) in ((string, double)[])[("whole", end), ("tail", 0.1)])
        {
            Write($"{name}.json", FormattableString.Invariant(
                $$"""{ "data": "AnimationClip", "fields": { "events": [ { "time": {{length}}, "method": "Say", "text": "{{name}} " } ] } }"""));
        }

        TimelinePlayer player = Make(FormattableString.Invariant($$"""
            { "$type": "MarkerTrack", "markers": [ { "time": {{end}}, "method": "Say", "text": "marker " } ] },
            { "$type": "AnimationTrack", "name": "Hero", "clips": [ { "clip": "whole" } ] },
            { "$type": "AnimationTrack", "name": "Hero", "clips": [ { "clip": "tail", "start": {{Math.Round(end - 0.1, 1)}} } ] }
            """), FormattableString.Invariant($"\"duration\": {end}, "));
        foreach (TimelineTrack track in player.Timeline!.Tracks) player.SetBinding(track, player.SceneObject);
        Engine.Run(frames: (long)(end * 60) + 3);
        Assert.Equal((PlayState.Stopped, "marker whole tail "), (player.State, string.Join("", _calls)));
    }

    [Fact]
    public void Every_run_ends_with_one_event_however_it_ends()
    {
        TimelinePlayer player = Make("""{ "$type": "MarkerTrack", "markers": [ { "time": 0.5, "method": "Say", "text": "x" } ] }""");
        int stops = 0;
        player.Stopped += _ => stops++;
        Engine.Run(frames: 40);
        Assert.Equal((1, PlayState.Stopped, "x"), (stops, player.State, string.Join("", _calls)));
        player.Play();
        player.Stop();
        player.Stop();
        Assert.Equal(2, stops);
        player.Play();
        player.SceneObject.SetActive(false);
        Assert.Equal(3, stops);
        player.Play();
        Assert.Equal(["The timeline of 'player' can't play while it is switched off."], TakeLog());
        player.SceneObject.SetActive(true);
        Assert.Equal(PlayState.Playing, player.State);
        player.SceneObject.DestroyNow();
        Assert.Equal((4, 0, 0), (stops, player.Time, player.Duration));
    }

    [Fact]
    public void Pausing_and_setting_the_time_skip_nothing_twice()
    {
        TimelinePlayer player = Make("""
            { "$type": "MarkerTrack",
              "markers": [ { "time": 0.5, "method": "Say", "text": "x" }, { "time": 2, "method": "Say", "text": "y" } ] }
            """);
        Engine.Run(frames: 16);
        player.Pause();
        Engine.Run(frames: 60);
        Assert.Equal((0.25, PlayState.Paused), (Math.Round(player.Time, 4), player.State));
        player.Time = 1;
        player.Play();
        Engine.Run(frames: 31);
        Assert.Equal((1.5, 0), (Math.Round(player.Time, 4), _calls.Count));
        player.Time = 0.4;
        Engine.Run(frames: 11);
        Assert.Equal(["x"], _calls);
    }

    [Fact]
    public void The_picture_stays_while_a_cutscene_waits()
    {
        TimelinePlayer player = Make("""{ "$type": "CameraTrack", "name": "Camera", "shots": [ { "camera": "Shot", "duration": 9 } ] }""");
        SceneObject camera = Engine.Scenes.Create("camera"), shot = Engine.Scenes.Create("Shot");
        camera.Add<Camera>();
        camera.Add<CameraBrain>().BlendStyle = BlendStyle.Cut;
        Engine.Scenes.Create("other").Add<VirtualCamera>();
        shot.Add<VirtualCamera>().Priority = -1;
        shot.Transform.SetParent(player.Transform);
        shot.Transform.Position = new Vector3(8, 0, 0);
        Assert.Single(TakeLog());
        player.Stop();
        player.SetBinding(player.Timeline!.Tracks[0], camera);
        player.Play();
        (Action Wait, Action GoOn)[] ways =
        [
            (player.Pause, player.Play),
            (() => player.Roots[0].Speed = 0, () => player.Roots[0].Speed = 1),
            (() => Time.Scale = 0, () => Time.Scale = 1),
        ];
        foreach ((Action wait, Action goOn) in ways)
        {
            Engine.Run(frames: 2);
            wait();
            Engine.Run(frames: 2);
            Assert.Equal(8, camera.Transform.Position.X);
            goOn();
        }

        player.Stop();
        Engine.Run(frames: 1);
        Assert.Equal(0, camera.Transform.Position.X);
    }

    [Fact]
    public void Groups_go_at_their_own_speeds_and_bindings_can_change()
    {
        WriteClip("rise", 0, 10);
        TimelinePlayer player = Make("""
            { "$type": "AnimationTrack", "name": "A", "clips": [ { "clip": "rise", "duration": 9 } ] },
            { "$type": "AnimationTrack", "name": "B", "group": "slow", "clips": [ { "clip": "rise" } ] }
            """);
        SceneObject first = Body("first"), second = Body("second");
        TimelineTrack[] tracks = [.. player.Timeline!.Tracks];
        player.SetBinding(tracks[0], first);
        player.SetBinding(tracks[1], second.Transform);
        player.Roots[1].Speed = 0.5;
        Engine.Run(frames: 31);
        Assert.Equal((2, 5, 2.5f), (player.Roots.Count, Height(first), Height(second)));
        player.ClearBinding(tracks[0]);
        Assert.Equal((null, second.Transform), (player.GetBinding(tracks[0]), player.GetBinding(tracks[1])));
        Engine.Run(frames: 12);
        Assert.Equal((5, 3.5f), (Height(first), Height(second)));
    }

    private static float Height(SceneObject body) => MathF.Round(body.Transform.Find("arm")!.LocalPosition.Y, 2);

    private SceneObject Body(string name)
    {
        SceneObject body = Engine.Scenes.Create(name);
        Engine.Scenes.Create("arm").Transform.SetParent(body.Transform);
        return body;
    }

    private TimelinePlayer Make(string tracks, string more = "")
    {
        Write("made.json", $$"""{ "data": "Timeline", "fields": { {{more}}"tracks": [ {{tracks}} ] } }""");
        SceneObject made = Engine.Scenes.Create("player");
        made.Add<Speaker>().Calls = _calls;
        var player = made.Add<TimelinePlayer>();
        player.Timeline = Engine.Assets.Load<Timeline>("made").Wait();
        player.Play();
        return player;
    }

    private void WriteClip(string name, float from, float to) => Write($"{name}.json", $$"""
        { "data": "AnimationClip", "fields": { "curves": { "arm:localPosition.y": {
            "keys": [[0, {{from}}, {{to - from}}, {{to - from}}], [1, {{to}}, {{to - from}}, 0]] } } } }
        """);

    private sealed class Speaker : ScriptBehaviour
    {
        [Authored(false)]
        public List<string> Calls = [];

        private void Say(string text) => Calls.Add(text);
    }
}
