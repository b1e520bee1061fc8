using System;
using System.Collections;
using System.IO;
using CV.Core;
using CV.Engine;
using CV.Hub.App.FlowStates.Episode.Common;
using CV.Hub.Core;
using CV.Hub.Core.Managers.Player;
using CV.Hub.Core.Util;
using CV.ICU;
using CV.Praxel;
using CVOrmelle.SDKInt._AppsFlyer.IO;
using Stage;

namespace CV.Hub.App;

using Task = System.Threading.Tasks.Task;

/// <summary>The root of the program with its catalog.</summary>
public partial class HubManager : GameManager, IAttributionHub
{
    private const string SdkHostName = "OrmelleGameObject";

    private static CVAppsFlyerCommunicator? _communicator;

    /// <summary>Brings the events of the publisher's platform, where the scene has nothing that does.</summary>
    [Authored]
    private SceneObject? _ormelleTemplate = null;

    /// <summary>The picture that the player sees until the first dialog is there, and again from a reset on.</summary>
    [Authored]
    private SceneObject? _startPicture = null;

    private FlowStateListener? _flowStateListener;

    /// <summary>The hub's side of the session; null while no session runs.</summary>
    public static new HubUX? UX => GameManager.UX as HubUX;

    /// <inheritdoc cref="UX"/>
    public static new HubSession? Session => GameManager.Session as HubSession;

    /// <summary>The hub has started anew in this run of the program.</summary>
    public static bool HasReset { get; private set; }

    /// <summary>Read at its first use. What was asked before there are any settings is forgotten.</summary>
    public static IStandaloneLyrra StandaloneLyrraConfig =>
        StandaloneConfig ?? (CurrentConfig.IsEmpty ? new StandaloneConfigModel(CurrentConfig) : StandaloneConfig = new StandaloneConfigModel(CurrentConfig));

    internal static IStandaloneLyrra? StandaloneConfig { get; set; }

    public CVAppsFlyerCommunicator? Communicator => _communicator;

    public IEventDispatcher? Events => GameManager.UX?.Manager;

    public Player? Player => PlayerManager.Instance?.Player;

    public async Task SavePlayer(Player player)
    {
        if (PlayerManager.Instance is not { } manager || !await manager.TrySavePlayer()) throw new IOException("The player's record can't be written.");
    }

    protected override void WhenWoken()
    {
        base.WhenWoken();
        Stage.Engine engine = Stage.Engine.Current;
        engine.Disposing -= Forget;
        engine.Disposing += Forget;
        if (engine.Scenes.Find(SdkHostName) is null)
        {
            HubDebug.LogWarning($"{SdkHostName} was missing from the main scene, creating it.");
            if (_ormelleTemplate?.Copy() is { } host) host.Name = SdkHostName;
        }

        _communicator = new CVAppsFlyerCommunicator();
        Telemetry.Hub = new HubFacts();
    }

    protected override GameSession CreateSession() => new HubSession();

    protected override GameUX CreateUX() => new HubUX();

    /// <summary>Stories can tell that they run in the hub.</summary>
    protected override void GameSpecificPostBindStartup() => GameManager.UX!.Context.Set("bypass_hub", false);

    protected override IEnumerator Login()
    {
        HubDebug.Breadcrumb("HubManager login");
        CVTimers.Restart(TimerConstants.App_Loading);
        StartRoutine(SendCachedTelemetry());
        LogLoadingStep("Initial", "PreLogin", true);
        HubDebug.Breadcrumb("Init localization");
        while (!Stage.Engine.Current.Localizer.IsInitialized) yield return null;

        HubDebug.Breadcrumb("Attempt create session");
        GameSession session = BeginSession();
        HubSession.LoadHubStrings(session.CurrentLanguage);
        yield return null;

        LoadingBar.Setup(LoadingBar.LoadingStates.Login);
        SetFrameRate(10, 10);
        RefreshTimeScale();
        LogLoadingStep("Login", "Misc A");
        DisableDeviceSleep();
        CVTimers.Start("CreateSession");
        session.CreateSession(OnSessionCreated);
    }

    protected override void PreloadAssets(Action callback)
    {
        HubDebug.Breadcrumb("Attempt preload assets");
        HubDebug.Log("**PreloadAssets");
        CVTimers.Start("PreloadAssets");
        Action remember = ShowUsualTime("PreloadAssetsTime", static () => BuiltInStrings.Instance.LOADING_PRELOADING);
        HubDebug.Breadcrumb("Attempt load default soundbanks");
        Load();

        async void Load()
        {
            bool isLoaded = false;
            CVAudioManager.TryLoadDefaultSoundBanks(() => isLoaded = true);
            // Better a silent hub than none.
            if (!await HubAsyncUtil.Until(() => isLoaded, HubAsyncUtil.ServiceLimit)) HubDebug.LogWarning("The sound banks take too long.", true);
            HubDebug.Breadcrumb("Load default soundbanks complete");
            CVTimers.Stop("PreloadAssets");
            remember();
            callback();
        }
    }

