using System;
using System.Collections.Generic;
using System.IO;
using System.Linq;
using System.Reflection;
using System.Threading.Tasks;
using CV.Config;
using CV.Core;
using CV.Core.SaveService;
using CV.Engine;
using CV.Hub.App;
using CV.Hub.App.FlowStates;
using CV.Hub.Core;
using CV.Hub.Core.ActionPaths;
using CV.Hub.Core.DataProviders.Catalog;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces;
using CV.Hub.Core.DataProviders.Config;
using CV.Hub.Core.DataProviders.Config.Models;
using CV.Hub.Core.DataProviders.CVOrmelle;
using CV.Hub.Core.DataProviders.Progression;
using CV.Hub.Core.Flow;
using CV.Hub.UI;
using CV.Ivra;
using CV.Praxel;
using Lyrra.Source.Hub.Core.Util;
using Lyrra.Tests.Platform;
using Lyrra.Workshop.Stories;
using Ormelle;
using Stage;
using Stage.Device;
using Stage.Drawing;
using Stage.Tests;
using Stage.UI;
using static Lyrra.Tests.Hub.CatalogNodes;
using static Lyrra.Workshop.Effects;

namespace Lyrra.Tests.Hub;

using StatusCode = CV.Core.SaveService.StatusCode;

/// <summary>
/// A hub with a small story, from its start to its end and anew. All that it depends on answers at once, late, with an error or never, as a test
/// says.
/// </summary>
public abstract class RehearsalHub : ContentTest, IConfigDataProvider, ICatalogProvider
{
    protected const int Second = 60;

    private readonly ICatalogProviderRootEntry _catalog;
    private HubUIManager _ui = null!;

    protected RehearsalHub() : base(new ApplicationSettings { PlatformName = "Android", Version = "1.0.0" })
    {
        Screens = new Neighbour();
        WriteScreens();
        Write("hub/ui/Dialogs/App/HubErrorDialog.prefab.json", """
            { "object": { "rect": {}, "components": { "HubErrorDialog": { "okButton": "#ok:Button" } },
              "children": [ { "id": "ok", "rect": {}, "components": { "Button": {} } } ] } }
            """);
        WriteQuestion("App/HubConfirmation_SaveConflict.prefab", typeof(HubSaveConflictDialog));
        WriteQuestion("Menus/GlobalStory/Confirm_RestartStory.prefab", typeof(HubConfirmDialog));
        WriteStory();
        new SceneObject("input").Add<EventSystem>();
        new SceneObject("OrmelleGameObject").Add<SdkProvider>();
        PlatformRecorder.Start();
        AddressablesManager.Start(Engine);
        AddressablesManager.EnableLog = false;
        SaveService.Start(Engine, Slots);
        // The save service begins slowly.
        Engine.Run(frames: 11 * Second);
        var config = new PraxelBuildConfig();
        config.LoadFromJson("""{ "lyrra": { "standalone": false, "seriesId": null, "excludeSeriesIds": [], "prod-app-id": "lyrra" } }""");
        HubManager.StandaloneConfig = new StandaloneConfigModel(config);
        Dictionary<string, object?>[] episodes = [.. Enumerable.Range(1, 4).Select(sort => Episode($"e{sort}", sort, sort == 4 ? "coming_soon" : "released"))];
        foreach (Dictionary<string, object?> episode in episodes) episode["strings"] = new List<object?>();
        episodes[1]["auto_play_next_chapter"] = true;
        _catalog = Build(Root(Series("a", false, Season("s", 1, false, episodes))))!;
        // The progress was made before anyone was signed in.
        HubContentProgress.Cleanup();
        Engine.Steps.Add(FrameSlot.Input, int.MaxValue, Work);
        StartHub();
    }

    internal static Neighbour Screens { get; private set; } = null!;

    internal Neighbour Servers { get; } = new();

    internal Neighbour SignIn { get; } = new();

    internal RehearsalSlots Slots { get; } = new();

    protected override IReadOnlyList<Assembly> Components => [.. base.Components, typeof(UIManager).Assembly];

    protected static string State => HubFlow.Instance.CurrentFlowState?.GetType().Name.Replace("FlowState", "") ?? "";

    protected ICatalogProviderSeriesEntry Series => _catalog.Series[0];

    protected IReadOnlyList<ICatalogProviderEpisodeEntry> Episodes => _catalog.Episodes;

    /// <summary>How often the hub has asked for a newer catalog.</summary>
    protected int NewCatalogs { get; private set; }

    protected static ScriptedSim? Simulation => HubManager.UX?.GetUXSim("lantern")?.Sim;

    /// <summary>The dialogs on display.</summary>
    protected string Dialogs => string.Join(' ', _ui.Requests.Select(static request => request.dialog).OfType<DialogBase>()
        .Where(static dialog => dialog.IsShowing).Select(static dialog => dialog.GetType().Name).Order());

