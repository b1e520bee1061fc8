/*
 * Forwards the SDK's interfaces to Java objects through the bridge, one class for each interface.
 * A call with a later result builds a JavaAnswer from the name of a Java callback, a converter and
 * a fallback for problems, passes it as the last argument and returns its Result task. Calls
 * without a result are just sent, and GetCurrentPlayer gets its answer directly. Method names,
 * argument order and callback names are matched at run time, so a change here must agree with the
 * Java side; the compiler can't check it.
 */
using System;
using System.Collections.Generic;
using System.Threading.Tasks;
using Stage.Bridge;

namespace Ormelle;

internal sealed class OrmelleAndroidMessagingApi(JavaObject sdk) : SdkApi.IMessaging
{
    /// <summary>
    /// Not logged, unlike the other two calls of this class.
    /// </summary>
    public void OnPushToken(string pushDeviceToken) => sdk.Call("onPushToken", pushDeviceToken);

    /// <summary>
    /// The enum crosses the bridge as its number, so renumbering MessagingEventType changes what
    /// Java receives. The log shows name and number but not the JSON.
    /// </summary>
    public void OnMessagingEvent(OrmelleMessaging.MessagingEventType eventType, string jsonString)
    {
        OmLog.Log($"Android OnMessagingEvent: {eventType} intVal={(int)eventType}");
        sdk.Call("onMessagingEvent", (int)eventType, jsonString);
    }

    public void OnDeeplinkReceived(string deepLinkURL, bool processedByGame)
    {
        // Just the log goes through WithoutQuery; Java gets the full link below.
        OmLog.Log($"Android OnDeeplinkReceived:{OmLog.WithoutQuery(deepLinkURL)} processedByGame:{processedByGame}");
        sdk.Call("onDeeplinkReceived", deepLinkURL, processedByGame);
    }
}

internal sealed class OrmelleAndroidPlayerIdentitiesApi(JavaObject sdk) : SdkApi.IPlayerIdentity
{
    /// <summary>
    /// Answers at once instead of through a callback. A null from Java means no current player;
    /// otherwise the id and the handle are fetched with one more call each.
    /// </summary>
    public PlayerIdentity? GetCurrentPlayer()
    {
        OmLog.Log("GetCurrentPlayer");
        return sdk.Call<JavaObject>("getCurrentPlayer") is { } player
            ? new PlayerIdentity(player.Call<string>("getPlayerId"), player.Call<string>("getHandle"))
            : null;
    }

    /// <summary>
    /// The only call here whose fallback keeps the problem's text, as the result's description; the
    /// others reduce a problem to ErrorUnknown.
    /// </summary>
    public Task<GetPlayerIdentitiesResult> GetPlayerIdentities(List<string> playerIds)
    {
        OmLog.Log($"calling GetPlayerIdentities {string.Join(", ", playerIds)}");
        var callback = new JavaAnswer<GetPlayerIdentitiesResult>("com.ormelle.engine.api.player.GetPlayerIdentitiesCallback",
            OrmelleJavaConverter.ToGetPlayerIdentitiesResult, static problem => new GetPlayerIdentitiesResult(RequestStatus.ErrorUnknown, problem));
        // The list is turned into an array because the bridge passes a string array, not a .NET
        // list.
        sdk.Call("getPlayerIdentities", playerIds.ToArray(), callback);
        return callback.Result;
    }
}

internal sealed class OrmelleAndroidLeaderboardsApi(JavaObject sdk) : SdkApi.ILeaderboards
{
    /// <summary>
    /// Put before the three callback names of this class, so it must end with the dot.
    /// </summary>
    private const string Package = "com.ormelle.engine.api.leaderboards.";

    public Task<LeaderboardEntriesResult> GetTopEntries(string leaderboardName, int maxEntries)
    {
        OmLog.Log($"GetTopEntries leaderboardName {leaderboardName} maxEntries {maxEntries}");
        // The lambda leaves the callback open: AskForPage creates it and runs the call, which lets
        // three methods share one conversion.
        return AskForPage(callback => sdk.Call("getTopEntries", leaderboardName, maxEntries, callback));
    }

    public Task<LeaderboardEntriesResult> GetMoreEntries(string leaderboardName, int maxEntries, string cursor, FetchDirection direction)
    {
        OmLog.Log($"GetMoreEntries leaderboardName {leaderboardName} maxEntries {maxEntries} cursor {cursor}");
        // Java takes the cursor before maxEntries, the reverse of the C# order, and the direction
        // as a number. A request for 10 entries after cursor "c" passes "c", 10, 1.
        return AskForPage(callback => sdk.Call("getMoreEntries", leaderboardName, cursor, maxEntries, (int)direction, callback));
    }

    public Task<LeaderboardEntriesResult> GetEntriesAroundCurrentPlayer(string leaderboardName, int maxEntries)
    {
        OmLog.Log($"GetEntriesAroundCurrentPlayer leaderboardName {leaderboardName} maxEntries {maxEntries}");
        return AskForPage(callback => sdk.Call("getEntriesAroundCurrentPlayer", leaderboardName, maxEntries, callback));
    }

