using System;
using System.Collections.Generic;
using System.Linq;
using CV.Hub.App;
using CV.Hub.App.FlowStates;
using CV.Hub.Core.Flow;
using CV.Hub.Core.Util;
using CV.Praxel;
using Stage;
using Stage.Device;
using Stage.Drawing;
using Stage.UI;

namespace CV.Hub.UI;

/// <summary>The root of the hub's user interface: it knows all dialogs of the hub, and what outlives an episode.</summary>
public class HubUIManager : UIManager
{
    internal const string
        LoadingAddress = "hub/ui/Dialogs/App/HubLoadingDialog.prefab",
        AuthLandingAddress = "hub/ui/Dialogs/App/HubAuthLandingDialog.prefab",
        ListingsAddress = "hub/ui/Dialogs/Listings/Browser/ListingsDialog_R.prefab",
        HudAddress = "hub/ui/Dialogs/App/HubTopBarDialog.prefab",
        BottomBarAddress = "hub/ui/Dialogs/App/HubBottomBarDialog.prefab";

    /// <summary>Takes the place of <see cref="UIManager.UICamera"/> while an episode plays.</summary>
    [Authored]
    public Camera? episodeUICamera;

    /// <summary>On only while an episode plays.</summary>
    [Authored]
    public Camera?[] episodeCameras = [];

    /// <summary>Menus and settings, in front of pages.</summary>
    public Transform? DebugLayerRoot, MenuLayerRoot;

    /// <summary>Lies over everything that takes input.</summary>
    public SceneObject? BlockingManager;

    public FPSTracker? FPSTracker;

    [Authored]
    public ScreenFade? screenFade;

    /// <summary>A story has asked for a shape of its own.</summary>
    private bool _isStoryShape;

    /// <summary>How a phone was held before the story.</summary>
    private ScreenOrientation _orientationBefore;

    public static new HubUIManager? Instance => UIManager.Instance as HubUIManager;

    /// <summary>The dialogs that outlive an episode.</summary>
    public List<DialogTypeInfo> HubDialogTypeInfos { get; } = [];

    /// <summary>Whether the player sees a dialog in full.</summary>
    public bool IsAnyDialogShown => Requests.Exists(static request => request.dialog is { IsAlive: true, IsShowing: true, ShownBefore: true });

    /// <summary>The layers in which an episode may have left something.</summary>
    public IReadOnlyList<Transform?> ManagedTransforms =>
        field ??= [BlockingManager?.Transform, TopLayerRoot, HUDLayerRoot, HighLayerRoot, MainLayerRoot, TitleLayerRoot, DebugLayerRoot];

    private static string AppLoadingDialogAddress => HubManager.StandaloneLyrraConfig.IsStandAlone
        ? "hub/ui/Dialogs/App/StandAloneHubLoadingDialog.prefab"
        : LoadingAddress;

    /// <summary>The hub begins with its first page.</summary>
    public void StartUI()
    {
        HubDebug.Breadcrumb("Starting UI");
        if (UICamera is { IsAlive: true } camera) camera.Enabled = true;
        if (FPSTracker is { IsAlive: true } tracker)
        {
            HubDebug.Breadcrumb("Init FPSTracker");
            Guarded.Run(tracker.Initialize);
        }

        HubDebug.Breadcrumb("Request flow state: InitFlowState");
        HubFlow.Instance.RequestFlowState<InitFlowState>();
    }

    /// <summary>The hub has its own first page.</summary>
    public override void ShowTitleDialog(bool showTapToPlay = false) => StartUI();

    public void RegisterHubDialog<T>(Transform? parent, string address, DialogMode mode = DialogMode.Fullscreen) where T : DialogBase
    {
        HubDebug.Breadcrumb($"Attempt to register dialog: {address}");
        HubDialogTypeInfos.Add(RegisterDialogType<T>(parent, address, mode));
        HubDebug.Breadcrumb($"Dialog registration complete for: {address}");
    }

    /// <summary>Once: the settings of a program with a single story are known only now.</summary>
    public override void RegisterAppSpecificDialogs()
    {
        if (AppSpecificDialogsRegistered) return;
        RegisterHubDialog<HubLoadingDialog>(TopLayerRoot, AppLoadingDialogAddress);
        AppSpecificDialogsRegistered = true;
    }

