using System;
using System.Threading.Tasks;
using CV.Hub.App.FlowStates.Episode.Common;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces;
using CV.Hub.Core.Flow;

namespace CV.Hub.Core;

/// <summary>The one way into an episode, on to the next one, and out again. While one of these runs, further calls are dropped.</summary>
public static class EpisodeFlowStateHelper
{
    /// <summary>An episode is on its way in or out. No button may lead elsewhere meanwhile.</summary>
    public static bool IsUnderWay => HubFlow.Instance.CurrentFlowState is LoadingEpisodeFlowState or UnloadEpisodeFlowState or RestartSeriesFlowState;

    /// <param name="entry">An episode; or a season or a series, where the player goes on.</param>
    public static void LoadEpisode(ICatalogProviderEntry? entry) =>
        throw new NotImplementedException("EpisodeFlowStateHelper.LoadEpisode is missing");

    public static void LoadEpisode(EpisodeLoadParams loadParams) =>
        throw new NotImplementedException("EpisodeFlowStateHelper.LoadEpisode is missing");

    /// <summary>Back to the catalog.</summary>
    public static void ExitToHub(ICatalogProviderEpisodeEntry? current) =>
        throw new NotImplementedException("EpisodeFlowStateHelper.ExitToHub is missing");

    public static void ExitToHub(EpisodeLoadParams current) =>
        throw new NotImplementedException("EpisodeFlowStateHelper.ExitToHub is missing");

    public static void LoadNextEpisode(ICatalogProviderEpisodeEntry? current, ICatalogProviderEpisodeEntry? next) =>
        throw new NotImplementedException("EpisodeFlowStateHelper.LoadNextEpisode is missing");

    public static void LoadNextEpisode(EpisodeLoadParams current, EpisodeLoadParams next) =>
        throw new NotImplementedException("EpisodeFlowStateHelper.LoadNextEpisode is missing");

    /// <summary>Covers everything until the episode plays.</summary>
    public static void DisplayLoadingScreenOnEpisodeEntry(ICatalogProviderEpisodeEntry? episode) =>
        throw new NotImplementedException("EpisodeFlowStateHelper.DisplayLoadingScreenOnEpisodeEntry is missing");

    /// <summary>The template of an episode's own loading screen, if it, its season or its series has one.</summary>
    public static Task<string?> GetStoryLoadingDialogAddress(ICatalogProviderEpisodeEntry? episode) =>
        throw new NotImplementedException("EpisodeFlowStateHelper.GetStoryLoadingDialogAddress is missing");
}
