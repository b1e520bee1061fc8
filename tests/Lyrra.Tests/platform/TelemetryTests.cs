/*
 * Tests how telemetry events travel from a publish call to the providers registered for their
 * scope. One test runs the Firehose provider against a loopback server, another pins its request
 * signature, and the rest use fake providers, the publisher's provider or the script effects. The
 * constructor first puts a fresh fake hub into the static Telemetry class. Tests that need a
 * running story then set the hub's Episode, and the results are read from the provider's Events or
 * the hub's Sent.
 */
using System;
using System.Collections.Generic;
using System.Linq;
using System.Text;
using CV.Config;
using CV.Core;
using CV.Engine;
using CV.Ivra;
using CV.Praxel;
using CV.Praxel.Data;
using Lyrra.Tests.Simulation;
using Stage.Tests;
using Xunit;
using static Lyrra.Workshop.Terms;

namespace Lyrra.Tests.Platform;

public class TelemetryTests : EngineTest
{
    /// <summary>
    /// The loopback server below hands out the same values, so the test can compute the signature
    /// that the provider must have sent.
    /// </summary>
    private static readonly KinesisFirehoseClient.Credentials _credentials = new("AKID", "SECRET", "TOK", DateTime.MaxValue);
    private readonly FakeHub _hub = new();
    private readonly FakeEntry _episode = new() { Identifier = "e", ProjectName = "p", PlayThroughId = "run", CompletesCount = 1 };

    public TelemetryTests()
    {
        Telemetry.Hub = _hub;
        // The episode is its own series entry, which is why the chapter data shows "run" as the
        // play-through of both the episode and the series.
        _episode.SeriesEntry = _episode;
    }

    [Fact]
    public void Events_are_stored_sent_and_sent_again_until_they_are_taken()
    {
        // The entries answer the records by position: a has null, b an ErrorCode and c a RecordId.
        // Just b counts as refused and is sent again, and the empty object then settles it.
        string[] answers = ["""{"RequestResponses": [null, {"ErrorCode": "Busy"}, {"RecordId": "3"}]}""", "{}"];
        var sent = new List<string>();
        using var server = new LoopbackServer(request =>
        {
            string[] parts = request.Split("\r\n\r\n", 2);
            Dictionary<string, string> headers = parts[0].Split("\r\n").Skip(1).Select(line => line.Split(": ", 2))
                .ToDictionary(pair => pair[0], pair => pair[1], StringComparer.OrdinalIgnoreCase);
            string target = headers["X-Amz-Target"], answer = """{"IdentityId": "me"}""";
            if (target.EndsWith("GetCredentialsForIdentity"))
                answer = """{"Credentials": {"AccessKeyId": "AKID", "SecretKey": "SECRET", "SessionToken": "TOK", "Expiration": 4.0E9}}""";
            if (target.EndsWith("PutRecordBatch"))
            {
                // The signature depends on the time, so the time is taken from the request's own
                // header and not from the clock.
                DateTime time = DateTime.ParseExact(headers["X-Amz-Date"], "yyyyMMdd'T'HHmmss'Z'", null);
                Assert.Equal(headers["Authorization"], KinesisFirehoseClient.Sign(
                    headers["Host"], target, "us-west-2", Encoding.UTF8.GetBytes(parts[1]), _credentials, time)["Authorization"]);
                var config = BuildConfig.CreateFromJsonRaw(parts[1]);
                List<BuildConfig> records = config.GetValueAsBuildConfigList("Records")!;
                sent.Add(string.Join(' ', records.Select(record => Name(record.GetValue("Data", "")!))));
                answer = answers[sent.Count - 1];
            }
            return $"HTTP/1.1 200 OK\r\nContent-Length: {answer.Length}\r\n\r\n{answer}";
        });
        CVPluginManager.Initialize(new BuildConfig(new() { ["telemetryEndpoint"] = server.Address }));
        Telemetry.AddTelemetryProvider(new CVKinesisFirehoseProvider(null));
        Telemetry.SaveCommonParameter("app_id", "7");
        foreach (string name in new[] { "a", "b", "c" })
            Telemetry.Publish(name, TelemetryScope.Corvane, "time", TimeSpan.FromSeconds(1), "n", (FixedPointNumber)1.5);
        // Counts only after the second batch has come, so that publishing goes on for over fifty
        // polls in which an unwanted third batch would show up.
        int frames = 0;
        RunUntil(() =>
        {
            Telemetry.PublishCachedEvents();
            return sent.Count >= 2 && frames++ > 50;
        });
        Assert.Equal(["a b c", "b"], sent);

        static string Name(string data)
        {
            string line = Encoding.UTF8.GetString(Convert.FromBase64String(data));
            // The line must end in a newline. One second is written as its 10000000 ticks, and the
            // fixed-point 1.5 as a plain number.
            Assert.EndsWith(""","session_id":"hub","app_id":"7","payload":{"time":10000000,"n":1.5}}""" + "\n", line);
            return BuildConfig.CreateFromJsonRaw(line).GetValue("event_name", "")!;
        }
    }

