/*
 * Drives the publisher's C# API against PlatformRecorder and checks both directions: the call that
 * reaches the platform, and the result that the game gets back from the platform's answer. The
 * constructor puts the recorder in place for each test; a test then sets its Answer before it
 * asks, because the answer is given inside the call. Further tests cover unreadable answers,
 * supported features, what may stand in the log, and the crash reports, which are looked for as
 * files in the folder "crashes" below the persistent folder.
 */
using System;
using System.Collections.Generic;
using System.IO;
using System.Linq;
using System.Text.Json;
using System.Threading.Tasks;
using Ormelle;
using Stage;
using Stage.Device;
using Stage.Tests;
using Xunit;

namespace Lyrra.Tests.Platform;

public class PublisherBridgeTests : EngineTest
{
    /// <summary>
    /// Leaves null members out of the compared text, so a row's expected JSON names just what was
    /// filled in. A result that is itself null is still written as "null".
    /// </summary>
    private static readonly JsonSerializerOptions _short = new()
    {
        DefaultIgnoreCondition = System.Text.Json.Serialization.JsonIgnoreCondition.WhenWritingNull,
    };

    /// <summary>
    /// The base constructor runs first and sets the engine up as Android. The recorder is
    /// registered and emptied after that, so calls noted earlier don't show up in the first
    /// comparison.
    /// </summary>
    public PublisherBridgeTests() : base(new ApplicationSettings { PlatformName = "Android" }) => PlatformRecorder.Start();

