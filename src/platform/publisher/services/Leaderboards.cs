using System.Collections.Generic;
using System.Threading.Tasks;

namespace Ormelle;

/// <summary>The platform's lists of the highest scores, page by page.</summary>
public static class Leaderboards
{
    public static Task<LeaderboardEntriesResult> GetTopEntries(string leaderboardName, int maxEntries) =>
        SdkHolder.Sdk.GetLeaderboardsApi().GetTopEntries(leaderboardName, maxEntries);

    /// <param name="cursor">The start or the end of a page that came before.</param>
    public static Task<LeaderboardEntriesResult> GetMoreEntries(
        string leaderboardName, int maxEntries, string cursor, FetchDirection direction) =>
        SdkHolder.Sdk.GetLeaderboardsApi().GetMoreEntries(leaderboardName, maxEntries, cursor, direction);

    public static Task<LeaderboardEntriesResult> GetEntriesAroundCurrentPlayer(string leaderboardName, int maxEntries) =>
        SdkHolder.Sdk.GetLeaderboardsApi().GetEntriesAroundCurrentPlayer(leaderboardName, maxEntries);

    public static Task<LeaderboardEntryResult> GetCurrentPlayerEntry(string leaderboardName) =>
        SdkHolder.Sdk.GetLeaderboardsApi().GetCurrentPlayerEntry(leaderboardName);

    public static Task<LeaderboardInfoResult> GetLeaderboardInfo(string leaderboardName) =>
        SdkHolder.Sdk.GetLeaderboardsApi().GetLeaderboardInfo(leaderboardName);
}

public enum FetchDirection
{
    Before = 0,
    After = 1,
}

public enum LeaderboardStatus
{
    Ok = 0,
    ErrorUnknown = 1000,
    ErrorUnknownLeaderboard = 1001,
    ErrorNetwork = 1003,
    ErrorPlatformNotInitialized = 1004,
    ErrorUserProfileNotSelected = 1005,
    ErrorInterruptedByProfileSwitch = 1006,
    ErrorIO = 1008,
    ErrorInternal = 1009,
    ErrorValidation = 1010,
    ErrorTimedOut = 1011,
    ErrorEntryNotFound = 2000,
}

/// <param name="position">From 1; no two entries share it.</param>
/// <param name="rank">Shared by equal scores.</param>
public sealed record LeaderboardEntry(int position, int rank, long score, PlayerIdentity? playerIdentity);

public sealed record LeaderboardEntryPage(
    string startCursor, string endCursor, bool hasMoreBeforeStart, bool hasMoreAfterEnd, List<LeaderboardEntry> leaderboardEntries);

/// <param name="page">Can be missing even when the status is Ok.</param>
public sealed record LeaderboardEntriesResult(LeaderboardStatus status, LeaderboardEntryPage? page = null);

public sealed record LeaderboardEntryResult(LeaderboardStatus status, LeaderboardEntry? entry = null);

/// <param name="leaderboardInfo">Can be missing even when the status is Ok.</param>
public sealed record LeaderboardInfoResult(LeaderboardStatus status, LeaderboardInfo? leaderboardInfo = null);

/// <param name="count">Of all entries.</param>
public sealed record LeaderboardInfo(int count, string name);
