using System;
using System.Linq;
using CV.Hub.App.FlowStates;
using CV.Hub.App.FlowStates.Auth;
using CV.Hub.App.FlowStates.Episode.Common;
using CV.Hub.Core.ActionPaths.Config;
using CV.Hub.Core.ActionPaths.Handlers;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces;
using CV.Hub.Core.Flow;
using CV.Hub.Core.Util;
using static CV.Hub.Core.ActionPaths.ActionPathConstants;

namespace CV.Hub.Core.ActionPaths;

/// <summary>The hub's own tree of paths.</summary>
public sealed class HubActionPathConfig
{
    private static readonly Stage.PerEngine<HubActionPathConfig> _instance = new(static () => new HubActionPathConfig());

    private HubActionPathConfig()
    {
    }

    /// <summary>Made at its first use.</summary>
    public static HubActionPathConfig Instance => _instance.Current;

    public ActionPathConfig Config { get; } = new(new ActionPathNode(
        Group(Episode,
            (EpisodePaths.UserExit, ActionPathType.EpisodeAction, null),
            (EpisodePaths.Completed, ActionPathType.EpisodeAction, null),
            (EpisodePaths.NextEpisode, ActionPathType.EpisodeAction, null),
            (EpisodePaths.RestartSeries, ActionPathType.EpisodeAction, null)),
        Group(Navigate,
            (NavigatePaths.Back, ActionPathType.NavigateRelative, null),
            (NavigatePaths.Home, ActionPathType.NavigateRelative, null),
            (NavigatePaths.PlayEpisode, ActionPathType.NavigatePlayEpisode, null),
            (NavigatePaths.PlayPrologueEpisode, ActionPathType.NavigatePlayEpisode, null),
            (NavigatePaths.LoginLanding, ActionPathType.NavigateFlow, typeof(LoginFlowState)),
            (NavigatePaths.SignIn, ActionPathType.NavigateFlow, typeof(LoginFlowState)),
            (NavigatePaths.Join, ActionPathType.NavigateFlow, typeof(LoginFlowState)),
            (NavigatePaths.CatalogLanding, ActionPathType.NavigateFlow, typeof(CatalogLandingFlowState)),
            (NavigatePaths.EpisodeDetails, ActionPathType.NavigateFlow, typeof(CatalogDetailsFlowState)),
            (NavigatePaths.ComingSoon, ActionPathType.NavigateFlow, typeof(CatalogDetailsFlowState)),
            (NavigatePaths.Settings, ActionPathType.NavigateFlow, typeof(SettingsFlowState)))));

    /// <summary>For a reset of the hub.</summary>
    public static void Cleanup() => _instance.Known = null;

    /// <param name="words">With the states that they lead to. Handlers get the word itself where there is none.</param>
    private static ActionPathNode Group(string name, params (string Word, ActionPathType Type, Type? State)[] words)
    {
        ActionPathDelegate run = static (path, type, value, data) => ActionPathManager.Instance.Handler(path, type, value, data);
        return new ActionPathNode(name, new ActionPathDelegateInfo(run, null, ActionPathType.None), [.. words.Select(static word =>
            new ActionPathNode(word.Word, new ActionPathDelegateInfo(word.State ?? (object)word.Word, word.Type)))]);
    }
}

/// <summary>Runs the paths that have to do with episodes.</summary>
public sealed class HubEpisodeActionPathHandler : IEpisodeExtensionHandler
{
    public bool EpisodeActionHandler(
        string source, string? id, ICatalogProviderEpisodeEntry? episodeEntry, ICatalogProviderEpisodeEntry? nextEpisodeEntry)
    {
        HubDebug.Log($"EpisodeActionHandler: {source} {id} {episodeEntry}");
        switch (id)
        {
            case EpisodePaths.Completed when episodeEntry is not null:
                HubFlow.Instance.RequestFlowState<CompletedEpisodeFlowState>(episodeEntry);
                return true;
            case EpisodePaths.UserExit when episodeEntry is not null:
                EpisodeFlowStateHelper.ExitToHub(episodeEntry);
                return true;
            case EpisodePaths.NextEpisode when episodeEntry is not null && nextEpisodeEntry is not null:
                EpisodeFlowStateHelper.LoadNextEpisode(episodeEntry, nextEpisodeEntry);
                return true;
            case EpisodePaths.RestartSeries when episodeEntry is not null:
                ReplayHelper.ReplaySeriesWithPrompt(episodeEntry);
                return true;
            default:
                HubDebug.LogWarning($"EpisodeHandler Failed: {source}{id}{episodeEntry}");
                return false;
        }
    }
}