    /// <summary>
    /// Host, body, credentials and time are fixed, so the signature is too. A change to the signed
    /// headers, their order or the hashed body fails here.
    /// </summary>
    [Fact]
    public void A_request_is_signed_as_the_service_wants_it()
    {
        string signed = KinesisFirehoseClient.Sign("127.0.0.1:5055", "Firehose_20150804.PutRecordBatch", "us-west-2",
            """{"DeliveryStreamName":"ev","Records":[{"Data":"eyJhIjoxfQo="}]}"""u8, _credentials,
            new DateTime(2026, 1, 2, 3, 4, 5))["Authorization"];
        Assert.EndsWith("SignedHeaders=content-type;host;x-amz-date;x-amz-security-token;x-amz-target, "
            + "Signature=8c1c5dfcc9b914b98ab32e44a1358b63c181383df0ae071cf244c00026ee7fa4", signed);
    }

    [Fact]
    public void Events_go_to_the_providers_of_their_scope()
    {
        var studio = new FakeProvider(TelemetryScope.Corvane);
        foreach (ICVTelemetryProvider provider in new ICVTelemetryProvider[]
        {
            studio, new FakeProvider(TelemetryScope.Corvane), new CVOrmelleTelemetryProvider(),
        }) Telemetry.AddTelemetryProvider(provider);
        // The key a comes twice, so its values are gathered in the list [1,2]; the pair with the
        // null key is left out.
        Telemetry.Publish("x", TelemetryScope.Corvane, "a", 1, "a", 2, null, 3);
        Telemetry.Publish("y", TelemetryScope.Ormelle);
        // An event without a name is dropped. The Shared one after it reaches the Corvane
        // provider, with its missing data written as null.
        Telemetry.Publish("", TelemetryScope.Shared);
        Telemetry.PublishImmediately("z", null, false, TelemetryScope.Shared);
        Assert.Equal(["x {\"a\":[1,2]}", "z null"], studio.Events);
        Rows.Fail(("ArgumentException", () => Telemetry.Publish("x", TelemetryScope.Corvane, "a", 1, "b")));
        Assert.False(Telemetry.HasRelevantScope(TelemetryScope.Unspecified));
        Telemetry.Cleanup();
        Assert.False(Telemetry.Ready);
        // With the null provider registered first, the studio's provider gets nothing more, so its
        // count stays at the two events from before the cleanup.
        Telemetry.AddTelemetryProvider(new CVNullTelemetryProvider());
        Telemetry.AddTelemetryProvider(studio);
        Telemetry.Publish("x", TelemetryScope.Corvane);
        Assert.Equal(2, studio.Events.Count);
    }

