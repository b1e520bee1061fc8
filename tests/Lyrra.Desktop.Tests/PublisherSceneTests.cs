using System;
using System.Collections.Generic;
using System.Linq;
using CV.Core;
using Ormelle;
using Stage;
using Stage.Bridge;
using Stage.Device;
using Stage.Platform;
using Stage.Tests;
using Stage.Text;
using Stage.UI;
using Xunit;

namespace Lyrra.Desktop.Tests;

/// <summary>The demo scene that tries out the publisher's platform, by its buttons.</summary>
[Collection("Engine")]
public sealed class PublisherSceneTests : IDisposable
{
    private readonly Engine _engine = new(new EngineSettings
    {
        Platform = new NullPlatform(),
        Components = [typeof(StringTableManager).Assembly, typeof(Options).Assembly],
        Application = new ApplicationSettings { PlatformName = "Android" },
    });

    public PublisherSceneTests()
    {
        JavaClasses.Register("com.ormelle.engine.api.OmEngineSdk", typeof(Boards));
        _engine.Scenes.Load("demo/publisher");
        _engine.Run(frames: 5);
    }

    public void Dispose() => _engine.Dispose();

    [Fact]
    public void Boards_and_achievements_are_shown_row_by_row()
    {
        Press("showLeaderboard");
        Press("getTopEntries");
        Assert.Equal(["Ann 1 1 30 first", "b0b 2 2 20", "Cid 3 3 10 last"], Rows("LeaderboardsPanelContent"));
        InputField cursor = _engine.Scenes.Find("GetEntriesCursor")!.Get<InputField>()!;
        _engine.Scenes.Find("LeaderboardsPanelContent")!.Transform.Children.Last().Find("CursorButton")!.SceneObject.Get<Button>()!.Press();
        Press("getMoreEntriesAfterSubmit");
        Assert.Equal(("last", "No entries"), (cursor.Text, Message));
        Press("onSubmitStatNow");
        Assert.Equal("SubmitStatNow status: Ok(0)\nsubmittedStat = (SAMPLE_STAT, 10)\naggregatedStat = (SAMPLE_STAT, 40)", Message);
        Press("getCurrentPlayerEntry");
        Assert.Equal("Error result, status: ErrorEntryNotFound", Message);
        Press("exit");

        Press("showAchievements");
        Press("ListAchievements");
        Assert.Equal(["SAMPLE_ACHIEVEMENT True"], Rows("AchievementsPanelContent"));
        Press("OnUnlockAchievement");
        Assert.Equal([], Rows("AchievementsPanelContent"));
        Press("ListAchievements");
        Assert.Equal(["SAMPLE_ACHIEVEMENT False"], Rows("AchievementsPanelContent"));
    }

    [Fact]
    public void Buttons_show_what_the_platform_answers()
    {
        Press("saveReadLoop");
        EngineTest.RunUntil(() => Said.StartsWith("SaveReadLoopTest result", StringComparison.Ordinal));
        Assert.Equal("SaveReadLoopTest result :passed\n Saved : 11534315\n Read  : 11534315", Said);
        Press("saveSlot");
        Press("readSlot");
        EngineTest.RunUntil(() => Said.StartsWith("ReadSlot", StringComparison.Ordinal));
        Assert.StartsWith("ReadSlot status: Ok errorDesc:  timestamp: now data: Hello world! Now ", Said);
        Assert.Matches(@" \.\.\.\(768\d\d\d\)$", Said);
        Press("getPlayerIdentities");
        EngineTest.RunUntil(() => Said.StartsWith("GetPlayerIdentities", StringComparison.Ordinal));
        Assert.Contains("test-player-2: playerId=test-player-2, handle=Bob\n", Said);
        Assert.Contains("notfound: error=NotFound", Said);
    }

    private string Said => _engine.Scenes.Find("debugText")!.Get<MeshText>()!.Text;

    private void Press(string button)
    {
        _engine.Scenes.Find(button)!.Get<Button>()!.Press();
        _engine.Run(frames: 2);
    }

    private string Message => _engine.Scenes.Find("Said of boards")!.Get<MeshText>()!.Text;

    private string[] Rows(string content) =>
    [
        .. _engine.Scenes.Find(content)!.Transform.Children.Where(static row => row.Name.StartsWith("ResultRow") && row.SceneObject.IsActive)
            .Select(static row =>
            {
                var texts = new List<MeshText>();
                row.SceneObject.GetAllBelow(texts);
                return string.Join(' ', texts.Select(static text => text.Text));
            }),
    ];

    /// <summary>A platform with one board, one achievement and one slot.</summary>
    public sealed class Boards
    {
        private bool _isLocked = true;
        private string? _slot;

        public void init(JavaObject context)
        {
        }

        public void registerOrmelleCallback(JavaObject callback)
        {
        }

        public object? getCrashReporterConfig() => null;

        public string getOmgSdkVersion() => "1";

        public void getTopEntries(string board, int most, JavaObject callback) => callback.Call("onResult", new
        {
            status = 0, startCursor = "first", endCursor = "last", hasMoreBeforeStart = false, hasMoreAfterEnd = true,
            entries = new[]
            {
                new { position = 1, rank = 1, score = 30L, playerId = "a", handle = "Ann" },
                new { position = 2, rank = 2, score = 20L, playerId = "b0b", handle = "" },
                new { position = 3, rank = 3, score = 10L, playerId = "c", handle = "Cid" },
            },
        });

        public void getMoreEntries(string board, string cursor, int most, int direction, JavaObject callback) =>
            callback.Call("onResult", new { status = 0, startCursor = (string?)null, endCursor = "", entries = Array.Empty<object>() });

        public void getCurrentPlayerEntry(string board, JavaObject callback) => callback.Call("onResult", new { status = 2000 });

        public void submitStatNow(string name, long value, JavaObject callback) =>
            callback.Call("onResult", new { status = 0, statName = name, submittedStatValue = value, aggregatedStatValue = 30 + value });

        public void getAchievements(JavaObject callback) =>
            callback.Call("onResult", new { status = 0, achievements = new[] { new { name = "SAMPLE_ACHIEVEMENT", isLocked = _isLocked } } });

        public void unlockAchievement(string name, JavaObject callback)
        {
            _isLocked = name != "SAMPLE_ACHIEVEMENT";
            callback.Call("onResult", new { status = 0, achievement = (object?)null });
        }

        public void saveSlot(string id, string data, JavaObject callback)
        {
            _slot = data;
            callback.Call("onResult", new { status = 0, description = "", local = (object?)null, remote = (object?)null });
        }

        public void readSlot(string id, JavaObject callback) => callback.Call("onResult",
            new { status = 0, description = "", local = (object?)null, remote = new { data = _slot, serverTimestamp = "now" } });

        public void getPlayerIdentities(string[] ids, JavaObject callback) => callback.Call("onGetPlayerIdentities",
            new { status = 0, description = "", playerIdentities = new[] { new { status = 0, playerId = ids[1], handle = "Bob" } } });
    }
}
