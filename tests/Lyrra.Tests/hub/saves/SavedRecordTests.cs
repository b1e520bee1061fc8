using System;
using CV.Core;
using CV.Hub.Core.Managers.Player;
using CV.Hub.Core.SaveState;
using Xunit;

namespace Lyrra.Tests.Hub;

/// <summary>Players' saves hold these records: their bytes must stay as they are.</summary>
public class SavedRecordTests
{
    [Fact]
    public void RecordsHaveFixedBytes()
    {
        Assert.Equal(
            "0401009C8B245D000000000000010000000400000000000000FFFF00000000",
            Convert.ToHexString(ContentProjectState.ToByteArray(new ContentProjectState())!));
        var player = new Player { Id = "p1", LanguageCode = "en-US", Level = 1, CreateDate = new DateTime(638000000000000000, DateTimeKind.Utc) };
        Assert.Equal(
            "BAQAIblf7QC/91/op1/X7q5f1wAACgAAAA1BcHBzRmx5ZXJEYXRhGUNoYXB0ZXJzQ29tcGxldGVkQnlTZXJpZXMPU2VyaWVzQ29tcGxldGVzFkNvbXBsZXRlZENo"
            + "YXB0ZXJBbW91bnQKQ3JlYXRlRGF0ZQJJZAJwMQxMYW5ndWFnZUNvZGUFZW4tVVMFTGV2ZWwFAAAARAAAAAAABgAAAAAA//8BAAAAAwAAAP//BAAAAAQAAADu/wAA"
            + "s6aeodoIBQAAAPH/BgAAAAcAAADx/wgAAAAJAAAA+P8BAAAAGAAAAAEAAgABAAAA//8CAAAAAgAAAP//AwAAAAQAAAACAAAABAAAAAMAAAAEAAAAAwAAAP//AAAA"
            + "AA==",
            Convert.ToBase64String(Player.ToByteArray(player)!));
        Player copy = Player.FromByteArray(Player.ToByteArray(player))!;
        Assert.Equal((player.CreateDate, DateTimeKind.Utc, 0), (copy.CreateDate, copy.CreateDate.Kind, copy.CompletedChapterAmount!.Count));
    }

    [Fact]
    public void SummariesKeepTheirTree()
    {
        var record = new ContentHubSummaries();
        var season = new ContentHubSeasonSummary { starts = 1, currentEpisodeId = "e", parentPlayThroughId = "run" };
        season.Episodes!["e"] = new ContentHubEpisodeSummary { starts = 2, completes = 1, playThroughId = "now" };
        record.Series!["a"] = new ContentHubSeriesSummary { currentSeasonId = "s", Seasons = new() { ["s"] = season } };
        record = Copy(record);
        Assert.Equal("s", record.Series!["a"].currentSeasonId);
        season = record.Series["a"].Seasons!["s"];
        Assert.Equal((1, 0, "e", "run"), (season.starts, season.completes, season.currentEpisodeId, season.parentPlayThroughId));
        Assert.Equal((2, 1, "now"), (season.Episodes!["e"].starts, season.Episodes["e"].completes, season.Episodes["e"].playThroughId));

        record.DeleteSeriesData("b");
        Assert.Single(record.Series);
        record.DeleteSeriesData("a");
        Assert.Null(record.Series);
        Assert.Empty(Copy(record).Series!);

        static ContentHubSummaries Copy(ContentHubSummaries record) => ContentHubSummaries.FromByteArray(ContentHubSummaries.ToByteArray(record))!;
    }

    [Fact]
    public void MembersAreWrittenInTheOrderOfTheirNames()
    {
        Assert.Equal("completes currentSeasonId parentPlayThroughId playThroughId Seasons starts", Names(ContentHubSeriesSummary.Stored));
        Assert.Equal("completes currentEpisodeId Episodes parentPlayThroughId playThroughId starts", Names(ContentHubSeasonSummary.Stored));

        static string Names(StoredMembers members) => string.Join(' ', System.Linq.Enumerable.Select(members, member => member.Name));
    }

    [Fact]
    public void SimulationsAreKeptByEpisode()
    {
        var state = new ContentProjectState();
        state.SetEpisodeSim(("a", "s", "e"), []);
        Assert.Null(state.Series);
        state.SetEpisodeSim(("a", "s", "e"), [1]);
        state.SetEpisodeSim(("a", "s", "f"), [2]);
        state = ContentProjectState.FromByteArray(ContentProjectState.ToByteArray(state))!;
        Assert.Equal([2], state.GetEpisodeSim(("a", "s", "f"))!);
        Assert.Null(state.GetEpisodeSim(("a", "other", "f")));

        state.SetEpisodeSim(("a", "s", "e"), null);
        Assert.Equal(["f"], state.Series!["a"].Seasons!["s"].Episodes!.Keys);
        state.SetEpisodeSim(("a", "s", "f"), null);
        Assert.Empty(state.Series["a"].Seasons!);
    }

    [Fact]
    public void AnythingElseIsNoRecord()
    {
        Assert.Null(Player.FromByteArray(null));
        Assert.Null(Player.FromByteArray([]));
        Assert.ThrowsAny<Exception>(() => Player.FromByteArray(ContentProjectState.ToByteArray(new ContentProjectState())));
    }
}
