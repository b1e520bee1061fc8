using System;
using System.IO;
using System.Linq;
using CV.Auth;
using CV.Config;
using CV.Core;
using CV.Engine;
using CV.Hub.UI;
using CV.Praxel;
using CV.Praxel.Helpshift;
using CVOrmelle.SDKInt._AppsFlyer;
using Stage;
using Stage.Device;
using Stage.Platform;
using Stage.Tests;
using Xunit;

namespace Lyrra.Desktop.Tests;

/// <summary>The shipped scene parts of other companies' services, with the desktop's answers to them.</summary>
[Collection("Engine")]
public sealed class RecorderTests : IDisposable
{
    private readonly Engine _engine;
    private readonly SceneObject _services;

    public RecorderTests()
    {
        _engine = new Engine(new EngineSettings
        {
            Platform = new NullPlatform(), Components = [typeof(StringTableManager).Assembly, typeof(Options).Assembly],
        });
        OutsideServices.Start(_engine, new AttributionRecorder(), new SupportRecorder());
        CVPluginManager.Initialize(BuildConfig.CreateFromJson(_engine.Assets.ReadBuiltInText("config")!));
        _services = _engine.Assets.Load<SceneObject>("hub/Services").Wait()!.Copy();
    }

    public void Dispose() => _engine.Dispose();

    [Fact]
    public void The_help_button_says_that_there_is_no_desk()
    {
        _engine.Assets.LoadBuiltIn<SceneObject>("hub/ui/HubUI.prefab")!.Copy();
        // The second press comes while the card loads.
        _services.Get<HelpshiftConnector>()!.StartFAQ();
        _services.Get<HelpshiftConnector>()!.StartFAQ();
        EngineTest.RunUntil(() => _engine.Scenes.Find<HubReportABugDialog>() is { ShownBefore: true });
        Assert.DoesNotContain("logout", Operations("support.jsonl"));
        _engine.Scenes.Find<HubReportABugDialog>()!.SubmitButton!.Press();
        EngineTest.RunUntil(() => _engine.Scenes.Find<HubReportABugDialog>() is null);
        Assert.Equal("logout", Operations("support.jsonl")[^1]);
    }

    [Fact]
    public void Attribution_leaves_no_trace_before_its_start()
    {
        OutsideServices.Attribution!.SendEvent("early", []);
        CVAppsFlyerAPI.API!.setCustomerUserId("me");
        Assert.Empty(Directory.GetFiles(Application.PersistentFolder, "attribution*"));

        CVAppsFlyerInitializer.Initialize(new() { ["appsflyer_dev_key"] = "secret" }, new NoLogger());
        OutsideServices.Attribution.SetUninstallToken("0123456789abcdef");
        string record = File.ReadAllText(Path.Combine(Application.PersistentFolder, "attribution.jsonl"));
        Assert.Contains("start", record);
        Assert.DoesNotContain("secret", record);
        Assert.DoesNotContain("456789", record);
        Assert.True(CVAppsFlyerAPI.API is { DelegatesDefined: true, ReceiversDefined: true });
    }

    [Fact]
    public void A_long_record_starts_afresh()
    {
        AttributionObject.Start((_, _) => { }, (_, _) => { }, (_, _) => { });
        OutsideServices.Attribution!.SendEvent("long", new() { ["text"] = new string('x', ServiceRecord.LongestFile) });
        Assert.Equal(["start", "sendEvent"], Operations("attribution.jsonl"));
        CVAppsFlyerAPI.API!.stopSDK(true);
        CVAppsFlyerAPI.API.setCurrencyCode("EUR");
        Assert.Equal(["stopSDK"], Operations("attribution.jsonl"));
    }

    private static string?[] Operations(string record) =>
    [
        .. File.ReadLines(Path.Combine(Application.PersistentFolder, record))
            .Select(static line => BuildConfig.CreateFromJsonRaw(line).GetValue("operation", "")),
    ];

    private sealed class NoLogger : CV.Auth.ILogger
    {
        public void Log(LogSeverity severity, string message) => Assert.Fail(message);
    }
}
