using System;
using System.Collections.Generic;
using System.IO;
using System.Linq;
using System.Numerics;
using System.Runtime.InteropServices;
using CV.Core;
using CV.Engine;
using CV.Hub.App;
using CV.Hub.App.FlowStates;
using CV.Hub.App.FlowStates.Episode.Common;
using CV.Hub.Core.Flow;
using CV.Hub.UI;
using CV.Ivra;
using CV.Praxel;
using Quorrel.UI;
using Stage;
using Stage.Device;
using Stage.Drawing;
using Stage.UI;
using Xunit;

namespace Lyrra.Desktop.Tests.Stories;

/// <summary>The story that the program begins with, in the hands of a player who sees the screen and has a pointer.</summary>
public sealed class MarrowfenTests : ShippedHubTest
{
    private readonly List<string> _read = [];
    private readonly List<string> _errors = [];
    private string _set = "";

    /// <summary>Each time the program is closed in the middle, it goes on with the same sentence or the same cards.</summary>
    [Fact]
    public void The_season_plays_to_its_end_through_any_number_of_breaks()
    {
        Begin("Play");
        for (int step = 0; FindWays() is { Count: > 0 } ways; step++)
        {
            string text = StoryReader.ReadDialog();
            _read.Add(text);
            CheckStage();
            // The desk says a refusal only once, and not again after a break.
            if (step % 19 == 1 && !text.Contains("No steam."))
            {
                string players = ReadPlayers();
                Engine.Current.Quit();
                Engine.Current.Run();
                Begin("Resume");
                ways = FindWays();
                Assert.Equal((text, players), (StoryReader.ReadDialog(), ReadPlayers()));
            }

            Click(ways[step % ways.Count]);
            Engine.Current.Run(frames: 3);
        }

        Assert.Empty(_errors);
        string all = string.Join('\n', _read);
        foreach (string night in (string[])["First night", "Second night", "Third night"]) Assert.Contains(night, all);
        Assert.Contains(_read[^1], (string[])["The Glass | Change.", "The Glass | …"]);

        Click(FindButtons().Find(static button => button.Text?.Text == "Back to the catalog")!);
        RunUntil(static () => HubFlow.Instance.CurrentFlowState is CatalogLandingFlowState);
        Assert.False(CVLightingManager.TintLight is { SceneObject.IsActive: true }, "The light of the stage stays on.");

        // The other ending is five minutes away.
        PlayBy("Play chapter 3");
        FindWays();
        Assert.Equal("Third night: Outlook", StoryReader.ReadDialog());
        Assert.NotEqual("", Name);
        Leave();
        PlayBy("Start again", "Details");
        FindWays();
        Assert.Equal(("First night: Fair, if possible", ""), (StoryReader.ReadDialog(), Name));
    }

    /// <summary>A scene can have moved to another set meanwhile, and a set, a person, a mood or a piece of music can have another name, or be gone.</summary>
    [Theory]
    [InlineData("attic", "polka", "hail", "landing outdoors sun")]
    [InlineData("cellar", "office", "gold", "landing office gold")]
    public void A_save_goes_on_in_a_story_that_has_changed(string set, string music, string weather, string after)
    {
        Begin("Play");
        for (int line = 0; line < 2; line++)
        {
            Click(FindWays()[0]);
            Engine.Current.Run(frames: 3);
        }

        FindWays();
        string text = StoryReader.ReadDialog(), players = ReadPlayers();
        Simulation sim = GameManager.UX!.GetUXSim("marrowfen")!.Sim!;
        IScriptInspectable stage = sim.Roots.First();
        sim.Process(() =>
        {
            foreach ((string name, string value) in (ReadOnlySpan<(string, string)>)[("set", set), ("music", music), ("weather", weather), ("prop", "hat"), ("spoke_before", "zoe")]) stage.ScriptSet(name, value);
            IScriptInspectable brack = sim.Roots.First(static one => one.Proto!.Name == "brack");
            brack.ScriptSet("mood", "gloomy");
            ((ListValue)brack.ScriptGet("clothes")!).Add("cape");
        });
        _ = HubManager.UX!.SaveGame();
        Engine.Current.Quit();
        Engine.Current.Run();

        Begin("Resume");
        FindWays();
        CheckStage();
        Assert.Equal((text, players), (StoryReader.ReadDialog(), ReadPlayers()));
        stage = GameManager.UX!.GetUXSim("marrowfen")!.Sim!.Roots.First();
        Assert.Equal(after, string.Join(' ', new[] { "set", "music", "weather" }.Select(name => $"{stage.ScriptGet(name).UnwrapGettable()}")));
        Assert.Empty(_errors);
    }

