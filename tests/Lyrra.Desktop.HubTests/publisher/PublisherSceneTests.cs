using System;
using System.Collections.Generic;
using System.Linq;
using CV.Core;
using Lyrra.Desktop.Publisher;
using Stage;
using Stage.Device;
using Stage.Platform;
using Stage.Tests;
using Stage.Text;
using Stage.UI;
using Xunit;
using Task = System.Threading.Tasks.Task;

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

    private readonly PublisherPlatform _platform;

    public PublisherSceneTests()
    {
        _platform = PublisherPlatform.Start(_engine, static () => Task.CompletedTask);
        _platform.Worker.Answering = Answering.InsideTheCall;
        foreach ((string name, long score) in ((string, long)[])[("Ann", 30), ("b0b", 20), ("Cid", 10)])
        {
            _platform.SignInAtStart(name);
            _platform.Awards.Submit(_platform.Player!, Awards.Stat, score);
        }

        _platform.SignInAtStart("Dora");
        _engine.Scenes.Load("demo/publisher");
        _engine.Run(frames: 5);
    }

    public void Dispose() => _engine.Dispose();

    [Fact]
    public void Boards_and_achievements_are_shown_row_by_row()
    {
        Press("showLeaderboard");
        Press("getTopEntries");
        string first = _platform.Profiles.FindByName("Ann")!.Id, last = _platform.Profiles.FindByName("Cid")!.Id;
        Assert.Equal([$"Ann 1 1 30 {first}", "b0b 2 2 20", $"Cid 3 3 10 {last}"], Rows("LeaderboardsPanelContent"));
        InputField cursor = _engine.Scenes.Find("GetEntriesCursor")!.Get<InputField>()!;
        _engine.Scenes.Find("LeaderboardsPanelContent")!.Transform.Children.Last().Find("CursorButton")!.SceneObject.Get<Button>()!.Press();
        Press("getMoreEntriesAfterSubmit");
        Assert.Equal((last, "No entries"), (cursor.Text, Message));
        Press("getCurrentPlayerEntry");
        Assert.Equal("Error result, status: ErrorEntryNotFound", Message);
        Press("onSubmitStat");
        Press("onSubmitStatNow");
        Assert.Equal("SubmitStatNow status: Ok(0)\nsubmittedStat = (SAMPLE_STAT, 10)\naggregatedStat = (SAMPLE_STAT, 20)", Message);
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
        Assert.Matches(@"^ReadSlot status: Ok errorDesc:  timestamp: 20\d\d-.* data: Hello world! Now .* \.\.\.\(768\d\d\d\)$", Said);
        Press("getPlayerIdentities");
        EngineTest.RunUntil(() => Said.StartsWith("GetPlayerIdentities", StringComparison.Ordinal));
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
}
