using System.Threading.Tasks;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces;
using CV.Hub.Core.SaveState;

namespace CV.Hub.Core.DataProviders.Progression;

/// <summary>Holds how far the signed-in player has come, in memory.</summary>
public interface IHubProgressionProvider
{
    IHubProgressionState State { get; }

    /// <summary>The player's record was read, or the first try has failed.</summary>
    bool IsInitialized { get; }

    bool IsRequestingUpdate { get; }

    /// <summary>An empty one as long as nothing was read. What is set to null stays as it is.</summary>
    ContentHubSummaries? HubSummaries { get; set; }

    /// <summary>Whether the slot has all that was played. What it doesn't get now is saved later, by itself.</summary>
    Task<bool> Save();

    /// <summary>Reads the record anew, unless memory is ahead of it. It ends in any case, and during a read it waits for that one.</summary>
    Task RequestUpdate();

    void LogSummary(ICatalogProviderEntry? entry);

    void LogAllSummaries();
}

/// <summary>The summary of each entry of the catalog. One that was never asked for is made, and is saved from then on.</summary>
public interface IHubProgressionState
{
    ContentHubEpisodeSummary? EpisodeSummary(ICatalogProviderEpisodeEntry? entry);

    ContentHubSeasonSummary? SeasonSummary(ICatalogProviderSeasonEntry? entry);

    ContentHubSeriesSummary? SeriesSummary(ICatalogProviderSeriesEntry? entry);
}

/// <summary>Other summaries have taken the place of the ones before.</summary>
public class HubProgressionUpdated(IHubProgressionState progressionState) : HubEvent(EventName)
{
    public const string EventName = "HubProgressionUpdated";

    public IHubProgressionState ProgressionState { get; } = progressionState;
}
