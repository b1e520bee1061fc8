using System;
using System.Collections.Generic;
using System.IO;
using System.Linq;
using System.Numerics;
using CV.Engine;
using CV.Praxel;
using CV.Spine;
using Stage;
using Stage.Drawing;
using Stage.Platform;
using Stage.Skeletons;
using Stage.Tests;
using Xunit;

namespace Lyrra.Desktop.Tests;

/// <summary>The company of the paper theatre. With STAGE_PICTURES, the pictures that are looked at are also written to that folder.</summary>
[Collection("Engine")]
public sealed class CastTests
{
    /// <summary>What each of them can do and wear, beside what all can.</summary>
    public static TheoryData<string, string[], string[]> Company => new()
    {
        { "brack", ["count", "broom"], ["apron"] },
        { "pim", ["fact", "shrug", "bask"], ["gloves"] },
        { "ferrant", ["bow", "note", "hop"], ["hat", "bag", "boot", "boots"] },
        { "glass", ["tremble"], [] },
    };

    [Theory]
    [MemberData(nameof(Company))]
    public void All_answer_the_same_calls(string name, string[] gestures, string[] clothes) => Play(name, (engine, actor) =>
    {
        Assert.Equal(["<none>", "idle", "walk", "talk", "calm", "glad", "proud", "worried", "cross", "startled", .. gestures], actor.GetAnimationNames());
        Assert.Equal(["default", .. clothes], actor.GetSkinNames());
        Assert.NotNull(actor.SceneObject.Get<Stage.Physics.BoxCollider>());
        SkeletonState state = actor.skeleton!.State!;
        foreach (string mood in (string[])["calm", "glad", "proud", "worried", "cross", "startled"]) Show(mood, track: 1);
        actor.IsTalking = true;
        foreach (string gesture in gestures)
        {
            Show(gesture, track: 3);
            for (int frame = 0; frame < 400 && state.GetCurrent(3)?.IsEmpty == false; frame++) engine.Run(1);
            Assert.True(state.GetCurrent(3)!.IsEmpty, $"{gesture} doesn't end");
        }

        void Show(string animation, int track)
        {
            actor.PlayAnimation(new SpineTrackModel { Animation = animation, Track = track, Loop = track == 1, Blend = 1 });
            engine.Run(30);
            Assert.Equal(animation, state.GetCurrent(track)!.Animation?.Name);
        }
    });

    [Theory]
    [InlineData("brack")]
    [InlineData("pim")]
    [InlineData("ferrant")]
    public void A_foot_on_the_ground_stays_there(string name) => Play(name, (engine, actor) =>
    {
        actor.PlayAnimation("walk");
        engine.Run(60);
        foreach (string foot in (string[])["near foot", "far foot"])
        {
            BoneFollower follower = new SceneObject(foot).Add<BoneFollower>();
            (follower.View, follower.BoneName) = (actor.skeleton, foot);
            engine.Run(1);
            float ground = float.MaxValue;
            var steps = new Vector3[120];
            for (int i = 0; i < steps.Length; i++)
            {
                actor.Transform.Position += new Vector3(1.5f / 60, 0, 0);
                engine.Run(1);
                steps[i] = follower.Transform.Position;
                ground = Math.Min(ground, steps[i].Y);
            }

            int standing = 0;
            for (int i = 1; i < steps.Length; i++)
            {
                if (steps[i].Y > ground + 0.002f || steps[i - 1].Y > ground + 0.002f) continue;
                standing++;
                Assert.InRange(steps[i].X - steps[i - 1].X, -0.003f, 0.003f);
            }

            Assert.InRange(standing, 36, 90);
        }
    });