    public void ToggleEpisodeCameras(bool episode)
    {
        Switch(UICamera, !episode, "UICamera");
        Switch(episodeUICamera, episode, "episodeUICamera");
        if (UICanvas is { IsAlive: true } canvas) canvas.Camera = episode ? episodeUICamera : UICamera;
        foreach (Camera? camera in episodeCameras) camera.SetGameObjectActive(episode);

        static void Switch(Camera? camera, bool isOn, string name)
        {
            if (camera is { IsAlive: true }) camera.SceneObject.SetActive(isOn);
            else HubDebug.LogError($"{name} is not set.", true);
        }
    }

    /// <summary>Ends what an episode has left.</summary>
    public void CleanupNonHubContent()
    {
        HubDebug.Breadcrumb("Attempt clean of non-hub content");
        ReleaseNonHubDialogs();
        ClearManagedTransforms();
        HubDebug.Breadcrumb("clean of non-hub content complete");
    }

    /// <summary>Releases the dialogs of an episode, also those that still load: they would appear over the catalog.</summary>
    public void ReleaseNonHubDialogs()
    {
        HubDebug.Breadcrumb("Attempt release of non-hub dialogs");
        DialogRequest[] requests = [.. Requests.Where(request => !HubDialogTypeInfos.Contains(request.dialogTypeInfo))];
        foreach (DialogRequest request in requests) Forget(request);
        foreach (DialogBase dialog in (DialogBase[])[.. ShownDialogs]) ReleaseDialog(dialog);
        HubDebug.Breadcrumb("Release of non-hub dialogs complete");
    }

    /// <summary>Loading screens stay, as their names say. So does a question about the player's saves, or nothing would be saved any more.</summary>
    public void ClearManagedTransforms()
    {
        HubDebug.Breadcrumb("Attempt clear of managed transforms");
        foreach (Transform? layer in ManagedTransforms)
        {
            if (layer is not { IsAlive: true })
            {
                HubDebug.Breadcrumb("Missing transform on cleanup");
                continue;
            }

            foreach (Transform child in (Transform[])[.. layer.Children])
            {
                string name = child.SceneObject.Name;
                if (name.Contains("LoadingDialog") || name.Contains("loading_dialog") || child.SceneObject.Get<HubSaveConflictDialog>() is not null) continue;
                HubDebug.Breadcrumb($"Destroy managed tranform: {name}");
                child.SceneObject.Destroy();
            }
        }
    }

    /// <summary>The hub fills the window, whatever its shape.</summary>
    public void SetScreenOrientationForHub() => _isStoryShape = false;

    public override void SetScreenOrientationForStory(bool playInPortrait)
    {
        if (Screen.AllowedTurns == ScreenTurns.All) _orientationBefore = Screen.Orientation;
        _isStoryShape = true;
        base.SetScreenOrientationForStory(playInPortrait);
    }

    /// <param name="callback">Runs when the screen is black, or at once where it can't be.</param>
    public void FadeInBlackoutScreen(Action? callback)
    {
        if (screenFade is { IsAlive: true } fade) fade.FadeInBlackoutScreen(callback);
        else callback?.Invoke();
    }

    public void FadeOutBlackoutScreen()
    {
        if (screenFade is { IsAlive: true } fade) fade.FadeOutBlackoutScreen();
    }

    public override void BeginLoadingScreen() => HubLoadingScreenCoordinator.Instance.BeginStoryLoading();

    public override void EndLoadingScreen() => HubLoadingScreenCoordinator.Instance.EndLoading(HubLoadingScreenKey.GameLoadingKey);

    public override void ForceCloseLoadingScreen() => HubLoadingScreenCoordinator.Instance.ForceCloseLoading();

    /// <summary>Stories don't see the whole stack of a hub.</summary>
    public override bool ScriptTryGet(object? key, out object? result)
    {
        if (key?.ToString() != "stack") return base.ScriptTryGet(key, out result);
        result = null;
        return false;
    }