    protected IEnumerable<T> Shown<T>() where T : DialogBase =>
        _ui.Requests.Select(static request => request.dialog).OfType<T>().Where(static dialog => dialog.IsShowing);

    public override void Dispose()
    {
        EndHub();
        HubManager.StandaloneConfig = null;
        TakeLog();
        base.Dispose();
    }

    void IConfigDataProvider.GetConfig(Action<ConfigDataModel?>? callback) => Tell(Servers, static () => new ConfigDataModel(), callback!);

    async Task<ICatalogProviderRootEntry?> ICatalogProvider.GetCatalog(bool force)
    {
        try
        {
            return await Servers.Answer(() => _catalog);
        }
        catch (IOException)
        {
            return null;
        }
    }

    void ICatalogProvider.GetCatalog(Action<ICatalogProviderRootEntry?>? callback, bool force)
    {
        if (force) NewCatalogs++;
        Tell(Servers, () => _catalog, answer => callback?.Invoke(answer));
    }

    protected static void Do(string path, params object?[] data) => ActionPathManager.Instance.HandleActionPath(path, data);

    /// <summary>The story tells the hub something.</summary>
    protected static void Tell(string name) => GameManager.UX?.Manager?.Publish(new NamedEvent(name));

    /// <summary>The publisher's platform tells who plays.</summary>
    protected static void BeSignedIn(string? player) => PlatformRecorder.Send(RecordedGame.StateEvent(player is null ? "{}" : $$"""
        { "currentProfile": { "playerId": "{{player}}", "ormelleAccessToken": "key" }, "previousProfile": { "playerId": "{{player}}" } }
        """));

    protected void Run(double seconds) => Engine.Run(frames: (long)(seconds * Second));

    /// <summary>As the program does it when a player signs in.</summary>
    protected void Restart()
    {
        EndHub();
        StartHub();
    }

    /// <summary>As with each new catalog. Addresses of assets are made here.</summary>
    protected void TakeCatalog() => GameContentManager.GamesCatalogUpdated(_catalog, 0, null);

    private static async void Tell<T>(Neighbour neighbour, Func<T> answer, Action<T?> callback) where T : class
    {
        T? given = null;
        try
        {
            given = await neighbour.Answer(answer);
        }
        catch (IOException)
        {
        }

        callback(given);
    }

    private void StartHub()
    {
        var hub = new HubUX();
        GameManager.UX = hub;
        hub.BindToSession(GameManager.Session = new HubSession());
        SceneObject root = new("ui", rectangle: true);
        root.SetActive(false);
        _ui = root.Add<HubUIManager>();
        (_ui.UICamera, _ui.episodeUICamera) = (Camera("hub"), Camera("episode"));
        root.SetActive(true);
        _ui.RegisterAppSpecificDialogs();
        (ConfigProvider.Instance, CatalogProvider.Instance) = (this, this);
        TakeCatalog();
        _ = CVOrmelleManager.SDK;
        Bootstrap.Instance.Initialize();
        HubFlow.Instance.RequestFlowState<InitFlowState>();

        Camera Camera(string name)
        {
            SceneObject camera = new(name);
            camera.Transform.Parent = root.Transform;
            return camera.Add<Camera>();
        }
    }

    private void EndHub()
    {
        HubFlow.Cleanup();
        _ui.Cleanup();
        GameManager.UX?.Reset();
        HubContentProgress.Cleanup();
        CatalogProvider.Cleanup();
        ConfigProvider.Cleanup();
        ActionPathManager.Cleanup();
        HubActionPathConfig.Cleanup();
        AddressablesCatalogManager.UnloadAllCatalogs();
        LoadManager.Instance.Cleanup();
        GameContentManager.Cleanup();
        Bootstrap.Cleanup();
        GameProtoData.ClearLoadedData();
        HubLoadingScreenCoordinator.Cleanup();
        HubSessionsUtil.Cleanup();
        Telemetry.Cleanup();
        CVOrmelleManager.Cleanup();
        UXManager.OverrideGameConfig(null);
        GameManager.UX = null;
        _ui.SceneObject.Destroy();
    }

    /// <summary>What the application's root does in each frame, and the publisher's platform.</summary>
    private void Work()
    {
        LoadManager.Instance.Update();
        GameManager.UX?.Update();
        if (PlatformRecorder.TakeCalls().Contains("checkUserAuth")) Tell(SignIn, static () => "ann", BeSignedIn);
    }