    [Fact]
    public void The_publisher_hears_when_a_story_is_played()
    {
        Telemetry.AddTelemetryProvider(new CVOrmelleTelemetryProvider());
        Telemetry.Publish("story_gameplay_start", TelemetryScope.Shared, "story_name", "a\"b");
        Telemetry.Publish("chapter_quit", TelemetryScope.Shared, "story_name", "s");
        // No episode is set yet, so this pause sends nothing. Once there is one, a pause stops the
        // play as inactive and the return starts it again, both under the project name p.
        Telemetry.Publish("app_state_changed", TelemetryScope.Shared, "app_paused_status", true);
        _hub.Episode = _episode;
        Telemetry.Publish("app_state_changed", TelemetryScope.Shared, "app_paused_status", true);
        Telemetry.Publish("app_state_changed", TelemetryScope.Shared, "app_paused_status", false);
        // Completing a chapter sends no message, hence four and not five.
        Telemetry.Publish("chapter_complete", TelemetryScope.Shared, "story_name", "s");
        const string Duration = """ "hubGameplaySessionId": "story", "playDurationMs": "1500"}""";
        Assert.Equal(
            [
                """game.inGame.HubGameplayStart {"hubGameId": "a\"b" }""",
                """game.inGame.HubGameplayStop {"hubGameId": "s", "stopReason": "quit",""" + Duration,
                """game.inGame.HubGameplayStop {"hubGameId": "p", "stopReason": "inactive",""" + Duration,
                """game.inGame.HubGameplayStart {"hubGameId": "p" }""",
            ], _hub.Sent);
    }

    [Fact]
    public void Chapters_are_described_without_changing_what_an_event_says()
    {
        // The event's own story_name must survive the helper, which adds nothing without an
        // episode and otherwise fills in the other keys.
        var data = new Dictionary<string, object?> { ["story_name"] = "mine" };
        TelemetryDataHelper.AddCommonChapterData(data);
        Assert.Single(data);
        _hub.Episode = _episode;
        TelemetryDataHelper.AddCommonChapterData(data);
        TelemetryDataHelper.AddSecondPlayedData(data);
        Assert.Equal(
            """{"story_name":"mine","story_session_id":"story","current_language":"en","playthrough_id_episode":"run","playthrough"""
            + """_id_season":null,"playthrough_id_series":"run","chapter_identifier":"e","chapter"""
            + """_protodata_entry_point":null,"replay_flag":true,"seconds_played":1.5}""", Json.Write(data));
    }

    [Fact]
    public void Stories_publish_what_somebody_wants_to_know()
    {
        var studio = new FakeProvider(TelemetryScope.Corvane);
        Telemetry.AddTelemetryProvider(studio);
        // Both sources name a: the 1 from Params wins over the 2 given here, while b comes
        // through, which makes {"a":1,"b":3}.
        Context scope = Context.Create(ScriptFunctions.Context).Set("given", new Dictionary<string, object?> { ["a"] = 2L, ["b"] = 3L });
        var parameters = new Dictionary<string, Expression> { ["a"] = Script.Nodes.Of(1L) };
        void Publish(string name, object? telemetryScope) => new TelemetryEffect
        {
            TypeExp = Script.Nodes.Of(name), ParamsExp = Name("given"), Params = parameters,
            Scope = telemetryScope is null ? null : Script.Nodes.Of(telemetryScope),
        }.Execute(scope);

        Publish("mine", "Corvane");
        Publish("theirs", "Ormelle");
        // Without a scope of its own the effect falls back on default_telemetry_scope. That isn't
        // set yet, so this event is dropped, while "ours" goes out as Shared.
        Publish("nobody's", null);
        scope.Set("default_telemetry_scope", TelemetryScope.Shared);
        Publish("ours", null);
        Assert.Equal(["""mine {"a":1,"b":3}""", """ours {"a":1,"b":3}"""], studio.Events);

        string? seen = null;
        var inner = new CallEffect(_ => seen = string.Join(' ', "abc".Select(name => TelemetryEffect.StaticParams.ScriptGet($"{name}"))));
        var failing = new CallEffect(_ => throw new TimeoutException());
        using (TelemetryEffect.UseParams(("a", 7), ("c", 8)))
        {
            // While the effects run, a is 1 from Params, b is 3 from the expression and c is 8
            // from the block around them. The second effect then throws, and even so no parameters
            // may be left behind.
            Assert.Throws<ExecutableException>(() => new SetTelemetryParamsEffect
            {
                Params = parameters, ParamsExpression = Name("given"), Effects = [inner, failing],
            }.Execute(scope));
        }
        Assert.Equal(("1 3 8", null), (seen, TelemetryEffect.StaticParams));
    }
}
