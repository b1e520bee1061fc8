using System;
using System.Threading.Tasks;
using CV.Core;
using CV.Hub.Core;
using CV.Hub.Core.DataProviders.Catalog;
using CV.Hub.Core.Flow;
using CV.Hub.Core.Util;
using Stage;

namespace CV.Hub.App.FlowStates.Episode.Common;

using Task = System.Threading.Tasks.Task;

/// <summary>All that an episode needs is brought, behind a loading screen.</summary>
public class LoadingEpisodeFlowState : BaseEpisodeFlowState
{
    public override async Task Enter(IHubFlowStateAsync? prevState)
    {
        CVTimers.Restart(TimerConstants.Episode_Loading);
        int missing = EpisodeLoadHelper.MissingFiles;
        if (await Load(prevState))
        {
            this.GoOn(typeof(PlayingEpisodeFlowState), EpisodeLoadParams);
            return;
        }

        CVTimers.Stop(TimerConstants.Episode_Loading);
        // The story has been updated. The page that comes now waits for the new catalog, so that the player's next try finds its files.
        if (EpisodeLoadHelper.MissingFiles != missing) Guarded.Run(static () => CatalogProvider.Instance.GetCatalog(null, force: true));
        GiveUp();
    }

    private async Task<bool> Load(IHubFlowStateAsync? prevState)
    {
        try
        {
            await base.Enter(prevState);
            if (EpisodeLoadParams is not { } loadParams) return false;
            loadParams.UnloadOnFail = true;
            return await EpisodeLoadHelper.LoadEpisode(loadParams);
        }
        catch (Exception error)
        {
            HubDebug.LogError(error.ToString(), true);
            return false;
        }
    }
}
