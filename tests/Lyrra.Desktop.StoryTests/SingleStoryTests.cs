using System;
using System.Collections.Generic;
using System.IO;
using System.Linq;
using System.Numerics;
using System.Text.RegularExpressions;
using Corvane.Kelvar.UI;
using CV.Core;
using CV.Engine;
using CV.Ivra;
using CV.Praxel;
using Quorrel.UI;
using Stage;
using Stage.Device;
using Stage.Drawing;
using Stage.Platform;
using Stage.Tests;
using Stage.Text;
using Stage.UI;
using Xunit;

namespace Lyrra.Desktop.Tests.Stories;

/// <summary>Stories in the hands of their authors. With STAGE_PICTURES, pictures of their ways are written to that folder.</summary>
[Collection("Engine")]
public sealed class SingleStoryTests : IDisposable
{
    private readonly List<string> _accounts = [], _said = [], _titles = [];

    public void Dispose()
    {
        GameProtoData.ClearLoadedData();
        UXManager.OverrideGameConfig(null);
        StringTableManager.Instance.Tables = null;
    }

    [Theory]
    [InlineData("lantern", "post", "For a long time there was a light on the hill.")]
    [InlineData("lantern", "key", "That night one more chimney was smoking.")]
    [InlineData("marrowfen", "", "", "First night: Fair, if possible")]
    [InlineData("marrowfen/night_3", "", "", "Third night: Outlook")]
    // Sets that lack things of the scenes, in windows that look for those things.
    [InlineData("marrowfen/night_2", "", "", "Second night: A jar of Tuesday", "landing")]
    [InlineData("marrowfen/night_3", "", "", "Third night: Outlook", "cellar")]
    public void The_chapter_plays_to_its_end_and_begins_anew(string story, string gift, string last, string? title = null, string? set = null)
    {
        var errors = new List<string>();
        if (Environment.GetEnvironmentVariable("STAGE_PICTURES") is { } folder)
        {
            WindowHost.Draw(1280, 720, (engine, display) => Play(engine, story, new LanternPlayer(gift, () => engine.Run(frames: 1)), name => display.Capture().SavePng(Path.Combine(folder, $"{story.Replace('/', '-')}-{gift}-{name}.png"))),
                components: [typeof(CVLight).Assembly, typeof(Options).Assembly]);
            return;
        }

        string sound = Path.GetTempFileName();
        var player = new LanternPlayer(gift, static () => Engine.Current.Run(frames: 1));
        using (var engine = new Engine(new EngineSettings { Platform = gift == "key" || set is not null ? new NullPlatform(1 / 60.0, 390, 844) : new NullPlatform(), Components = [typeof(CVLight).Assembly, typeof(Options).Assembly] }))
        {
            Log.Output = null;
            Log.Written += entry =>
            {
                if (entry.Kind is not LogKind.Log) errors.Add(entry.Text);
            };
            engine.Sound.RecordTo(sound);
            Play(engine, story, player, null, set);
        }

        Assert.Empty(errors);
        if (title is not null) Assert.Equal([title, title], _titles);
        Assert.True(File.ReadAllBytes(sound).AsSpan(44).ContainsAnyExcept((byte)0), "There is no music.");
        File.Delete(sound);
        if (last.Length == 0) return;
        Assert.Equal(last, _said[^1]);
        Assert.Superset(new HashSet<string> { "toast", "pointer", "arrow", "badge: 1", "badge: 2", "badge: 3", gift == "post" ? "tooltip: Oil" : "tooltip: Soup" }, player.Seen);
        Assert.Equal(gift == "post", player.Seen.Contains("light"));
        Assert.DoesNotContain("hidden light", player.Seen);
        // A thumb needs as much.
        Assert.True(player.Room > 44, $"{player.Room}");
    }

    [Fact]
    public void Another_name_is_answered_with_those_that_there_are()
    {
        string catalog = File.ReadAllText(Path.Combine(new ApplicationSettings().DataFolder, "content/stories/catalog.json"));
        IEnumerable<string> names = Regex.Matches(catalog, "\"(project_name|protodata_entrypoint)\": \"(?<name>[^\"]+)").Select(static match => match.Groups["name"].Value).Distinct();
        string[] answer = Assert.Throws<UsageException>(static () => SingleStory.Find("nonsense")).Message.TrimEnd('.').Split(". There are: ");
        Assert.Equal("There is no story \"nonsense\"", answer[0]);
        Assert.Equal(names.Order(), answer[1].Split(", ").Order());
    }

