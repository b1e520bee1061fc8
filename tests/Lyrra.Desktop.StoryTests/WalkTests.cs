using System;
using System.Collections.Generic;
using System.IO;
using System.Linq;
using System.Numerics;
using System.Threading;
using CV.Core;
using CV.Hub.App.FlowStates;
using CV.Hub.App.FlowStates.Episode.Common;
using CV.Hub.Core.Flow;
using CV.Hub.UI;
using CV.Ivra;
using CV.Praxel;
using Lyrra.Desktop.Tests.Stories;
using Stage;
using Stage.Device;
using Stage.Drawing;
using Stage.Particles;
using Stage.Platform;
using Stage.Tests;
using Stage.UI;
using Xunit;

namespace Lyrra.Desktop.Tests;

/// <summary>
/// A player walks through the program as it ships, with the mouse, and presses only what can be seen and reached. With STAGE_PICTURES, four
/// pictures a second are written to that folder.
/// </summary>
[Collection("Engine")]
public sealed class WalkTests : IDisposable
{
    private const string Story = "A Light for the Road", Choice = "Which one do you give away? Tap the lantern or the key.";

    private readonly string _folder = Directory.CreateTempSubdirectory("lyrra-").FullName;
    private readonly string? _pictures = Environment.GetEnvironmentVariable("STAGE_PICTURES");
    private readonly List<string> _errors = [], _said = [];
    private LanternPlayer _player;
    private int _pictureCount;
    private SdlPlatform? _window;
    private ProgramRun? _program;

    public WalkTests() => _player = new LanternPlayer("post", Run);

    private static IHubFlowStateAsync? Page => HubFlow.Instance.CurrentFlowState;

    public void Dispose()
    {
        End();
        UsedFolder.Delete(_folder);
    }

    [Fact]
    public void A_story_is_read_to_its_end_in_three_evenings() => Walk(() =>
    {
        Start(player: null);
        See("Play");
        Engine.Current.Scenes.Find<InputField>()!.Text = "Bo";
        Click("Play");
        // Back in the catalog before the story's page has come, as with slow files.
        Click("A Light for the Road");
        HubFlow.Instance.RequestFlowState<CatalogLandingFlowState>();
        Click("A Light for the Road");
        Click("Back");
        Click("A Light for the Road");
        Click("Play", "Back");
        Read("Hold her high and let her look around. She’s never been further than that post.");
        Click("Menu");
        Click("Back to the catalog");
        See("A Light for the Road");
        End();

        Start(player: null);
        _said.Clear();
        Click("A Light for the Road");
        Click("Resume", "Back");
        Read("For a long time there was a light on the hill.");
        // The choice was made the evening before.
        Assert.StartsWith("Hold her high", _said[0]);
        Assert.DoesNotContain(Choice, _said);
        // All that shows players the way in the hub.
        Assert.Superset(new HashSet<string> { "arrow", "badge: 1", "badge: 2", "badge: 3", "tooltip: Oil" }, _player.Seen);
        Click("Next chapter");
        Read("The wick! Right at the back, behind everything else. As usual.");
        // The window is closed in the middle of the story.
        End();

        Start(player: null);
        Click(Story);
        Click("Resume");
        Read("Good evening, houses. Good evening, tree. Good evening, lanterns.");
        // The light that was made in the lantern's place stays when she is back.
        Assert.Equal((true, true), (LanternPlayer.Find("jar") is not null, LanternPlayer.Find("new") is not null));
        for (int step = 0; Page is PlayingEpisodeFlowState && step < 20; step++)
        {
            _player.GoOn();
            for (int frame = 0; frame < 30; frame++) Run();
        }

        Click("Back to the catalog");
        See(Story);
        Assert.IsType<CatalogLandingFlowState>(Page);
        // The evening's light stays in the village.
        Assert.Equal(AmbientMode.Flat, RenderSettings.Current.AmbientMode);

        // From its page it begins again, and nothing is left of the first time.
        Click(Story);
        Click("Start again");
        Click("Start again");
        _said.Clear();
        Read(Choice);
    });

    /// <summary>What comes then is the same as for players who have read it all.</summary>
    [Fact]
    public void Testers_complete_an_episode_at_any_moment() => Walk(() =>
    {
        Start();
        Click(Story);
        Click("Play", "Back");
        Read(Choice);
        // The price is asked for.
        Until(() => _player.Tap("post") && StoryReader.Find("Not yet") is not null, "Nothing is offered.");
        HubDebugUtil.CompleteCurrentEpisode();
        Click("Next chapter");
        Read("I dreamt of soup.");
        // The guest comes straight from the house.
        Assert.InRange(LanternPlayer.Find("wanderer(Clone)")!.Transform.Position.X, 0, 1);
        Click("Menu");
        Click("Back to the catalog");
        See(Story);
    });

