using System;
using System.Collections.Generic;
using System.IO;
using System.Linq;
using System.Threading.Tasks;
using CV.Core;
using CV.Core.SaveService;
using CV.Engine;
using CV.Hub.App.FlowStates;
using CV.Hub.App.FlowStates.Episode.Common;
using CV.Hub.Core;
using CV.Hub.Core.Flow;
using CV.Hub.Core.Managers.Player;
using CV.Hub.Core.Managers.PlayerLevel;
using CV.Praxel;
using Lyrra.Tests.Platform;
using Ormelle;
using Stage.Tests;
using Xunit;

namespace Lyrra.Tests.Hub;

using Event = CV.Core.Event;
using StatusCode = CV.Core.SaveService.StatusCode;
using Task = System.Threading.Tasks.Task;

public class PlayerManagerTests : ContentTest, IEventHandler
{
    private const int Second = 60;
    private const string Levels = "hub/ui/Features/PlayerLevel/ScriptableObjects/PlayerLevel.asset.json";

    private readonly MemorySlots _memory = new();
    private readonly RehearsalRecords _hub;
    private readonly List<string> _events = [];

    public PlayerManagerTests()
    {
        Write(Levels, """
            { "data": "LevelRows", "fields": {
                "chapterCompleteExperienceList": [[1, 100], [2, 20], [2, 50]],
                "playerLevelList": [[1, 0], [2, 100], [3, 250, "Reader", true]] } }
            """);
        AddressablesManager.Start(Engine);
        AddressablesManager.EnableLog = false;
        SaveService.Start(Engine, _memory);
        _hub = new RehearsalRecords(_memory);
        _hub.Manager.AddSubscription(this, HubScopedSubscription.Instance);
        Engine.Run(11 * Second);
    }

    /// <summary>Data files of a test find its own classes.</summary>
    public sealed class LevelRows : PlayerLevelScriptableObject;

    private static Player Player => PlayerManager.Instance!.Player;

    public override void Dispose()
    {
        PlayerManager.Instance?.Cleanup();
        PlayerLevelManager.Instance?.Cleanup();
        GameManager.UX = null;
        base.Dispose();
    }

    void IEventHandler.OnEvent(IEventScope?[] scopes, Event happened) => _events.Add(happened switch
    {
        PlayerLevelUpEvent change => $"level {change.Level} {change.Experience}",
        PlayerLevelExperienceAddedEvent change => $"experience {change.Experience}",
        PlayerLevelReconcileEvent change => $"reconcile {change.Level} {change.Experience}",
        _ => happened.GetType().Name,
    });

    [Theory]
    [InlineData("pt", "br", "pt-BR")]
    [InlineData("pt", null, "en-US")]
    public void A_new_player_begins_a_record(string language, string? country, string code)
    {
        Start();
        Assert.True(SignIn("ann", language, country).IsCompletedSuccessfully);
        Assert.Equal(("ann", code, 1, 0L, DateTimeKind.Utc), (Player.Id, Player.LanguageCode, Player.Level, Player.Experience, Player.CreateDate.Kind));
        Assert.Equal(["PlayerLevelInfoLoadedEvent", "PlayerLoadedEvent", "PlayerSavedEvent"], TakeEvents().Order());
        Assert.Equal("ann", Player.FromByteArray(_memory.Stored["player"])!.Id);

        _hub.Manager.Publish(new LanguageChangeEvent("de-DE"), HubEventScope.Instance);
        Engine.Run(11 * Second);
        PlayerManager.Instance!.Cleanup();
        Start();
        Assert.True(SignIn("ann", language, country).IsCompletedSuccessfully);
        Assert.Equal("de-DE", Player.LanguageCode);
    }

    [Fact]
    public void Completed_episodes_raise_the_level()
    {
        Start();
        Assert.True(SignIn("ann").IsCompletedSuccessfully);
        TakeEvents();
        string[] expected = ["level 2 100", "experience 120", ""];
        foreach (string change in expected)
        {
            _hub.Manager.Publish(
                new HubFlowStateEnterEvent(new CompletedEpisodeFlowState { EpisodeEntry = new FakeEntry { Identifier = "e" } }), HubEventScope.Instance);
            Assert.Equal(change, string.Join(' ', TakeEvents().Where(name => name.Contains(' '))));
        }
        Engine.Run(21 * Second);
        Player saved = Player.FromByteArray(_memory.Stored["player"])!;
        Assert.Equal((2, 120L, 3), (saved.Level, saved.Experience, Player.CompletedChapterAmount!["e"]));
    }