    /// <summary>
    /// Each row holds the expected call, the platform's answer, the expected result as JSON and the
    /// question to ask. A null answer becomes status 1000. For saved slots, local and remote are
    /// passed on as a conflict with status 1 but dropped with status 1003, and a successful read
    /// takes its slot from remote. For identities, the later of two entries for "x" wins, so the
    /// handle is "X" and not "old", and the entry with an empty id is dropped.
    /// </summary>
    [Fact]
    public void Calls_and_answers_are_turned_into_the_other_side_s_form()
    {
        var local = new { data = "AQ==", serverTimestamp = "then" };
        var remote = new { data = "Ag==", serverTimestamp = "now" };
        // Serves several rows: saving, reading and deleting pass both sides on, while
        // resolveConflict gives back just the status and the description.
        var conflict = new { status = 1, description = "two", local, remote };
        // The expected form of the two slots above. The platform's serverTimestamp has become
        // serverSyncTimestamp, and both slots sit under conflictResolution.
        const string both = """
            "conflictResolution":{"local":{"data":"AQ==","serverSyncTimestamp":"then"},"remote":{"data":"Ag==","serverSyncTimestamp":"now"}}
            """;
        // Holds the edge cases of a leaderboard page: the null entry has to vanish, the empty
        // handle has to be left out, and the score of 5000000000 is too large for an int and must
        // arrive whole. A page whose endCursor is null, as in the getTopEntries row, gives a
        // result without a page.
        var page = new
        {
            status = 0, startCursor = "a", endCursor = "b", hasMoreAfterEnd = true, hasMoreBeforeStart = false,
            entries = new object?[] { null, new { position = 2, rank = 1, score = 5_000_000_000, playerId = "p", handle = "" } },
        };

        (string Call, object? Answer, string Result, Func<object?> Ask)[] rows =
        [
            ("saveSlot(a, null)", conflict, $$"""{"status":1,"errorDescription":"two",{{both}}}""",
                () => OrmelleCloudSave.SaveSlot("a", new(null))),
            ("saveSlot(a, AwQ=)", new { status = 1003, description = "off", local, remote }, """{"status":1003,"errorDescription":"off"}""",
                () => OrmelleCloudSave.SaveSlot("a", new([3, 4], "ignored"))),
            ("readSlot(a)", new { status = 0, description = (string?)null, local, remote },
                """{"status":0,"slotInfo":{"data":"Ag==","serverSyncTimestamp":"now"}}""", () => OrmelleCloudSave.ReadSlot("a")),
            ("readSlot(a)", conflict, $$"""{"status":1,"errorDescription":"two","slotInfo":{},{{both}}}""", () => OrmelleCloudSave.ReadSlot("a")),
            ("readSlot(a)", new { status = 1011, description = "late", local = (object?)null, remote = (object?)null },
                """{"status":1011,"errorDescription":"late","slotInfo":{}}""", () => OrmelleCloudSave.ReadSlot("a")),
            ("readSlot(a)", null, """{"status":1000,"slotInfo":{}}""", () => OrmelleCloudSave.ReadSlot("a")),
            ("deleteSlot(a)", conflict, $$"""{"status":1,"errorDescription":"two",{{both}}}""", () => OrmelleCloudSave.DeleteSlot("a")),
            ("resolveConflict(a, 1)", conflict, """{"status":1,"errorDescription":"two"}""",
                () => OrmelleCloudSave.ResolveConflict("a", OrmelleCloudSave.CloudSaveResolution.KeepRemote)),
            ("", new[] { "a", "b" }, """{"status":1003,"slotIds":["a","b"]}""", OrmelleCloudSave.GetSlotIds),
            ("", null, """{"status":1003,"slotIds":[]}""", OrmelleCloudSave.GetSlotIds),

            ("getPlayerIdentities(x+y)", new
                {
                    status = 0, description = "ok",
                    playerIdentities = new[]
                    {
                        new { status = 0, playerId = "x", handle = "old" }, new { status = 1, playerId = "y", handle = "?" },
                        new { status = 0, playerId = "x", handle = "X" }, new { status = 0, playerId = "", handle = "nobody" },
                    },
                },
                """{"status":0,"description":"ok","identities":{"x":{"status":0,"playerIdentity":{"playerId":"x","handle":"X"}},"y":{"status":1}}}""",
                () => OrmellePlayerIdentity.GetPlayerIdentities(["x", "y"])),
            ("getPlayerIdentities()", new { status = 1003, description = "off", playerIdentities = (object?)null },
                """{"status":1003,"description":"off"}""", () => OrmellePlayerIdentity.GetPlayerIdentities([])),
            ("getPlayerIdentities()", null, """{"status":1000}""", () => OrmellePlayerIdentity.GetPlayerIdentities([])),
            ("", null, "null", OrmellePlayerIdentity.GetCurrentPlayer),

            ("getMoreEntries(board, c, 10, 1)", page,
                """{"status":0,"page":{"startCursor":"a","endCursor":"b","hasMoreBeforeStart":false,"hasMoreAfterEnd":true,"leaderboardEntries":"""
                + """[{"position":2,"rank":1,"score":5000000000,"playerIdentity":{"playerId":"p"}}]}}""",
                () => Leaderboards.GetMoreEntries("board", 10, "c", FetchDirection.After)),
            ("getTopEntries(board, 1)", new { status = 0, startCursor = "a", endCursor = (string?)null, entries = Array.Empty<object>() },
                """{"status":0}""", () => Leaderboards.GetTopEntries("board", 1)),
            ("getCurrentPlayerEntry(board)", new { status = 2000 }, """{"status":2000}""", () => Leaderboards.GetCurrentPlayerEntry("board")),
            ("getLeaderboardInfo(board)", new { status = 0, count = 3, name = (string?)null }, """{"status":0}""",
                () => Leaderboards.GetLeaderboardInfo("board")),

            ("getAchievements()", new { status = 0, achievements = new object?[] { new { name = "won", isLocked = true }, null } },
                """{"status":0,"achievements":[{"name":"won","isLocked":true}]}""", Achievements.GetAchievements),
            ("getAchievements()", new { status = 0, achievements = (object?)null }, """{"status":0,"achievements":[]}""",
                Achievements.GetAchievements),
            ("getAchievements()", new { status = 2000 }, """{"status":2000}""", Achievements.GetAchievements),
            ("unlockAchievement(won)", new { status = 2001, achievement = new { name = "won", isLocked = true } },
                """{"status":2001,"achievement":{"name":"won","isLocked":true}}""", () => Achievements.UnlockAchievement("won")),
            ("submitStatNow(s, 4)", new { status = 2000, statName = "s", submittedStatValue = 4L, aggregatedStatValue = 9L },
                """{"status":2000,"submittedStat":{"name":"s","value":4}}""", () => Stats.SubmitStatNow(new("s", 4))),
            ("getAggregatedStat(s)", new { status = 0, statName = "s", aggregatedStatValue = 9L },
                """{"status":0,"aggregatedStat":{"name":"s","value":9}}""", () => Stats.GetAggregatedStat("s")),
            ("getAggregatedStat(s)", null, """{"status":1000}""", () => Stats.GetAggregatedStat("s")),

            ("showOrmelleMenu(9)", null, "null", Doing(() => OrmelleSdk.ShowOrmelleMenu(9))),
            ("setLocale(en, US, null)", null, "null", Doing(() => OrmelleSdk.SetLocale(new() { language = "en", country = "US" }))),
            ("onMessagingEvent(5, {})", null, "null",
                Doing(() => OrmelleMessaging.OnMessagingEvent(OrmelleMessaging.MessagingEventType.LocalNotificationScheduled, "{}"))),
            ("onDeeplinkReceived(lyrra://a?b, True)", null, "null", Doing(() => OrmelleMessaging.OnDeeplinkReceived("lyrra://a?b", true))),
            ("sendCLEvent(game.inGame.GameComplete, {})", null, "null", Doing(() => OrmelleSdk.LogInGameEvent(new GameComplete()))),
            ("", """{"explicitCheckUserAuth":"yes"}""", """{"explicitCheckUserAuth":"yes"}""", () => SdkProvider.GetSdk().GetTestParams()),
            ("", "", "{}", () => SdkProvider.GetSdk().GetTestParams()),
        ];
        foreach ((string call, object? answer, string result, Func<object?> ask) in rows)
        {
            // Set before asking, since the recorder reads it during the call.
            PlatformRecorder.Answer = answer;
            object? given = ask();
            // A task has to be finished already when it is returned; one that isn't is replaced by
            // "pending", which matches no row. The rows have results of different types, so Result
            // is reached through dynamic.
            if (given is Task task) given = task.IsCompletedSuccessfully ? ((dynamic)task).Result : "pending";
            // Call and result are compared as one text, so a failure shows both. TakeCalls also
            // empties the record, which keeps one row's call out of the next.
            Assert.Equal($"{call} {result}", $"{PlatformRecorder.TakeCalls()} {JsonSerializer.Serialize(given, _short)}");
        }

        // Turns a call without a result into a question with the answer null, so that it fits the
        // table; its expected result is therefore the text "null".
        static Func<object?> Doing(Action act) => () =>
        {
            act();
            return null;
        };
    }