    /// <summary>A new place would stay dark until its pictures have come.</summary>
    [Fact]
    public void All_places_of_the_chapter_are_loaded_before_they_are_seen()
    {
        Begin("Play");
        FindWays();
        foreach ((string set, bool isShown) in (ReadOnlySpan<(string, bool)>)[("landing", true), ("mixing_room", true), ("cellar", false)])
            Assert.Equal((set, isShown), (set, Engine.Current.Assets.Load<SceneObject>($"marrowfen/sets/{set}").IsDone));
    }

    [Fact]
    public void Testers_complete_a_night_at_any_moment()
    {
        Begin("Play");
        List<CVButton> ways = FindWays();
        for (; ways.Count == 1; ways = FindWays())
        {
            Click(ways[0]);
            Engine.Current.Run(frames: 3);
        }

        MenuDialogs.Show<GlobalStoryMenuDialog>();
        RunUntil(static () => Dialogs.Contains(nameof(GlobalStoryMenuDialog)));
        HubDebugUtil.CompleteCurrentEpisode();
        RunUntil<CompletedEpisodeFlowState>();
        RunUntil(static () => !Dialogs.Contains(nameof(GlobalStoryMenuDialog)));
        FindWays();
        Assert.Equal("Second night: A jar of Tuesday", StoryReader.ReadDialog());

        // Before the next one begins, and while nothing moves.
        GameManager.OverrideTimeScale = 0;
        HubDebugUtil.CompleteCurrentEpisode();
        RunUntil<CompletedEpisodeFlowState>();
        RunUntil(static () => StoryReader.Find("Next chapter") is not null);
        Click((CVButton)StoryReader.Find("Next chapter")!);
        RunUntil(static () => HubFlow.Instance.CurrentFlowState is LoadingEpisodeFlowState);
        HubDebugUtil.CompleteCurrentEpisode();
        RunUntil<CompletedEpisodeFlowState>();
        Assert.False(HubDebugUtil.CanComplete);
        Assert.Empty(_errors);
    }

    /// <summary>Players who click on at once don't choose before an empty stage.</summary>
    [Fact]
    public void Who_asks_something_is_there()
    {
        Begin("Play");
        Click(FindWays()[0]);
        RunUntil(static () => Engine.Current.Scenes.Find<CVTypewriter>() is { Text.Length: > 0 });
        Engine.Current.Run(frames: 30);
        // Who begins to speak on the way in is seen at once.
        List<ActorControllerSpine> players = [];
        Engine.Current.Scenes.FindAll(players);
        Vector3 beak = players.Find(static one => one.SceneObject.Name == "brack(Clone)")!.Transform.Position - Vector3.UnitX * 0.7f;
        Assert.InRange(Camera.Main!.WorldToScreen(beak).X, 0, Screen.Width);
        for (int clicks = 0; FindButtons().Find(static button => button.UXEvent == "choice_2") is null; clicks++)
        {
            Assert.True(clicks < 100);
            if (FindButtons().Find(static button => button.UXEvent == "next") is { } next) Click(next);
            Engine.Current.Run(frames: 6);
        }

        Assert.StartsWith("brack(Clone) at 1.6 ", ReadPlayers(settle: 60));
    }

    /// <summary>The second click was meant for what stood there before.</summary>
    [Fact]
    public void Double_clicks_skip_nothing_that_is_short()
    {
        Begin("Play");
        while (_read.Count < 40 && !_read.Exists(static text => text.StartsWith("ORDER FOR TOMORROW")))
        {
            Vector2 place = Clicks.MiddleOf(FindWays()[0]);
            _read.Add(StoryReader.ReadDialog());
            Device.Click(place);
            Engine.Current.Run(frames: 14);
            Device.Click(place);
        }

        Assert.Contains("The Glass | Rain.", _read);
        foreach (string paper in (string[])["ON DUTY", "ORDER FOR TOMORROW"]) Assert.Contains(_read, text => text.StartsWith(paper));
    }

