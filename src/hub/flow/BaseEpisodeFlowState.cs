using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces;
using CV.Hub.Core.Flow;

namespace CV.Hub.App.FlowStates.Episode.Common;

/// <summary>The states from an episode's loading to its end.</summary>
public abstract class BaseEpisodeFlowState : IHubFlowStateAsync
{
    /// <summary>The episode in the catalog.</summary>
    public ICatalogProviderEpisodeEntry? EpisodeEntry { get; protected internal set; }
}

public class LoadingEpisodeFlowState : BaseEpisodeFlowState;

public class PlayingEpisodeFlowState : BaseEpisodeFlowState;

public class CompletedEpisodeFlowState : BaseEpisodeFlowState;

public class UnloadEpisodeFlowState : BaseEpisodeFlowState;

/// <summary>The player begins a series again, from its first episode.</summary>
public class RestartSeriesFlowState : BaseEpisodeFlowState;
