/*
 * Answers the SdkApi calls with log lines and fixed values, and is the base class of
 * OrmelleSdkAndroidImpl. The feature getters share OnceMade, which builds an API at its first use
 * through a virtual Create method and keeps it. A subclass provides a real feature by overriding
 * that method, and IsFeatureSupported judges by the type that was built. For crash reports,
 * SetupCrashReporter fetches the configuration, builds a reporter from it and puts it into the
 * SdkHolder; SdkHolder.CreateApi asks for this on Android only.
 */
using System;
using System.Collections.Generic;
using System.IO;
using System.Threading;
using Stage;
using Stage.Content;
using Stage.Device;

namespace Ormelle;

/// <summary>Answers in the platform's place where there is none. What it has in common with the real one is here, too.</summary>
public class OrmelleSdkImpl : SdkApi
{
    /// <summary>
    /// The one player of CheckUserAuth. It is shared by all instances and serialised as it stands,
    /// so it must not be changed.
    /// </summary>
    private static readonly OrmelleSdk.OrmelleProfile _editorCurrentProfile = new()
    {
        gamerProfileId = "GAMER_PROFILE_ID",
        ormelleAccessToken = "ACCESS_TOKEN",
        locale = new OrmelleSdk.Locale { language = "en", country = "US" },
        playerId = "PLAYER_ID",
    };

    /// <summary>
    /// One lock guards the making of all the feature APIs. The same thread may enter it again, so a
    /// factory can ask for another feature without blocking itself.
    /// </summary>
    private readonly Lock _apiInitializationLock = new();
    private OrmelleSdk.OrmelleProfile? _lastSentProfile;
    private SdkApi.CrashReporterConfig? _crashReporterConfig;
    private SdkApi.ILeaderboards? _leaderboardsApi;
    private SdkApi.IStats? _statsApi;
    private SdkApi.IPlayerIdentity? _playerIdentityApi;
    private SdkApi.ICloudSave? _cloudSaveApi;
    private SdkApi.IMessaging? _messagingApi;
    private SdkApi.IAchievements? _achievementsApi;
    private SdkApi.ISecondScreenInputController? _secondScreenInputControllerApi;

    /// <summary>Answers with an event that one fixed player is signed in.</summary>
    public virtual void CheckUserAuth()
    {
        OmLog.Log("OrmelleSdkImpl FakeCheckUserAuth");
        string state = RecordJson.Write(new OrmelleSdk.OrmelleSdkState
        {
            currentProfile = _editorCurrentProfile,
            previousProfile = _lastSentProfile,
        });
        // Set only after the state has been written. The first call thus reports null as the
        // previous profile, and the second reports the fixed player as both current and previous.
        _lastSentProfile = _editorCurrentProfile;
        // The state is JSON inside JSON: eventMsg holds it as text, so a reader has to parse the
        // envelope first and eventMsg after that. It takes the same way in as messages to
        // SdkProvider.OnOmEvent.
        OrmelleEventSenderImpl.AddOrmelleEvent(
            RecordJson.Write(new Event.OrmelleEvent { eventId = Event.ON_USER_STATE_CHANGE, eventMsg = state }));
    }

    public virtual void HideOrmelleMenu() => OmLog.Log("OrmelleSdkDummyImpl HideOrmelleMenu.");

    public virtual void ShowOrmelleMenu(int location) => OmLog.Log("OrmelleSdkDummyImpl ShowOrmelleMenu.");

    public virtual void ShowOrmelleAccessButton() => OmLog.Log("OrmelleSdkDummyImpl ShowOrmelleAccessButton.");

    public virtual void HideOrmelleAccessButton() => OmLog.Log("OrmelleSdkDummyImpl HideOrmelleAccessButton.");

    public virtual void SetLocale(OrmelleSdk.Locale locale) => OmLog.Log("OrmelleSdkDummyImpl SetLocale.");

    public virtual SdkApi.CrashReporterConfig GetCrashReporterConfig() => new("projectId", "guid");

    public virtual void LogHandledException(Exception exception)
    {
        // Without a reporter the exception is only logged.
        CrashReporter.Current?.Send(exception);
        OmLog.Log($"Crash Reporter LogHandledException: {exception}");
    }

    public virtual void LeaveBreadcrumb(string? message)
    {
        // A null message becomes an empty breadcrumb. Without a reporter only the log line
        // remains.
        CrashReporter.Current?.AddBreadcrumb(message ?? "");
        OmLog.Log($"Crash Reporter LeaveBreadcrumb:{message}");
    }

    /// <summary>Reports are a help, no condition: without them the program starts all the same.</summary>
    public virtual void SetupCrashReporter()
    {
        try
        {
            // Must come first: project and guid below are read from _crashReporterConfig, which is
            // null until this has run.
            UpdateCrashReporterConfig();
            // The holder gets the reporter only when all its entries are filled in. If one of them
            // throws, such as the version query over the Java bridge, the holder's property keeps
            // the value it had.
            SdkHolder.Now.CrashReporter = new CrashReporter(Path.Combine(Application.PersistentFolder, "crashes"))
            {
                ["CaptureNativeCrashes"] = "true",
                ["nativeSDKVersion"] = GetNativeSdkVersion(),
                ["project"] = _crashReporterConfig?.ID,
                ["guid"] = _crashReporterConfig?.guid,
                ["version"] = Application.Version,
            };
        }
        catch (Exception error)
        {
            Log.Warning($"There will be no crash reports: {error.Message}");
        }
    }

