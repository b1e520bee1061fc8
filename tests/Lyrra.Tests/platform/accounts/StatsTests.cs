/*
 * Tests the provider that collects events and uploads them in batches under a session, and the
 * static CVStats in front of such providers. Begin initializes the provider with the limits that a
 * test needs, Log hands it events, and Uploads reads session and number of each event back from
 * what the server received. Sessions and uploads make progress while the engine runs, so the tests
 * log first, then run frames and compare.
 */
using System;
using System.Collections.Generic;
using System.Linq;
using System.Threading;
using CV.Core;
using CV.Stats;
using Xunit;
using Table = System.Collections.Generic.Dictionary<string, object?>;

namespace Lyrra.Tests.Platform.Accounts;

public sealed class StatsTests : LoginTest
{
    /// <summary>
    /// The clock stands still, so the time in the upload is known: 1767323045678 milliseconds since
    /// 1970.
    /// </summary>
    private readonly CVDefaultStatsProvider _stats = new() { GetTime = static () => new DateTime(2026, 1, 2, 3, 4, 5, 678, DateTimeKind.Utc) };

    /// <summary>Of each upload the own session and number of its events.</summary>
    private string[] Uploads => [.. Server.Requests.Where(request => request.StartsWith("POST /stats/stat ")).Select(request => string.Join(' ',
        ((List<object?>)((Table)Json.Read(request.Split("\r\n\r\n", 2)[1])!)["stats"]!).Cast<Table>().Select(stat => $"{stat["stats_sid"]}:{stat["seq"]}")))];

    [Fact]
    public void An_event_is_sent_as_the_server_reads_it()
    {
        Begin();
        Server.Next.Enqueue("""{ "sid": "s", "token": "t" }""");
        _stats.StartSession();
        // "_geo" and "cat_02" are fields that the server knows and stay as they are; "x" isn't and
        // goes into the text under "json". Categories that are missing are sent as "unspecified".
        var evt = new Table { ["cat_02"] = "b", ["_geo"] = "de", ["x"] = 1 };
        _stats.LogEvent(evt);
        Assert.False(_stats.Ready);
        RunUntil(() => Uploads.Length == 1);
        Assert.Equal(
            """{"stats":[{"stats_sid":"s","seq":0,"ts":1767323045678,"_geo":"de","cat_01":"unspecified","cat_02":"b","cat_03":"unspecified","json":"{\"x\":1}"}],"token":"t","sid":"s"}""",
            Server.LastBody);
        // LogEvent has taken the known fields out of the caller's own table.
        Assert.Equal(["x"], evt.Keys);
        Assert.Equal((true, "s"), (_stats.Ready, _stats.CurrentSessionID));
        Assert.Throws<InvalidOperationException>(_stats.StartSession);
    }

    [Fact]
    public void Events_go_in_batches_and_keep_their_session()
    {
        Begin(("batchSubmitThreshold", 3), ("maxQueuedStats", 4), ("maxConnections", 1));
        _stats.StartSession();
        RunUntil(() => _stats.Ready);
        string first = _stats.CurrentSessionID!;
        // The first upload hangs and holds the one connection that is allowed.
        Server.Next.Enqueue("|");
        var endless = new Table();
        // A table that holds itself can't be written as JSON.
        endless["self"] = endless;
        Log(new(), endless);
        // Events may come from another thread.
        var thread = new Thread(() => Log([], [], []));
        thread.Start();
        thread.Join();
        RunUntil(() => Uploads.Length == 1);
        // Number 1 is the endless event, which is left out but took a number and a place. With 0
        // to 3 waiting the queue of four was full, so 4 was dropped.
        Assert.Equal($"{first}:0 {first}:2 {first}:3", Uploads[0]);

        // The upload that is cut off doesn't stand in the way of others.
        Log([], [], []);
        Engine.Run(frames: 2);
        Assert.Single(Uploads);
        _stats.StopSession();
        // These fall between two sessions and are in none of the uploads below.
        Log([], []);
        _stats.StartSession();
        RunUntil(() => Uploads.Length == 2);
        // Sent after the new session has begun, but under the one they were logged in.
        Assert.Equal($"{first}:5 {first}:6 {first}:7", Uploads[1]);

        Log([], []);
        Engine.Run(frames: 2);
        Assert.Equal(2, Uploads.Length);
        // Two events are fewer than the threshold of three, so they wait until time has passed.
        Platform.Skip(11);
        RunUntil(() => Uploads.Length == 3);
        Assert.Equal($"{_stats.CurrentSessionID}:0 {_stats.CurrentSessionID}:1", Uploads[2]);

        _stats.Pause();
        // Enough for a batch, but a paused provider holds them until Resume.
        Log([], [], []);
        Engine.Run(frames: 2);
        Assert.Equal(3, Uploads.Length);
        _stats.Resume();
        RunUntil(() => Uploads.Length == 4);
        _stats.Cleanup();
        Log([], [], []);
        Engine.Run(frames: 2);
        Assert.Equal(4, Uploads.Length);
    }

    [Fact]
    public void Events_of_a_session_that_never_began_are_dropped()
    {
        Begin();
        // Neither answer names a session. The provider becomes ready all the same, and the event
        // is dropped.
        foreach (string answer in new[] { "{}", "no" })
        {
            Server.Next.Enqueue(answer);
            _stats.StartSession();
            Log(new Table());
            RunUntil(() => _stats.Ready);
            _stats.StopSession();
        }

        _stats.StartSession();
        Log(new Table());
        // Stopped before a frame could run, so this session got no answer at all.
        _stats.StopSession();
        _stats.StartSession();
        Log(new Table());
        RunUntil(() => Uploads.Length == 1);
        // The single upload has just the event of the last session, numbered from 0 again.
        Assert.Equal($"{_stats.CurrentSessionID}:0", Uploads[0]);
    }

    [Fact]
    public void The_program_chooses_one_provider()
    {
        Assert.Equal(
            "CVStats.Initialize must be called with a provider before calling CVStats.Flush", Assert.Throws<InvalidOperationException>(CVStats.Flush).Message);
        Rows.Fail(("ArgumentNullException provider", () => CVStats.Initialize(null!)));
        CVStats.Initialize(new CVNullStatsProvider());
        Assert.True(CVStats.Ready);
        Rows.Fail(("InvalidOperationException", () => CVStats.Initialize(new CVNullStatsProvider())));
        // CVStats is static, so the provider has to be taken out again for whatever uses it next.
        CVStats.Cleanup();
        Assert.False(CVStats.Ready);
    }

    private void Begin(params (string Key, object? Value)[] settings)
    {
        Table config = settings.ToDictionary(setting => setting.Key, setting => setting.Value);
        // Set last, so it wins over an address among the settings.
        config["serverUrl"] = $"{Server.Address}/stats";
        _stats.Initialize(config);
    }

    private void Log(params Table[] events) => Array.ForEach(events, _stats.LogEvent);
}
