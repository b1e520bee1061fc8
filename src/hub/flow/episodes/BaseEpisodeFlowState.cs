using System.Linq;
using CV.Hub.Core;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces;
using CV.Hub.Core.Flow;

namespace CV.Hub.App.FlowStates.Episode.Common;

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
}

public class LoadingEpisodeFlowState : BaseEpisodeFlowState;

public class PlayingEpisodeFlowState : BaseEpisodeFlowState;

public class CompletedEpisodeFlowState : BaseEpisodeFlowState;

public class UnloadEpisodeFlowState : BaseEpisodeFlowState;

/// <summary>The player begins a series again, from its first episode.</summary>
public class RestartSeriesFlowState : BaseEpisodeFlowState;
