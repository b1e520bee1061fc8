using System;
using System.Collections.Generic;
using System.IO;
using System.Linq;
using System.Threading.Tasks;
using CV.Core;
using CV.Core.SaveService;
using CV.Hub.App;
using CV.Hub.Core;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces.PlayerSpecific;
using CV.Hub.Core.DataProviders.Progression;
using CV.Hub.Core.Flow;
using CV.Hub.Core.Managers.Player;
using CV.Hub.Core.SaveState;
using CV.Hub.UI;
using CV.Ivra;
using CV.Praxel;
using Lyrra.Tests.Presentation;
using Stage;
using Stage.Device;
using Xunit;
using static Lyrra.Tests.Hub.CatalogNodes;
using static Lyrra.Workshop.Terms;
using Task = System.Threading.Tasks.Task;

namespace Lyrra.Tests.Hub;

/// <summary>The hub's slots in a cloud that other devices use, too.</summary>
public class HubRecordsTests : DialogTest
{
    private const int Second = 60;

    private readonly CloudOfTest _cloud = new();
    private readonly ICatalogProviderEpisodeEntry[] _episodes;
    private HubUX _hub;

    public HubRecordsTests()
    {
        Write("question.json", """
            { "object": { "rect": {}, "components": { "HubSaveConflictDialog": { "cancelButton": "#cloud:Button", "confirmButton": "#device:Button" } },
              "children": [ { "id": "cloud", "rect": {}, "components": { "Button": {} } }, { "id": "device", "rect": {}, "components": { "Button": {} } } ] } }
            """);
        UI.RegisterDialogType<HubSaveConflictDialog>(UI.Transform, "question", DialogMode.Fullscreen);
        UI.RegisterDialogType<MessageBox>(UI.Transform, Address, DialogMode.Popup);
        SaveService.Start(Engine, _cloud);
        // Writes keep a pause from the beginning of the service.
        Engine.Run(11 * Second);
        _hub = StartHub();
        var sim = new ProtoSimulation { Name = "sim", ProtoID = 1 };
        GameProtoData.LoadData("test", new GameProtoData
        {
            ProtosByID = new() { [1] = sim },
            Extensions = new() { ["lantern"] = new ProtoMap { ProtoObjects = new() { ["ux_sim"] = new ProtoUXSimulation { Sim = sim } } } },
        });
        _episodes = [.. Build(Root(Series("a", true, Season("s", 1, true, [.. Enumerable.Range(1, 4).Select(sort => Episode($"e{sort}", sort))]))))!.Episodes];
    }

    private HubSaveConflictDialog[] Questions => [.. UI.Transform.Children.Select(static child => child.SceneObject.Get<HubSaveConflictDialog>()).OfType<HubSaveConflictDialog>()];

    private IEnumerable<string> Damaged
    {
        get
        {
            string folder = Path.Combine(Application.PersistentFolder, "DamagedSaves");
            return Directory.Exists(folder) ? Directory.GetFiles(folder).Select(file => $"{Path.GetFileName(file)[24..]} {File.ReadAllBytes(file)[0]}").Order() : [];
        }
    }

    public override void Dispose()
    {
        _hub.Reset();
        GameManager.UX = null;
        HubContentProgress.Cleanup();
        HubFlow.Cleanup();
        GameProtoData.ClearLoadedData();
        base.Dispose();
    }

    [Fact]
    public void A_read_takes_the_cloud_s_copy_and_puts_the_device_s_aside()
    {
        _cloud.Stored["player"] = Player.ToByteArray(new Player { Level = 3 })!;
        _cloud.Stored["content_hub_summaries"] = ContentHubSummaries.ToByteArray(new ContentHubSummaries())!;
        (_cloud.OnDevice["player"], _cloud.OnDevice["content_hub_summaries"]) = ([1], [2]);
        Task<Player?> player = _hub.ReadPlayer();
        Task<ContentHubSummaries?> summaries = _hub.ReadSummaries();
        Engine.Run(Second);
        Assert.Equal((3, true), (Outcome(player)!.Level, Outcome(summaries) is not null));
        Assert.Equal(["content_hub_summaries 2", "player 1"], Damaged);
        Assert.Empty(Questions);
    }

