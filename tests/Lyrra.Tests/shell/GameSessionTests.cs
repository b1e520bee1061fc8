using System;
using System.Collections.Generic;
using System.IO;
using System.Linq;
using CV.Config;
using CV.Core;
using CV.Engine;
using CV.Ivra;
using CV.Praxel;
using CV.Server;
using Stage;
using Stage.Device;
using Stage.Tests;
using Xunit;

namespace Lyrra.Tests.Shell;

public sealed class GameSessionTests : ContentTest
{
    private readonly CannedServer _server = new();

    public GameSessionTests()
    {
        var config = new PraxelBuildConfig();
        config.LoadFromJson("""
            { "appUrl": "https://Game.test", "bundleIdentifier": "id", "bundleVersion": "1.2", "assetPlatform": "android", "defaultServerVersion": "d" }
            """);
        GameSession.CurrentConfig = config;
        Engine.Scenes.Create("Root").Add<CVEngineInterconnectComponent>();
        RequestManager.Initialize();
        RequestManager.ResponseProvider = _server;
    }

    [Fact]
    public void Requests_say_who_the_player_is_once_that_is_known()
    {
        var session = new TestSession();
        Assert.Equal("bundle_id=id version=1.2 platform=google", Fields(session.CreateRequest(null, "/a")));
        Create(session);
        Request request = session.CreateRequest(null, "/a", new() { ["cv-client"] = "mine" }, new() { ["x"] = "1", ["y"] = null! }, new object[] { 1L });
        Assert.Equal("access_token=guest session_token=token bundle_id=id version=1.2 platform=google x=1", Fields(request));
        Assert.Equal(("https://Game.test/a", "[1]", "mine", "d"),
            (request.URL, request.JsonBody, request.Headers!["cv-client"], request.Headers["cv-version"]));
        Assert.Throws<ArgumentException>(() => session.CreateRequest(null, "/a", fields: new() { ["version"] = "2" }));
        Rows.AreEqual(
            (true, session.Serves(new Uri("https://game.test:443/b"))),
            (false, session.Serves(new Uri("http://game.test/b"))),
            (false, session.Serves(new Uri("https://game.test:8443/b"))),
            (false, session.Serves(new Uri("https://game.test.evil/b"))));
    }

    [Fact]
    public void Answers_tell_more_than_was_asked()
    {
        var session = new TestSession();
        var heard = new List<string>();
        void Hear(object? value) => heard.Add($"{value}");
        session.CacheResponseData("news");
        _server.With("CV-Version", "s2").With("cv-version-reset", "true").Answers["/ask"] =
            new Dictionary<string, object?> { ["news"] = "1", ["needs_session_update"] = true };
        Assert.Equal("answered", Ask(session));
        Assert.Equal(("s2", true), (session.LastServerVersion, session.IsNewSessionRequested));
        session.RegisterResponseInspector("news", Hear);
        session.RegisterResponseInspector("news", Hear);
        _server.Answers["/ask"] = new Dictionary<string, object?> { ["news"] = "2", ["needs_session_update"] = false };
        Ask(session);
        session.UnregisterResponseInspector("news", Hear);
        Ask(session);
        Assert.Equal(["1", "1", "2"], heard);
        Assert.True(session.IsNewSessionRequested);
        // The next session begins without the version that the server no longer knows.
        Assert.Equal("d", new TestSession().LastServerVersion);
        Assert.False(GameSession.ClearServerVersionOnSessionStart);

        _server.Answers["/ask"] = "404 Not Found";
        Assert.Equal("404 Not Found", Ask(session));
        session.OnSessionRequestError = static message => message == "404 Not Found";
        Assert.Null(Ask(session));
    }