    /// <summary>
    /// Doesn't use AskForPage, since a single entry has its own callback type and converter.
    /// </summary>
    public Task<LeaderboardEntryResult> GetCurrentPlayerEntry(string leaderboardName)
    {
        OmLog.Log($"GetCurrentPlayerEntry leaderboardName {leaderboardName}");
        var callback = new JavaAnswer<LeaderboardEntryResult>(Package + "LeaderboardEntryCallback",
            OrmelleJavaConverter.ToLeaderboardEntryResult, static _ => new LeaderboardEntryResult(LeaderboardStatus.ErrorUnknown));
        sdk.Call("getCurrentPlayerEntry", leaderboardName, callback);
        return callback.Result;
    }

    public Task<LeaderboardInfoResult> GetLeaderboardInfo(string leaderboardName)
    {
        OmLog.Log($"GetLeaderboardInfo leaderboardName {leaderboardName}");
        var callback = new JavaAnswer<LeaderboardInfoResult>(Package + "LeaderboardInfoCallback",
            OrmelleJavaConverter.ToLeaderboardInfoResult, static _ => new LeaderboardInfoResult(LeaderboardStatus.ErrorUnknown));
        sdk.Call("getLeaderboardInfo", leaderboardName, callback);
        return callback.Result;
    }

    /// <summary>
    /// Runs the call once, right away, and returns a task that the callback completes later. The
    /// answer must exist before the call, as Java receives it as an argument.
    /// </summary>
    private static Task<LeaderboardEntriesResult> AskForPage(Action<JavaProxy> call)
    {
        var callback = new JavaAnswer<LeaderboardEntriesResult>(Package + "LeaderboardEntriesCallback",
            OrmelleJavaConverter.ToLeaderboardEntriesResult, static _ => new LeaderboardEntriesResult(LeaderboardStatus.ErrorUnknown));
        call(callback);
        return callback.Result;
    }
}

internal sealed class OrmelleAndroidStatsApi(JavaObject sdk) : SdkApi.IStats
{
    /// <summary>
    /// One Java callback serves both calls with a result; the converter given to JavaAnswer makes
    /// the difference between them.
    /// </summary>
    private const string Callback = "com.ormelle.engine.api.stats.StatsCallback";

    /// <summary>
    /// Sends the stat without a callback, so the caller learns nothing of the outcome;
    /// SubmitStatNow reports it.
    /// </summary>
    public void SubmitStat(Stats.StatItem stat)
    {
        OmLog.Log("SubmitStat");
        sdk.Call("submitStat", stat.name, stat.value);
    }

    /// <summary>
    /// The stat crosses as two plain arguments, name and value, because Java doesn't know the C#
    /// record. The callback follows as the third.
    /// </summary>
    public Task<Stats.SubmitStatResult> SubmitStatNow(Stats.StatItem stat)
    {
        OmLog.Log("SubmitStatNow");
        var callback = new JavaAnswer<Stats.SubmitStatResult>(Callback,
            OrmelleJavaConverter.ToSubmitStatResult, static _ => new Stats.SubmitStatResult(Stats.StatsStatus.ErrorUnknown));
        sdk.Call("submitStatNow", stat.name, stat.value, callback);
        return callback.Result;
    }

    public Task<Stats.AggregatedStatResult> GetAggregatedStat(string statName)
    {
        OmLog.Log("GetAggregatedStat");
        var callback = new JavaAnswer<Stats.AggregatedStatResult>(Callback,
            OrmelleJavaConverter.ToAggregatedStatResult, static _ => new Stats.AggregatedStatResult(Stats.StatsStatus.ErrorUnknown));
        sdk.Call("getAggregatedStat", statName, callback);
        return callback.Result;
    }
}

internal sealed class OrmelleAndroidAchievementsApi(JavaObject sdk) : SdkApi.IAchievements
{
    private const string Package = "com.ormelle.engine.api.achievements.";

    /// <summary>
    /// A problem gives ErrorUnknown without an achievement; the other outcomes are read by the
    /// converter.
    /// </summary>
    public Task<UnlockAchievementResult> UnlockAchievement(string achievementName)
    {
        OmLog.Log($"UnlockAchievement {achievementName}");
        var callback = new JavaAnswer<UnlockAchievementResult>(Package + "UnlockAchievementCallback",
            OrmelleJavaConverter.ToUnlockAchievementResult, static _ => new UnlockAchievementResult(AchievementStatus.ErrorUnknown));
        sdk.Call("unlockAchievement", achievementName, callback);
        return callback.Result;
    }

    /// <summary>
    /// On a problem the list stays null, so check the status before walking it.
    /// </summary>
    public Task<AchievementsResult> GetAchievements()
    {
        OmLog.Log("GetAchievements");
        var callback = new JavaAnswer<AchievementsResult>(Package + "GetAchievementsCallback",
            OrmelleJavaConverter.ToAchievementsResult, static _ => new AchievementsResult(AchievementStatus.ErrorUnknown));
        sdk.Call("getAchievements", callback);
        return callback.Result;
    }

    /// <summary>
    /// Sends the request and returns; neither success nor closing of the page is reported back.
    /// </summary>
    public void ShowAchievementsPanel()
    {
        OmLog.Log("ShowAchievementsPanel");
        sdk.Call("showAchievementsPanel");
    }
}
