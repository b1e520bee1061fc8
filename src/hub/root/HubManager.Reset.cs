using System.Collections;
using CV.Auth;
using CV.Engine;
using CV.Hub.Core;
using CV.Hub.Core.ActionPaths;
using CV.Hub.Core.DataProviders.Catalog;
using CV.Hub.Core.DataProviders.Config;
using CV.Hub.Core.DataProviders.CVOrmelle;
using CV.Hub.Core.DataProviders.Progression;
using CV.Hub.Core.Flow;
using CV.Hub.Core.Util;
using CV.Hub.UI;
using CV.Ivra;
using CV.Praxel;
using CV.Server;
using Lyrra.Source.Hub.Behaviours;
using Lyrra.Source.Hub.Core.Util;

namespace CV.Hub.App;

/// <remarks>From the first picture to the first dialog, and the end of a hub.</remarks>
public partial class HubManager
{
    /// <summary>Ends all that the hub has, and lets a new one take its place.</summary>
    protected override void GameSpecificReset()
    {
        HubDebug.Breadcrumb("Performing game specific reset");
        HubDebug.Log("Restarting App");
        HasReset = true;
        RunAll(
            // The flow ends first: code that still waits must not see the parts go one by one.
            HubFlow.Cleanup,
            ShowStartPicture,
            GameSpecificOnQuit,
            CVAudioManager.Cleanup,
            // Or the next hub would look for its sounds among those of the story that was played.
            static () => UXManager.OverrideGameConfig(null),
            static () => UIManager.Instance?.Cleanup(),
            static () => GameManager.UX?.Reset(),
            RequestManager.Reset,
            CVLight.DisableAllLights,
            CVLightingManager.Cleanup,
            BundleComp.CancelAllUnpackRequests,
            HubContentProgress.Cleanup,
            CatalogProvider.Cleanup,
            ConfigProvider.Cleanup,
            ActionPathManager.Cleanup,
            HubActionPathConfig.Cleanup,
            AddressablesManager.Cleanup,
            AddressablesCatalogManager.UnloadAllCatalogs,
            LoadManager.Instance.Cleanup,
            GameContentManager.Cleanup,
            Bootstrap.Cleanup,
            GameProtoData.ClearLoadedData,
            HubLoadingScreenCoordinator.Cleanup,
            CVPluginManager.Cleanup,
            CVAuth.Cleanup,
            HubSessionsUtil.Cleanup,
            Telemetry.Cleanup,
            CVOrmelleManager.Cleanup,
            HubDebug.Cleanup,
            // A story may have stopped it, and the next start would stand still.
            static () => OverrideTimeScale = 1,
            StopRoutines,
            () => CancelCalls(),
            ForgetRoot,
            () => Enabled = false);
        HubDebug.Breadcrumb("Restart Hub");
        HubBoot.Restart();
    }

    /// <summary>A new engine has another hub.</summary>
    private static void Forget()
    {
        Bootstrap.Cleanup();
        HubSessionsUtil.Cleanup();
        // The engine may end in the middle of a story.
        GameProtoData.ClearLoadedData();
        UXManager.OverrideGameConfig(null);
        (StandaloneConfig, _communicator, HasReset) = (null, null, false);
    }

    private void StartUI()
    {
        if (UIManager.Instance is not HubUIManager ui)
        {
            HubDebug.LogError("The hub has no user interface.", true);
            return;
        }

        StartRoutine(HideStartPicture());
        ui.StartUI();
    }

    private void ShowStartPicture()
    {
        LoadingBar.Setup(LoadingBar.LoadingStates.InitialScene);
        if (_startPicture is { IsAlive: true } picture) picture.SetActive(true);
    }

    /// <summary>Hides the start picture as soon as a dialog covers it.</summary>
    private IEnumerator HideStartPicture()
    {
        while (UIManager.Instance is not HubUIManager { IsAnyDialogShown: true }) yield return null;
        if (_startPicture is { IsAlive: true } picture) picture.SetActive(false);
    }
}
