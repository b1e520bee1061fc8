using System;
using System.Collections.Generic;
using System.Linq;
using System.Threading.Tasks;
using CV.Config;
using CV.Core.SaveService;
using CV.Engine;
using CV.Hub.App;
using CV.Hub.App.FlowStates;
using CV.Hub.App.FlowStates.Auth;
using CV.Hub.Core;
using CV.Hub.Core.ActionPaths;
using CV.Hub.Core.DataProviders.Catalog;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces;
using CV.Hub.Core.DataProviders.Config;
using CV.Hub.Core.DataProviders.Config.Models;
using CV.Hub.Core.DataProviders.CVOrmelle;
using CV.Hub.Core.Flow;
using CV.Hub.UI;
using CV.Praxel;
using Lyrra.Source.Hub.Core.Util;
using Lyrra.Tests.Platform;
using Lyrra.Tests.Presentation;
using Ormelle;
using Stage;
using Stage.Device;
using Xunit;
using static Lyrra.Tests.Hub.CatalogNodes;

namespace Lyrra.Tests.Hub;

using StatusCode = CV.Core.SaveService.StatusCode;

/// <summary>From the first state to the catalog. Servers, platform and slots answer as a test says.</summary>
public class StartFlowTests : DialogTest, IConfigDataProvider, ICatalogProvider
{
    private const int Second = 60;

    private readonly MemorySlots _memory = new();

    /// <summary>The servers' answers: null for an error. A server whose list is empty doesn't answer.</summary>
    private readonly Queue<ConfigDataModel?> _configs = new([new ConfigDataModel()]);
    private readonly Queue<ICatalogProviderRootEntry?> _catalogs = new([new FakeEntry()]);

    public StartFlowTests() : base(new ApplicationSettings { PlatformName = "Android", Version = "1.0.0" })
    {
        Write("UI/Dialogs/MessageBox.json", """{ "object": { "rect": {} } }""");
        UI.RegisterDialogType<MessageBox>(UI.Transform, "UI/Dialogs/MessageBox", DialogMode.ExclusivePopup);
        UI.RegisterDialogType<HubLoadingDialog>(UI.Transform, Address, DialogMode.Fullscreen);
        UI.RegisterDialogType<HubAuthLandingDialog>(UI.Transform, Address, DialogMode.Fullscreen);
        UI.RegisterDialogType<HubForceUpdateDialog>(UI.Transform, Address, DialogMode.Fullscreen);
        PlatformRecorder.Start();
        AddressablesManager.Start(Engine);
        AddressablesManager.EnableLog = false;
        SaveService.Start(Engine, _memory);
        _ = new RehearsalRecords(_memory);
        GameManager.UX!.BindToSession(new HubSession());
        Configure("""{ "standalone": false, "seriesId": null, "excludeSeriesIds": [], "prod-app-id": "lyrra" }""");
        new SceneObject("OrmelleGameObject").Add<SdkProvider>();
        _ = CVOrmelleManager.SDK;
        ConfigProvider.Instance = this;
        CatalogProvider.Instance = this;
        // The save service begins slowly.
        Engine.Run(frames: 11 * Second);
        Bootstrap.Instance.Initialize();
        TakeLog();
    }

    private static string State => HubFlow.Instance.CurrentFlowState?.GetType().Name ?? "";

    private string Dialogs => string.Join(' ', UI.Requests.Select(static request => request.dialog).OfType<DialogBase>()
        .Where(static dialog => dialog.IsShowing).Select(static dialog => dialog.GetType().Name));

    public override void Dispose()
    {
        GameManager.UX = null;
        HubManager.StandaloneConfig = null;
        ActionPathManager.Cleanup();
        Bootstrap.Cleanup();
        ConfigProvider.Cleanup();
        CatalogProvider.Cleanup();
        HubSessionsUtil.Cleanup();
        Telemetry.Cleanup();
        TakeLog();
        base.Dispose();
    }

    void IConfigDataProvider.GetConfig(Action<ConfigDataModel?>? callback)
    {
        if (_configs.TryDequeue(out ConfigDataModel? config)) callback!(config);
    }

    Task<ICatalogProviderRootEntry?> ICatalogProvider.GetCatalog(bool force) =>
        _catalogs.TryDequeue(out ICatalogProviderRootEntry? root) ? Task.FromResult(root) : new TaskCompletionSource<ICatalogProviderRootEntry?>().Task;

    void ICatalogProvider.GetCatalog(Action<ICatalogProviderRootEntry?>? callback, bool force) => throw new NotSupportedException();

    [Fact]
    public void A_player_who_is_signed_in_gets_to_the_catalog()
    {
        Start();
        SignIn("ann");
        Run(seconds: 3);
        Assert.Equal((nameof(CatalogLandingFlowState), "HubLoadingDialog"), (State, Dialogs));
        Assert.NotNull(HubSessionsUtil.CurrentSessionID);
    }

    [Fact]
    public void A_new_player_signs_in_on_the_publishers_page()
    {
        Start();
        SignIn(null);
        Run(seconds: 1);
        PlatformRecorder.Send("""{ "eventId": "onOrmelleUiVisible" }""");
        Run(seconds: 600);
        Assert.Equal(nameof(LoginFlowState), State);
        SignIn("ann");
        Run(seconds: 5);
        Assert.Equal(nameof(LoginFlowState), State);
        PlatformRecorder.Send("""{ "eventId": "onOrmelleUiHidden" }""");
        Run(seconds: 3);
        Assert.Equal(nameof(CatalogLandingFlowState), State);
    }

