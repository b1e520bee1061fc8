using System;
using System.Collections.Generic;
using System.Linq;
using CV.Config;
using CV.Core;
using CV.Engine;
using CV.Hub.App;
using CV.Hub.Core.DataProviders.Config;
using CV.Hub.Core.DataProviders.Config.Models;
using CV.Praxel;
using CV.Server;
using Lyrra.Source.Hub.Core.Util;
using Lyrra.Tests.Platform;
using Lyrra.Tests.Shell;
using Stage.Tests;
using Xunit;
using static CV.Hub.App.HubSession;

namespace Lyrra.Tests.Hub;

public class HubSessionTests : EngineTest
{
    private readonly CannedServer _server = new();
    private readonly HubSession _session;

    public HubSessionTests()
    {
        var config = new PraxelBuildConfig();
        config.LoadFromJson("""
            { "runtimeURIs": { "cms": "https://own.test", "config": "https://config.test" },
              "lyrra": { "standalone": false, "seriesId": null, "excludeSeriesIds": ["a", "b"], "prod-app-id": "lyrra" } }
            """);
        GameSession.CurrentConfig = config;
        Engine.Scenes.Create("Root").Add<CVEngineInterconnectComponent>();
        RequestManager.Initialize();
        RequestManager.ResponseProvider = _server;
        _session = new HubSession();
        HubManager.StandaloneConfig = new StandaloneConfigModel(config);
        GameManager.UX = new GameUX();
        GameManager.UX.BindToSession(_session);
    }

    public override void Dispose()
    {
        GameManager.UX = null;
        HubManager.StandaloneConfig = null;
        ConfigProvider.Cleanup();
        HubSessionsUtil.Cleanup();
        GameSession.CurrentConfig = new PraxelBuildConfig();
        Telemetry.Cleanup();
        base.Dispose();
    }

    [Fact]
    public void Requests_carry_the_player_to_the_hubs_own_servers()
    {
        _session.UpdateAccessToken("key");
        Request request = _session.CreateRequest(GetURI(URIType.cms), "/a", new() { ["client-version"] = "mine" });
        Assert.Equal("Authorization: Bearer key, app-id: lyrra, client-version: mine", string.Join(", ", request.Headers!.Select(static header => $"{header.Key}: {header.Value}")));
        Assert.Null(request.FormFields);
        Rows.AreEqual(
            (true, _session.Serves(new Uri("https://own.test/x"))),
            (false, _session.Serves(new Uri("https://own.test.evil/x"))));
        Assert.Equal(["a", "b"], HubManager.StandaloneLyrraConfig.ExcludeSeriesIds!);
        Assert.Equal((null, null), (GetLocalPath(URIType.auth), GetLocalPath(URIType.config)));
    }

    [Fact]
    public void The_servers_settings_count_before_the_programs_own()
    {
        _server.Answers["/api/config/"] = new Dictionary<string, object?>
        {
            ["min_version"] = new Dictionary<string, object?> { ["android"] = "2.5" },
            ["runtime_URIs"] = new Dictionary<string, object?>
            {
                ["cms"] = "", ["assets"] = "https://assets.test", ["other"] = "x", ["telemetry_firehose"] = "stream",
            },
            ["telemetry_region"] = "not here",
        };
        ConfigDataModel? config = Ask().Single();
        Assert.Equal(("2.5", "stream", null), (config!.GetMinVersionRequired(), config.TelemetryFirehoseName, config.TelemetryRegionEndpoint));
        Assert.Equal(["cms", "assets"], config.RuntimeURIs.Keys);
        Assert.Equal(("https://own.test", "https://assets.test", null), (GetURI(URIType.cms), GetURI(URIType.assets), GetURI(URIType.auth)));
        Assert.Equal("https://config.test/api/config/", _server.Requests.Single().URL);
    }

    [Fact]
    public void Each_caller_hears_that_there_are_no_settings()
    {
        _server.Answers["/api/config/"] = "broken";
        Assert.Equal([null, null], Ask(2));
        GameManager.UX = null;
        Assert.Equal([null], Ask());
        Assert.Contains(TakeLog(), static line => line.EndsWith("/api/config/: broken"));
    }

    [Fact]
    public void Texts_are_checked_by_the_server()
    {
        List<bool> answers = [];
        _session.ModerateText("a", answers.Add);
        _session.UpdateAccessToken("");
        _session.ModerateText("", answers.Add);
        Assert.Empty(_server.Requests);
        foreach (object answer in (object[])[Result("accepted"), Result("Accepted"), new Dictionary<string, object?>(), "broken"])
        {
            _server.Answers["/api/moderation/"] = answer;
            int before = answers.Count;
            _session.ModerateText("hello", answers.Add);
            RunUntil(() => answers.Count > before);
        }

        Assert.Equal([false, false, true, false, false, false], answers);
        Assert.Equal("""{"message":"hello"}""", _server.Requests[0].JsonBody);
        TakeLog();

        static Dictionary<string, object?> Result(string text) => new() { ["result"] = text };
    }

    [Theory]
    [InlineData(300, "chapter_pause")]
    [InlineData(300.5, "chapter_pause chapter_inactive session_start")]
    public void A_long_absence_begins_a_new_visit(double seconds, string told)
    {
        var provider = new FakeProvider(TelemetryScope.Corvane);
        Telemetry.AddTelemetryProvider(provider);
        HubSessionsUtil.StartNewHubSession();
        HubSessionsUtil.StartNewStorySession();
        provider.Events.Clear();
        (string? visit, string? story) = (HubSessionsUtil.CurrentSessionID, HubSessionsUtil.CurrentStorySessionID);
        HubSessionsUtil.ApplicationStateChange(true);
        Platform.Skip(seconds);
        HubSessionsUtil.ApplicationStateChange(false);
        Assert.Equal(told, string.Join(' ', provider.Events.Select(static text => text.Split(' ')[0])));
        Assert.Equal((seconds == 300, seconds == 300), (visit == HubSessionsUtil.CurrentSessionID, story == HubSessionsUtil.CurrentStorySessionID));

        HubSessionsUtil.EndStorySession();
        HubSessionsUtil.GetInGameTimer(TimerConstants.Player_Story_Session_Time_Spent, out double played);
        Assert.Equal(("", 0), (HubSessionsUtil.CurrentStorySessionID, played));
    }

    [Fact]
    public void A_new_hub_measures_its_times_too()
    {
        HubSessionsUtil.StartInGameTimer(TimerConstants.Player_Area_Time_Spent);
        HubSessionsUtil.Cleanup();
        HubSessionsUtil.StartInGameTimer(TimerConstants.Player_Area_Time_Spent);
        Assert.True(CVTimers.HasActiveTimer(TimerConstants.Player_Area_Time_Spent));
    }

    private static List<ConfigDataModel?> Ask(int times = 1)
    {
        List<ConfigDataModel?> answers = [];
        for (int i = 0; i < times; i++) ConfigProvider.Instance.GetConfig(answers.Add);
        RunUntil(() => answers.Count == times);
        return answers;
    }
}
