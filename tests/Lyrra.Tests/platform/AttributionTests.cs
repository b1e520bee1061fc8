using System;
using System.Collections.Generic;
using CV.Auth;
using CV.Praxel;
using CVOrmelle.SDKInt._AppsFlyer;
using Stage;
using Stage.Tests;
using Xunit;

namespace Lyrra.Tests.Platform;

public class AttributionTests : EngineTest, ILogger
{
    private readonly FakeServices _services = new();
    private readonly List<string> _log = [];

    public AttributionTests() => OutsideServices.Start(Engine, _services, _services);

    [Fact]
    public void The_service_starts_with_the_settings_and_answers_in_the_log()
    {
        SceneObject scene = CreateScene();
        CVAppsFlyerInitializer.Initialize(Settings("key", true), this);
        Assert.Equal("initialize key app False True\ninitialize key app True True\nstart", _services.Asked());
        Assert.True(CVAppsFlyerInitializer.GetInstance()!.IsInitialized);

        using var lines = new LogLines();
        _services.Handlers.Request(this, new RequestEventArgs(200));
        foreach (DeepLinkStatus status in Enum.GetValues<DeepLinkStatus>())
            _services.Handlers.DeepLink(this, new DeepLinkEventArgs(status, IsDeferred: true));
        Assert.Equal(
            [
                "AppsFlyer_OnRequestResponse: status code200",
                "AppsFlyer_OnDeepLinkReceived: status: Found", "OnDeepLink: This is a deferred deep link",
                "AppsFlyer_OnDeepLinkReceived: status: NotFound", "OnDeepLink: Deep link not found",
                "AppsFlyer_OnDeepLinkReceived: status: Error", "OnDeepLink: Deep link error",
            ], lines);

        CVAppsFlyerInitializer.VerifySDKInitialization();
        Assert.Equal(14, _log.Count);
        Assert.Equal("Normal APPS_FLYER_DEBUG :: AppsFlyer dev key correct ?? True", _log[5]);
        Assert.Equal("Normal APPS_FLYER_DEBUG :: AppsFlyer ID correct ?? True | app", _log[6]);
        scene.Destroy();
        Engine.Run(frames: 1);
        _log.Clear();
        CVAppsFlyerInitializer.VerifySDKInitialization();
        Assert.Equal("Normal APPS_FLYER_DEBUG :: AppsFlyer ID correct ?? False | ", _log[6]);
    }

    [Fact]
    public void A_start_waits_three_seconds_for_the_scene()
    {
        CVAppsFlyerInitializer.Initialize(Settings("key", false), this);
        Assert.StartsWith("Error CVAppsFlyerInitializer instance was not set.", Assert.Single(_log));
        SceneObject scene = CreateScene(hasEvents: false);
        CVAppsFlyerInitializer.Initialize(Settings("other", false), this);
        Assert.Equal("initialize key app False True", _services.Asked());
        _log.Clear();
        Engine.Run(frames: 60);
        Assert.Empty(_log);
        // Only the frames with a check count, so that the wait is longer than it says.
        Engine.Run(frames: 1200);
        Assert.StartsWith("Error Post initialization conditions have not been met, AppsFlyer SDK will not start.", Assert.Single(_log));
        Assert.Equal(("", false), (_services.Asked(), scene.Get<CVAppsFlyerInitializer>()!.IsInitialized));
    }

    [Fact]
    public void A_failed_start_is_logged_and_not_tried_again()
    {
        CreateScene();
        _services.StartError = new TimeoutException("lost");
        CVAppsFlyerInitializer.Initialize(Settings("key", false), this);
        Assert.Equal(["Error AppsFlyer SDK initialization failed due to the following exception:\nlost"], _log);
        Assert.True(CVAppsFlyerInitializer.GetInstance()!.IsInitialized);
    }

    [Fact]
    public void Operations_go_to_the_service_under_their_names()
    {
        Assert.Throws<NullReferenceException>(() => new CVAppsFlyerNativeBridgeDelegate().handlePushNotifications());
        SceneObject scene = CreateScene();
        CVAppsFlyerAPI api = CVAppsFlyerAPI.API!;
        Assert.Equal((true, false), (api.ReceiversDefined, api.DelegatesDefined));
        Assert.Throws<NullReferenceException>(() => api.setImeiData("1"));
        api.getConversionData(null);
        api.recordLocation(1.5, 2);
        api.setPartnerData("p", new() { ["a"] = "b" });
        Assert.Equal(("6", false), (api.getSdkVersion(), api.isSDKStopped()));
        Assert.Equal("getConversionData [\"\"]\nrecordLocation [1.5,2]\nsetPartnerData [\"p\",{\"a\":\"b\"}]\ngetSdkVersion []\nisSDKStopped []",
            _services.Asked());

        scene.Get<AttributionObject>()!.IsDebug = true;
        using var lines = new LogLines();
        new CVAppsFlyerAndroidBridgeDelegate().setCustomerIdAndStartSDK("me");
        Assert.StartsWith("setCustomerIdAndStartSDK: Warning: DEPRECATED.", Assert.Single(lines));
        Assert.Equal("", _services.Asked());
    }

    void ILogger.Log(LogSeverity severity, string message) => _log.Add($"{severity} {message}");

    private static Dictionary<string, object?> Settings(string key, bool isDebug) =>
        new() { ["appsflyer_dev_key"] = key, ["apple_app_id"] = "app", ["debugging"] = isDebug };

    internal static SceneObject CreateScene(bool hasEvents = true)
    {
        SceneObject scene = Engine.Current.Scenes.Create("Services");
        var sdk = scene.Add<AttributionObject>();
        sdk.GetConversionData = true;
        CVAppsFlyerEvents? events = hasEvents ? scene.Add<CVAppsFlyerEvents>() : null;
        Wire(scene.Add<CVAppsFlyerInitializer>(), sdk, events);
        Wire(scene.Add<CVAppsFlyerAPI>(), sdk, new CVAppsFlyerNativeBridgeDelegate(), scene.Add<CVAppsFlyerConversionDataReceiver>(),
            scene.Add<CVAppsFlyerUserInviteReceiver>(), scene.Add<CVAppsFlyerValidateReceiptReceiver>());
        return scene;
    }

    /// <summary>Puts each part where the component has a place of exactly its type, as the scene's file does.</summary>
    private static void Wire(Component component, params object?[] parts)
    {
        foreach (AuthoredMember member in AuthoredType.Of(component.GetType()).Members)
        {
            if (Array.Find(parts, part => part?.GetType() == member.Type) is { } found) member.Set(component, found);
        }
    }
}
