using System;
using System.Collections.Generic;
using System.Linq;
using System.Threading.Tasks;
using CV.Core;
using CV.Core.SaveService;
using CV.Hub.Core;
using CV.Hub.Core.DataProviders.CVOrmelle;
using CV.Praxel;
using Lyrra.Tests.Platform;
using Ormelle;
using Stage.Bridge;
using Stage.Device;
using Stage.Tests;
using Xunit;
using static Ormelle.OrmelleCloudSave;
using Task = System.Threading.Tasks.Task;

namespace Lyrra.Tests.Hub;

/// <summary>The hub's side of the publisher's platform, which the test plays.</summary>
public class PublisherHubTests : EngineTest, IEventHandler
{
    private readonly EventDispatcher _events = new();
    private readonly List<string> _told = [];

    public PublisherHubTests() : base(new ApplicationSettings { PlatformName = "Android" })
    {
        SlowPlatform.Calls.Clear();
        JavaClasses.Register("com.ormelle.engine.api.OmEngineSdk", typeof(SlowPlatform));
        _events.AddSubscription(this, HubScopedSubscription.Instance);
    }

    private static string Calls
    {
        get
        {
            string calls = string.Join(", ", SlowPlatform.Calls.Select(static call => call.Name));
            SlowPlatform.Calls.Clear();
            return calls;
        }
    }

    void IEventHandler.OnEvent(IEventScope?[] scopes, CV.Core.Event happened) => _told.Add(happened switch
    {
        CVOrmelleSDKStateChangeEvent change => $"state {change.PlayerId}",
        CVOrmelleInvalidateAccessTokenEvent refused => $"refused {refused.ClearSessionData}",
        CVOrmelleUIEvent ui => $"UI {ui.IsOrmelleUIShowing}",
        _ => happened.GetType().Name,
    });

    [Fact]
    public void Any_thread_makes_the_one_handle()
    {
        var made = new IOrmelleSDK[16];
        Parallel.For(0, made.Length, i => made[i] = CVOrmelleManager.SDK);
        Assert.Single(made.Distinct());
        Assert.Same(CVOrmelleManager.SDKState, ((ICVOrmelleSDK)made[0]).EventReceiver);
        CVOrmelleManager.Cleanup();
        Assert.Null(CVOrmelleManager.SDKState);
        Assert.NotEqual(made[0], CVOrmelleManager.SDK);
    }

    [Fact]
    public void The_button_comes_once_nothing_waits_to_be_saved()
    {
        SaveService.Start(Engine, new OrmelleSaveServiceImplementation(static () => CVOrmelleManager.SDK, static (_, _, _) => { }));
        CVOrmelleManager.SDK.ShowOrmelleAccessButton();
        CVOrmelleManager.SDK.ShowOrmelleAccessButton();
        Assert.Equal("", Calls);
        Engine.Run(3);
        Assert.Equal("show", Calls);

        Task<SaveServiceReadResult> reading = SaveService.Read("a", 0);
        CVOrmelleManager.SDK.ShowOrmelleAccessButton();
        Engine.Run(5);
        JavaObject read = Assert.Single(SlowPlatform.Calls).Callback!;
        SlowPlatform.Answer(read);
        RunUntil(() => reading.IsCompleted);
        Engine.Run(2);
        Assert.Equal("read a, show", Calls);
        Assert.Single(TakeLog());

        CVOrmelleManager.SDK.ShowOrmelleAccessButton();
        CVOrmelleManager.SDK.HideOrmelleAccessButton();
        Engine.Run(3);
        Assert.Equal("hide", Calls);

        // While the hub starts anew, there is none.
        CVOrmelleManager.SDK.ShowOrmelleAccessButton();
        CVOrmelleManager.Cleanup();
        Engine.Run(3);
        Assert.Equal("hide", Calls);
    }

    [Fact]
    public void A_slot_is_left_alone_until_its_conflict_is_settled()
    {
        IOrmelleSDK sdk = CVOrmelleManager.SDK;
        sdk.ResolveConflict("a", CloudSaveResolution.KeepLocal);
        JavaObject resolution = SlowPlatform.Calls[0].Callback!;
        Task<ReadSlotResult> read = sdk.ReadSlot("a");
        sdk.ReadSlot("b");
        Assert.Equal("resolve a, read b", Calls);
        SlowPlatform.Answer(resolution);
        RunUntil(static () => SlowPlatform.Calls.Count > 0);
        SlowPlatform.Answer(SlowPlatform.Calls[0].Callback!);
        RunUntil(() => read.IsCompleted);
        Assert.Equal("read a", Calls);
    }

    [Theory]
    [InlineData("", "A", "state A, reset")]
    [InlineData("A", "B", "state B, player_profile_change, reset")]
    [InlineData("A", "A", "state A")]
    [InlineData("A", "", "state ")]
    public void Another_player_starts_the_program_anew(string previous, string current, string told)
    {
        _ = CVOrmelleManager.SDK;
        var state = (CVOrmelleEventReceiver)CVOrmelleManager.SDKState!;
        (state.Hub, state.Reset) = (() => _events, () => _told.Add("reset"));
        Telemetry.AddTelemetryProvider(new AssetManagerTests.Provider(_told));
        state.OnUserStateChange(new() { previousProfile = Profile(previous), currentProfile = Profile(current) });
        Assert.Equal(told, string.Join(", ", _told));
        Assert.Equal(current.Length > 0, state.IsLoggedIn);

        static OrmelleSdk.OrmelleProfile? Profile(string id) => id.Length > 0 ? new() { playerId = id, ormelleAccessToken = "t" } : null;
    }

    [Fact]
    public void Only_the_current_token_can_be_refused()
    {
        Assert.True(CVOrmelleManager.RequestInvalidateAccessToken("t", false));
        _ = CVOrmelleManager.SDK;
        var state = (CVOrmelleEventReceiver)CVOrmelleManager.SDKState!;
        (state.Hub, state.Reset) = (() => _events, static () => { });
        Assert.True(CVOrmelleManager.RequestInvalidateAccessToken("t", false));
        state.OnUserStateChange(new() { currentProfile = new() { playerId = "A", ormelleAccessToken = "t" } });
        _told.Clear();
        Assert.Equal((false, true, ""), (state.RequestInvalidateAccessToken("old", true), state.RequestInvalidateAccessToken("", true), string.Join(", ", _told)));
        Assert.Equal((true, "refused True", false), (state.RequestInvalidateAccessToken("t", true), string.Join(", ", _told), state.IsLoggedIn));
    }

    /// <summary>Answers when the test wants it to.</summary>
    public sealed class SlowPlatform
    {
        public static List<(string Name, JavaObject? Callback)> Calls { get; } = [];

        public static void Answer(JavaObject callback) => callback.Call("onResult", (object?)null);

        public void init(JavaObject context)
        {
        }

        public void registerOrmelleCallback(JavaObject callback)
        {
        }

        public object? getCrashReporterConfig() => null;

        public string getOmgSdkVersion() => "1";

        public object? getCurrentPlayer() => null;

        public void showOrmelleAccessButton(JavaObject activity) => Calls.Add(("show", null));

        public void hideOrmelleAccessButton(JavaObject activity) => Calls.Add(("hide", null));

        public void readSlot(string id, JavaObject callback) => Calls.Add(($"read {id}", callback));

        public void resolveConflict(string id, int resolution, JavaObject callback) => Calls.Add(($"resolve {id}", callback));
    }
}
