/*
 * Plays the Java side of the publisher's SDK under the class name that the bridge looks up. A test
 * calls Start, sets Answer, makes a call through the C# API and then compares TakeCalls with the
 * text it expects. Methods with a callback invoke it before they return, so a test needs no frames
 * to get its result. The callback for platform events is kept when it is registered, and Send
 * passes events to it.
 */
using System;
using System.Collections.Generic;
using Stage.Bridge;

namespace Lyrra.Tests.Platform;

/// <summary>Stands in the platform's place: writes down each call and answers it inside the call with what the test gives.</summary>
public sealed class PlatformRecorder
{
    /// <summary>
    /// The state is static because the class is registered by its type: a test has no instance to
    /// ask and reads everything through the type.
    /// </summary>
    private static readonly List<string> _calls = [];
    private static JavaObject? _events;

    /// <summary>For the next calls: the callback's argument, or what is returned.</summary>
    public static object? Answer { get; set; }

    /// <summary>Raised by <see cref="getCrashReporterConfig"/>.</summary>
    public static Exception? ConfigurationError { get; set; }

    /// <summary>
    /// Has to run before the code under test looks the class up. It also clears what an earlier
    /// test left in the static fields.
    /// </summary>
    public static void Start()
    {
        _calls.Clear();
        (Answer, ConfigurationError, _events) = (null, null, null);
        JavaClasses.Register("com.ormelle.engine.api.OmEngineSdk", typeof(PlatformRecorder));
    }

    /// <summary>
    /// Needs a callback from registerOrmelleCallback first; after Start there is none, and the call
    /// would fail on null.
    /// </summary>
    public static void Send(string json) => _events!.Call("onOmEvent", json);

    /// <summary>The calls since the last time.</summary>
    public static string TakeCalls()
    {
        string calls = string.Join("; ", _calls);
        _calls.Clear();
        return calls;
    }

    public void init(JavaObject context)
    {
    }

    public void registerOrmelleCallback(JavaObject callback) => _events = callback;

    /// <summary>
    /// Returns null unless the test has set an error, which is then thrown out of the call as a
    /// failing platform would do.
    /// </summary>
    public object? getCrashReporterConfig() => ConfigurationError is null ? null : throw ConfigurationError;

    public string getOmgSdkVersion() => "7";

    /// <summary>
    /// The cast means that Answer has to be a string or null when this is called; an object meant
    /// for another method would throw.
    /// </summary>
    public string? getTestParams() => (string?)Answer;

    public void checkUserAuth(JavaObject activity) => Note("checkUserAuth");

    public void showOrmelleMenu(JavaObject activity, int location) => Note("showOrmelleMenu", location);

    public void showOrmelleAccessButton(JavaObject activity)
    {
    }

    public void hideOrmelleAccessButton(JavaObject activity)
    {
    }

    public void setLocale(string? language, string? country, string? variant) => Note("setLocale", language, country, variant);

    public void sendCLEvent(string name, string json) => Note("sendCLEvent", name, json);

    public void onMessagingEvent(int type, string json) => Note("onMessagingEvent", type, json);

    public void onDeeplinkReceived(string link, bool isProcessed) => Note("onDeeplinkReceived", link, isProcessed);

    public object? getCurrentPlayer() => Answer;

    /// <summary>
    /// The ids are joined with '+', so x and y are noted as "x+y" and an empty array as nothing
    /// between the brackets. The callback's method has a name of its own here, unlike the onResult
    /// of the others.
    /// </summary>
    public void getPlayerIdentities(string[] ids, JavaObject callback)
    {
        Note("getPlayerIdentities", string.Join('+', ids));
        callback.Call("onGetPlayerIdentities", Answer);
    }

    /// <summary>
    /// Leaves no note, so tests expect an empty call text, and passes the status 1003 as a separate
    /// argument before the ids.
    /// </summary>
    public void getSlotIds(JavaObject callback) => callback.Call("onResult", 1003, Answer);

    public void saveSlot(string id, string? data, JavaObject callback) => Reply(callback, "saveSlot", id, data);

    public void readSlot(string id, JavaObject callback) => Reply(callback, "readSlot", id);

    public void deleteSlot(string id, JavaObject callback) => Reply(callback, "deleteSlot", id);

    public void resolveConflict(string id, int resolution, JavaObject callback) => Reply(callback, "resolveConflict", id, resolution);

    public void getTopEntries(string board, int most, JavaObject callback) => Reply(callback, "getTopEntries", board, most);

    public void getMoreEntries(string board, string cursor, int most, int direction, JavaObject callback) =>
        Reply(callback, "getMoreEntries", board, cursor, most, direction);

    public void getCurrentPlayerEntry(string board, JavaObject callback) => Reply(callback, "getCurrentPlayerEntry", board);

    public void getLeaderboardInfo(string board, JavaObject callback) => Reply(callback, "getLeaderboardInfo", board);

    public void getAchievements(JavaObject callback) => Reply(callback, "getAchievements");

    public void unlockAchievement(string name, JavaObject callback) => Reply(callback, "unlockAchievement", name);

    public void submitStatNow(string name, long value, JavaObject callback) => Reply(callback, "submitStatNow", name, value);

    public void getAggregatedStat(string name, JavaObject callback) => Reply(callback, "getAggregatedStat", name);

    /// <summary>
    /// Writes a call as "name(a, b)". A null argument is written as the word null, so it can be
    /// told from an empty string; a bool becomes True or False.
    /// </summary>
    private static void Note(string method, params object?[] arguments) =>
        _calls.Add($"{method}({string.Join(", ", Array.ConvertAll(arguments, static argument => argument ?? "null"))})");

    private static void Reply(JavaObject callback, string method, params object?[] arguments)
    {
        // Noted before the callback runs, so the call is on record even if the callback throws.
        Note(method, arguments);
        callback.Call("onResult", Answer);
    }
}
