using System;
using System.Linq;
using Ormelle;
using Stage;
using Stage.Bridge;
using Stage.Device;

namespace Lyrra.Desktop.Publisher;

/// <summary>
/// The publisher's platform as the bridge sees it: its members have the names of the Java side, and callbacks are called by name. For
/// calls from any thread.
/// </summary>
public sealed class OmEngineSdk
{
    private readonly PublisherPlatform _platform = PublisherPlatform.Current;

    /// <summary>Can run on any thread while the bridge holds its lock: it touches no engine object and waits for nothing.</summary>
    public void init(JavaObject context) => _platform.Initialize();

    /// <param name="callback">Its <c>onOmEvent</c> takes events as JSON.</param>
    public void registerOrmelleCallback(JavaObject callback) => _platform.Register(callback);

    /// <summary>Always answered by an event.</summary>
    public void checkUserAuth(JavaObject activity) => _platform.CheckPlayer();

    /// <summary>The menu is in the middle, wherever it is asked for.</summary>
    public void showOrmelleMenu(JavaObject activity, int location) => _platform.ShowPage(PageKind.Menu);

    public void hideOrmelleMenu(JavaObject activity) => _platform.HideMenu();

    public void showOrmelleAccessButton(JavaObject activity) => _platform.ShowAccessButton();

    public void hideOrmelleAccessButton(JavaObject activity) => _platform.HideAccessButton();

    public void setLocale(string? language, string? country, string? variant) => Note($"setLocale {language}-{country}");

    public void sendCLEvent(string? name, string? json) => Note($"sendCLEvent {name}");

    public void logToEventSink(string? name, string? data) => Note($"logToEventSink {name}");

    public void onPushToken(string? token) => Note("onPushToken");

    public void onMessagingEvent(int type, string? json) => Note($"onMessagingEvent {type}");

    public void onDeeplinkReceived(string? link, bool isProcessed) => Note("onDeeplinkReceived");

    public CrashReporterConfig getCrashReporterConfig() => new("lyrra", _platform.Installation);

    public string getOmgSdkVersion() => Application.Version;

    public string getEngineSdkVersion() => Application.Version;

    /// <summary>JSON, or empty.</summary>
    public string getTestParams() => "";

    /// <summary>Null while no player is signed in.</summary>
    public Player? getCurrentPlayer() => _platform.Player is { } player ? new Player(player.Id, player.name) : null;

    /// <param name="callback">Its <c>onGetPlayerIdentities</c> takes an <see cref="IdentitiesAnswer"/>.</param>
    public void getPlayerIdentities(string[] ids, JavaObject callback) => _platform.FindPlayers(ids, callback);

    /// <param name="callback">Its <c>onResult</c> takes a status and a list of ids.</param>
    public void getSlotIds(JavaObject callback) => _platform.ListSlots(callback);

    /// <param name="data">In Base64; null for a save without data.</param>
    /// <param name="callback">Its <c>onResult</c> takes a <see cref="SlotAnswer"/>, as for all slot operations.</param>
    public void saveSlot(string? id, string? data, JavaObject callback) =>
        _platform.UseSlot(id, callback, (folder, slot) => _platform.Save(folder, slot, data));

    public void readSlot(string? id, JavaObject callback) => _platform.UseSlot(id, callback, _platform.Slots.Read);

    public void deleteSlot(string? id, JavaObject callback) => _platform.UseSlot(id, callback, _platform.Slots.Delete);

    /// <param name="resolution">0 keeps the device's copy, 1 the cloud's.</param>
    public void resolveConflict(string? id, int resolution, JavaObject callback) => _platform.UseSlot(id, callback,
        (folder, slot) => _platform.Slots.Resolve(folder, slot, (OrmelleCloudSave.CloudSaveResolution)resolution));

    /// <param name="callback">Its <c>onResult</c> takes a <see cref="BoardAnswer"/>, as for all pages of a board.</param>
    public void getTopEntries(string? board, int most, JavaObject callback) =>
        Answer(callback, status => new BoardAnswer(status), _ => _platform.Awards.GetTop(board, most));

    /// <param name="direction">0 is before the cursor, 1 after it.</param>
    public void getMoreEntries(string? board, string? cursor, int most, int direction, JavaObject callback) =>
        Answer(callback, status => new BoardAnswer(status), _ => _platform.Awards.GetMore(board, cursor, most, direction == 1));

    public void getEntriesAroundCurrentPlayer(string? board, int most, JavaObject callback) =>
        Answer(callback, status => new BoardAnswer(status), player => _platform.Awards.GetAround(player, board, most));

    /// <param name="callback">Its <c>onResult</c> takes a <see cref="BoardEntry"/>.</param>
    public void getCurrentPlayerEntry(string? board, JavaObject callback) =>
        Answer(callback, status => new BoardEntry(status), player => _platform.Awards.GetEntry(player, board));

    /// <param name="callback">Its <c>onResult</c> takes a <see cref="BoardInfo"/>.</param>
    public void getLeaderboardInfo(string? board, JavaObject callback) =>
        Answer(callback, status => new BoardInfo(status), _ => _platform.Awards.GetInfo(board));

    /// <param name="callback">Its <c>onResult</c> takes an <see cref="AchievementsAnswer"/>.</param>
    public void getAchievements(JavaObject callback) =>
        Answer(callback, status => new AchievementsAnswer(status), player => new AchievementsAnswer(0, _platform.Awards.ListAchievements(player)));

    /// <param name="callback">Its <c>onResult</c> takes an <see cref="UnlockAnswer"/>.</param>
    public void unlockAchievement(string? name, JavaObject callback) =>
        Answer(callback, status => new UnlockAnswer(status), player => _platform.Awards.Unlock(player, name));

    public void showAchievementsPanel() => _platform.ShowPage(PageKind.Achievements);

    public void submitStat(string? name, long value)
    {
        if (_platform.Player is { } player) _platform.Worker.Answer(() => _platform.Awards.Submit(player, name, value));
    }

    /// <param name="callback">Its <c>onResult</c> takes a <see cref="StatAnswer"/>, as for the other stat operations.</param>
    public void submitStatNow(string? name, long value, JavaObject callback) =>
        Answer(callback, status => new StatAnswer(status, name, value), player => _platform.Awards.Submit(player, name, value));

    public void getAggregatedStat(string? name, JavaObject callback) =>
        Answer(callback, status => new StatAnswer(status, name), player => _platform.Awards.GetStat(player, name));

    /// <summary>Answers for the player at the time of the call.</summary>
    /// <param name="fail">The answer when no player is signed in.</param>
    private void Answer(JavaObject callback, Func<int, object> fail, Func<Profile, object> find)
    {
        Profile? player = _platform.Player;
        _platform.Worker.Answer(() => callback.Call("onResult",
            player is null ? fail((int)OrmelleCloudSave.CloudSaveStatus.ErrorUserProfileNotSelected) : find(player)));
    }

    /// <summary>For calls that the platform has no use for. The log gets their names, not what came with them.</summary>
    private static void Note(string call) => Log.Info($"The publisher's platform was told: {call}");
}