    [Fact]
    public void Saves_ask_the_player_one_after_the_other()
    {
        _cloud.ChangedElsewhere.UnionWith(["player", "content_hub_summaries"]);
        Task player = _hub.WritePlayer(new Player { Level = 5 }), summaries = _hub.WriteSummaries(new ContentHubSummaries());
        Task<SaveServiceReadResult> behind = SaveService.Read("other", 0);
        Engine.Run(Second);
        Answer(keepLocal: true);
        Assert.Equal((true, false, false), (player.IsCompletedSuccessfully, summaries.IsCompleted, behind.IsCompleted));
        Answer(keepLocal: false);
        Assert.True(summaries.IsFaulted && behind.IsCompleted);
        Assert.Empty(Questions);
        Assert.Equal(5, Player.FromByteArray(_cloud.Stored["player"])!.Level);
        Assert.Equal([7], _cloud.Stored["content_hub_summaries"]);
        Task next = _hub.WriteSummaries(new ContentHubSummaries());
        Engine.Run(11 * Second);
        Assert.True(next.IsCompletedSuccessfully);
        TakeLog();
    }

    [Fact]
    public void The_next_hub_asks_again_unless_another_player_has_come()
    {
        _cloud.ChangedElsewhere.Add("player");
        Task save = _hub.WritePlayer(new Player());
        Engine.Run(Second);
        HubSaveConflictDialog first = Assert.Single(Questions);
        Restart();
        Assert.False(first.IsAlive);
        Task<Player?> read = _hub.ReadPlayer();
        Engine.Run(Second);
        Assert.False(read.IsCompleted);
        Answer(keepLocal: true);
        Engine.Run(Second);
        Assert.True(save.IsCompletedSuccessfully && read.IsCompletedSuccessfully);

        _cloud.ChangedElsewhere.Add("player");
        save = _hub.WritePlayer(new Player());
        Engine.Run(11 * Second);
        Assert.Single(Questions);
        SaveService.EndPlayer();
        Engine.Run(Second);
        Assert.True(save.IsFaulted);
        Assert.Empty(Questions);
        SaveService.GlobalKeyPrefix = "bob_";
        Restart();
        Engine.Run(Second);
        Assert.Empty(Questions);
        Assert.DoesNotContain("resolve player False", _cloud.Calls);
        TakeLog();
    }

    /// <summary>A question that waits for ever would keep all saves waiting.</summary>
    [Fact]
    public void A_question_that_cannot_be_shown_holds_nothing_up()
    {
        UI.RegisterDialogType<HubSaveConflictDialog>(UI.Transform, "broken", DialogMode.Fullscreen);
        _cloud.ChangedElsewhere.Add("player");
        Task save = _hub.WritePlayer(new Player());
        Engine.Run(11 * Second);
        Assert.True(save.IsFaulted);
        Assert.True(SaveService.Read("other", 0).IsCompletedSuccessfully);
        TakeLog();
    }

    [Fact]
    public void Conflicts_without_end_are_a_failure()
    {
        _cloud.AlwaysInConflict = "player";
        Task<Player?> read = _hub.ReadPlayer();
        Engine.Run(Second);
        Assert.True(read.IsFaulted);
        Assert.Equal(2, _cloud.Calls.Count(static call => call == "resolve player False"));
        Assert.True(SaveService.Read("other", 0).IsCompletedSuccessfully);
        TakeLog();
    }

    /// <summary>A save that can't be read may still be there.</summary>
    [Fact]
    public void Nothing_is_written_over_a_slot_that_failed()
    {
        byte[] saved = _cloud.Stored["a"] = ContentProjectState.ToByteArray(new ContentProjectState())!;
        _cloud.Failing["a"] = StatusCode.ErrorIO;
        Task<GameUX.UXSim?> start = _hub.LoadOrSpawnSim(_episodes[0]);
        Engine.Run(Second);
        Assert.Null(Outcome(start));
        Assert.Null(_hub.ContentProjectState);
        Assert.Null(_hub.GetUXSim("lantern"));
        Assert.False(Wait(_hub.SaveSim(_episodes[0], new ScriptedSim(new ProtoSimulation(), DateTime.UnixEpoch))));
        Assert.False(Wait(_hub.ClearContentState(_episodes[0].SeriesEntry!)));
        Assert.Equal(saved, _cloud.Stored["a"]);
        Assert.Contains("HUB: FileErrorManager : Loading Error - ErrorIO", TakeLog());

        _cloud.Failing.Clear();
        Assert.True(Wait(_hub.ClearContentState(_episodes[0].SeriesEntry!)));
        Assert.NotNull(Wait(_hub.LoadOrSpawnSim(_episodes[0])));
    }

