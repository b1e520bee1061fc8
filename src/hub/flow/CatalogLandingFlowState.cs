using System;
using CV.Core;
using CV.Core.SaveService;
using CV.Engine;
using CV.Hub.Core;
using CV.Hub.Core.DataProviders.Catalog;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces.Properties.ReleaseState;
using CV.Hub.Core.DataProviders.CVOrmelle;
using CV.Hub.Core.DataProviders.Progression;
using CV.Hub.Core.Flow;
using CV.Hub.Core.Managers.Login;
using CV.Hub.Core.Util;
using CV.Hub.UI;
using Stage;

namespace CV.Hub.App.FlowStates;

using Task = System.Threading.Tasks.Task;

/// <summary>The player looks through the catalog. It shows what there is, whatever fails.</summary>
public class CatalogLandingFlowState : BaseDialogHubFlowState
{
    public CatalogLandingFlowState() => DialogFlowControls.AddRange(
    [
        new DialogFlowControl<ListingsDialog>(),
        new DialogFlowControl<HubHudDialog>(),
        new DialogFlowControl<HubBottomBarDialog>(),
    ]);

    public override async Task Enter(IHubFlowStateAsync? prevState)
    {
        bool isAppLaunch = prevState is PostLoginFlowState;
        FlowGuard.CheckNetwork();
        await Try(static () => LoginManager.Instance?.CheckAuth(false), HubAsyncUtil.ServiceLimit);
        ICatalogProviderRootEntry? root = null;
        await Try(async () => root = CatalogProvider.Instance is { } provider ? await provider.GetCatalog(false) : null, HubAsyncUtil.DownloadLimit);
        // Series whose files couldn't be had before are tried again. Nobody waits for them.
        Guarded.Run(static () => GameContentManager.LoadHubCatalogs(0, static _ => UIListingAssetLoader.LoadMissing()));
        await Try(static () => HubContentProgress.Instance.RequestUpdate(), HubAsyncUtil.ServiceLimit);
        ICatalogProviderEpisodeEntry? autoLoadEpisode = isAppLaunch ? FindStandaloneEpisode(root) : null;
        if (autoLoadEpisode is not null) DialogFlowControls.Clear();
        await base.Enter(prevState);
        FlowTelemetry.StartTimeSpent();
        if (isAppLaunch) Guarded.Run(static () => FlowTelemetry.SendLoading(TimerConstants.App_Loading, nameof(CatalogLandingFlowState)));
        EndLoading(showsAccessButton: !isAppLaunch || !HubManager.StandaloneLyrraConfig.IsStandAlone);
        if (autoLoadEpisode is not null) EpisodeFlowStateHelper.LoadEpisode(autoLoadEpisode);
        Log.Info($"FREEMEMORY: {CVNativeAppUtility.GetFreeOSMemory()}");
    }

    public override Task Exit(IHubFlowStateAsync nextState)
    {
        Guarded.Run(static next => FlowTelemetry.SendTimeSpent(nameof(CatalogLandingFlowState), next), nextState);
        // The settings have the same line at the top. There it would wait for saves before it comes back.
        if (nextState is not SettingsFlowState) Guarded.Run(static () => CVOrmelleManager.SDK.HideOrmelleAccessButton());
        return base.Exit(nextState);
    }

    private static async Task Try(Func<Task?> work, float limit)
    {
        try
        {
            if (work() is not { } task) return;
            await HubAsyncUtil.AwaitWithTimeout(task, limit);
            if (task.IsFaulted) HubDebug.LogError(task.Exception.ToString(), true);
        }
        catch (Exception error)
        {
            HubDebug.LogError(error.ToString(), true);
        }
    }

    /// <summary>A program for one series goes on with that. None where the player has to choose.</summary>
    private static ICatalogProviderEpisodeEntry? FindStandaloneEpisode(ICatalogProviderRootEntry? root)
    {
        IStandaloneLyrra standalone = HubManager.StandaloneLyrraConfig;
        if (!standalone.IsStandAlone) return null;
        ICatalogProviderEpisodeEntry? episode = new EpisodeLoadParams(root?.GetEntryFromIdentifier(standalone.SeriesId)).EpisodeEntry;
        if (episode is not (null or IComingSoon { IsComingSoon: true })) return episode;
        HubDebug.LogError($"Could not find standalone entry for {standalone.SeriesId}, loading to landing page.", true);
        return null;
    }

    /// <summary>
    /// Something may hold the screen that never ends. The publisher's button would lie over it, and comes when it has gone and all saves are where
    /// they belong, which they reach without their usual pauses.
    /// </summary>
    private async void EndLoading(bool showsAccessButton)
    {
        if (showsAccessButton) Guarded.Run(static () => _ = SaveService.FlushQueues());
        HubLoadingScreenCoordinator screens = HubLoadingScreenCoordinator.Instance;
        if (screens.CurrentLoadingModel is { } screen)
        {
            _ = screens.EndAnyLoading();
            if (!await HubAsyncUtil.Until(() => screens.CurrentLoadingModel != screen, HubAsyncUtil.DialogLimit)) screens.ForceCloseLoading();
            await HubAsyncUtil.Until(() => screen.IsOver, HubAsyncUtil.DialogLimit);
        }

        if (showsAccessButton && HubFlow.Instance.CurrentFlowState == this) Guarded.Run(static () => CVOrmelleManager.SDK.ShowOrmelleAccessButton());
    }
}