    private void WriteScreens()
    {
        const string Dialogs = "hub/ui/Dialogs";
        foreach ((string address, string card) in (ReadOnlySpan<(string, string)>)
            [
                ($"{Dialogs}/App/HubLoadingDialog.prefab", nameof(LoadingCard)), ($"{Dialogs}/App/HubAuthLandingDialog.prefab", ""),
                ($"{Dialogs}/Episode/EpisodeLoadingDialog.prefab", nameof(EpisodeLoadingCard)), ($"{Dialogs}/App/HubTopBarDialog.prefab", nameof(HudCard)),
                ($"{Dialogs}/App/HubBottomBarDialog.prefab", ""), ($"{Dialogs}/Listings/Browser/ListingsDialog_R.prefab", nameof(ListingsCard)),
                ($"{Dialogs}/Episode/EpisodePlayHudDialog.prefab", nameof(PlayHudCard)), ($"{Dialogs}/Episode/EpisodeCompleteDialog.prefab", nameof(CompleteCard)),
                ($"{Dialogs}/Listings/Details/EpisodeDetailsDialogTemplate.prefab", nameof(DetailsCard)), ($"{Dialogs}/Menus/HubSettingsDialog_Main.prefab", ""),
            ])
        {
            Write($"{address}.json", $$"""{ "object": { "name": "{{Path.GetFileNameWithoutExtension(address)}}", "rect": {}, "components": { {{(card.Length > 0 ? $"\"{card}\": {{}}" : "")}} } } }""");
        }
    }

    private void WriteQuestion(string address, Type type) => Write($"hub/ui/Dialogs/{address}.json", $$"""
        { "object": { "rect": {}, "components": { "{{type.Name}}": { "cancelButton": "#no:Button", "confirmButton": "#yes:Button" } },
          "children": [ { "id": "no", "rect": {}, "components": { "Button": {} } }, { "id": "yes", "rect": {}, "components": { "Button": {} } } ] } }
        """);

    private void WriteStory()
    {
        Write("stories/lantern/assets.json", """{ "assets": { "lantern/begin": { "type": "EpisodeAssets", "file": "begin.json" } } }""");
        Write("stories/lantern/begin.json", """{ "data": "EpisodeAssets", "fields": { "assets": [] } }""");
        StoryBuilder.Write(new Tale(), out byte[] data);
        File.WriteAllBytes(Path.Combine(Folder, "content/stories/lantern-1"), data);
    }

    /// <summary>The story saves itself as soon as it starts.</summary>
    internal sealed class Tale : Story
    {
        public override string Project => "lantern";

        public override GameProtoData Write() => new()
        {
            Extensions = new()
            {
                [Project] = new ProtoMap
                {
                    ProtoObjects = new()
                    {
                        ["ux_sim"] = new ProtoUXSimulation { Sim = new ProtoSimulation { Name = "tale" }, NamedEffects = new() { ["start_graph"] = Block(Custom("save_game")) } },
                    },
                },
            },
        };
    }
}

/// <summary>Save slots with a copy in the cloud and, in a conflict, one on the device.</summary>
internal sealed class RehearsalSlots : ISaveServiceImplementation
{
    private readonly Dictionary<string, byte[]> _onDevice = [];

    public Dictionary<string, byte[]> Stored { get; } = [];

    public Neighbour Cloud { get; } = new();

    /// <summary>The next write meets a copy of another device.</summary>
    public bool HasChangedElsewhere { get; set; }

    /// <summary>Saves can be read, but nothing is written.</summary>
    public bool IsFull { get; set; }

    public string? GlobalKeyPrefix { get; set; }

    public Task<SaveServiceReadResult> Read(string key) => Cloud.Answer(() =>
    {
        StatusCode status = StatusOf(key);
        if (status == StatusCode.Ok && !Stored.ContainsKey(key)) status = StatusCode.ErrorUnknownSlotId;
        return new SaveServiceReadResult(status < StatusCode.ErrorUnknown, status, $"{status}", status == StatusCode.Ok ? Stored[key] : null, key, null, _onDevice.GetValueOrDefault(key));
    });

    public Task<SaveServiceWriteResult> Write(string key, byte[]? data) => Cloud.Answer(() =>
    {
        if (HasChangedElsewhere && Stored.ContainsKey(key)) _onDevice[key] = data!;
        HasChangedElsewhere = false;
        StatusCode status = IsFull ? StatusCode.ErrorIO : StatusOf(key);
        if (status == StatusCode.Ok) Stored[key] = data!;
        return new SaveServiceWriteResult(status < StatusCode.ErrorUnknown, status, $"{status}", key);
    });

    public Task<SaveServiceDeleteResult> Delete(string key) => Cloud.Answer(() =>
    {
        StatusCode status = StatusOf(key);
        if (status == StatusCode.Ok) Stored.Remove(key);
        return new SaveServiceDeleteResult(status < StatusCode.ErrorUnknown, status, $"{status}", key);
    });

    public void ResolveConflict(string key, bool keepLocal)
    {
        if (_onDevice.Remove(key, out byte[]? own) && keepLocal) Stored[key] = own;
    }

    private StatusCode StatusOf(string key) => _onDevice.ContainsKey(key) ? StatusCode.SlotConflict : StatusCode.Ok;
}
