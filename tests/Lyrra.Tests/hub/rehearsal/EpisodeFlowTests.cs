using System;
using System.IO;
using System.Linq;
using System.Text;
using System.Threading;
using System.Threading.Tasks;
using CV.Core.SaveService;
using CV.Engine;
using CV.Hub.App;
using CV.Hub.App.FlowStates.Episode.Common;
using CV.Hub.Core;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces.PlayerSpecific;
using CV.Hub.Core.DataProviders.CVOrmelle;
using CV.Hub.Core.Flow;
using CV.Hub.Core.SaveState;
using CV.Hub.UI;
using CV.Ivra;
using CV.Praxel;
using Lyrra.Source.Hub.Core.Util;
using Lyrra.Tests.Platform;
using Lyrra.Workshop.Stories;
using Stage.Device;
using Stage.Platform;
using Stage.Web;
using Xunit;

namespace Lyrra.Tests.Hub;

/// <summary>Into a story, on to the next chapter, and back.</summary>
[Collection("Engine")]
public class EpisodeFlowTests : RehearsalHub
{
    private const string Catalog = "HubBottomBarDialog HudCard ListingsCard";

    public EpisodeFlowTests()
    {
        Run(seconds: 12);
        Assert.Equal(("CatalogLanding", Catalog), (State, Dialogs));
        TakeLog();
    }

    private string? Episode => (HubFlow.Instance.CurrentFlowState as IEpisodeFlowState)?.EpisodeEntry?.Identifier;

    [Fact]
    public void A_story_comes_and_goes()
    {
        Play(Series);
        Run(seconds: 1);
        Assert.Equal("EpisodeLoadingCard", Dialogs);
        Run(seconds: 5);
        Assert.Equal(("PlayingEpisode", "PlayHudCard", true), (State, Dialogs, Simulation is not null));
        Do("episode.userexit");
        Run(seconds: 1);
        Assert.Equal("LoadingCard", Dialogs.Split(' ')[^1]);
        Run(seconds: 6);
        Assert.Equal(("CatalogLanding", Catalog, null), (State, Dialogs, Simulation));
        Assert.True(Slots.Stored.ContainsKey("a"));
    }

    [Fact]
    public void Quick_presses_begin_one_story()
    {
        Play(Series);
        Play(Series);
        Do("navigate.settings");
        Run(seconds: 0.1);
        Play(Episodes[1]);
        Do("navigate.settings");
        Run(seconds: 10);
        Assert.Equal(("PlayingEpisode", "e1"), (State, Episode));
        Do("episode.userexit");
        Do("episode.userexit");
        Do("episode.restartseries");
        Run(seconds: 10);
        Assert.Equal(("CatalogLanding", Catalog), (State, Dialogs));
    }

    [Fact]
    public void One_chapter_leads_to_the_next()
    {
        var telemetry = new FakeProvider(TelemetryScope.Shared);
        Telemetry.Cleanup();
        Telemetry.AddTelemetryProvider(telemetry);
        Play(Series);
        Run(seconds: 6);
        string? session = HubSessionsUtil.CurrentStorySessionID;
        Tell(EpisodeEvents.EpisodeEndEventName);
        Run(seconds: 3);
        Assert.Equal(("CompletedEpisode", "CompleteCard"), (State, Dialogs));
        Do("episode.nextepisode", Episodes[0], Episodes[1]);
        Run(seconds: 8);
        Assert.Equal(("PlayingEpisode", "e2", session), (State, Episode, HubSessionsUtil.CurrentStorySessionID));

        // The second one leads on by itself, and leaves its data until the story is left.
        Tell(EpisodeEvents.EpisodeEndEventName);
        Run(seconds: 12);
        Assert.Equal(("PlayingEpisode", "e3", true), (State, Episode, GameProtoData.GetLoadedData("e2") is not null));
        Tell(EpisodeEvents.EpisodeEndEventName);
        Run(seconds: 3);
        Do("episode.nextepisode", Episodes[2], Episodes[3]);
        Run(seconds: 3);
        Assert.Equal("CompletedEpisode", State);
        Do("episode.userexit");
        Run(seconds: 8);
        Assert.Equal(("CatalogLanding", "", null), (State, HubSessionsUtil.CurrentStorySessionID, GameProtoData.GetLoadedData("e2")));
        const string Chapter = "chapter_start chapter_complete";
        Assert.Equal(
            $"story_gameplay_start {Chapter} {Chapter} {Chapter} chapter_quit",
            string.Join(' ', telemetry.Events.Select(static text => text.Split(' ')[0])));
    }