    [Fact]
    public void A_damaged_record_is_put_aside_and_a_new_one_begins()
    {
        // The second is a container that is too old to be read.
        foreach (byte[] bytes in (byte[][])[[9, 200, 13, 1, 77], [3, 0, 0, 0, 0, 0, 0, 0]])
        {
            _cloud.Stored["a"] = bytes;
            Assert.NotNull(Wait(_hub.LoadOrSpawnSim(_episodes[0])));
            Assert.True(_hub.UnloadSim("lantern"));
        }

        Assert.Equal(["a 3", "a 9"], Damaged);
        TakeLog();
    }

    [Fact]
    public void An_episode_goes_on_where_the_last_one_of_the_same_data_was_saved()
    {
        Assert.NotNull(Wait(_hub.LoadOrSpawnSim(_episodes[0])));
        Engine.Run(Second);
        Task<bool> save = _hub.SaveSim(_episodes[0]);
        DateTime saved = _hub.GetUXSim("lantern")!.Sim!.Now;
        Assert.True(Wait(save));
        Assert.True(_hub.UnloadSim("lantern"));
        Assert.False(Wait(_hub.SaveSim(_episodes[0])));
        Engine.Run(5 * Second);
        HubContentProgress.Instance.HubSummaries = new();
        foreach (ICatalogProviderEpisodeEntry episode in _episodes[..2]) ((IPlayThroughActions)episode).StartNewPlayThrough(false, false);

        Assert.Equal(saved, Wait(_hub.LoadOrSpawnSim(_episodes[2]))!.Sim!.Now);
        Assert.Empty(TakeLog());
    }

    /// <summary>The episode's own save is its end. The beginning is saved at once, for players who leave at once.</summary>
    [Fact]
    public void A_finished_episode_begins_where_the_one_before_it_ended()
    {
        HubContentProgress.Instance.HubSummaries = new();
        var ends = new List<DateTime>();
        foreach (ICatalogProviderEpisodeEntry episode in _episodes[..2])
        {
            GameUX.UXSim sim = Wait(_hub.LoadOrSpawnSim(episode))!;
            ((IPlayThroughActions)episode).StartNewPlayThrough(false, false);
            sim.Sim!.UpdateTo(sim.Sim.Now.AddHours(1));
            ends.Add(sim.Sim.Now);
            Assert.True(Wait(_hub.SaveSim(episode)));
            ((IPlayThroughActions)episode).EndCurrentPlayThrough(false, false);
            _hub.UnloadSim("lantern");
        }

        Assert.Equal(ends[0], Wait(_hub.LoadOrSpawnSim(_episodes[1]))!.Sim!.Now);
        _hub.UnloadSim("lantern");
        ((IPlayThroughActions)_episodes[1]).StartNewPlayThrough(false, false);
        Assert.Equal(ends[0], Wait(_hub.LoadOrSpawnSim(_episodes[1]))!.Sim!.Now);
        _hub.UnloadSim("lantern");
        Assert.True(Wait(_hub.LoadOrSpawnSim(_episodes[0]))!.Sim!.Now < ends[0]);
        TakeLog();
    }

    [Fact]
    public void A_save_that_failed_is_made_up_for()
    {
        Assert.NotNull(Wait(_hub.LoadOrSpawnSim(_episodes[0])));
        _cloud.Failing["a"] = StatusCode.ErrorNetwork;
        Assert.False(Wait(_hub.SaveSim(_episodes[0])));
        _cloud.Failing.Clear();
        _hub.Manager.Publish(new HubFlowStateEnterEvent(new PlayingState(_episodes[0])), HubEventScope.Instance);
        Engine.Run(11 * Second);
        Assert.NotNull(ContentProjectState.FromByteArray(_cloud.Stored["a"])!.GetEpisodeSim(("a", "s", "e1")));
        TakeLog();
    }

    /// <summary>The next start of the same story must find its place free.</summary>
    [Fact]
    public void A_start_that_was_given_up_does_nothing()
    {
        _cloud.Hold = new TaskCompletionSource();
        Task<GameUX.UXSim?> first = _hub.LoadOrSpawnSim(_episodes[0]);
        _hub.UnloadSim("lantern");
        Task<GameUX.UXSim?> second = _hub.LoadOrSpawnSim(_episodes[0]);
        _cloud.Hold.SetResult();
        Assert.NotNull(Wait(second));
        Assert.Null(Wait(first));
        Assert.Same(Outcome(second), _hub.GetUXSim("lantern"));
    }

