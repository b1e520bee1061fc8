using System;
using System.IO;
using CV.Core;
using CV.Hub.App.FlowStates;
using CV.Hub.App.FlowStates.Episode.Common;
using CV.Hub.Core;
using CV.Hub.Core.DataProviders.CVOrmelle;
using CV.Hub.Core.Flow;
using CV.Hub.Core.Managers.Message;
using CV.Hub.Core.Managers.Player;
using CV.Praxel;
using CVOrmelle.SDKInt._AppsFlyer.IO;
using Lyrra.Tests.Platform;
using Stage.Tests;
using Xunit;
using Task = System.Threading.Tasks.Task;

namespace Lyrra.Tests.Hub;

public class AttributionEventsTests : EngineTest, IAttributionHub
{
    private readonly FakeServices _services = new();
    private readonly EventDispatcher _events = new();
    private readonly Days _days = new();
    private readonly CVAppsFlyerCommunicator _communicator;
    private string _timedCalls = "";
    private int _saves;
    private Exception? _saveError;

    public AttributionEventsTests()
    {
        OutsideServices.Start(Engine, _services, _services);
        _communicator = new CVAppsFlyerCommunicator(_days);
        _communicator.Initialize(this);
    }

    public CVAppsFlyerCommunicator Communicator => _communicator;

    public IEventDispatcher Events => _events;

    public Player? Player { get; set; } = new() { CreateDate = Days.First };

    private CVAppsFlyerValueObject State => Player!.AppsFlyerData!;

    [Fact]
    public void It_waits_for_the_sign_in_and_then_for_the_player()
    {
        Tell(new PlayerLoadedEvent(Player!));
        Tell(SignedIn());
        Tell(new PushTokenRegisteredEvent("early"));
        Assert.Equal("", _services.Asked());
        Tell(new PlayerLoadedEvent(Player!));
        Assert.Equal("af_login", _services.Asked());
        Tell(new PlayerLoadedEvent(Player!));
        Tell(new PushTokenRegisteredEvent("t"));
        Assert.Equal("token t", _services.Asked());
        Assert.Equal((Days.First, 1), (State.LastDate, _saves));
    }

    [Fact]
    public void A_player_without_a_sign_in_stays_unknown()
    {
        Tell(new CVOrmelleSDKStateChangeEvent(new()));
        Tell(new PlayerLoadedEvent(Player!));
        Tell(SignedIn());
        Tell(new PlayerLoadedEvent(Player!));
        Assert.Equal(("", 0), (_services.Asked(), _saves));
    }

    [Fact]
    public void Streaks_begin_anew_after_a_week_or_a_gap()
    {
        SignIn();
        for (int day = 1; day <= 8; day++) Pass(TimeSpan.FromDays(1));
        Assert.Equal("d3_regular D=3\nd4_regular D=4\nd5_regular D=5\nd6_regular D=6\nd7_regular D=7", _services.Asked());
        Assert.Equal(CVAppsFlyerConsecutiveDaysPlayed.D1_PLAYED, State.ConsecutiveDaysPlayed);
        Pass(TimeSpan.FromHours(23));
        Assert.Equal(CVAppsFlyerConsecutiveDaysPlayed.D1_PLAYED, State.ConsecutiveDaysPlayed);
        Pass(TimeSpan.FromHours(1));
        Assert.Equal(CVAppsFlyerConsecutiveDaysPlayed.D1_PLAYED | CVAppsFlyerConsecutiveDaysPlayed.D2_PLAYED, State.ConsecutiveDaysPlayed);
        Pass(TimeSpan.FromDays(2));
        Assert.Equal(CVAppsFlyerConsecutiveDaysPlayed.D1_PLAYED, State.ConsecutiveDaysPlayed);
        Pass(TimeSpan.FromDays(-30));
        Assert.Equal(("", CVAppsFlyerConsecutiveDaysPlayed.D1_PLAYED), (_services.Asked(), State.ConsecutiveDaysPlayed));
    }

    [Fact]
    public void Reading_is_told_from_the_first_episode_to_the_last()
    {
        SignIn();
        FakeEntry series = new() { ProjectName = "Lan_tern" }, root = new() { Series = [new FakeEntry { ProjectName = "Other" }, series] };
        FakeEntry Episode(int number) => new() { AssetCatalog = $"Lantern/x_y_s1_e{number}", RootEntry = root, SeriesEntry = series };
        FakeEntry first = Episode(1), second = Episode(2), third = Episode(3);
        series.Seasons = [new FakeEntry { Episodes = [first, second] }, new FakeEntry { Episodes = [third] }];

        Enter(new LoadingEpisodeFlowState { EpisodeEntry = first });
        Assert.Equal("first_chapter_start chapter=1,series=Lantern\nfirst_season_start series=Lantern", _services.Asked());
        Complete(first);
        Assert.Equal("first_chapter_complete chapter=1,series=Lantern\nchapter_complete chapter=1,chapter_delta=1,series=Lantern",
            _services.Asked());
        series.CompletesCount = 1;
        Complete(third);
        Assert.Equal("chapter_complete chapter=3,chapter_delta=2,series=Lantern\nfirst_season_complete series=Lantern\n"
            + "season_complete series=Lantern", _services.Asked());
        Assert.Equal((0, 1), (State.ChaptersCompletedBySeries["Lantern"], State.SeriesCompletes["Lantern"]));
        Complete(second);
        Assert.Equal("chapter_complete chapter=2,chapter_delta=2,series=Lantern", _services.Asked());
        Complete(first);
        Complete(new FakeEntry());
        Enter(new RestartSeriesFlowState());
        Enter(null);
        Player = null;
        Complete(third);
        Assert.Equal("", _services.Asked());

        void Complete(FakeEntry episode)
        {
            episode.CompletesCount++;
            Tell(new HubFlowStateExitEvent(new CompletedEpisodeFlowState { EpisodeEntry = episode }));
        }
    }

