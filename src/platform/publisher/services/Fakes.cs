/*
 * Answers the SDK's interfaces without a platform: calls are at most logged, and the results are
 * fixed values that don't depend on the arguments. Cloud saves, stats and achievements report Ok
 * with empty or no data, while player identities and leaderboards report errors, which leads
 * callers into their failure paths. The classes hold no state, so the order of calls doesn't
 * matter and nothing saved can be read back. Task results are made on a pool thread through
 * Task.Run, so a caller has to return to the main thread before it touches the scene.
 */
using System.Collections.Generic;
using System.Threading.Tasks;

namespace Ormelle;

/// <summary>Says Ok and keeps nothing, like all the stand-ins here.</summary>
internal sealed class FakeCloudSaveApi : SdkApi.ICloudSave
{
    /// <summary>
    /// The list is empty, not null: SdkTester walks the ids of an Ok result without a check.
    /// </summary>
    public Task<OrmelleCloudSave.GetSlotIdsResult> GetSlotIds()
    {
        OmLog.Log("GetSlotIds: ");
        return Task.Run(static () => new OrmelleCloudSave.GetSlotIdsResult(OrmelleCloudSave.CloudSaveStatus.Ok, []));
    }

    /// <summary>
    /// Reports success although the data is dropped. The log gets the slot's id but not its
    /// content.
    /// </summary>
    public Task<OrmelleCloudSave.SaveSlotResult> SaveSlot(string slotId, OrmelleCloudSave.SlotInfo slotInfo)
    {
        OmLog.Log($"SaveSlot: {slotId}");
        return Task.Run(static () => new OrmelleCloudSave.SaveSlotResult(OrmelleCloudSave.CloudSaveStatus.Ok));
    }

    /// <summary>
    /// Ok comes without a slot here, so callers have to check slotInfo even after a success.
    /// </summary>
    public Task<OrmelleCloudSave.ReadSlotResult> ReadSlot(string slotId)
    {
        OmLog.Log($"ReadSlot: {slotId}");
        return Task.Run(static () => new OrmelleCloudSave.ReadSlotResult(OrmelleCloudSave.CloudSaveStatus.Ok));
    }

    /// <summary>
    /// Succeeds for any id, also for one that was never saved.
    /// </summary>
    public Task<OrmelleCloudSave.DeleteSlotResult> DeleteSlot(string slotId)
    {
        OmLog.Log($"DeleteSlot: {slotId}");
        return Task.Run(static () => new OrmelleCloudSave.DeleteSlotResult(OrmelleCloudSave.CloudSaveStatus.Ok));
    }

    /// <summary>
    /// The resolution is neither used nor logged; both choices end the same way.
    /// </summary>
    public Task<OrmelleCloudSave.ResolveConflictResult> ResolveConflict(string slotId, OrmelleCloudSave.CloudSaveResolution resolution)
    {
        OmLog.Log($"ResolveConflict: {slotId}");
        return Task.Run(static () => new OrmelleCloudSave.ResolveConflictResult(OrmelleCloudSave.CloudSaveStatus.Ok));
    }
}

internal sealed class FakeMessagingApi : SdkApi.IMessaging
{
    /// <summary>
    /// Logs that a token came, but not the token.
    /// </summary>
    public void OnPushToken(string pushDeviceToken) => OmLog.Log("OnPushToken");

    /// <summary>
    /// The event's JSON stays out of the log; the type alone is written.
    /// </summary>
    public void OnMessagingEvent(OrmelleMessaging.MessagingEventType eventType, string jsonString) =>
        OmLog.Log($"OnMessagingEvent: {eventType}");

    /// <summary>
    /// The link is logged through OmLog.WithoutQuery, as in the Android version, but
    /// processedByGame is left out.
    /// </summary>
    public void OnDeeplinkReceived(string deepLinkURL, bool processedByGame) =>
        OmLog.Log($"OnDeeplinkReceived: {OmLog.WithoutQuery(deepLinkURL)}");
}

internal sealed class FakePlayerIdentityApi : SdkApi.IPlayerIdentity
{
    /// <summary>
    /// Null stands for no current player, a case that callers must handle with the real platform,
    /// too.
    /// </summary>
    public PlayerIdentity? GetCurrentPlayer()
    {
        OmLog.Log("GetCurrentPlayer");
        return null;
    }

