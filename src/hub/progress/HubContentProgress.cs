using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces;
using CV.Hub.Core.SaveState;

namespace CV.Hub.Core.DataProviders.Progression;

/// <summary>Keeps the player's summaries in memory.</summary>
public class HubContentProgress : IHubProgressionProvider, IHubProgressionState
{
    private static HubContentProgress? _instance;
    private ContentHubSummaries? _hubSummaries;

    /// <summary>Made at its first use, which must come after it is known whose records are read.</summary>
    public static IHubProgressionProvider Instance => _instance ??= new HubContentProgress();

    public IHubProgressionState State => this;

    public ContentHubSummaries? HubSummaries { get => _hubSummaries ??= new(); set => _hubSummaries = value ?? _hubSummaries; }

    /// <summary>The next use makes a new one.</summary>
    public static void Cleanup() => _instance = null;

    public ContentHubEpisodeSummary? EpisodeSummary(ICatalogProviderEpisodeEntry? entry) => HubProgressUtil.GetSummary(entry, HubSummaries);

    public ContentHubSeasonSummary? SeasonSummary(ICatalogProviderSeasonEntry? entry) => HubProgressUtil.GetSummary(entry, HubSummaries);

    public ContentHubSeriesSummary? SeriesSummary(ICatalogProviderSeriesEntry? entry) => HubProgressUtil.GetSummary(entry, HubSummaries);

    public void LogSummary(ICatalogProviderEntry? entry) => HubProgressUtil.LogSummary(entry, HubSummaries);

    public void LogAllSummaries() => HubProgressUtil.LogSummary(HubSummaries);
}