    /// <summary>Reports go on to where they went from the beginning.</summary>
    public virtual void UpdateCrashReporterConfig()
    {
        // Replaces only the remembered configuration. The reporter got its project and guid in
        // SetupCrashReporter, and they are not written to it again here.
        _crashReporterConfig = GetCrashReporterConfig();
        OmLog.Log($"UpdateCrashReporterConfig guid: {_crashReporterConfig.guid}");
    }

    public virtual void SendCLEvent(string clTypeName, string eventDataJson) =>
        OmLog.Log($"OrmelleSdkDummyImpl SendCLEvent: {clTypeName} {eventDataJson}");

    public virtual void LogInGameEvent(InGameEvent inGameEvent) =>
        OmLog.Log($"OrmelleSdkDummyImpl LogInGameEvent: {inGameEvent.name} {inGameEvent.ToJson()}");

    public virtual string? GetEngineSdkVersion() => "unversioned";

    public virtual string? GetNativeSdkVersion() => "unversioned";

    public virtual Dictionary<string, string> GetTestParams()
    {
        // The answer is a new empty dictionary and not null, so callers can look up keys without a
        // check.
        OmLog.Log("GetTestParams");
        return [];
    }

    public virtual void PublishToEventSink(string name, string data) => OmLog.Log("PublishToEventSink");

    /// <summary>A feature is there unless a stand-in answers for it.</summary>
    public bool IsFeatureSupported(Feature feature) => feature switch
    {
        Feature.PlayerIdentity => GetPlayerIdentityApi() is not FakePlayerIdentityApi,
        Feature.Messaging => GetMessagingApi() is not FakeMessagingApi,
        Feature.CloudSave => GetCloudSaveApi() is not FakeCloudSaveApi,
        Feature.Stats => GetStatsApi() is not FakeStatsApi,
        Feature.Leaderboards => GetLeaderboardsApi() is not FakeLeaderboardsApi,
        Feature.SecondScreenInputController => GetSecondScreenInputControllerApi() is not FakeSecondScreenInputController,
        Feature.Achievements => GetAchievementsApi() is not FakeAchievementsApi,
        _ => false,
    };

    public SdkApi.ILeaderboards GetLeaderboardsApi() => OnceMade(ref _leaderboardsApi, CreateLeaderboardsApi);

    public SdkApi.IStats GetStatsApi() => OnceMade(ref _statsApi, CreateStatsApi);

    public SdkApi.IAchievements GetAchievementsApi() => OnceMade(ref _achievementsApi, CreateAchievementsApi);

    public SdkApi.IPlayerIdentity GetPlayerIdentityApi() => OnceMade(ref _playerIdentityApi, CreatePlayerIdentityApi);

    public SdkApi.ICloudSave GetCloudSaveApi() => OnceMade(ref _cloudSaveApi, CreateCloudSaveApi);

    public SdkApi.IMessaging GetMessagingApi() => OnceMade(ref _messagingApi, CreateMessagingApi);

    /// <summary>
    /// The only feature getter that is itself virtual. An override that does not use OnceMade has
    /// to see to it itself that the API is made once.
    /// </summary>
    public virtual SdkApi.ISecondScreenInputController GetSecondScreenInputControllerApi() =>
        OnceMade(ref _secondScreenInputControllerApi, CreateSecondScreenInputControllerApi);

    /// <summary>
    /// The Fake types returned by these factories are what IsFeatureSupported tests for. An
    /// override must return some other type for its feature to count as supported.
    /// </summary>
    protected virtual SdkApi.ILeaderboards CreateLeaderboardsApi() => new FakeLeaderboardsApi();

    protected virtual SdkApi.IStats CreateStatsApi() => new FakeStatsApi();

    protected virtual SdkApi.IPlayerIdentity CreatePlayerIdentityApi() => new FakePlayerIdentityApi();

    protected virtual SdkApi.IAchievements CreateAchievementsApi() => new FakeAchievementsApi();

    /// <summary>
    /// OrmelleSdkAndroidImpl does not override this one, so the second screen counts as unsupported
    /// there, too.
    /// </summary>
    protected virtual SdkApi.ISecondScreenInputController CreateSecondScreenInputControllerApi() => new FakeSecondScreenInputController();

    protected virtual SdkApi.ICloudSave CreateCloudSaveApi() => new FakeCloudSaveApi();

    protected virtual SdkApi.IMessaging CreateMessagingApi() => new FakeMessagingApi();

    /// <summary>
    /// Works on the caller's field itself through ref. IsFeatureSupported also comes this way, so
    /// merely asking about a feature creates its API.
    /// </summary>
    private T OnceMade<T>(ref T? api, Func<T> create) where T : class
    {
        // The quick way once the API exists. The volatile read makes sure that a thread which sees
        // the reference also sees the finished object behind it.
        if (Volatile.Read(ref api) is { } made) return made;
        // A thread that waited here finds the field filled and returns the other thread's object.
        // If create throws, the field stays null and the next call tries again.
        lock (_apiInitializationLock) return api ??= create();
    }
}
