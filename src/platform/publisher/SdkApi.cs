using System;
using System.Collections.Generic;
using System.Threading.Tasks;

namespace Ormelle;

/// <summary>
/// The publisher's platform behind all the facades. Callable from any thread. Failures are statuses: no task of it ever fails, and each
/// one ends on a thread of the platform.
/// </summary>
public interface SdkApi
{
    /// <summary>The answer comes as an event.</summary>
    void CheckUserAuth();

    /// <param name="location">One of <see cref="OrmelleSdk"/>'s corners.</param>
    void ShowOrmelleMenu(int location);

    void HideOrmelleMenu();

    void ShowOrmelleAccessButton();

    void HideOrmelleAccessButton();

    void SetLocale(OrmelleSdk.Locale locale);

    /// <summary>
    /// SdkHolder.CreateApi calls this on Android while it holds its lock and before others can see
    /// the implementation. It must not wait for another thread that asks for the SDK, since that
    /// thread is waiting for the same lock.
    /// </summary>
    void SetupCrashReporter();

    CrashReporterConfig GetCrashReporterConfig();

    /// <summary>Never raises an error itself.</summary>
    void LogHandledException(Exception exception);

    /// <summary>A note for the next crash report. Never raises an error.</summary>
    void LeaveBreadcrumb(string? message);

    void UpdateCrashReporterConfig();

    /// <summary>
    /// eventDataJson must already be JSON; the implementations pass it on as it is.
    /// </summary>
    void SendCLEvent(string clTypeName, string eventDataJson);

    /// <summary>
    /// OrmelleSdk.LogInGameEvent does not come here: it takes the name and JSON from the event
    /// itself and calls SendCLEvent.
    /// </summary>
    void LogInGameEvent(InGameEvent inGameEvent);

    /// <summary>
    /// False for a number outside the enum. The question creates the feature's API if it does not
    /// exist yet.
    /// </summary>
    bool IsFeatureSupported(Feature feature);

    string? GetNativeSdkVersion();

    ILeaderboards GetLeaderboardsApi();

    IStats GetStatsApi();

    IAchievements GetAchievementsApi();

    IPlayerIdentity GetPlayerIdentityApi();

    ICloudSave GetCloudSaveApi();

    IMessaging GetMessagingApi();

    ISecondScreenInputController GetSecondScreenInputControllerApi();

    /// <summary>
    /// Empty, not null, when there are no parameters.
    /// </summary>
    Dictionary<string, string> GetTestParams();

    void PublishToEventSink(string name, string data);

    /// <param name="ID">The project that the reports belong to.</param>
    public sealed record CrashReporterConfig(string? ID, string? guid);

    public interface IMessaging
    {
        void OnPushToken(string pushDeviceToken);

        void OnMessagingEvent(OrmelleMessaging.MessagingEventType eventType, string jsonString);

        void OnDeeplinkReceived(string deepLinkURL, bool processedByGame);
    }

    public interface IPlayerIdentity
    {
        PlayerIdentity? GetCurrentPlayer();

        Task<GetPlayerIdentitiesResult> GetPlayerIdentities(List<string> playerIds);
    }

    public interface ICloudSave
    {
        Task<OrmelleCloudSave.GetSlotIdsResult> GetSlotIds();

        Task<OrmelleCloudSave.SaveSlotResult> SaveSlot(string slotId, OrmelleCloudSave.SlotInfo slotInfo);

        Task<OrmelleCloudSave.ReadSlotResult> ReadSlot(string slotId);

        Task<OrmelleCloudSave.DeleteSlotResult> DeleteSlot(string slotId);

        Task<OrmelleCloudSave.ResolveConflictResult> ResolveConflict(string slotId, OrmelleCloudSave.CloudSaveResolution resolution);
    }

    public interface ILeaderboards
    {
        Task<LeaderboardEntriesResult> GetTopEntries(string leaderboardName, int maxEntries);

        /// <summary>
        /// The cursor is the startCursor or endCursor of an earlier page, and direction chooses the
        /// side of it to read.
        /// </summary>
        Task<LeaderboardEntriesResult> GetMoreEntries(string leaderboardName, int maxEntries, string cursor, FetchDirection direction);

        Task<LeaderboardEntriesResult> GetEntriesAroundCurrentPlayer(string leaderboardName, int maxEntries);

        Task<LeaderboardEntryResult> GetCurrentPlayerEntry(string leaderboardName);

        Task<LeaderboardInfoResult> GetLeaderboardInfo(string leaderboardName);
    }

    public interface IStats
    {
        /// <summary>
        /// The caller learns nothing of a failure here. SubmitStatNow is the one to use when the
        /// status matters.
        /// </summary>
        void SubmitStat(Stats.StatItem stat);

        Task<Stats.SubmitStatResult> SubmitStatNow(Stats.StatItem stat);

        Task<Stats.AggregatedStatResult> GetAggregatedStat(string statName);
    }

    public interface IAchievements
    {
        Task<UnlockAchievementResult> UnlockAchievement(string achievementName);

        Task<AchievementsResult> GetAchievements();

        void ShowAchievementsPanel();
    }

    public interface ISecondScreenInputController
    {
        void SetActiveLayout(string layoutName);
    }
}

/// <summary>
/// A new member also needs a case in OrmelleSdkImpl.IsFeatureSupported, which otherwise answers
/// false for it.
/// </summary>
public enum Feature
{
    PlayerIdentity = 0,
    Messaging = 1,
    CloudSave = 2,
    Stats = 3,
    Leaderboards = 4,
    SecondScreenInputController = 5,
    Achievements = 6,
}

/// <summary>The numbers that the features' own statuses have in common.</summary>
public enum StatusCode
{
    Ok = 0,
    ErrorUnknown = 1000,
    ErrorNotFound = 1001,
    ErrorSlotLimitExceeded = 1002,
    ErrorNetwork = 1003,
    ErrorPlatformNotInitialized = 1004,
    ErrorUserProfileNotSelected = 1005,
    ErrorInterruptedByProfileSwitch = 1006,
    ErrorSizeLimitExceeded = 1007,
    ErrorIO = 1008,
    ErrorInternal = 1009,
    ErrorValidation = 1010,
    ErrorTimedOut = 1011,
    ErrorUnavailable = 1012,
    /// <summary>
    /// The shared numbers above run from 0 to 1012, so a status numbered from here upwards cannot
    /// collide with them.
    /// </summary>
    ErrorCustomStart = 2000,
}