    /// <summary>As after an error that the story can't go on from.</summary>
    [Fact]
    public void A_restart_in_the_middle_of_a_story_leads_back_to_it() => Walk(() =>
    {
        Start();
        Click(Story);
        Click("Play", "Back");
        Read("Hold her high and let her look around. She’s never been further than that post.");
        GameManager.Reset();
        _program!.Device.Resize(360, 640);
        Click(Story);
        Click("Resume");
        // Upright, the first picture shows those who talk, as the last one did.
        Until(static () => LanternPlayer.Heard.Length > 0, "Nobody goes on.");
        float angle = Camera.Main!.FieldOfView;
        Rest();
        Assert.Equal(angle, Camera.Main!.FieldOfView, 0.01f);
        Read("Eleven thousand and eight. Eleven thousand and nine. It’s catching.");
        // The ground of the words isn't empty while the wanderer walks up the hill.
        float last = 1;
        bool isUnderWay = false;
        for (int frame = 0; LanternPlayer.Heard != "For a long time there was a light on the hill."; frame++)
        {
            Assert.True(frame < 6000 && LanternPlayer.Heard.Length > 0, $"Nothing is read {frame} frames after the last words.");
            if (frame % 60 == 0) _player.GoOn();
            Run();
            // The lantern goes ahead, and the pack fades with its bearer.
            if (LanternPlayer.Find("pack(Clone)") is not { } pack || pack.Transform.Position.X > 20) continue;
            bool isAhead = LanternPlayer.Find("Lantern")!.Transform.Position.X > pack.Transform.Position.X;
            Assert.True(isAhead || !isUnderWay, "The wanderer turns on the road.");
            isUnderWay |= isAhead;
            last = pack.GetBelow<SpriteRenderer>()!.SharedMaterial!.Colour.A;
        }

        Assert.True(isUnderWay && last < 0.1f, $"The pack vanishes at {last}.");

        for (int second = 0; second < 6; second++)
        {
            Rest();
            _player.LookAround();
        }

        Assert.Equal((true, false), (_player.Seen.Contains("light"), _player.Seen.Contains("hidden light")));
    });

    /// <summary>However fast one reads.</summary>
    [Fact]
    public void Who_slept_in_the_village_is_seen_in_the_morning() => Walk(() =>
    {
        _player = new LanternPlayer("key", Run);
        Start();
        Click(Story);
        Click("Play", "Back");
        Read("That night one more chimney was smoking.");
        Click("Next chapter");
        Read("Morning: The drawer that\u00a0sticks");
        Assert.Null(LanternPlayer.Find("key"));
        Read("What do I owe you?");
        for (int second = 0; second < 6; second++) Rest();
        List<ActorControllerSpine> people = [];
        Engine.Current.Scenes.FindAll(people);
        Assert.Equal([-0.85f, 0.85f], people.Select(static one => MathF.Round(one.Transform.Position.X, 2)).Order());
        Assert.All(people, static one => Assert.Equal(1, ((IMaterialOwner)one).OwnedMaterials.First().Colour.A));
        Assert.NotNull(LanternPlayer.Find("key"));
    });

    [Fact]
    public void The_widest_windows_see_land_up_to_their_edges_and_nobody_who_waits() => Walk(() =>
    {
        Start();
        Click(Story);
        Click("Play", "Back");
        Read("Evening: One lantern, one\u00a0key");
        _program!.Device.Resize(1280, 360);
        Rest();
        List<SpriteRenderer> sheets = [];
        Engine.Current.Scenes.FindAll(sheets);
        foreach (string range in (string[])["sky", "mountains", "hills"])
        {
            float end = 0;
            foreach (Stage.Bounds sheet in sheets.Where(sheet => sheet.SceneObject.Name.EndsWith(range, StringComparison.OrdinalIgnoreCase)).Select(static sheet => sheet.Bounds).OrderBy(static sheet => sheet.Min.X))
            {
                Assert.True(SeenAt(sheet.Min.X) <= end, $"There is a gap in the {range} at {end}.");
                end = SeenAt(sheet.Max.X);

                float SeenAt(float x) => Camera.Main!.WorldToScreen(sheet.Centre with { X = x }).X;
            }

            Assert.True(end >= Screen.Width, $"The {range} ends at {end}.");
        }

        Assert.True(Camera.Main!.WorldToScreen(LanternPlayer.Find("wanderer(Clone)")!.Transform.Position).X > Screen.Width);
    });