    protected override void WhenPaused(bool paused)
    {
        base.WhenPaused(paused);
        Publish("on_application_pause", "paused", paused);
    }

    protected override void WhenFocused(bool focused)
    {
        base.WhenFocused(focused);
        Publish("on_application_focus", "focus", focused);
    }

    protected override bool IsPlayerAnnualPlatformRatingsAtMax() => Player is { AnnualPlatformRatings: > 1 };

    protected override void IncrementAnnualPlatformRatings()
    {
        if (Player is { AnnualPlatformRatings: <= 1 } player) player.AnnualPlatformRatings++;
    }

    protected override void RateApplication()
    {
        if (Player is not { } player) return;
        player.AnnualPlatformRatings = Core.Managers.Player.Player.MAXIMUM_ANNUAL_PLATFORM_RATINGS;
        try
        {
            base.RateApplication();
        }
        catch (Exception error)
        {
            HubDebug.LogError($"Rate Application flow failed: {error.Message}");
        }
    }

    private void Publish(string name, string parameter, bool value) =>
        Events?.Publish(new NamedEvent(name, parameter, value), HubEventScope.Instance);

    private void OnSessionCreated(Error? error)
    {
        CVTimers.Stop("CreateSession");
        LogLoadingStep("Login", "CreateSession");
        if (error is not null)
        {
            HubDebug.Breadcrumb($"Session creation failed: {error.Message}");
            OnCreateSessionFailed(error);
            return;
        }

        HubDebug.Breadcrumb("Session creation complete");
        LoadingBar.Setup(LoadingBar.LoadingStates.PostLogin);
        CVTimers.Start("ShowSessionWarning");
        GameSession? session = GameManager.Session;
        ShowSessionWarning(() =>
        {
            if (GameManager.Session == session) OnShowSessionWarning();
        });
    }

    private void OnShowSessionWarning()
    {
        CVTimers.Stop("ShowSessionWarning");
        LogLoadingStep("Login", "ShowSessionWarning");
        CVTimers.Start("PreloadAssets");
        HubDebug.Breadcrumb("Start asset preload");
        PreloadAssets(OnPreloadAssets);
    }

    private void OnPreloadAssets()
    {
        HubDebug.Breadcrumb("Asset preload complete");
        CVTimers.Stop("PreloadAssets");
        LogLoadingStep("Login", "PreloadAssets");
        ReEnableDeviceSleep();
        HubDebug.Breadcrumb("Clean content cache");
        CleanupContentCache();
        LogSystemInfo();
        HubDebug.Breadcrumb("Attempt init ICU");
        BootstrapICU.Init();
        HubDebug.Breadcrumb("Init ICU complete");
        StartSession();
        LogLoadingStep("Login", "StartSessionSim");
        HubDebug.Breadcrumb("Login / load complete");
        OnLoadingComplete();
    }

    private void OnLoadingComplete()
    {
        HubDebug.Breadcrumb("Load complete");
        RunAll(
            SetFlowStateListener,
            Telemetry.PublishCachedEvents,
            static () =>
            {
                HubDebug.Breadcrumb("Init bootstrap");
                Bootstrap.Instance.Initialize();
            },
            StartUI,
            () => _communicator?.Initialize(this),
            () => CallEvery(nameof(UpdateActiveTime), 600, 600));
    }

    /// <summary>The player reads without touching the screen.</summary>
    private void SetFlowStateListener()
    {
        _flowStateListener?.Dispose();
        _flowStateListener = new FlowStateListener();
        _flowStateListener.AddListenerForFlowStateEnter<PlayingEpisodeFlowState>(static _ => DisableDeviceSleep());
        _flowStateListener.AddListenerForFlowStateEnter<UnloadEpisodeFlowState>(static _ => ReEnableDeviceSleep());
    }

    // Called by name, for the communicator.
    private void UpdateActiveTime() => _communicator?.SafeInvoke(this, nameof(UpdateActiveTime), "LogReadingTime");

    private void UpdateInactiveTime() => _communicator?.SafeInvoke(this, nameof(UpdateInactiveTime), "UpdateInactiveTime");
}
