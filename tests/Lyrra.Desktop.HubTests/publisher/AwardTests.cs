using System.Linq;
using Lyrra.Desktop.Publisher;
using Ormelle;
using Xunit;

namespace Lyrra.Desktop.Tests;

/// <summary>Stats, the board and the achievement that the platform has to try them with.</summary>
public sealed class AwardTests : PublisherTest
{
    [Fact]
    public void Players_are_ranked_by_what_they_have_collected()
    {
        Start("Ann");
        Assert.Equal("Ok  - ", Page(Wait(Leaderboards.GetTopEntries(Awards.Board, 2))));
        foreach ((string name, long[] values) in ((string, long[])[])[("Ann", [10, 5]), ("Bo", [30]), ("Cid", [15]), ("Dora", []), ("Eve", [1])])
        {
            Platform.SignInAtStart(name);
            OrmelleSdk.CheckUserAuth();
            foreach (long value in values) Wait(Stats.SubmitStatNow(new(Awards.Stat, value)));
        }

        string[] ids = [.. Platform.Profiles.All.Select(static player => player.Id)];
        Assert.Equal($"Ok {ids[1]} - {ids[0]} more: 1. Bo 30 (1), 2. Ann 15 (2)", Page(Wait(Leaderboards.GetTopEntries(Awards.Board, 2))));
        Assert.Equal($"Ok more {ids[2]} - {ids[4]}: 3. Cid 15 (2), 4. Eve 1 (4)",
            Page(Wait(Leaderboards.GetMoreEntries(Awards.Board, 5, ids[0], FetchDirection.After))));
        Assert.Equal($"Ok more {ids[0]} - {ids[0]} more: 2. Ann 15 (2)",
            Page(Wait(Leaderboards.GetMoreEntries(Awards.Board, 1, ids[2], FetchDirection.Before))));
        Assert.Equal($"Ok more {ids[0]} - {ids[4]}: 2. Ann 15 (2), 3. Cid 15 (2), 4. Eve 1 (4)",
            Page(Wait(Leaderboards.GetEntriesAroundCurrentPlayer(Awards.Board, 3))));
        Assert.Equal((4, 4), (Wait(Leaderboards.GetCurrentPlayerEntry(Awards.Board)).entry!.rank, Wait(Leaderboards.GetLeaderboardInfo(Awards.Board)).leaderboardInfo!.count));

        Platform.SignInAtStart("Dora");
        Assert.Equal((LeaderboardStatus.ErrorEntryNotFound, LeaderboardStatus.ErrorUnknownLeaderboard, LeaderboardStatus.ErrorValidation),
            (Wait(Leaderboards.GetEntriesAroundCurrentPlayer(Awards.Board, 3)).status, Wait(Leaderboards.GetTopEntries("?", 3)).status,
                Wait(Leaderboards.GetMoreEntries(Awards.Board, 3, "?", FetchDirection.After)).status));
        Assert.Equal((Stats.StatsStatus.ErrorStatValueNotFound, Stats.StatsStatus.ErrorUnknownStat),
            (Wait(Stats.GetAggregatedStat(Awards.Stat)).status, Wait(Stats.SubmitStatNow(new("?", 1))).status));
        Platform.SignInAtStart("Ann");
        Start();
        Assert.Equal(15, Wait(Stats.GetAggregatedStat(Awards.Stat)).aggregatedStat!.value);
    }

    [Fact]
    public void An_achievement_stays_unlocked()
    {
        Start("Ann");
        Assert.True(Wait(Achievements.GetAchievements()).achievements!.Single().isLocked);
        Assert.Equal(AchievementStatus.ErrorUnknownAchievement, Wait(Achievements.UnlockAchievement("?")).status);
        Assert.False(Wait(Achievements.UnlockAchievement(Awards.Achievement)).achievement!.isLocked);
        Start();
        Assert.False(Wait(Achievements.GetAchievements()).achievements!.Single().isLocked);
    }

    private static string Page(LeaderboardEntriesResult result) => $"{result.status} {(result.page!.hasMoreBeforeStart ? "more " : "")}"
        + $"{result.page.startCursor} - {result.page.endCursor}{(result.page.hasMoreAfterEnd ? " more" : "")}"
        + (result.page.leaderboardEntries.Count == 0 ? "" : ": " + string.Join(", ", result.page.leaderboardEntries.Select(
            static entry => $"{entry.position}. {entry.playerIdentity!.handle} {entry.score} ({entry.rank})")));
}