    /// <summary>The story begins before its square has come from the disk.</summary>
    [Fact]
    public void The_window_changes_while_a_story_loads() => Walk(() =>
    {
        Start();
        Engine.Current.Assets.WaitsForLoads = false;
        Click(Story);
        Click("Play", "Back");
        Until(() =>
        {
            _program!.Device.Resize(Time.Frame % 2 == 0 ? 640 : 200, 360);
            return LanternPlayer.Find("post") is not null;
        }, "The chapter doesn't begin.");
    });

    [Fact]
    public void Clumsy_hands_lose_nothing() => Walk(() =>
    {
        const string Hint = "Then we begin with the box. Bread, apple, socks: drag it all in, before the bench gets used to it.";
        Start();
        Click(Story);
        Click("Play", "Back");
        Read(Hint);
        SceneObject bread = LanternPlayer.Find("bread")!, box = LanternPlayer.Find("box")!;
        Vector3 place = bread.Transform.Position;

        // All that lies about gives way, and nothing else.
        foreach (string thing in (string[])["house", "tree", "bread", "box", "post", "key"])
        {
            Assert.True(_player.Tap(thing));
            SeeOnBench();
        }

        // Only tapped, it gives way a little.
        Transform body = bread.Transform.Find("Body")!;
        _player.Tap("bread");
        float widest = 1;
        for (int i = 0; i < 30; i++)
        {
            Run();
            widest = Math.Max(widest, Math.Max(body.LocalScale.X, body.LocalScale.Y));
        }

        Assert.True(widest > 1.02f, $"{widest}");
        Rest();

        // Into the sky, and onto a house.
        foreach (Vector2 elsewhere in (Vector2[])[new(320, 340), new(40, 200)])
        {
            _player.Drag(bread, elsewhere);
            SeeOnBench();
        }

        // The menu comes while it is under way.
        Vector2 goal = LanternPlayer.SeenAt(box);
        _player.Send(PlatformEventKind.PointerMoved, LanternPlayer.SeenAt(bread));
        _player.Send(PlatformEventKind.ButtonDown, LanternPlayer.SeenAt(bread));
        _player.Send(PlatformEventKind.PointerMoved, goal - new Vector2(100, 0));
        Assert.NotEqual(place, bread.Transform.Position);
        Engine.Current.Scenes.Find<EpisodePlayHudDialog>()!.menuButton!.Press();
        See("Back to the catalog");
        _player.Send(PlatformEventKind.PointerMoved, goal);
        _player.Send(PlatformEventKind.ButtonUp, goal);
        SeeOnBench();

        // Left with one thing in the box.
        Click("Continue");
        Rest();
        _player.Drag(LanternPlayer.Find("apple")!, goal);
        Read("An apple. Sixty steps. Eighty, if I chew slowly.");
        Click("Menu");
        Click("Back to the catalog");
        Click(Story);
        Click("Resume");
        _said.Clear();
        Read(Hint);
        Assert.Equal([true, true, true, false], new[] { "badge", "bread", "socks", "apple" }.Select(static thing => LanternPlayer.Find(thing) is not null));

        // Left with all of them in there.
        Read("Dry socks. They count double.");
        Click("Menu");
        Click("Back to the catalog");
        Click(Story);
        Click("Resume");
        _said.Clear();
        Read("Hear that? That’s how a box creaks when it has plans.");
        Assert.Single(_said);

        void SeeOnBench()
        {
            Rest();
            Assert.Equal((place, null), (bread.Transform.Position, LanternPlayer.Find("badge")));
        }
    });