    /// <summary>The jar shines for a minute. Who reads for longer misses neither the sun nor a line.</summary>
    [Fact]
    public void The_sun_waits_for_slow_readers()
    {
        const int longer = 61 * 60;
        Begin("Play");
        FindWays();
        HubDebugUtil.CompleteCurrentEpisode();
        CVButton next = FindWays()[0];
        while (!StoryReader.ReadDialog().Contains("all my life"))
        {
            if (StoryReader.ReadDialog().Contains("on my face")) Engine.Current.Run(frames: longer);
            Click(next);
            Engine.Current.Run(frames: 3);
            next = FindWays()[0];
        }

        CheckStage();
        Engine.Current.Run(frames: longer);
        Assert.Contains("all my life", StoryReader.ReadDialog());
    }

    /// <summary>Neither for those who click on at once, nor for those who come back to it.</summary>
    [Fact]
    public void The_sun_never_jumps()
    {
        Begin("Play");
        FindWays();
        HubDebugUtil.CompleteCurrentEpisode();
        while (FindWays() is var ways && !StoryReader.ReadDialog().Contains("Just a crack")) Click(ways[0]);
        for (int frame = 0; !StoryReader.ReadDialog().Contains("asleep"); frame++)
        {
            if (frame % 5 == 0 && FindButtons().Find(static button => button.UXEvent is "next" or "choice_1") is { } next) Click(next);
            float before = Sun!.Value;
            Engine.Current.Run(frames: 1);
            Assert.Equal(before, Sun.Value, 0.15f);
        }

        Engine.Current.Quit();
        Engine.Current.Run();
        Begin("Resume");
        RunUntil(static () => Sun is not null);
        Assert.True(Sun > 0.9f, $"It comes back with {Sun}.");
        Assert.Empty(_errors);
    }

    /// <summary>Its story is being left: it would come again for a moment, while the loading screen does.</summary>
    [Theory]
    [InlineData("Back to the catalog")]
    [InlineData("Start again", "Start again")]
    [InlineData("Settings", "Language", "Leave")]
    public void A_letter_behind_the_menu_stays_back(params string[] ways)
    {
        Begin("Play");
        FindWays();
        CanvasGroup letter = UIManager.Instance!.TopDialog!.Transform.Children.Select(static part => part.SceneObject.Get<CanvasGroup>()).OfType<CanvasGroup>().First();
        foreach (string label in (string[])["Menu", .. ways])
        {
            RunUntil(() => StoryReader.Find(label) is not null);
            Engine.Current.Run(frames: 30);
            Device.Click(Clicks.MiddleOf(StoryReader.Find(label)!));
        }

        for (int frames = 0; letter.IsAlive && frames < 60; frames++)
        {
            Assert.Equal(0, letter.Alpha);
            Engine.Current.Run(frames: 1);
        }
    }

    [Fact]
    public void All_seats_stay_in_view_when_the_window_changes()
    {
        Begin("Play");
        FindWays();
        float wide = Camera.Main!.FieldOfView;
        Device.Resize(1024, 768);
        Engine.Current.Run(frames: 1);
        Assert.True(Camera.Main.FieldOfView > wide + 5, $"{Camera.Main.FieldOfView} degrees, after {wide}");
    }

    /// <summary>Not one frame shows the part of the stage that another window saw.</summary>
    [Fact]
    public void A_tall_window_looks_at_the_speaker_at_once()
    {
        Begin("Play");
        Click(FindWays()[0]);
        FindWays();
        foreach ((int width, int height, float middle) in ((int, int, float)[])[(390, 844, 0.775f), (1280, 720, 0), (720, 1280, 0.775f), (1280, 720, 0)])
        {
            Device.Resize(width, height);
            Engine.Current.Run(frames: 1);
            // The camera drifts a little.
            Assert.Equal(middle, Camera.Main!.Transform.Position.X, 0.15f);
        }
    }