    [Fact]
    public void A_session_needs_all_that_the_server_has_to_say()
    {
        var session = new TestSession();
        Assert.Null(Create(session));
        Assert.Equal((7L, "sid", "http://data", true), (session.CVID, session.SessionID, session.ProtoDataURLBase, session.EnableSessionWarningContinue));
        Assert.Equal(new DateTime(2030, 1, 1), session.Now());
        Engine.Run(frames: 60);
        Assert.Equal(new DateTime(2030, 1, 1, 0, 0, 1), session.Now());
        Platform.Skip(-0.5);
        Assert.Equal(new DateTime(2030, 1, 1, 0, 0, 1), session.Now());
        Assert.Contains("System uptime has decreased from", Assert.Single(TakeLog()));
        Platform.Skip(0.5);
        Request request = Assert.Single(_server.Requests);
        string offset = $"{-(int)TimeZoneInfo.Local.GetUtcOffset(DateTime.Now).TotalMinutes}";
        Assert.Equal((offset, "", false), (request.FormFields!["tz_offset"], request.FormFields["verify_state"], request.FormFields.ContainsKey("bundle_id")));

        (string Key, object? Value, string? Problem)[] rows =
        [
            ("now_ticks", "soon", "failed parsing server time"),
            ("now_ticks", long.MaxValue, "failed parsing server time"),
            ("now_ticks", null, "response missing server time ('now_ticks')"),
            ("now_ticks", 0L, null),
            ("session_token", "", "response missing session token ('session_token')"),
            ("sid", null, "response missing session id ('sid')"),
            ("cvid", 0L, "response missing user cvid ('cvid') or cvid is a long"),
            ("cvid", null, null),
            ("asset_url_base", null, "response missing 'asset_url_base'"),
            ("protodata_version", null, "response missing 'protodata_version'"),
        ];
        foreach ((string key, object? value, string? problem) in rows)
        {
            _server.Answers["/game/create_session"] = CannedServer.Session.Where(pair => pair.Key != key)
                .Append(new(key, value)).Where(static pair => pair.Value is not null).ToDictionary();
            Assert.Equal((key, problem), (key, Create(new TestSession())?.Message));
        }

        Dictionary<string, object?> nested = CannedServer.Session;
        nested.Remove("asset_url_base");
        nested["config"] = new Dictionary<string, object?> { ["asset_url_base"] = "http://b" };
        _server.Answers["/game/create_session"] = nested;
        Assert.Null(Create(session));
        Assert.Equal("http://b", session.AssetURLBase);
        _server.Answers["/game/create_session"] = new object[] { 1L };
        Assert.Equal("Response not valid JSON object.", Create(session)?.Message);
    }

    [Fact]
    public void Scripts_know_whether_the_session_is_for_debugging()
    {
        foreach (bool isDebug in (bool[])[true, false])
        {
            Dictionary<string, object?> answer = CannedServer.Session;
            answer["enable_debug_session"] = isDebug;
            _server.Answers["/game/create_session"] = answer;
            Create(new TestSession());
            Assert.Equal((isDebug, isDebug), (CV.Ivra.Simulation.DebugEnv, new CV.Ivra.Simulation().Context.ScriptGet("env").ScriptGet("debug_build")));
        }
    }

    [Fact]
    public void The_same_error_is_reported_once_in_a_row()
    {
        var session = new TestSession();
        Assert.False(session.SendClientException("C0DE", "a", true));
        Create(session);
        _server.Requests.Clear();
        Assert.Equal([true, false, true, true], new[] { "a", "a", "b", "a" }.Select(text => session.SendClientException("C0DE", text, true)));
        Assert.Equal("/game/client_exception /game/client_exception /game/client_exception", _server.Asked);
        Assert.Contains($"device_id={Machine.Id}", Fields(_server.Requests[0]));
        Assert.Equal((371857150, 371857150), ("".GetReportHashCode(), "\0a".GetReportHashCode()));
    }

    [Fact]
    public void Shared_values_follow_the_server()
    {
        var session = new TestSession();
        var values = new ValueCollection();
        session.RegisterSharedValues(5, values);
        string payload = CVSerializer.SerializeAndBase64Encode(new Dictionary<string, object?> { ["gold"] = 3L }, SerializableTypes.Instance);
        var data = new Dictionary<string, object?> { ["5"] = payload, ["6"] = payload };
        // Shared values come with the login, when nothing is shown yet.
        _server.Answers["/ask"] = new Dictionary<string, object?> { ["session_data"] = new Dictionary<string, object?> { ["shared_values"] = data } };
        Assert.Equal("answered", Ask(session));
        Assert.Equal(3L, values.GetSerializedValues()["gold"]);
        session.UpdateSharedValues(data);
        Assert.Equal(["6"], data.Keys);
    }

