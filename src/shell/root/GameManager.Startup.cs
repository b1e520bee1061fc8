/*
 * Brings the program up in two stages and undoes its listening when the root goes. WhenWoken
 * claims the static _instance, loads the built-in config and prepares requests, fonts and the
 * loading bar; WhenStarted needs that config for authentication and then starts the Login routine.
 * The handlers for memory warnings and the log are static and can outlive a root, so
 * ListenToEngine and StopListening have to mirror each other.
 */
using System;
using CV.Auth;
using CV.Config;
using CV.Core;
using CV.Engine;
using CV.Ivra;
using CV.Server;
using Stage;
using Stage.Assets;
using Stage.Device;
using Stage.Text;

namespace CV.Praxel;

/// <remarks>The steps of the program's start, in order.</remarks>
public partial class GameManager
{
    protected override void WhenWoken()
    {
        LeaveBreadcrumb("Awake GameManager");
        // Has to come before _instance is set, or this root would find itself and be refused.
        if (IsCreated) RefuseSecondRoot();
        _instance = this;
        Stage.Engine engine = Stage.Engine.Current;
        // Removing first keeps a single subscription when another root wakes in the same engine.
        engine.Disposing -= ForgetAll;
        engine.Disposing += ForgetAll;

        LeaveBreadcrumb($"Init LogToFile at path {Application.PersistentFolder}");
        LogToFile.Initialize(Application.PersistentFolder);
        CVTimers.Start("TimeTillTapToPlay");
        Simulation.EnvSettings["run_offline"] = false;
        LeaveBreadcrumb("Loading build config");
        // A session copies appUrl from this config while it is constructed, so the config has to
        // be in place before the first session is made.
        GameSession.CurrentConfig = CurrentConfig = PraxelBuildConfig.LoadBuiltIn(engine.Assets);
        UIManager.Instance?.RegisterAppSpecificDialogs();
        base.WhenWoken();
        (IsLowCPUDevice, IsLowMemoryDevice) = (true, false);
        LeaveBreadcrumb("SetupPerformanceFlags Complete");
        // Both rates are 10, so the low CPU flag set above makes no difference to the target here.
        SetFrameRate(10, 10);
        LeaveBreadcrumb("Init CVPluginListener");
        CVPluginListener.Initialize();
        LeaveBreadcrumb("Setup CVGameDebug channels");
        CVGameDebug.SetupChannels();
        if (CVNativeAppUtility.ShouldMuteSecondaryAudio()) Preferences.SetFloat("MusicVolume", 0);
        StartRequests();
        LeaveBreadcrumb("Setup LoadingBar");
        LoadingBar.Setup(LoadingBar.LoadingStates.InitialScene);
        FontFamily.Requested = FindFont;
        // Session is read when a dialog is shown, not now: before the login and after a reset it
        // is null and nothing is logged.
        UIManager.SetDialogTimeToFirstShowHandler(static (dialog, milliseconds) =>
            Session?.TimedMetrics.LogMetric(LogLevels.Normal, "DialogFirstShow", dialog.Name, null, null, milliseconds));
    }

    protected override void WhenStarted()
    {
        // Made only while none is stored, so later starts keep the same id. It has to exist before
        // Login, because the request for a session sends it.
        if (Preferences.GetText("INSTALL_ID").Length == 0) Preferences.SetText("INSTALL_ID", $"{Machine.Id}@{DateTime.UtcNow.Ticks}");
        base.WhenStarted();
        AppStartTime = DateTime.UtcNow;
        CVNativeAppUtility.ConfigureLibGC();
        ListenToEngine();
        Stage.Engine.Current.Assets.Priority = LoadPriority.High;
        BuiltInStrings.LoadTexts();
        LeaveBreadcrumb("Init authentication flow");
        CVAuth.Initialize(CurrentConfig.GetValueAsDictionary<object?>("cvauth"), new CVDebugWrapper(16));
        // An invalid config doesn't end the start: it leaves a breadcrumb, and Login runs all the
        // same.
        if (!CVAuth.IsConfigValid()) LeaveBreadcrumb("Config is invalid, authentication calls can't be made!");
        StartRoutine(Login());
    }

    protected override void WhenDestroyed()
    {
        // A refused second root is destroyed too, but never became _instance. Without this check
        // it would take away the listeners of the root that goes on.
        if (ReferenceEquals(_instance, this)) StopListening();
        base.WhenDestroyed();
    }

    /// <summary>The other one goes on. This one ends before it has done anything.</summary>
    private void RefuseSecondRoot()
    {
        LeaveBreadcrumb("GameManager has multiple instances");
        Enabled = false;
        Destroy();
        // The throw is what leaves WhenWoken; a plain return would let it go on and overwrite
        // _instance.
        throw new InvalidOperationException("Multiple instances of GameManager!");
    }

    private void StartRequests()
    {
        RequestManager.Initialize();
        RequestManager.ResponseExceptionHandler = HandleResponseException;
        LeaveBreadcrumb("Creating response provider");
        RequestManager.ResponseProvider = new WWWServerResponseProvider();
        LeaveBreadcrumb($"selected response provider type: {RequestManager.ResponseProvider.GetType().Name}");
        RequestManager.Logger = null;
    }

    private static void ListenToEngine()
    {
        // A root before this one may have gone without a word.
        StopListening();
        CVNativeAppUtility.RegisterForMemoryWarnings(OnMemoryWarning);
        Stage.Engine.Current.LowMemory += OnMemoryWarning;
        Log.Info("The program listens to memory warnings.");
        Log.Written += HandleEngineApplicationLog;
    }

    /// <summary>
    /// Whatever ListenToEngine adds has to be removed here, or a second root would have it called
    /// twice.
    /// </summary>
    private static void StopListening()
    {
        // Without a running engine the method ends before it touches any handler.
        if (Stage.Engine.Running is not { } engine) return;
        CVNativeAppUtility.UnregisterForMemoryWarnings();
        engine.LowMemory -= OnMemoryWarning;
        Log.Written -= HandleEngineApplicationLog;
    }

    /// <summary>The program's own fonts stay, also when a reset releases all assets: the message about it is written with them.</summary>
    private static FontFamily? FindFont(string path) => Stage.Engine.Current.Assets.LoadBuiltIn<FontFamily>(path)
        ?? (AddressablesManager.Exists(path) ? AddressablesManager.LoadAssetAsync<FontFamily>(path).Wait() : null);
}
