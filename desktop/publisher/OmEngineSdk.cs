using System;
using Stage.Bridge;

namespace Lyrra.Desktop.Publisher;

/// <summary>
/// The publisher's platform as the bridge sees it: its members have the names of the Java side, and callbacks are called by name. For
/// calls from any thread.
/// </summary>
public sealed class OmEngineSdk
{
    /// <summary>Can run on any thread while the bridge holds its lock: it touches no engine object and waits for nothing.</summary>
    public void init(JavaObject context) => throw Missing("init");

    /// <param name="callback">Its <c>onOmEvent</c> takes events as JSON.</param>
    public void registerOrmelleCallback(JavaObject callback) => throw Missing("registerOrmelleCallback");

    /// <summary>Always answered by an event.</summary>
    public void checkUserAuth(JavaObject activity) => throw Missing("checkUserAuth");

    public void showOrmelleMenu(JavaObject activity, int location) => throw Missing("showOrmelleMenu");

    public void hideOrmelleMenu(JavaObject activity) => throw Missing("hideOrmelleMenu");

    public void showOrmelleAccessButton(JavaObject activity) => throw Missing("showOrmelleAccessButton");

    public void hideOrmelleAccessButton(JavaObject activity) => throw Missing("hideOrmelleAccessButton");

    public void setLocale(string? language, string? country, string? variant) => throw Missing("setLocale");

    public void sendCLEvent(string? name, string? json) => throw Missing("sendCLEvent");

    public void logToEventSink(string? name, string? data) => throw Missing("logToEventSink");

    public void onPushToken(string? token) => throw Missing("onPushToken");

    public void onMessagingEvent(int type, string? json) => throw Missing("onMessagingEvent");

    public void onDeeplinkReceived(string? link, bool isProcessed) => throw Missing("onDeeplinkReceived");

    public CrashReporterConfig getCrashReporterConfig() => throw Missing("getCrashReporterConfig");

    public string getOmgSdkVersion() => throw Missing("getOmgSdkVersion");

    public string getEngineSdkVersion() => throw Missing("getEngineSdkVersion");

    /// <summary>JSON, or empty.</summary>
    public string getTestParams() => throw Missing("getTestParams");

    /// <summary>Null while nobody is signed in.</summary>
    public Player? getCurrentPlayer() => throw Missing("getCurrentPlayer");

    /// <param name="callback">Its <c>onGetPlayerIdentities</c> takes an <see cref="IdentitiesAnswer"/>.</param>
    public void getPlayerIdentities(string[] ids, JavaObject callback) => throw Missing("getPlayerIdentities");

    /// <param name="callback">Its <c>onResult</c> takes a status and a list of ids.</param>
    public void getSlotIds(JavaObject callback) => throw Missing("getSlotIds");

    /// <param name="data">In Base64; null for a save without data.</param>
    /// <param name="callback">Its <c>onResult</c> takes a <see cref="SlotAnswer"/>, as for all slot operations.</param>
    public void saveSlot(string? id, string? data, JavaObject callback) => throw Missing("saveSlot");

    public void readSlot(string? id, JavaObject callback) => throw Missing("readSlot");

    public void deleteSlot(string? id, JavaObject callback) => throw Missing("deleteSlot");

    /// <param name="resolution">0 keeps the device's copy, 1 the cloud's.</param>
    public void resolveConflict(string? id, int resolution, JavaObject callback) => throw Missing("resolveConflict");

    /// <param name="callback">Its <c>onResult</c> takes a <see cref="BoardAnswer"/>, as for all pages of a board.</param>
    public void getTopEntries(string? board, int most, JavaObject callback) => throw Missing("getTopEntries");

    /// <param name="direction">0 is before the cursor, 1 after it.</param>
    public void getMoreEntries(string? board, string? cursor, int most, int direction, JavaObject callback) => throw Missing("getMoreEntries");

    public void getEntriesAroundCurrentPlayer(string? board, int most, JavaObject callback) => throw Missing("getEntriesAroundCurrentPlayer");

    /// <param name="callback">Its <c>onResult</c> takes a <see cref="BoardEntry"/>.</param>
    public void getCurrentPlayerEntry(string? board, JavaObject callback) => throw Missing("getCurrentPlayerEntry");

    /// <param name="callback">Its <c>onResult</c> takes a <see cref="BoardInfo"/>.</param>
    public void getLeaderboardInfo(string? board, JavaObject callback) => throw Missing("getLeaderboardInfo");

    /// <param name="callback">Its <c>onResult</c> takes an <see cref="AchievementsAnswer"/>.</param>
    public void getAchievements(JavaObject callback) => throw Missing("getAchievements");

    /// <param name="callback">Its <c>onResult</c> takes an <see cref="UnlockAnswer"/>.</param>
    public void unlockAchievement(string? name, JavaObject callback) => throw Missing("unlockAchievement");

    public void showAchievementsPanel() => throw Missing("showAchievementsPanel");

    public void submitStat(string? name, long value) => throw Missing("submitStat");

    /// <param name="callback">Its <c>onResult</c> takes a <see cref="StatAnswer"/>, as for the other stat operations.</param>
    public void submitStatNow(string? name, long value, JavaObject callback) => throw Missing("submitStatNow");

    public void getAggregatedStat(string? name, JavaObject callback) => throw Missing("getAggregatedStat");

    private static NotImplementedException Missing(string name) => new($"OmEngineSdk.{name} is missing");
}
