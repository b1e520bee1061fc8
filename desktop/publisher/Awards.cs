using System;
using System.Collections.Generic;
using System.IO;
using System.Linq;
using Ormelle;

namespace Lyrra.Desktop.Publisher;

/// <summary>
/// Stats, the board that compares them, and achievements: one of each, to try the bridge with. Answers are for the player who asks.
/// </summary>
internal sealed class Awards(Profiles profiles)
{
    public const string Stat = "SAMPLE_STAT", Board = "SAMPLE_LEADERBOARD", Achievement = "SAMPLE_ACHIEVEMENT";

    private const int Unknown = 2000;

    public StatAnswer Submit(Profile player, string? stat, long value)
    {
        if (stat != Stat) return new StatAnswer(Unknown, stat, value);
        long sum = 0;
        try
        {
            profiles.Change(player, changed => changed.stats[stat] = sum = Add(changed.stats.GetValueOrDefault(stat), value));
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            return new StatAnswer((int)Stats.StatsStatus.ErrorInternal, stat, value);
        }

        return new StatAnswer(0, stat, value, sum);

        static long Add(long a, long b) => (long)Int128.Clamp((Int128)a + b, long.MinValue, long.MaxValue);
    }

    public StatAnswer GetStat(Profile player, string? stat) => stat != Stat ? new StatAnswer(Unknown, stat)
        : profiles.Look(_ => player.stats.TryGetValue(stat, out long sum) ? new StatAnswer(0, stat, 0, sum)
            : new StatAnswer((int)Stats.StatsStatus.ErrorStatValueNotFound, stat));

    public BoardInfo GetInfo(string? board) => board == Board
        ? new BoardInfo(0, Rank().Count, board)
        : new BoardInfo((int)LeaderboardStatus.ErrorUnknownLeaderboard);

    public BoardAnswer GetTop(string? board, int most) => GetPage(board, most, static (_, count) => (0, count));

    /// <param name="cursor">The player of a page's first or last entry; empty for that of an empty page.</param>
    public BoardAnswer GetMore(string? board, string? cursor, int most, bool isAfter) => GetPage(board, most, (entries, count) =>
    {
        if (string.IsNullOrEmpty(cursor)) return isAfter ? (0, count) : (0, 0);
        int at = entries.FindIndex(entry => entry.playerId == cursor);
        return at < 0 ? null : isAfter ? (at + 1, at + 1 + count) : (at - count, at);
    }, cursor);

    /// <summary>The player is in the middle, as far as there are others on both sides.</summary>
    public BoardAnswer GetAround(Profile player, string? board, int most) => GetPage(board, most, (entries, count) =>
    {
        int at = entries.FindIndex(entry => entry.playerId == player.Id);
        int start = Math.Clamp(at - count / 2, 0, Math.Max(entries.Count - count, 0));
        return at < 0 ? null : (start, start + count);
    }, notFound: LeaderboardStatus.ErrorEntryNotFound);

    public BoardEntry GetEntry(Profile player, string? board) => board != Board ? new BoardEntry((int)LeaderboardStatus.ErrorUnknownLeaderboard)
        : Rank().Find(entry => entry.playerId == player.Id) ?? new BoardEntry((int)LeaderboardStatus.ErrorEntryNotFound);

    public List<AchievementEntry> ListAchievements(Profile player) =>
        profiles.Look(_ => new List<AchievementEntry> { new(Achievement, !player.achievements.Contains(Achievement)) });

    public UnlockAnswer Unlock(Profile player, string? achievement)
    {
        if (achievement != Achievement) return new UnlockAnswer(Unknown);
        try
        {
            profiles.Change(player, changed => changed.achievements.Add(achievement));
            return new UnlockAnswer(0, new AchievementEntry(achievement, isLocked: false));
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            return new UnlockAnswer((int)AchievementStatus.ErrorInternal);
        }
    }

    /// <param name="find">Where the page begins and ends, of all entries and how many are wanted; null where there is no such place.</param>
    /// <param name="cursor">Where the search began: an empty page keeps it.</param>
    private BoardAnswer GetPage(string? board, int most, Func<List<BoardEntry>, int, (int Start, int End)?> find, string? cursor = "",
        LeaderboardStatus notFound = LeaderboardStatus.ErrorValidation)
    {
        if (board != Board) return new BoardAnswer((int)LeaderboardStatus.ErrorUnknownLeaderboard);
        if (most < 1) return new BoardAnswer((int)LeaderboardStatus.ErrorValidation);
        List<BoardEntry> all = Rank();
        if (find(all, Math.Min(most, all.Count)) is not var (start, end)) return new BoardAnswer((int)notFound);
        (start, end) = (Math.Max(start, 0), Math.Min(end, all.Count));
        List<BoardEntry> page = all[start..end];
        return new BoardAnswer(0, page.Count > 0 ? page[0].playerId : cursor ?? "", page.Count > 0 ? page[^1].playerId : cursor ?? "",
            start > 0, end < all.Count, page);
    }

    /// <summary>Players with the stat, the highest first. Equals share a rank, but no position.</summary>
    private List<BoardEntry> Rank() => profiles.Look(static all =>
    {
        var entries = new List<BoardEntry>();
        foreach (Profile player in all.Where(static player => player.stats.ContainsKey(Stat)).OrderByDescending(static player => player.stats[Stat]))
        {
            long score = player.stats[Stat];
            int position = entries.Count + 1;
            int rank = entries.Count > 0 && entries[^1].score == score ? entries[^1].rank : position;
            entries.Add(new BoardEntry(0, position, rank, score, player.Id, player.name));
        }

        return entries;
    });
}
