using System;
using System.Collections.Generic;
using System.Linq;
using System.Numerics;
using Corvane.Kelvar;
using CV.Engine;
using CV.Praxel;
using CV.Spine;
using Stage;
using Stage.Animation;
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
    /// <summary>The gestures and clothes of each puppet, beside those that all have.</summary>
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

    /// <summary>A twin in the same mood says nothing: what the mood does has to look alike.</summary>
    [Theory]
    [InlineData("brack")]
    [InlineData("pim")]
    [InlineData("ferrant")]
    [InlineData("glass")]
    public void Who_talks_keeps_the_mood(string name) => Play(name, (engine, first) =>
    {
        first.SceneObject.DestroyNow();
        ActorControllerSpine talker = Make(name), twin = Make(name);
        float[] calm = Feel("calm"), proud = Feel("proud");
        int[] posed = [.. Enumerable.Range(0, calm.Length).Where(bone => MathF.Abs(calm[bone] - proud[bone]) > 2)];
        Assert.NotEmpty(posed);
        talker.IsTalking = true;
        bool hasSpoken = false;
        for (int frame = 0; frame < 120; frame++)
        {
            engine.Run(1);
            (float[] talking, float[] silent) = (Pose(talker), Pose(twin));
            Assert.All(posed, bone => Assert.Equal(silent[bone], talking[bone], 0.01f));
            Assert.Equal(Lids(twin), Lids(talker));
            hasSpoken |= !talking.SequenceEqual(silent);
        }

        Assert.True(hasSpoken);

        float[] Feel(string mood)
        {
            foreach (ActorControllerSpine actor in (ActorControllerSpine[])[talker, twin])
                actor.PlayAnimation(new SpineTrackModel { Animation = mood, Track = 1, Loop = true, Blend = 1 });
            engine.Run(60);
            return Pose(twin);
        }

        static float[] Pose(ActorControllerSpine actor) => [.. actor.skeleton!.Skeleton!.Bones.Select(bone => bone.Rotation)];

        static string Lids(ActorControllerSpine actor) =>
            string.Join(' ', actor.skeleton!.Skeleton!.Slots.Where(slot => slot.Data.Name.EndsWith("lid")).Select(slot => slot.Attachment?.Name));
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
            if (Pixels.Differ(solid.Pixels[i], gone.Pixels[i]) < 30) continue;
            if (Pixels.Differ(half.Pixels[i], solid.Pixels[i]) < 12) kept++;
            else if (Pixels.Differ(half.Pixels[i], gone.Pixels[i]) < 12) left++;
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

    /// <summary>A red wall stands behind Pim, and is drawn after him.</summary>
    [Fact]
    public void Who_writes_depth_hides_what_is_drawn_later() => WindowHost.Draw(320, 320, (engine, display) =>
    {
        Camera camera = new SceneObject("Camera").Add<Camera>();
        (camera.IsOrthographic, camera.OrthographicSize, camera.Clear, camera.Background) = (true, 1.2f, CameraClear.Colour, new Colour(0, 0, 1));
        camera.Transform.Position = new Vector3(0, 0.9f, -10);
        var template = engine.Assets.LoadBuiltIn<SceneObject>("marrowfen/cast/pim")!;
        var wall = new SceneObject("Wall").Add<MeshRenderer>();
        wall.SceneObject.Add<MeshFilter>().Shape = MeshShape.Quad;
        (wall.Transform.Position, wall.Transform.LocalScale) = (new Vector3(0, 1, 1), new Vector3(5));
        wall.SharedMaterial = new Material(Shader.Find("Sprite")) { Colour = new Colour(1, 0, 0), Queue = 3100 };
        foreach ((bool writes, float alpha, float least, float most) in ((bool, float, float, float)[])[(false, 1, 0, 0.01f), (true, 1, 0.15f, 0.6f), (true, 0.5f, 0.07f, 0.3f)])
        {
            SceneObject pim = template.Copy(SceneObject.CreateTemplate("wings").Transform);
            pim.Get<ActorControllerSpine>()!.useDepthWrite = writes;
            pim = pim.Copy();
            engine.Run(1);
            foreach (Material? material in pim.GetBelow<MeshRenderer>()!.Materials) material!.Colour = new Colour(1, 1, 1, alpha);
            engine.Run(1);
            Picture seen = display.Capture();
            seen.Keep($"depth-{writes}-{alpha}");
            Assert.InRange(seen.Pixels.Count(pixel => Pixels.Differ(pixel, new Colour(1, 0, 0)) > 12) / (float)seen.Pixels.Length, least, most);
            pim.DestroyNow();
        }
    }, components: [typeof(ActorControllerSpine).Assembly]);

    [Fact]
    public void Two_puppets_play_on_a_paper_stage() => Watch((engine, display) =>
    {
        Time.Scale = 3;
        SceneObject newt = Find("pim"), heron = Find("ferrant");
        // The newt is there in each picture, as one sees at his belly, and there is nothing around him but the sky.
        Vector3 belly = new(-0.15f, 0.66f, 0), beside = new(0.9f, 2.1f, 0);
        Colour32 sky = default;
        Camera camera = Camera.Main!;
        for (double time = 4; time < 18; time += 0.5)
        {
            camera.Enabled = false;
            while (Time.Now < time) engine.Run(frames: 1);
            camera.Enabled = true;
            engine.Run(frames: 1);
            Picture seen = display.Capture();
            seen.Keep($"cast-{time:00.0}");
            Assert.True(At(seen, belly) is { R: > 180, G: > 80 and < 180, B: < 110 }, $"{time}: {At(seen, belly)}");
            Colour32 behind = At(seen, beside);
            if (sky != default) Assert.True(Pixels.Differ(sky, behind) < 12, $"{time}: {behind}");
            sky = behind;
        }

        Assert.True(newt.Get<ActorControllerSpine>()!.ActiveSkin!.SequenceEqual(["gloves"]));
        Assert.InRange(heron.Transform.Position.X, -1.3f, -1.1f);

        SceneObject Find(string name) => engine.Scenes.Find($"{name}(Clone)") ?? throw new InvalidOperationException($"{name} doesn't come");

        Colour32 At(Picture seen, Vector3 place)
        {
            place = camera.WorldToScreen(newt.Transform.Position + place);
            return seen[(int)place.X, (int)place.Y];
        }
    });

    [Fact]
    public void A_modelled_visitor_comes_after_them() => Watch((engine, display) =>
    {
        Time.Scale = 5;
        ActorControllerMaya visitor = engine.Scenes.Find("figure(Clone)")!.Get<ActorControllerMaya>()!;
        Transform place = visitor.Transform;
        // On the way in, waving to the camera, talking, and in a coat with a hat.
        foreach ((string name, Func<bool> isNow, string[] clothes) in ((string, Func<bool>, string[])[])
        [
            ("walks", () => place.Position.X > -1.5f, ["shirt", "curls"]),
            ("waves", () => MathF.Abs(place.EulerAngles.Y - 180) < 6 && !visitor.IsTalking, ["shirt", "curls"]),
            ("talks", () => visitor.IsTalking, ["shirt", "curls"]),
            ("leaves", () => place.Position.X > 1, ["coat", "hat", "short hair"]),
        ])
        {
            for (int frame = 0; !isNow(); frame++)
            {
                Assert.True(frame < 2000, $"The visitor never {name}.");
                // The puppets before him have a test of their own.
                Run(engine, isDrawn: place.Position.X > -4.3f);
            }
            Time.Scale = 1;
            engine.Run(frames: 40);
            Picture seen = display.Capture();
            seen.Keep($"visitor-{name}");
            string[] shown = [.. place.Children.Where(child => child.SceneObject.IsActive).Select(child => child.Name)];
            Assert.Equal([.. clothes.Order()], shown.Except(["hips", "skin", "face", "trousers", "shoes"]).Order());
            // The trousers are green at first, and red below the coat.
            Vector3 leg = Camera.Main!.WorldToScreen(place.Position + new Vector3(0.07f, 0.66f, 0));
            Colour32 cloth = seen[(int)leg.X, (int)leg.Y];
            Assert.True(clothes[0] == "shirt" ? cloth.G > cloth.R + 10 : cloth.R > cloth.G + 40, $"{name}: {cloth}");
            Time.Scale = 5;
        }
    });

    [Fact]
    public void The_visitor_steps_into_a_cutscene_is_knocked_over_and_gets_up() => Watch((engine, display) =>
    {
        Time.Scale = 5;
        Camera camera = Camera.Main!;
        SceneObject figure = engine.Scenes.Find("figure(Clone)")!;
        CVRagdoll ragdoll = figure.Get<CVRagdoll>()!;
        TimelineParticipant part = figure.Get<TimelineParticipant>()!;
        Transform head = figure.GetNamedChild("head")!.Transform;
        Vector3 seat = camera.Transform.Position;
        for (int frame = 0; !ragdoll.IsRagdolled; frame++)
        {
            Assert.True(frame < 2000, "Nothing knocks him over.");
            camera.Enabled = figure.Transform.Position.X > 0;
            engine.Run(frames: 1);
        }

        Assert.True(part.IsInTimeline());
        Assert.InRange(camera.Transform.Position.Z, -7, -6);
        Time.Scale = 1;
        float standing = head.Position.Y, lying = standing;
        // The test above draws all of it, but faster.
        for (int frame = 0; ragdoll.IsRagdolled; frame++)
        {
            Run(engine, isDrawn: IsKept(frame));
            lying = head.Position.Y;
            Save("falls", frame);
            foreach (Transform limb in head.Parent!.Parent!.Children) Assert.True(limb.Position.Y > -0.1f, $"{limb.Name} is below the ground: {limb.Position}");
        }

        for (int frame = 0; frame < 60; frame++)
        {
            Run(engine, isDrawn: IsKept(frame));
            Save("rises", frame);
        }

        Assert.InRange(standing, 1.3f, 1.6f);
        Assert.InRange(lying, 0, 0.6f);
        for (int frame = 0; part.IsInTimeline(); frame++)
        {
            Assert.True(frame < 300, "The cutscene doesn't end.");
            Run(engine, isDrawn: false);
        }

        engine.Run(frames: 2);
        Assert.Equal((seat, true), (camera.Transform.Position, figure.Get<Animator>()!.Enabled));
        Assert.InRange(head.Position.Y, 1.4f, 1.6f);

        void Save(string name, int frame)
        {
            if (IsKept(frame)) display.Capture().Keep($"{name}-{frame:000}");
        }

        static bool IsKept(int frame) => frame % 12 == 0;
    });

    /// <summary>The company's show, from its first half second on.</summary>
    private static void Watch(Action<Engine, Display> test) => WindowHost.Draw(480, 270, (engine, display) =>
    {
        AddressablesManager.Start(engine);
        engine.Assets.WaitsForLoads = true;
        SceneLayers.SetNames();
        engine.Scenes.Load("demo/cast");
        engine.Run(frames: 30);
        test(engine, display);
    }, components: [typeof(ActorControllerSpine).Assembly, typeof(Options).Assembly]);

    /// <summary>Runs a frame.</summary>
    /// <param name="isDrawn">False on the way to those that are looked at, where another test draws the like.</param>
    private static void Run(Engine engine, bool isDrawn)
    {
        var device = (NullPlatform)engine.Platform;
        var graphics = device.Graphics;
        if (!isDrawn) device.Graphics = null;
        engine.Run(frames: 1);
        device.Graphics = graphics;
    }

    private static void Play(string name, Action<Engine, ActorControllerSpine> test)
    {
        var errors = new List<string>();
        Log.Output = null;
        using var engine = new Engine(new EngineSettings { Platform = new NullPlatform(), Components = [typeof(ActorControllerSpine).Assembly] });
        Log.Written += Note;
        ActorControllerSpine actor = Make(name);
        engine.Run(1);
        test(engine, actor);
        Log.Written -= Note;
        Assert.Empty(errors);

        void Note(LogEntry entry)
        {
            if (entry.Kind != LogKind.Log) errors.Add(entry.Text);
        }
    }

    private static ActorControllerSpine Make(string name) =>
        Engine.Current.Assets.LoadBuiltIn<SceneObject>($"marrowfen/cast/{name}")!.Copy().Get<ActorControllerSpine>()!;
}
