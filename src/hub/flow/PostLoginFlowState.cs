using System;
using System.Threading.Tasks;
using CV.Hub.Core.ActionPaths;
using CV.Hub.Core.DataProviders.Catalog;
using CV.Hub.Core.DataProviders.CVOrmelle;
using CV.Hub.Core.DataProviders.Progression;
using CV.Hub.Core.Flow;
using CV.Hub.Core.Managers.Player;
using CV.Hub.Core.Util;
using CV.Hub.Core.Util.Mocks;
using CV.Hub.UI;
using Lyrra.Source.Hub.Core.Util;
using Stage;

namespace CV.Hub.App.FlowStates;

using Task = System.Threading.Tasks.Task;

/// <summary>Gets what belongs to the player who has signed in.</summary>
public class PostLoginFlowState : BaseDialogHubFlowState
{
    /// <summary>The flow doesn't wait for the player's record and the catalog: that may take long.</summary>
    public override async Task Enter(IHubFlowStateAsync? prevState)
    {
        await base.Enter(prevState);
        Guarded.Run(static () => CVOrmelleManager.SDK.GetSlotIds());
        Guarded.Run(HubSessionsUtil.StartNewHubSession);
        Begin();
    }

    private async void Begin()
    {
        if (!await LoadPlayer())
        {
            // Without it, all that is played now would be lost.
            ErrorDisplay.ShowErrorDialogWithActionButton(
                LyrraErrorCodes.FatalError, static () => HubFlow.Instance.RequestFlowState<PostLoginFlowState>(), null);
            return;
        }

        // The first use of this reads what the player has reached, which the catalog waits for.
        Guarded.Run(static () => _ = HubContentProgress.Instance);
        if (!await LoadCatalog()) await ErrorDisplay.ShowUntil(LyrraErrorCodes.FatalNetworkError, LoadCatalog);
        if (HubFlow.Instance.CurrentFlowState != this) return;
        if (MockDeepLinkService.HasAction) ActionPathManager.Instance.HandleActionPath(MockDeepLinkService.GetActionPathAndClear());
        else this.GoOn(typeof(CatalogLandingFlowState));
    }

    private static async Task<bool> LoadPlayer()
    {
        try
        {
            Task loading = PlayerLoadHelper.LoadCurrentPlayer();
            await HubAsyncUtil.AwaitWithTimeout(loading, HubAsyncUtil.ServiceLimit);
            if (!loading.IsCompleted) throw new TimeoutException("The player's record takes too long.");
            await loading;
            return true;
        }
        catch (Exception error)
        {
            HubDebug.LogError(error.ToString(), true);
            return false;
        }
    }

    private static async Task<bool> LoadCatalog() => CatalogProvider.Instance is { } provider
        && await HubAsyncUtil.AwaitWithTimeout(provider.GetCatalog(false), HubAsyncUtil.DownloadLimit) is not null;
}
