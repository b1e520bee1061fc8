using System.Linq;
using CV.Hub.Core;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces;
using CV.Hub.Core.Flow;
using CV.Hub.Core.Util;
using CV.Hub.UI;
using Lyrra.Source.Hub.Core.Util;

namespace CV.Hub.App.FlowStates.Episode.Common;

using Task = System.Threading.Tasks.Task;

/// <summary>The states from an episode's loading to its end.</summary>
public abstract class BaseEpisodeFlowState : BaseDialogHubFlowState, IEpisodeFlowState
{
    public EpisodeLoadParams? EpisodeLoadParams { get; set; }

    /// <summary>The episode in the catalog.</summary>
    public ICatalogProviderEpisodeEntry? EpisodeEntry
    {
        get => EpisodeLoadParams?.EpisodeEntry;
        protected internal set => EpisodeLoadParams = value is null ? null : new EpisodeLoadParams(value);
    }

    /// <summary>The first item that says which episode it is about.</summary>
    public static EpisodeLoadParams? ParseEpisodeLoadParams(object?[]? initData) => initData?.Select(static item => item switch
    {
        EpisodeLoadParams given => given,
        ICatalogProviderEpisodeEntry entry => new EpisodeLoadParams(entry),
        _ => null,
    }).FirstOrDefault(static found => found is not null);

    public override bool Initialize(object?[]? initData)
    {
        if (!base.Initialize(initData) || initData is null or []) return false;
        EpisodeLoadParams = ParseEpisodeLoadParams(initData);
        return true;
    }

    /// <summary>Takes the story away, whatever leads out of it, such as the end of a player's session.</summary>
    public override async Task Exit(IHubFlowStateAsync nextState)
    {
        await base.Exit(nextState);
        if (nextState is IEpisodeFlowState) return;
        if (EpisodeLoadHelper.HasEpisode)
        {
            HubSessionsUtil.EndStorySession();
            await EpisodeLoadHelper.UnloadEpisode(new EpisodeLoadParams(EpisodeEntry, EpisodeLoadParams.SourceAction.ReturnToHub));
        }

        // The catalog ends the screen when it is there itself.
        if (nextState is not CatalogLandingFlowState) HubLoadingScreenCoordinator.Instance.ForceCloseLoading();
    }

    /// <summary>The episode can't be played: the player hears of it, and is back in the catalog.</summary>
    protected void GiveUp()
    {
        HubDebug.LogWarning($"Failed to load episode {EpisodeEntry?.Identifier}", true);
        HubSessionsUtil.EndStorySession();
        HubLoadingScreenModel? screen = HubLoadingScreenCoordinator.Instance.CurrentLoadingModel;
        ErrorDisplay.ShowErrorDialog(LyrraErrorCodes.CriticalEpisodeLoadError, true, () =>
        {
            // Another story may be loading by then.
            if (screen == HubLoadingScreenCoordinator.Instance.CurrentLoadingModel) HubLoadingScreenCoordinator.Instance.ForceCloseLoading();
        });
        this.GoOn(typeof(CatalogLandingFlowState));
    }
}