    [Theory]
    [InlineData(3, 120, "reconcile 3 250")]
    [InlineData(1, 260, "reconcile 3 260")]
    [InlineData(9, 260, "")]
    [InlineData(2, 120, "")]
    public void Level_and_experience_fit_each_other(int level, long experience, string change)
    {
        _memory.Stored["player"] = Player.ToByteArray(new Player { Id = "ann", Level = level, Experience = experience });
        Start();
        Assert.True(SignIn("ann").IsCompletedSuccessfully);
        Assert.Equal(change, string.Join(' ', TakeEvents().Where(name => name.Contains(' '))));
    }

    [Fact]
    public void Without_levels_a_player_still_gets_in()
    {
        Write(Levels, """{ "data": "LevelRows" }""");
        Start();
        Assert.True(SignIn("ann").IsCompletedSuccessfully);
        Assert.Contains("PlayerLevelInfoLoadedEvent", TakeEvents());
    }

    [Fact]
    public void A_record_that_cannot_be_read_is_not_replaced()
    {
        Start();
        _memory.Next = StatusCode.ErrorIO;
        Assert.IsType<IOException>(SignIn("ann").Exception!.InnerException);
        Assert.Empty(TakeEvents());
        Engine.Run(11 * Second);
        Assert.DoesNotContain(_memory.Calls, call => call.StartsWith("write"));
        TakeLog();
    }

    [Fact]
    public void A_record_that_cannot_be_written_is_written_on_the_next_page()
    {
        Start();
        Assert.True(SignIn("ann").IsCompletedSuccessfully);
        _memory.Next = StatusCode.ErrorIO;
        _hub.Manager.Publish(new LanguageChangeEvent("de-DE"), HubEventScope.Instance);
        Engine.Run(11 * Second);
        Assert.Equal("en-US", Player.FromByteArray(_memory.Stored["player"])!.LanguageCode);
        _memory.Next = StatusCode.Ok;
        _hub.Manager.Publish(new HubFlowStateEnterEvent(new CatalogLandingFlowState()), HubEventScope.Instance);
        Engine.Run(11 * Second);
        Assert.Equal("de-DE", Player.FromByteArray(_memory.Stored["player"])!.LanguageCode);
        TakeLog();
    }

    [Fact]
    public void A_deleted_record_stays_deleted()
    {
        Start();
        Assert.True(SignIn("ann").IsCompletedSuccessfully);
        _memory.Next = StatusCode.ErrorIO;
        _hub.Manager.Publish(new LanguageChangeEvent("de-DE"), HubEventScope.Instance);
        Engine.Run(11 * Second);
        _memory.Next = StatusCode.Ok;
        PlayerManager.Instance!.DeletePlayer();
        Engine.Quit();
        Engine.Run();
        Assert.DoesNotContain("player", _memory.Stored);
        TakeLog();
    }

    [Fact]
    public void After_a_conflict_the_other_copy_is_the_player()
    {
        _memory.Stored["player"] = Player.ToByteArray(new Player { Id = "ann", Level = 7, LanguageCode = "fr-FR" });
        Start();
        Assert.True(SignIn("ann").IsCompletedSuccessfully);
        TakeEvents();
        Player.Level = 8;
        _memory.Next = StatusCode.SlotConflict;
        _hub.Settling = () =>
        {
            _memory.Next = StatusCode.Ok;
            PlayerManager.Instance!.SavePlayer();
        };
        _hub.Manager.Publish(new LanguageChangeEvent("de-DE"), HubEventScope.Instance);
        Engine.Run(21 * Second);
        Player saved = Player.FromByteArray(_memory.Stored["player"])!;
        Assert.Equal((7, "fr-FR", 7, "fr-FR"), (Player.Level, Player.LanguageCode, saved.Level, saved.LanguageCode));
        Assert.Contains("PlayerLoadedEvent", TakeEvents());
        TakeLog();
    }

    private static Task SignIn(string player, string? language = null, string? country = null)
    {
        Task load = PlayerLoadHelper.LoadPlayer(
            new OrmelleSdk.OrmelleProfile { playerId = player, locale = new OrmelleSdk.Locale { language = language, country = country } });
        for (int i = 0; i < 30 && !load.IsCompleted; i++) Stage.Engine.Current.Run(Second);
        return load;
    }

    private void Start()
    {
        PlayerLevelManager.Instance?.Cleanup();
        new PlayerManager().Initialize(null);
        new PlayerLevelManager().Initialize(null);
        TakeLog();
    }

    private List<string> TakeEvents()
    {
        List<string> events = [.. _events];
        _events.Clear();
        return events;
    }
}