    private void Play(Engine engine, string story, LanternPlayer player, Action<string>? show, string? set = null)
    {
        AddressablesManager.Start(engine);
        StringTableManager.Instance.Tables = new EngineStringTables(engine.Localizer);
        using var server = new ContentServer(engine.Assets.Folder, port: 0);
        SingleStory.Find(story).Offer(server);
        engine.Scenes.Load(SingleStory.Scene);
        EngineTest.RunUntil(static () => CVLightingManager.CurrentLightSet is not null);
        Assert.Equal(new Colour32(0x14, 0x11, 0x1F), Camera.Main!.Background.ToColor32());

        GameUX first = Begin();
        show?.Invoke("start");
        // The places of later scenes, too.
        if (story == "marrowfen") Assert.True(engine.Assets.Load<SceneObject>("marrowfen/sets/mixing_room").IsDone);
        string heard = "";
        EventAction[] ears = [.. new[] { "application_paused", "application_resumed" }.Select(name => new EventAction(first.Manager, (_, _) => heard += $"{name} ").Subscribe(name))];
        foreach (PlatformEventKind kind in (PlatformEventKind[])[PlatformEventKind.Paused, PlatformEventKind.Resumed])
        {
            ((NullPlatform)engine.Platform).Send(new PlatformEvent(kind));
            engine.Run(frames: 1);
        }

        Assert.Equal("application_paused application_resumed ", heard);
        foreach (bool isBlurred in (bool[])[true, false])
        {
            KelvarUIManager.Instance!.ToggleBlur(isBlurred);
            Assert.Equal(isBlurred, Camera.Main!.SceneObject.Get<CVTiltShift>()!.Enabled);
            engine.Run(frames: 1);
            if (isBlurred) show?.Invoke("blurred");
        }

        GC.KeepAlive(ears);
        for (int step = 0; GameManager.UX == first; step++)
        {
            Assert.True(step < 600, $"The story stands still at: {string.Join(" | ", ReadScreen(engine))}");
            if (step % 10 == 9) show?.Invoke($"{step:000}");
            for (int frame = 0; frame < 30 && GameManager.UX == first; frame++)
            {
                if (LanternPlayer.Heard is { Length: > 0 } text && text != _said.LastOrDefault()) _said.Add(text);
                engine.Run(frames: 1);
            }

            if (GameManager.UX != first) break;
            // As if the scene had moved there.
            if (set is not null && first.GetUXSim("marrowfen")!.Sim is { } sim) sim.Process(() => sim.Roots.First().ScriptSet("set", set));
            if (story == "lantern") player.GoOn();
            else Press(engine, step);
        }

        show?.Invoke("title");
        Assert.NotSame(first, Begin());
        show?.Invoke("anew");
        Assert.Single(_accounts.Distinct());

        // Until the story shows something that can be pressed.
        GameUX Begin()
        {
            EngineTest.RunUntil(() =>
            {
                if (engine.Scenes.Find<TitleDialog>()?.ClientVersionLabel?.Text is { } text && text.Contains(" - ") && !_accounts.Contains(text)) _accounts.Add(text);
                return GameManager.UX is not null && UIManager.Instance is { ShowingTitleDialog: false } && FindWay(engine) is not null;
            });
            engine.Run(frames: 60);
            _titles.AddRange(ReadScreen(engine).Where(static text => text.Contains(" night: ")));
            return GameManager.UX!;
        }
    }

    private static IEnumerable<string> ReadScreen(Engine engine)
    {
        List<MeshText> texts = [];
        engine.Scenes.FindAll(texts);
        return texts.Select(static text => text.Text);
    }

    private static void Press(Engine engine, int step)
    {
        if (FindWay(engine, step) is { } place) engine.Platform.Click(place, () => engine.Run(frames: 1));
    }

    /// <summary>Where a player presses who wants to go on.</summary>
    private static Vector2? FindWay(Engine engine, int step = 0)
    {
        List<CVButton> buttons = [];
        engine.Scenes.FindAll(buttons);
        buttons.RemoveAll(static button => !button.IsInteractable || !(button.UXEvent == "next" || button.UXEvent?.StartsWith("choice_") == true));
        // Some choices lead in a circle.
        return buttons.Count > 0 ? Clicks.MiddleOf(buttons[step % buttons.Count]) : null;
    }
}