    /// <summary>
    /// Failures while an answer is being read have to end up in the result as ErrorUnknown, with
    /// the reason in the description, and not as an exception in the game.
    /// </summary>
    [Fact]
    public void An_answer_that_can_t_be_read_is_an_unknown_error()
    {
        // The status says success, but "%%%" isn't valid Base64, so the failure comes from
        // decoding the data.
        PlatformRecorder.Answer = new { status = 0, description = "", local = (object?)null, remote = new { data = "%%%", serverTimestamp = "" } };
        OrmelleCloudSave.ReadSlotResult read = Outcome(OrmelleCloudSave.ReadSlot("a"));
        Assert.Equal(OrmelleCloudSave.CloudSaveStatus.ErrorUnknown, read.status);
        Assert.Contains("Base-64", read.errorDescription);

        // An object without members lacks even the status, which the readers of all four APIs
        // below ask for.
        PlatformRecorder.Answer = new { };
        Assert.Equal(LeaderboardStatus.ErrorUnknown, Outcome(Leaderboards.GetTopEntries("board", 1)).status);
        Assert.Equal(AchievementStatus.ErrorUnknown, Outcome(Achievements.GetAchievements()).status);
        Assert.Equal(Stats.StatsStatus.ErrorUnknown, Outcome(Stats.GetAggregatedStat("s")).status);
        GetPlayerIdentitiesResult identities = Outcome(OrmellePlayerIdentity.GetPlayerIdentities([]));
        Assert.Equal((RequestStatus.ErrorUnknown, null), (identities.status, identities.identities));
        // The description has to name the member that was missing.
        Assert.Contains("status", identities.description);
    }

    /// <summary>
    /// Of the numbers 0 to 7, all but 5 and 7 have to be reported as supported. Setting a layout
    /// for the second screen must still do no harm: the last line passes if nothing is thrown.
    /// </summary>
    [Fact]
    public void Only_a_second_screen_is_not_supported()
    {
        Assert.Equal([0, 1, 2, 3, 4, 6], Enumerable.Range(0, 8).Where(static feature => SdkProvider.GetSdk().IsFeatureSupported((Feature)feature)));
        SecondScreenInputController.SetActiveLayout("pad");
    }