    /// <summary>Through a change of place, a menu, resized windows and falling weather, with all pixels and with fewer.</summary>
    [Theory]
    [InlineData(float.PositiveInfinity)]
    [InlineData(70_000)]
    public void A_picture_that_is_drawn_in_part_looks_like_one_that_is_drawn_whole(float mostScenePixels) => Walk(() =>
    {
        int rests = 0, parts = 0;
        Start();
        Display display = _program!.Display!;
        display.MostScenePixels = mostScenePixels;
        display.AssertSameWhenWhole(_program.Engine, frames: 7);
        _program.Engine.Steps.Add(FrameSlot.End, -1, () =>
        {
            if (display.IsResting) rests++;
            else if (display.Device.Counts.Pixels < Screen.Width * Screen.Height / 3f) parts++;
        });
        Click("Settings");
        _program.Device.Resize(480, 360);
        Rest();
        Click("close");
        UIManager.Instance!.PushDialog<Toaster>(callback: static toaster =>
            toaster.PushToaster(new ScriptSetupState { Params = new() { ["title"] = "A new chapter", ["duration"] = 1 } }));
        _program.Device.Resize(640, 360);
        Click(Story);
        Click("Play", "Back");
        Until(static () => LanternPlayer.Find("post") is not null, "The chapter doesn't begin.");
        Rest();
        Light lamp = new SceneObject("lamp").Add<Light>();
        lamp.Transform.Position = LanternPlayer.Find("post")!.Transform.Position - Vector3.UnitZ;
        for (int frame = 0; frame < 30; frame++)
        {
            lamp.Intensity = 1 - frame / 29f;
            Run();
        }

        var sparks = lamp.SceneObject.Add<ParticleSystem>();
        lamp.SceneObject.Add<ParticleRenderer>();
        Rest();
        Assert.InRange(sparks.ParticleCount, 1, 100);
        lamp.SceneObject.Destroy();
        Click("Menu");
        Click("Back to the catalog");

        // The season's camera drifts, and its places and its weather come and go.
        Click("Play");
        Until(static () => StoryReader.Find("next") is not null, "The season doesn't begin.");
        Simulation sim = GameManager.UX!.GetUXSim("marrowfen")!.Sim!;
        IScriptInspectable stage = sim.Roots.First();
        foreach ((string what, string value) in (ReadOnlySpan<(string, string)>)[("weather", "rain"), ("set", "mixing_room"), ("set", "landing")])
        {
            sim.Process(() => stage.ScriptSet(what, value));
            Rest();
        }

        _program.Device.Resize(360, 480);
        Rest();
        Assert.True(rests > 100 && parts > 100, $"{rests} pictures were left out, and {parts} were drawn in part.");
    }, isDrawn: true);

    private void Walk(Action way, bool isDrawn = false)
    {
        if (_pictures is null && !isDrawn) GoAndEnd();
        else
        {
            WindowHost.Run(window =>
            {
                _window = window;
                GoAndEnd();
            });
        }

        Assert.True(_errors.Count == 0, string.Join("\n", _errors));

        void GoAndEnd()
        {
            try
            {
                way();
            }
            finally
            {
                End();
            }
        }
    }

    private void Start(string? player = "Ann")
    {
        _program = new ProgramRun(_folder, new NullPlatform(width: 640, height: 360) { Graphics = _window?.Graphics }, player);
        _program.Engine.Assets.WaitsForLoads = true;
    }

    private void End()
    {
        _program?.Close();
        _errors.AddRange(_program?.Errors ?? []);
        _program = null;
    }

    /// <summary>Does what there is to do, twice a second.</summary>
    private void Read(string last)
    {
        Until(static () => Page is PlayingEpisodeFlowState, "The chapter doesn't begin.");
        for (int step = 0; !_said.Contains(last); step++)
        {
            Assert.True(step < 400, $"The story stands still after: {string.Join(" | ", _said)}");
            for (int frame = 0; frame < 30; frame++)
            {
                if (LanternPlayer.Heard is { Length: > 0 } text && text != _said.LastOrDefault()) _said.Add(text);
                Run();
            }

            if (!_said.Contains(last)) _player.GoOn();
        }
    }

    /// <summary>Pages fade in, and a player looks at them first. What lies further down is scrolled to.</summary>
    private Vector2 See(string label, string? beside = null)
    {
        Until(() =>
        {
            if (Time.Frame % 10 == 0 && StoryReader.IsBelow(label))
            {
                _player.Send(PlatformEventKind.PointerMoved, new(Screen.Width / 2f, Screen.Height / 2f));
                _program!.Device.Send(new PlatformEvent(PlatformEventKind.Wheel, Y: -1));
            }

            return Find(label) is not null && (beside is null || Find(beside) is not null);
        }, $"There is no {label}.");
        Rest();
        return Find(label) ?? throw new InvalidOperationException($"{label} has gone again.");
    }

    /// <param name="beside">Tells the page from another one with the same button.</param>
    private void Click(string label, string? beside = null) => _program!.Device.Click(See(label, beside), Run);

    private static Vector2? Find(string label) => StoryReader.Find(label) is { } button ? Clicks.MiddleOf(button) : null;

    private void Rest()
    {
        for (int frame = 0; frame < 60; frame++) Run();
    }

    private void Until(Func<bool> happened, string problem)
    {
        long start = Environment.TickCount64;
        for (int frame = 0; !happened(); frame++)
        {
            // The server needs real time, and much of it on a busy machine.
            Assert.True(frame < 6000 || Environment.TickCount64 - start < 60_000, $"{problem} The player is in {Page}.");
            Run();
        }
    }

    /// <summary>The server and the player's slots answer beside the frames.</summary>
    private void Run()
    {
        if (ProgramRun.IsBusy) Thread.Sleep(1);
        Engine.Current.Run(frames: 1);
        if (_pictures is not null && Time.Frame % 15 == 0) _program!.Display?.Capture().SavePng(Path.Combine(_pictures!, $"walk-{_pictureCount++:0000}.png"));
    }
}