    /// <summary>Neither people who have just come to rest nor things of an earlier place come along.</summary>
    [Fact]
    public void What_belongs_to_one_place_stays_there()
    {
        Begin("Play");
        Device.Resize(390, 844);
        CVButton next = FindWays()[0];
        while (!StoryReader.ReadDialog().Contains("always eastwards")) next = GoOn();
        GameUX ux = GameManager.UX!;
        SimObject[] all = [.. ux.GetUXSim("marrowfen")!.Sim!.Roots];
        SimObject stage = all[0], brack = all[1];
        Change(brack, "seat", 5);
        RunUntil(() => IsWalking(brack));
        RunUntil(() => !IsWalking(brack));
        next = GoOn();
        Assert.DoesNotContain("brack", ReadPlayers());

        // The boot stands in the mixing room alone.
        Device.Resize(1280, 720);
        Engine.Current.Run(frames: 3);
        Change(stage, "prop", "boot");
        next = GoOn();
        Change(stage, "set", "landing");
        GoOn();
        Device.Resize(390, 844);
        Engine.Current.Run(frames: 10);
        Assert.Empty(_errors);

        CVButton GoOn()
        {
            Click(next);
            Engine.Current.Run(frames: 3);
            return FindWays()[0];
        }

        bool IsWalking(SimObject person) => ScriptConvert.Convert<bool>(ux.Manager.GetUXForSim(person).ScriptGet("is_walking"));

        static void Change(SimObject one, string name, object value) => one.Sim!.Process(() => one.ScriptSet(name, value));
    }

    [Fact]
    public void A_speaker_is_heard_while_the_line_is_written()
    {
        Begin("Play");
        CVAudioManager.SetMusicVolume(0);
        CVButton next = FindWays()[0];
        string file = Path.Combine(Folder, "line.wav");
        Engine.Current.Sound.RecordTo(file);
        Click(next);
        Engine.Current.Run(frames: 9 * 60);
        // Ends the first one.
        Engine.Current.Sound.RecordTo(Path.Combine(Folder, "rest.wav"));
        short[] sound = MemoryMarshal.Cast<byte, short>(File.ReadAllBytes(file).AsSpan(44)).ToArray();
        // Crickets chirp now and then.
        double rest = new double[] { 4, 5, 6, 7 }.Min(Loudness);
        Assert.True(Loudness(1.5) > rest * 3, $"{Loudness(1.5)} while it is written, {rest} afterwards");

        double Loudness(double second) => Math.Sqrt(sound.Skip((int)(second * 96_000)).Take(96_000).Average(static sample => (double)sample * sample));
    }

    /// <summary>The name that the player has written on the duty list.</summary>
    private static string Name => $"{HubManager.UX!.GetUXSim("marrowfen")!.Sim.ScriptGet("name").UnwrapGettable()}";

    /// <summary>The size of the one that was in the jar, where the cellar is there.</summary>
    private static float? Sun => GameManager.UX is { } ux && ux.GetUXSim("marrowfen")?.Sim?.Roots.FirstOrDefault() is { } stage
        && ux.Manager.GetUXForSim(stage).ScriptGetOrDefault<object>("body").ScriptGetOrDefault<object>("game_object").ScriptGetOrDefault<object>("day") is { } day
        ? ScriptConvert.Convert<float>(day.ScriptGet("scale").ScriptGet("x")) : null;

    private void Begin(string button)
    {
        Start("Ann");
        RunUntilCatalog();
        PlayBy(button);
        Stage.Log.Written += entry =>
        {
            if (entry.Kind is LogKind.Error or LogKind.Exception) _errors.Add(entry.Text);
        };
    }

    /// <param name="ways">The labels of buttons on the way to the story. Of those that are there, the first one is pressed.</param>
    private void PlayBy(params string[] ways)
    {
        // Pages take some time to come and go.
        RunUntil(() =>
        {
            if (Time.Frame % 30 == 0 && ways.Select(label => FindButtons().FindLast(one => one.Text?.Text == label)).OfType<CVButton>().FirstOrDefault() is { } way)
                Click(way);
            return HubFlow.Instance.CurrentFlowState is PlayingEpisodeFlowState;
        }, $"the story behind {string.Join(" or ", ways)}");
    }