    [Fact]
    public void A_simulation_that_fails_once_leaves_nothing_behind()
    {
        HubManager.UX!.SpawnUXSim("lantern", new ProtoUXSimulation());
        FailToPlay();
        Play(Series);
        Run(seconds: 10);
        Assert.Equal(("PlayingEpisode", "PlayHudCard"), (State, Dialogs));
    }

    /// <summary>The other story would be saved in the place of the player's.</summary>
    [Fact]
    public void Another_story_does_not_step_in_for_missing_data()
    {
        Play(Series);
        Run(seconds: 6);
        Do("episode.userexit");
        Run(seconds: 8);
        byte[] saved = Slots.Stored["a"];
        string data = Path.Combine(Folder, "content/stories/lantern-1");
        GameProtoData.LoadData("other", new Tale().Write());
        File.Move(data, data + "x");
        FailToPlay();
        Assert.Contains(TakeLog(), static line => line.Contains("UX Sim is null, failing to start."));
        Assert.Same(saved, Slots.Stored["a"]);
        File.Move(data + "x", data);
        Play(Series);
        Run(seconds: 10);
        Assert.Equal("PlayingEpisode", State);
    }

    [Fact]
    public void A_chapter_waits_for_its_files()
    {
        const string Assets = "stories/lantern/assets.json", Entry = "\"type\": \"EpisodeAssets\", \"file\": \"begin.json\"";
        Write(Assets, $$"""{ "assets": { "lantern/begin": { {{Entry}}, "bundle": "lost.zip" } } }""");
        FailToPlay();
        Write(Assets, $$"""{ "assets": { "lantern/begin": { {{Entry}} } } }""");
        Play(Series);
        Run(seconds: 10);
        Assert.Equal("PlayingEpisode", State);
    }

    /// <summary>The story was updated, and the catalog that the player looks at is older. A server that is out of order has no newer one.</summary>
    [Theory]
    [InlineData(true, 404, 1)]
    [InlineData(false, 404, 1)]
    [InlineData(false, 503, 0)]
    public void Files_that_have_gone_lead_to_a_new_catalog(bool isOfAssets, int status, int newCatalogs)
    {
        using var server = new LocalServer(request => request.Send(Encoding.ASCII.GetBytes($"HTTP/1.1 {status} \r\nContent-Length: 0\r\n\r\n")));
        GameContentManager.AssetsRoot = server.Address;
        if (isOfAssets) TakeCatalog();
        RunUntil(static () => !LoadManager.Instance.Unfinished.Any());
        Play(Series);
        RunUntil(() => Shown<HubErrorDialog>().Any());
        GameContentManager.AssetsRoot = null;
        Assert.Equal(newCatalogs, NewCatalogs);
    }

    /// <summary>A file that a power cut has damaged may still be read, as a story without its beginning.</summary>
    [Fact]
    public void Kept_data_that_do_not_start_are_fetched_anew()
    {
        StoryBuilder.Write(new Blank(), out byte[] blank);
        ProtoDataCache.WriteVersion("lantern-1", new MemoryStream(blank));
        using var server = new SlowServer(File.ReadAllBytes(Path.Combine(Folder, "content/stories/lantern-1")));
        for (int part = 0; part < SlowServer.Parts; part++) server.Next();
        FailToPlay();
        Play(Series);
        RunUntil(static () => State == "PlayingEpisode");
    }

    [Fact]
    public void A_series_whose_files_come_late_has_them_at_the_next_visit()
    {
        Write("stories/a/assets.json", """{ "assets": { "a/page": { "type": "EpisodeAssets", "file": "page.json" } } }""");
        Do("navigate.settings");
        Run(seconds: 3);
        Do("navigate.back");
        Run(seconds: 3);
        Assert.Equal(("CatalogLanding", true), (State, AddressablesManager.Exists("a/page")));
    }