    [Fact]
    public void A_story_saves_itself_with_the_progress_while_it_is_played()
    {
        Assert.NotNull(Wait(_hub.LoadOrSpawnSim(_episodes[0])));
        _hub.Execute("save_game");
        Engine.Run(11 * Second);
        Assert.DoesNotContain("a", _cloud.Stored.Keys);
        _ = HubFlow.Instance.RequestFlowStateAsync(new PlayingState(_episodes[0]));
        _hub.Execute("save_game");
        Engine.Run(11 * Second);
        Assert.NotNull(ContentProjectState.FromByteArray(_cloud.Stored["a"])!.GetEpisodeSim(("a", "s", "e1")));
        Assert.Contains("content_hub_summaries", _cloud.Stored.Keys);
    }

    [Fact]
    public void Scripts_can_store_the_root() =>
        Assert.Equal("BAEA9xfQ2wAAAAAAAAEAAAAEAAAAAAAAAP//AAAAAA==", ((Expression)Call("to_b64", Name("ux"))).Evaluate(_hub.Context));

    private T Wait<T>(Task<T> task)
    {
        for (int i = 0; i < 30 * Second && !task.IsCompleted; i++) Engine.Run(1);
        return Outcome(task);
    }

    private static T Outcome<T>(Task<T> task)
    {
        Assert.True(task.IsCompleted);
        return task.Result;
    }

    private void Answer(bool keepLocal)
    {
        HubSaveConflictDialog question = Assert.Single(Questions);
        (keepLocal ? question.ConfirmButton : question.CancelButton)!.Press();
        Engine.Run(Second);
    }

    private static HubUX StartHub()
    {
        var hub = new HubUX();
        GameManager.UX = hub;
        hub.BindToSession(GameManager.Session = new HubSession());
        return hub;
    }

    private void Restart()
    {
        HubFlow.Cleanup();
        _hub.Reset();
        GameManager.UX = null;
        Engine.Run(Second);
        _hub = StartHub();
    }

    /// <summary>Slots with a copy in the cloud and, in a conflict, one on the device.</summary>
    private sealed class CloudOfTest : ISaveServiceImplementation
    {
        public readonly Dictionary<string, byte[]> Stored = [], OnDevice = [];
        public readonly HashSet<string> ChangedElsewhere = [];
        public readonly Dictionary<string, StatusCode> Failing = [];
        public readonly List<string> Calls = [];
        public string? AlwaysInConflict;

        /// <summary>Reads wait for it.</summary>
        public TaskCompletionSource? Hold;

        public string? GlobalKeyPrefix { get; set; }

        public async Task<SaveServiceReadResult> Read(string key)
        {
            if (Hold is not null) await Hold.Task;
            StatusCode status = StatusOf(key);
            if (status == StatusCode.Ok && !Stored.ContainsKey(key)) status = StatusCode.ErrorUnknownSlotId;
            return new SaveServiceReadResult(
                IsSuccess(status), status, $"{status}", status == StatusCode.Ok ? Stored[key] : null, key, null, OnDevice.GetValueOrDefault(key));
        }

        public Task<SaveServiceWriteResult> Write(string key, byte[]? data)
        {
            if (ChangedElsewhere.Remove(key)) (Stored[key], OnDevice[key]) = ([7], data!);
            StatusCode status = StatusOf(key);
            if (status == StatusCode.Ok) Stored[key] = data!;
            return Task.FromResult(new SaveServiceWriteResult(IsSuccess(status), status, $"{status}", key));
        }

        public Task<SaveServiceDeleteResult> Delete(string key)
        {
            StatusCode status = StatusOf(key);
            if (status == StatusCode.Ok) Stored.Remove(key);
            return Task.FromResult(new SaveServiceDeleteResult(IsSuccess(status), status, $"{status}", key));
        }

        public void ResolveConflict(string key, bool keepLocal)
        {
            Calls.Add($"resolve {key} {keepLocal}");
            if (OnDevice.Remove(key, out byte[]? own) && keepLocal) Stored[key] = own;
        }

        private static bool IsSuccess(StatusCode status) => status < StatusCode.ErrorUnknown;

        private StatusCode StatusOf(string key) =>
            Failing.TryGetValue(key, out StatusCode failure) ? failure
            : OnDevice.ContainsKey(key) || key == AlwaysInConflict ? StatusCode.SlotConflict
            : StatusCode.Ok;
    }
}