    /// <summary>Pim stands half faded before his own arm and tail: none of them may show through another.</summary>
    [Fact]
    public void A_puppet_that_fades_loses_pixels_and_no_limb_shows_through() => WindowHost.Draw(320, 320, (engine, display) =>
    {
        Camera camera = new SceneObject("Camera").Add<Camera>();
        (camera.IsOrthographic, camera.OrthographicSize, camera.Clear, camera.Background) = (true, 1.2f, CameraClear.Colour, new Colour(0.8f, 0.3f, 0.8f));
        camera.Transform.Position = new Vector3(0, 0.9f, -10);
        SceneObject pim = engine.Assets.LoadBuiltIn<SceneObject>("marrowfen/cast/pim")!.Copy();
        engine.Run(2);
        Time.Scale = 0;
        (Picture solid, Picture half, Picture gone) = (Fade(1), Fade(0.5f), Fade(0));
        int kept = 0, left = 0;
        for (int i = 0; i < half.Pixels.Length; i++)
        {
            if (Differ(solid.Pixels[i], gone.Pixels[i]) < 30) continue;
            if (Differ(half.Pixels[i], solid.Pixels[i]) < 12) kept++;
            else if (Differ(half.Pixels[i], gone.Pixels[i]) < 12) left++;
            else Assert.Fail($"Something shows through at {i % 320}, {i / 320}");
        }

        Assert.InRange((float)kept / (kept + left), 0.47f, 0.53f);

        Picture Fade(float alpha)
        {
            foreach (Material? material in pim.GetBelow<MeshRenderer>()!.Materials) material!.Colour = new Colour(1, 1, 1, alpha);
            engine.Run(1);
            return display.Capture();
        }
    }, components: [typeof(ActorControllerSpine).Assembly]);

    [Fact]
    public void Two_puppets_play_on_a_paper_stage() => WindowHost.Draw(480, 270, (engine, display) =>
    {
        AddressablesManager.Start(engine);
        engine.Assets.WaitsForLoads = true;
        engine.Scenes.Load("demo/cast");
        engine.Run(frames: 30);
        Time.Scale = 3;
        SceneObject newt = Find("pim"), heron = Find("ferrant");
        // What is to be seen at a place beside the newt, who looks to the left: his belly, and the sky.
        Vector3 belly = new(-0.17f, 0.7f, 0), beside = new(0.9f, 2.1f, 0);
        Colour32 sky = default;
        foreach ((double time, string expected) in ((double, string)[])[(4.5, "calm"), (7, "proud"), (13.5, "glad"), (17, "glad")])
        {
            while (Time.Now < time) engine.Run(frames: 1);
            Picture seen = display.Capture();
            if (Environment.GetEnvironmentVariable("STAGE_PICTURES") is { } folder) seen.SavePng(Path.Combine(folder, $"cast-{time}.png"));
            Assert.Equal(expected, newt.Get<ActorControllerSpine>()!.skeleton!.State!.GetCurrent(1)!.Animation!.Name);
            Assert.True(At(seen, belly) is { R: > 180, G: > 80 and < 180, B: < 110 }, $"{time}: {At(seen, belly)}");
            Colour32 behind = At(seen, beside);
            if (sky != default) Assert.True(Differ(sky, behind) < 12, $"{time}: {behind}");
            sky = behind;
        }

        Assert.True(newt.Get<ActorControllerSpine>()!.ActiveSkin!.SequenceEqual(["gloves"]));
        Assert.InRange(heron.Transform.Position.X, -1.3f, -1.1f);

        SceneObject Find(string name) => engine.Scenes.Find($"{name}(Clone)") ?? throw new InvalidOperationException($"{name} doesn't come");

        Colour32 At(Picture seen, Vector3 place)
        {
            place = Camera.Main!.WorldToScreen(newt.Transform.Position + place);
            return seen[(int)place.X, (int)place.Y];
        }
    }, components: [typeof(ActorControllerSpine).Assembly, typeof(Options).Assembly]);

    private static void Play(string name, Action<Engine, ActorControllerSpine> test)
    {
        var errors = new List<string>();
        Log.Output = null;
        using var engine = new Engine(new EngineSettings { Platform = new NullPlatform(), Components = [typeof(ActorControllerSpine).Assembly] });
        Log.Written += Note;
        ActorControllerSpine actor = engine.Assets.LoadBuiltIn<SceneObject>($"marrowfen/cast/{name}")!.Copy().Get<ActorControllerSpine>()!;
        engine.Run(1);
        test(engine, actor);
        Log.Written -= Note;
        Assert.Empty(errors);

        void Note(LogEntry entry)
        {
            if (entry.Kind != LogKind.Log) errors.Add(entry.Text);
        }
    }

    private static int Differ(Colour32 a, Colour32 b) => Math.Max(Math.Max(Math.Abs(a.R - b.R), Math.Abs(a.G - b.G)), Math.Abs(a.B - b.B));
}
