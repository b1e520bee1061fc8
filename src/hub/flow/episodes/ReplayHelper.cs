using System.Linq;
using CV.Hub.App.FlowStates;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces;
using CV.Hub.Core.DataProviders.CVOrmelle;
using CV.Hub.Core.Flow;
using CV.Hub.Core.Util;
using CV.Hub.UI;
using CV.Praxel;

namespace CV.Hub.Core;

/// <summary>Begins a series again.</summary>
public static class ReplayHelper
{
    private const string PromptAddress = "hub/ui/Dialogs/Menus/GlobalStory/Confirm_RestartStory.prefab";

    /// <summary>Asks the player first.</summary>
    public static void ReplaySeriesWithPrompt(ICatalogProviderEntry? entry) =>
        ReplaySeriesWithPrompt(new EpisodeLoadParams(entry, EpisodeLoadParams.SourceAction.ReplaySeries));

    /// <inheritdoc cref="ReplaySeriesWithPrompt(ICatalogProviderEntry?)"/>
    public static void ReplaySeriesWithPrompt(EpisodeLoadParams loadParams)
    {
        if (MenuDialogs.IsOpen<HubConfirmDialog>(PromptAddress))
        {
            HubDebug.LogWarning("Attempting to re-enter HubConfirmDialog, ignored.");
            return;
        }

        var setup = new HubConfirmDialogSetup
        {
            Confirm = () =>
            {
                ReplaySeries(loadParams.EpisodeEntry?.SeriesEntry);
                UIManager.Instance?.Requests.LastOrDefault(static request => request.dialog is GlobalStoryMenuDialog)?.Release();
            },
        };
        MenuDialogs.Ask(PromptAddress, setup, static dialog =>
        {
            if (HubFlow.Instance.CurrentFlowState is not CatalogLandingFlowState) return;
            // The publisher's button would lie over it.
            CVOrmelleManager.SDK.HideOrmelleAccessButton();
            dialog.CleanedUp += static () =>
            {
                if (HubFlow.Instance.CurrentFlowState is CatalogLandingFlowState && !EpisodeFlowStateHelper.IsUnderWay)
                    CVOrmelleManager.SDK.ShowOrmelleAccessButton();
            };
        });
    }

    /// <summary>Begins anew from the first episode of the series or the season.</summary>
    public static void ReplaySeries(ICatalogProviderEntry? entry)
    {
        if (GetFirstEpisode(entry) is { } first) EpisodeFlowStateHelper.Replay(first);
    }

    public static ICatalogProviderEpisodeEntry? GetFirstEpisode(ICatalogProviderEntry? entry) => (entry switch
    {
        ICatalogProviderEpisodeEntry episode => episode.SeasonEntry,
        ICatalogProviderSeasonEntry season => season,
        ICatalogProviderSeriesEntry series => series.Seasons.FirstOrDefault(),
        _ => null,
    })?.Episodes.FirstOrDefault();
}