    /// <summary>
    /// An error without a description: Describe in SdkTester then prints just the status.
    /// </summary>
    public Task<GetPlayerIdentitiesResult> GetPlayerIdentities(List<string> playerIds)
    {
        OmLog.Log("GetPlayerIdentities");
        return Task.Run(static () => new GetPlayerIdentitiesResult(RequestStatus.ErrorUnknown));
    }
}

/// <summary>Has no entries.</summary>
internal sealed class FakeLeaderboardsApi : SdkApi.ILeaderboards
{
    public Task<LeaderboardEntriesResult> GetTopEntries(string leaderboardName, int maxEntries) => NoEntries(nameof(GetTopEntries));

    public Task<LeaderboardEntriesResult> GetMoreEntries(string leaderboardName, int maxEntries, string cursor, FetchDirection direction) =>
        NoEntries(nameof(GetMoreEntries));

    public Task<LeaderboardEntriesResult> GetEntriesAroundCurrentPlayer(string leaderboardName, int maxEntries) =>
        NoEntries(nameof(GetEntriesAroundCurrentPlayer));

    /// <summary>
    /// Uses the same status as the calls for pages, so a caller meets one kind of failure for all
    /// missing entries.
    /// </summary>
    public Task<LeaderboardEntryResult> GetCurrentPlayerEntry(string leaderboardName)
    {
        OmLog.Log("GetCurrentPlayerEntry");
        return Task.Run(static () => new LeaderboardEntryResult(LeaderboardStatus.ErrorEntryNotFound));
    }

    public Task<LeaderboardInfoResult> GetLeaderboardInfo(string leaderboardName)
    {
        OmLog.Log("GetLeaderboardInfo");
        return Task.Run(static () => new LeaderboardInfoResult(LeaderboardStatus.ErrorEntryNotFound));
    }

    /// <summary>
    /// Shared by the three calls for pages. The operation serves the log alone; the result has a
    /// status and a null page.
    /// </summary>
    private static Task<LeaderboardEntriesResult> NoEntries(string operation)
    {
        OmLog.Log(operation);
        return Task.Run(static () => new LeaderboardEntriesResult(LeaderboardStatus.ErrorEntryNotFound));
    }
}

internal sealed class FakeStatsApi : SdkApi.IStats
{
    public void SubmitStat(Stats.StatItem stat) => OmLog.Log("SubmitStat");

    /// <summary>
    /// Leaves no line in the log, unlike SubmitStat, and reports Ok without sending anything.
    /// </summary>
    public Task<Stats.SubmitStatResult> SubmitStatNow(Stats.StatItem stat) =>
        Task.Run(static () => new Stats.SubmitStatResult(Stats.StatsStatus.Ok));

    public Task<Stats.AggregatedStatResult> GetAggregatedStat(string statName) =>
        Task.Run(static () => new Stats.AggregatedStatResult(Stats.StatsStatus.Ok));
}

internal sealed class FakeAchievementsApi : SdkApi.IAchievements
{
    /// <summary>
    /// The achievement stays null despite the Ok, so callers can't rely on it after a success.
    /// </summary>
    public Task<UnlockAchievementResult> UnlockAchievement(string achievementName) =>
        Task.Run(static () => new UnlockAchievementResult(AchievementStatus.Ok));

    /// <summary>
    /// An empty list, since null is what marks a failure in AchievementsResult.
    /// </summary>
    public Task<AchievementsResult> GetAchievements() => Task.Run(static () => new AchievementsResult(AchievementStatus.Ok, []));

    /// <summary>
    /// Opens nothing and logs nothing, so a call has no visible effect.
    /// </summary>
    public void ShowAchievementsPanel()
    {
    }
}

/// <summary>No device serves as a second screen: this stands in on every platform.</summary>
internal sealed class FakeSecondScreenInputController : SdkApi.ISecondScreenInputController
{
    public void SetActiveLayout(string layoutName) => OmLog.Log($"SetActiveLayout: {layoutName}");
}