    [Fact]
    public void A_player_who_is_there_already_causes_no_event()
    {
        SignIn("ann");
        HubFlow.Instance.RequestFlowState<LoginFlowState>();
        Run(seconds: 3);
        Assert.Equal(nameof(CatalogLandingFlowState), State);
    }

    /// <summary>The message has no button: it goes by itself.</summary>
    [Fact]
    public void What_a_server_does_not_give_is_asked_for_again()
    {
        _configs.Clear();
        _configs.Enqueue(null);
        _configs.Enqueue(null);
        _configs.Enqueue(new ConfigDataModel());
        _catalogs.Clear();
        _catalogs.Enqueue(null);
        _catalogs.Enqueue(new FakeEntry());
        Application.IsReachable = false;
        HubFlow.Instance.RequestFlowState<InitFlowState>();
        Run(seconds: 5);
        Assert.Equal(("MessageBox", false), (Dialogs, ActionPathManager.Instance.IsInitialized));
        Application.IsReachable = true;
        Run(seconds: 20);
        Assert.Equal("MessageBox", Dialogs);
        Run(seconds: 7);
        Assert.Equal((nameof(LoginFlowState), true), (State, ActionPathManager.Instance.IsInitialized));
        Assert.DoesNotContain("MessageBox", Dialogs);

        SignIn("ann");
        Run(seconds: 5);
        Assert.Equal((nameof(PostLoginFlowState), true), (State, Dialogs.Contains("MessageBox")));
        Run(seconds: 10);
        Assert.Equal((nameof(CatalogLandingFlowState), false), (State, Dialogs.Contains("MessageBox")));
    }

    /// <summary>Time doesn't count while the program rests, or while a page of the publisher is open.</summary>
    [Fact]
    public void A_server_that_never_answers_is_given_up()
    {
        _configs.Clear();
        HubFlow.Instance.RequestFlowState<InitFlowState>();
        Run(seconds: 295);
        Assert.Equal("", Dialogs);
        _configs.Enqueue(new ConfigDataModel());
        Run(seconds: 20);
        Assert.Equal(nameof(LoginFlowState), State);
    }

    [Fact]
    public void A_record_that_cannot_be_read_is_read_again_by_a_button()
    {
        _memory.Next = StatusCode.ErrorIO;
        Start();
        SignIn("ann");
        Run(seconds: 30);
        Assert.Equal((nameof(PostLoginFlowState), true), (State, Dialogs.Contains("MessageBox")));
        _memory.Next = StatusCode.Ok;
        ((MessageBox)UI.Requests.Single(static request => request.dialog is MessageBox).dialog!).OnClick_Ok();
        Run(seconds: 30);
        Assert.Equal((nameof(CatalogLandingFlowState), false), (State, Dialogs.Contains("MessageBox")));
    }

    /// <summary>It can't begin with an episode that is only announced.</summary>
    [Fact]
    public void A_program_for_one_series_shows_its_catalog_until_there_is_more_to_read()
    {
        Configure("""{ "standalone": true, "seriesId": "a", "excludeSeriesIds": [], "prod-app-id": "lyrra" }""");
        UI.RegisterDialogType<HubBottomBarDialog>(UI.Transform, Address, DialogMode.Fullscreen);
        ICatalogProviderRootEntry? catalog = Build(Root(Series("a", false, Season("s", 1, false, Episode("e", 1, "coming_soon")))));
        _catalogs.Clear();
        _catalogs.Enqueue(catalog);
        _catalogs.Enqueue(catalog);
        Start();
        SignIn("ann");
        Run(seconds: 5);
        Assert.Equal((nameof(CatalogLandingFlowState), nameof(HubBottomBarDialog)), (State, Dialogs));
    }

    [Theory]
    [InlineData("1.0.1", true)]
    [InlineData("1.0", false)]
    [InlineData("1.0.0.0", true)]
    [InlineData("soon", false)]
    public void Versions_that_are_too_old_end_here(string least, bool isTooOld)
    {
        _configs.Clear();
        _configs.Enqueue(new ConfigDataModel(new Dictionary<string, object?>
        {
            ["min_version"] = new Dictionary<string, object?> { ["android"] = least }, ["runtime_URIs"] = new Dictionary<string, object?>(),
        }));
        HubFlow.Instance.RequestFlowState<InitFlowState>();
        Run(seconds: 1);
        Assert.Equal(isTooOld, Dialogs.Contains("HubForceUpdateDialog"));
        Assert.Equal(isTooOld ? nameof(InitFlowState) : nameof(LoginFlowState), State);
    }

    /// <param name="settings">The section "lyrra" of the program's settings.</param>
    private static void Configure(string settings)
    {
        var config = new PraxelBuildConfig();
        config.LoadFromJson($$"""{ "lyrra": {{settings}} }""");
        HubManager.StandaloneConfig = new StandaloneConfigModel(config);
    }

    private void Start()
    {
        HubFlow.Instance.RequestFlowState<InitFlowState>();
        Run(seconds: 1);
        Assert.Equal(nameof(LoginFlowState), State);
    }

    /// <summary>Tells what the platform would.</summary>
    private void SignIn(string? player)
    {
        PlatformRecorder.Send(RecordedGame.StateEvent(player is null ? "{}" : $$"""
            { "currentProfile": { "playerId": "{{player}}", "ormelleAccessToken": "key" }, "previousProfile": { "playerId": "{{player}}" } }
            """));
        Engine.Run(frames: 2);
    }

    private void Run(double seconds) => Engine.Run(frames: (long)(seconds * Second));
}