    [Fact]
    public void Only_time_in_stories_is_reading()
    {
        SignIn();
        Tick();
        Enter(new CatalogLandingFlowState());
        Tick();
        Enter(new PlayingEpisodeFlowState());
        Tick();
        Tell(new CVOrmelleUIEvent(true));
        Tick();
        Assert.Equal("reading_time time=1\nreading_time time=2", _services.Asked());
        _communicator.SafeInvoke(this, "UpdateActiveTime", "LogReadingTime", "Other");
        _communicator.SafeInvoke(this, "UpdateActiveTime", "SavePlayer", "UpdateActiveTime");
        new CVAppsFlyerCommunicator().SafeInvoke(this, "UpdateActiveTime", "LogReadingTime", "UpdateActiveTime");

        _timedCalls = "";
        Tell(new NamedEvent("on_application_focus", "focus", false));
        Tell(new PushTokenRegisteredEvent("unheard"));
        Tell(new NamedEvent("on_application_pause", "paused", false));
        Assert.Equal(("", "-UpdateInactiveTime +UpdateInactiveTime 15 -UpdateInactiveTime "), (_services.Asked(), _timedCalls));

        void Tick() => _communicator.SafeInvoke(this, "UpdateActiveTime", "LogReadingTime", "UpdateActiveTime");
    }

    [Fact]
    public void A_failed_save_is_made_up_for()
    {
        _saveError = new IOException("full");
        SignIn();
        Assert.Equal(0, _saves);
        _saveError = null;
        _days.Now += TimeSpan.FromHours(1);
        Enter(null);
        Assert.Equal((1, Days.First), (_saves, State.LastDate));
        Enter(null);
        Assert.Equal(1, _saves);
    }

    [Fact]
    public void The_state_keeps_its_form()
    {
        const string Stored = "BAMAAL/3X+inX9furl/XAAACAAAAGUNoYXB0ZXJzQ29tcGxldGVkQnlTZXJpZXMPU2VyaWVzQ29tcGxldGVzAwAAABgAAAAAAAIAAAAAAP//"
            + "AQAAAAEAAAD//wIAAAAEAAAAAQAAAAQAAAACAAAA//8AAAAA";
        Assert.Equal(Stored, Convert.ToBase64String(CVAppsFlyerValueObject.ToByteArray(new())!));
        var state = new CVAppsFlyerValueObject
        {
            IsFirstLoginLogged = true, DecaMinutes = 7, LastDate = Days.First, SeriesCompletes = { ["s"] = 2 },
            ConsecutiveDaysPlayed = CVAppsFlyerConsecutiveDaysPlayed.D1_PLAYED | CVAppsFlyerConsecutiveDaysPlayed.D2_PLAYED,
        };
        string text = CVAppsFlyerValueObject.FromByteArray(CVAppsFlyerValueObject.ToByteArray(state))!.ToString();
        Assert.Equal(state.ToString(), text);
        Assert.StartsWith("\n\tCVAppsFlyerValueObject -> IsFirstChapterCompleted: False\n", text);
        Assert.Contains("-> ConsecutiveDaysPlayed: D1_PLAYED, D2_PLAYED\n", text);
        Assert.EndsWith("-> SeriesCompletes: \n\t\ts: 2\n", text);
        Assert.Null(CVAppsFlyerValueObject.FromByteArray([]) ?? (object?)CVAppsFlyerValueObject.ToByteArray(null));
    }

    Task IAttributionHub.SavePlayer(Player player)
    {
        if (_saveError is { } error) return Task.FromException(error);
        _saves++;
        return Task.CompletedTask;
    }

    void IAttributionHub.CallEvery(string method, float delay, float interval) => _timedCalls += $"+{method} {interval} ";

    void IAttributionHub.CancelCalls(string? method) => _timedCalls += $"-{method} ";

    private static CVOrmelleSDKStateChangeEvent SignedIn() => new(new() { currentProfile = new() });

    private void SignIn()
    {
        Tell(SignedIn());
        Tell(new PlayerLoadedEvent(Player!));
        _services.Asked();
    }

    private void Pass(TimeSpan time)
    {
        _days.Now += time;
        Enter(null);
        Tell(new HubFlowStateExitEvent(null));
    }

    private void Enter(IHubFlowStateAsync? state) => Tell(new HubFlowStateEnterEvent(state));

    private void Tell(Event happened) => _events.Publish(happened, HubEventScope.Instance);

    private sealed class Days : TimeProvider
    {
        public static readonly DateTime First = new(2026, 1, 27, 10, 0, 0, DateTimeKind.Utc);

        public DateTime Now { get; set; } = First;

        public override DateTimeOffset GetUtcNow() => Now;
    }
}