    [Fact]
    public void A_save_that_cannot_be_read_is_left_alone()
    {
        Slots.Stored["a"] = [1, 2, 3];
        Slots.Cloud.Answering = Answering.Failing;
        FailToPlay();
        Assert.Equal([1, 2, 3], Slots.Stored["a"]);
    }

    /// <summary>The load takes longer than any limit while nobody looks.</summary>
    [Fact]
    public void A_load_waits_for_a_program_in_the_background()
    {
        Slots.Cloud.Answering = Answering.Never;
        Play(Series);
        Run(seconds: 1);
        Slots.Cloud.Answering = Answering.AtOnce;
        Platform.Send(new PlatformEvent(PlatformEventKind.Paused));
        Engine.Run(frames: 600 * Second);
        Platform.Send(new PlatformEvent(PlatformEventKind.Resumed));
        Run(seconds: 20);
        Assert.Equal("PlayingEpisode", State);
    }

    /// <summary>Each part comes well within the limit, but the whole takes twice as long.</summary>
    [Fact]
    public void A_story_may_come_slowly()
    {
        using var server = new SlowServer(File.ReadAllBytes(Path.Combine(Folder, "content/stories/lantern-1")));
        Play(Series);
        for (int part = 1; part <= SlowServer.Parts; part++)
        {
            RunUntil(() => server.Waits == part);
            Run(seconds: 200);
            Assert.Equal("LoadingEpisode", State);
            long received = LoadManager.Instance.ReceivedBytes;
            server.Next();
            // The part travels in real time.
            RunUntil(() => LoadManager.Instance.ReceivedBytes != received);
        }

        RunUntil(static () => State == "PlayingEpisode");
    }

    [Fact]
    public void A_story_that_never_comes_is_given_up()
    {
        using (var server = new SlowServer(File.ReadAllBytes(Path.Combine(Folder, "content/stories/lantern-1"))))
        {
            Play(Series);
            RunUntil(() => server.Waits == 1);
            // Time in the background doesn't count.
            Platform.Send(new PlatformEvent(PlatformEventKind.Paused));
            Engine.Run(frames: 600 * Second);
            Platform.Send(new PlatformEvent(PlatformEventKind.Resumed));
            Run(seconds: 290);
            Assert.Equal("LoadingEpisode", State);
            Run(seconds: 40);
            Assert.Equal(("CatalogLanding", null, true), (State, Simulation, Shown<HubErrorDialog>().Any()));
            for (int part = 0; part < SlowServer.Parts; part++) server.Next();
            Run(seconds: 5);
            Assert.Null(GameProtoData.LoadedData);
        }

        Shown<HubErrorDialog>().Single().OkButton!.Press();
        Run(seconds: 5);
        Play(Series);
        Run(seconds: 10);
        Assert.Equal("PlayingEpisode", State);
    }

    [Fact]
    public void A_series_begins_again_without_its_save()
    {
        PlayTwoChapters();
        Do("episode.restartseries");
        Run(seconds: 1);
        Shown<HubConfirmDialog>().Single().ConfirmButton!.Press();
        Run(seconds: 12);
        Assert.Equal(("PlayingEpisode", "e1", 1), (State, Episode, ((IPlayerState)Episodes[0]).StartsCount - ((IPlayerState)Episodes[0]).CompletesCount));
        Assert.True(HubManager.UX!.Manager.Now - Simulation!.Now < TimeSpan.FromSeconds(1));
    }

    /// <summary>Meanwhile nobody counts as signed in.</summary>
    [Fact]
    public void What_is_saved_while_a_token_is_renewed_reaches_its_player()
    {
        Play(Series);
        Run(seconds: 20);
        SignIn.Answering = Slots.Cloud.Answering = Answering.Late;
        CVOrmelleManager.RequestInvalidateAccessToken("key", false);
        Run(seconds: 1);
        Assert.Null(HubManager.UX!.PlayerId);
        Task<bool> save = HubManager.UX.SaveSim(Episodes[1], Simulation);
        Run(seconds: 20);
        Assert.True(save.IsCompleted);
        Do("episode.userexit");
        Run(seconds: 30);
        Assert.NotNull(ContentProjectState.FromByteArray(Slots.Stored["a"])!.GetEpisodeSim(("a", "s", "e2")));
        TakeLog();
    }