    /// <summary>
    /// The second click of a double click isn't meant for what the first one has brought, nor for what it has uncovered. Stories are read
    /// by quick clicks: their dialogs, and the line over them, have no part in it.
    /// </summary>
    internal override void WhenTurned(DialogBase dialog)
    {
        Transform? layer = dialog.Transform.Parent;
        bool isInFront = layer is not null && (layer == HighLayerRoot || layer == MenuLayerRoot || layer == DebugLayerRoot);
        bool isQuestion = dialog is HubErrorDialog or HubSaveConflictDialog or HubForceUpdateDialog;
        if (isInFront && dialog is not EpisodePlayHudDialog || isQuestion) EventSystem.SkipDoubleClick();
    }

    protected override void Turn()
    {
        if (_isStoryShape) base.Turn();
        else if (Screen.AllowedTurns != ScreenTurns.All)
        {
            Screen.Orientation = _orientationBefore;
            (Screen.AllowedTurns, Screen.Orientation) = (ScreenTurns.All, ScreenOrientation.Automatic);
        }
    }

    protected override void WhenWoken()
    {
        HubDebug.Breadcrumb("Awake HubUIManager");
        RegisterHubDialog<HubSaveConflictDialog>(TopLayerRoot, "hub/ui/Dialogs/App/HubConfirmation_SaveConflict.prefab");
        RegisterHubDialog<HubForceUpdateDialog>(TopLayerRoot, "hub/ui/Dialogs/App/HubForceUpdate.prefab");
        RegisterHubDialog<HubErrorDialog>(TopLayerRoot, "hub/ui/Dialogs/App/HubErrorDialog.prefab");
        RegisterHubDialog<HubHudDialog>(HUDLayerRoot, HudAddress);
        RegisterHubDialog<HubSettingsDialog>(MenuLayerRoot, "hub/ui/Dialogs/Menus/HubSettingsDialog_Main.prefab");
        RegisterHubDialog<HubLocSettingsDialog>(MenuLayerRoot, "hub/ui/Dialogs/Menus/HubSettingsDialog_Language.prefab");
        RegisterHubDialog<HubReportABugDialog>(MenuLayerRoot, "hub/ui/Dialogs/App/HubReportABugDialog.prefab");
        RegisterHubDialog<HubAuthLandingDialog>(TitleLayerRoot, AuthLandingAddress);
        RegisterHubDialog<HubBottomBarDialog>(HUDLayerRoot, BottomBarAddress);
        // An application that isn't there yet registers its dialogs itself, as soon as it is.
        if (GameManager.IsCreated) RegisterAppSpecificDialogs();
        RegisterHubDialog<ListingsDialog>(TitleLayerRoot, ListingsAddress);
        RegisterHubDialog<EpisodeDetailsDialog>(HighLayerRoot, "hub/ui/Dialogs/Listings/Details/EpisodeDetailsDialogTemplate.prefab");
        RegisterHubDialog<EpisodeLoadingDialog>(TopLayerRoot, "hub/ui/Dialogs/Episode/EpisodeLoadingDialog.prefab");
        RegisterHubDialog<EpisodeCompleteDialog>(HighLayerRoot, "hub/ui/Dialogs/Episode/EpisodeCompleteDialog.prefab");
        RegisterHubDialog<SeriesCompleteDialog>(HighLayerRoot, "hub/ui/Dialogs/Episode/SeriesCompleteDialog.prefab");
        RegisterHubDialog<HubConfirmDialog>(MenuLayerRoot, "hub/ui/Dialogs/App/HubConfirmation_Template.prefab");

        RegisterDialogType<EpisodePlayHudDialog>(MenuLayerRoot, "hub/ui/Dialogs/Episode/EpisodePlayHudDialog.prefab", DialogMode.Fullscreen);
        RegisterDialogType<GlobalStorySettingsDialog>(MenuLayerRoot, "hub/ui/Dialogs/Menus/GlobalStory/GlobalStory_Settings.prefab", DialogMode.Persistent);
        RegisterDialogType<GlobalStoryLocSettingsDialog>(
            MenuLayerRoot, "hub/ui/Dialogs/Menus/GlobalStory/GlobalStory_Settings_Language.prefab", DialogMode.Persistent);
        RegisterDialogType<GlobalStoryMenuDialog>(MenuLayerRoot, GlobalStoryMenuDialog.Address, DialogMode.Persistent);
        RegisterStoryDialogs();
        HubDebug.Breadcrumb("Awake HubUIManager complete");
        ToggleEpisodeCameras(false);
        base.WhenWoken();
    }
}