    [Fact]
    public void The_log_has_neither_tokens_nor_saves_nor_links_with_answers()
    {
        var lines = new List<string>();
        // Collects the text of the log entries from here on, so it has to be subscribed before the
        // calls under test.
        Log.Written += entry => lines.Add(entry.Text);
        var game = new RecordedGame();
        // The provider comes before Send, which needs a registered callback to deliver the event
        // to.
        Engine.Scenes.Create("OrmelleGameObject").Add<SdkProvider>();
        PlatformRecorder.Send(RecordedGame.StateEvent("""{"currentProfile":{"playerId":"p","ormelleAccessToken":"t0ken"}}"""));
        // One answer serves both slot calls below, so a secret goes out with the save and another
        // text comes back with the read.
        PlatformRecorder.Answer = new { status = 0, description = "", local = (object?)null, remote = new { data = "c2VjcmV0", serverTimestamp = "" } };
        OrmelleCloudSave.SaveSlot("a", new("secret"u8.ToArray()));
        OrmelleCloudSave.ReadSlot("a");
        OrmelleMessaging.OnDeeplinkReceived("lyrra://auth?code=an5wer#an5wer", true);
        // Platform events reach the game during a frame, unlike the slot calls, which are answered
        // at once.
        Engine.Run(1);
        // Shows that the event with the token was really handled; otherwise its absence from the
        // log would prove nothing.
        Assert.Equal("state p -", game.Take());
        // The link itself may be logged, but its query and its fragment, which both carry the
        // answer, may not.
        Assert.Contains(lines, line => line.Contains("lyrra://auth"));
        // Looks for the values in plain and in encoded form. Case is ignored, so a value logged in
        // capitals is found too.
        foreach (string secret in (string[])["t0ken", "secret", "c2VjcmV0", "73-65", "an5wer"])
            Assert.DoesNotContain(lines, line => line.Contains(secret, StringComparison.OrdinalIgnoreCase));
    }

    [Fact]
    public void Without_a_folder_for_crash_reports_the_program_goes_on()
    {
        // A file that has the folder's name keeps the folder from being created.
        File.WriteAllText(Path.Combine(Application.PersistentFolder, "crashes"), "in the way");
        OrmelleSdk.LeaveBreadcrumb("first");
        OrmelleSdk.LogHandledException(new InvalidOperationException("broken"));
        Assert.Null(CrashReporter.Current);
        // Two calls need the reporter, yet the message may appear just once, so the failed set-up
        // must not be reported again.
        Assert.Contains("There will be no crash reports", Assert.Single(TakeLog()));
    }

    [Fact]
    public void A_crash_report_tells_what_came_before_and_is_written_once()
    {
        string folder = Path.Combine(Application.PersistentFolder, "crashes");
        // Leaves 101 breadcrumbs, from 0 to 100, one more than a report keeps: "step 0." has to be
        // gone and "step 1." still there. The full stop matters, as "step 1" would also be found
        // in "step 10".
        for (int i = 0; i <= 100; i++) OrmelleSdk.LeaveBreadcrumb($"step {i}.");
        CrashReporter.Current!["player.id"] = "p";
        // Two separate exceptions with the same text from the same place count as one fault and
        // give one file.
        for (int i = 0; i < 2; i++) OrmelleSdk.LogHandledException(new InvalidOperationException("broken"));
        string report = File.ReadAllText(Assert.Single(Directory.GetFiles(folder)));
        Assert.All(["player.id: p", "nativeSDKVersion: 7", "System.InvalidOperationException: broken", "step 1.", "step 100."],
            part => Assert.Contains(part, report));
        Assert.DoesNotContain("step 0.", report);

        // Thirty different messages after the first report make 31 faults, but the folder must
        // stop at 20 files.
        for (int i = 0; i < 30; i++) CrashReporter.Current.Send(new InvalidOperationException($"broken {i}"));
        Assert.Equal(20, Directory.GetFiles(folder).Length);
    }

    /// <summary>
    /// The counterpart of the test above: type and message are the same, so the place is all that
    /// tells these faults apart.
    /// </summary>
    [Fact]
    public void Faults_that_say_the_same_are_told_apart_by_their_places()
    {
        for (int i = 0; i < 2; i++)
        {
            // Both actions fail on a null string, each in a lambda of its own. The outer loop runs
            // them twice, so four exceptions have to give two reports.
            foreach (Action fault in (Action[])[static () => _ = ((string)null!).Length, static () => _ = ((string)null!).Trim()])
                OrmelleSdk.LogHandledException(Record.Exception(fault)!);
        }

        string[] reports = Array.ConvertAll(Directory.GetFiles(Path.Combine(Application.PersistentFolder, "crashes")), File.ReadAllText);
        Assert.Equal(2, reports.Length);
        Assert.All(reports, static report => Assert.Contains("System.NullReferenceException", report));
    }

    private static T Outcome<T>(Task<T> task)
    {
        // Checked first because Result would block for good on a task that waits for a frame, and
        // the test would hang instead of failing.
        Assert.True(task.IsCompleted);
        return task.Result;
    }
}