    /// <summary>The new beginning would go on with it.</summary>
    [Fact]
    public void A_series_whose_save_stays_does_not_begin_again()
    {
        PlayTwoChapters();
        ReplayHelper.ReplaySeries(Series);
        Slots.Cloud.Answering = Answering.Failing;
        Run(seconds: 30);
        Assert.Equal(("CatalogLanding", true), (State, Shown<HubErrorDialog>().Any()));
        Assert.Equal("e2", Series.GetCurrentSeason()?.GetCurrentEpisode()?.Identifier);
    }

    /// <summary>Without the page there would be nothing to press.</summary>
    [Fact]
    public void A_chapter_without_its_last_page_leads_to_the_catalog()
    {
        Play(Series);
        Run(seconds: 6);
        Tell(EpisodeEvents.EpisodeEndEventName);
        Run(seconds: 3);
        UIManager.Instance!.ReleaseDialog(Shown<EpisodeCompleteDialog>().Single());
        Run(seconds: 10);
        Assert.Equal("CatalogLanding", State);

        Play(Episodes[0]);
        Run(seconds: 8);
        Screens.Answering = Answering.Never;
        Tell(EpisodeEvents.EpisodeEndEventName);
        Run(seconds: 60);
        Assert.Equal("CatalogLanding", State);
    }

    private static void Play(object entry) => Do("navigate.playepisode", entry);

    private void PlayTwoChapters()
    {
        Play(Series);
        Run(seconds: 30);
        Tell(EpisodeEvents.EpisodeEndEventName);
        Run(seconds: 3);
        Do("episode.nextepisode", Episodes[0], Episodes[1]);
        Run(seconds: 8);
        Assert.Equal(("PlayingEpisode", "e2"), (State, Episode));
    }

    private void FailToPlay()
    {
        Play(Series);
        Run(seconds: 12);
        Slots.Cloud.Answering = Answering.AtOnce;
        Run(seconds: 12);
        Assert.Equal(("CatalogLanding", null), (State, Simulation));
        foreach (HubErrorDialog error in (HubErrorDialog[])[.. Shown<HubErrorDialog>()]) error.OkButton!.Press();
        Run(seconds: 5);
        Assert.Equal(Catalog, Dialogs);
    }

    private sealed class Blank : Story
    {
        public override string Project => "lantern";

        public override GameProtoData Write() => new();
    }

    /// <summary>Sends the story in parts, each when the test says so. There is nothing else: frames would wait for the files of its page.</summary>
    private sealed class SlowServer : IDisposable
    {
        public const int Parts = 3;

        private readonly SemaphoreSlim _next = new(0);
        private readonly LocalServer _server;
        private volatile int _waits;

        public SlowServer(byte[] file)
        {
            _server = new LocalServer(Answer);
            GameContentManager.AssetsRoot = _server.Address;

            void Answer(LocalRequest request)
            {
                if (request.Path != "/lantern-1")
                {
                    request.Send("HTTP/1.1 404 Not Found\r\nContent-Length: 0\r\n\r\n"u8);
                    return;
                }

                request.Send(Encoding.ASCII.GetBytes($"HTTP/1.1 200 OK\r\nContent-Length: {file.Length}\r\n\r\n"));
                foreach (byte[] part in file.Chunk(file.Length / Parts + 1))
                {
                    _waits++;
                    _next.Wait();
                    request.Send(part);
                }
            }
        }

        /// <summary>The part that hasn't come yet.</summary>
        public int Waits => _waits;

        public void Next() => _next.Release();

        public void Dispose()
        {
            GameContentManager.AssetsRoot = null;
            _next.Release(Parts);
            _server.Dispose();
        }
    }
}