    /// <summary>The buttons that lead on in the story, once they are there. None at the end of the season.</summary>
    private List<CVButton> FindWays()
    {
        List<CVButton> ways = [];
        bool isOver = false;
        RunUntil(() =>
        {
            if (HubFlow.Instance.CurrentFlowState is CompletedEpisodeFlowState && Time.Frame % 30 == 0)
            {
                if (FindButtons().Find(static button => button.Text?.Text == "Next chapter") is { } next) Click(next);
                else isOver = Buttons.Contains("Back to the catalog");
            }

            CheckPicture();
            ways = HubFlow.Instance.CurrentFlowState is PlayingEpisodeFlowState
                ? FindButtons().FindAll(static button => button.UXEvent == "next" || button.UXEvent.StartsWith("choice_"))
                : [];
            return isOver || ways.Count > 0;
        }, $"a way on after \"{_read.LastOrDefault()}\"");
        // Until all of it has come.
        Engine.Current.Run(frames: 30);
        if (Engine.Current.Scenes.Find<CVTypewriter>() is not { Done: false }) return ways;
        // The first click completes the text.
        Click(ways[0]);
        return FindWays();
    }

    /// <summary>The set of the scene stands there, and no other. In a new one all players are at their places.</summary>
    private void CheckStage()
    {
        GameUX ux = GameManager.UX!;
        SimObject stage = ux.GetUXSim("marrowfen")!.Sim!.Roots.First();
        string set = ScriptConvert.Convert<string>(stage.ScriptGet("set"))!;
        object? body = ux.Manager.GetUXForSim(stage).ScriptGet("body").ScriptGet("game_object");
        foreach ((string sheet, bool isThere) in (ReadOnlySpan<(string, bool)>)[("village", set is "landing" or "feast"), ("string", set == "feast"), ("boiler", set == "mixing_room"), ("vault", set == "cellar")])
            Assert.True(isThere == body.ScriptGetOrDefault<object>(sheet) is not null, $"{sheet} in {set}");
        foreach (SimObject player in ux.GetUXSim("marrowfen")!.Sim!.Roots.Skip(1))
            Assert.False(set != _set && ScriptConvert.Convert<bool>(ux.Manager.GetUXForSim(player).ScriptGet("is_walking")), $"{player.Proto?.Name} walks into or out of {set}");
        _set = set;
        if ($"{stage.ScriptGet("weather").UnwrapGettable()}" == "gold" && set == "cellar") Assert.True(Sun > 0, "The jar is open, and no sun shines.");
    }

    /// <summary>The lamps of the catalog are off from the first frame on, and players never stand before an empty picture.</summary>
    private static void CheckPicture()
    {
        if (GameManager.UX is not { } ux || ux.GetUXSim("marrowfen")?.Sim?.Roots.FirstOrDefault() is not { } stage || ux.Manager.GetUXForSim(stage) is not { } view) return;
        Assert.Null(CVLightingManager.CurrentRenderSettings);
        if (view.ScriptGetOrDefault<string>("shown") is { Length: > 0 } set) Assert.True(view.ScriptGet("body").ScriptGetOrDefault<object>("game_object") is not null, $"After {set} there is nothing.");
    }

    /// <summary>Who is on the stage, where, in which clothes, and to which side each looks, when all have come to their seats.</summary>
    private static string ReadPlayers(int settle = 8 * 60)
    {
        Engine.Current.Run(frames: settle);
        List<ActorControllerSpine> players = [];
        Engine.Current.Scenes.FindAll(players);
        return string.Join('\n', players.Where(static one => Math.Abs(one.Transform.Position.X) < 6).OrderBy(static one => one.SceneObject.Name).Select(static one =>
            $"{one.SceneObject.Name} at {one.Transform.Position.X:0.0} in {string.Join('+', one.ActiveSkin!)} looks {(one.skeleton!.Skeleton!.ScaleX < 0 ? "left" : "right")}"));
    }

    /// <summary>Lets no frames pass: the story goes on with the test's own.</summary>
    private new void Click(CVButton button) => Device.Click(Clicks.MiddleOf(button));
}