    [Fact]
    public void Content_comes_with_the_program_or_from_an_earlier_download()
    {
        byte[] stored = CVSerializer.Serialize(new GameProtoData(), SerializableTypes.Instance)!;
        File.WriteAllBytes(Path.Combine(Directory.CreateDirectory(Path.Combine(Folder, "content")).FullName, "protoData.bytes"), stored);
        Write("protoData.version.txt", " V1\n");
        var session = new TestSession();
        Create(session);
        Assert.Null(Load(session));
        Assert.NotNull(GameProtoData.LoadedData);

        _server.Answers["/game/create_session"] = CannedServer.Session.Append(new("x", 1)).ToDictionary(
            static pair => pair.Key, static pair => pair.Key == "protodata_version" ? "v2" : pair.Value);
        Create(session);
        Assert.Contains(nameof(DirectoryNotFoundException), Load(session)?.Message);
        string file = AddressablesManager.GetCachePath("http://data/v2");
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        File.WriteAllBytes(file, stored);
        Assert.Null(Load(session));
        File.WriteAllText(file, "broken");
        Assert.Equal(nameof(GameSession.LoadProtoData), Load(session)?.Method);
        Assert.False(File.Exists(file));

        // The server names a file of somebody else.
        string foreign = Path.Combine(Folder, "foreign");
        File.WriteAllText(foreign, "mine");
        _server.Answers["/game/create_session"] = CannedServer.Session.ToDictionary(
            static pair => pair.Key, pair => pair.Key == "protodata_version" ? "../" + Path.GetRelativePath(Application.PersistentFolder, foreign) : pair.Value);
        Create(session);
        Assert.Contains("leads out of the program's folder", Load(session)?.Message);
        Assert.Equal("mine", File.ReadAllText(foreign));
        TakeLog();
    }

    [Theory]
    [InlineData("stories", "v1", false)]
    [InlineData("http://data/x", "../../cvauth_providers.json", true)]
    [InlineData("", "cvauth_providers.json", true)]
    [InlineData("http://publisher/ann", "save", true)]
    public void Only_damaged_downloads_are_deleted(string folder, string version, bool isKept)
    {
        _server.Answers["/game/create_session"] = CannedServer.Session.ToDictionary(
            static pair => pair.Key, pair => pair.Key switch { "protodata_url_base" => folder, "protodata_version" => version, _ => pair.Value });
        var session = new TestSession();
        Create(session);
        string file = AddressablesManager.GetCachePath($"{folder}/{version}");
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        File.WriteAllText(file, "no story");
        Assert.NotNull(Load(session));
        Assert.Equal(isKept, File.Exists(file));
        TakeLog();
    }

    public override void Dispose()
    {
        GameProtoData.ClearLoadedData();
        GameSession.CurrentConfig = new PraxelBuildConfig();
        base.Dispose();
    }

    private static string Fields(Request request) => string.Join(' ', request.FormFields!.Select(static field => $"{field.Key}={field.Value}"));

    private Error? Create(GameSession session)
    {
        var answers = new List<Error?>();
        session.CreateSession(answers.Add);
        Engine.Run(frames: 1);
        return Assert.Single(answers);
    }

    private static Error? Load(GameSession session)
    {
        GameProtoData.ClearLoadedData();
        var answers = new List<Error?>();
        session.LoadProtoData(answers.Add);
        return Assert.Single(answers);
    }

    private static string? Ask(GameSession session)
    {
        string? answer = null;
        session.ProcessUserRequest(
            UserRequestType.Send, new Request("", "/ask"), response => answer = response!.IsError ? response.ErrorMessage : "answered");
        return answer;
    }
}
