using System.Text;
using CV.Core;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces;
using CV.Hub.Core.SaveState;
using CV.Hub.Core.Util;

namespace CV.Hub.Core.DataProviders.Progression;

/// <summary>
/// Finds the summary of an entry of the catalog, and makes those that are missing on the way. Null for an entry that belongs to no series.
/// </summary>
public static class HubProgressUtil
{
    public static ContentHubSeriesSummary? GetSummary(ICatalogProviderSeriesEntry? entry, ContentHubSummaries? summaries) =>
        entry is null || summaries is null ? null : (summaries.Series ??= []).GetOrCreate(entry.Identifier);

    public static ContentHubSeasonSummary? GetSummary(ICatalogProviderSeasonEntry? entry, ContentHubSummaries? summaries) =>
        GetSummary(entry?.SeriesEntry, summaries) is { } series ? (series.Seasons ??= []).GetOrCreate(entry!.Identifier) : null;

    public static ContentHubEpisodeSummary? GetSummary(ICatalogProviderEpisodeEntry? entry, ContentHubSummaries? summaries) =>
        GetSummary(entry?.SeasonEntry, summaries) is { } season ? (season.Episodes ??= []).GetOrCreate(entry!.Identifier) : null;

    public static void LogSummary(ICatalogProviderEntry? entry, ContentHubSummaries? summaries) => LogSummary(entry?.Identifier, entry switch
    {
        ICatalogProviderSeriesEntry series => GetSummary(series, summaries),
        ICatalogProviderSeasonEntry season => GetSummary(season, summaries),
        ICatalogProviderEpisodeEntry episode => GetSummary(episode, summaries),
        _ => null,
    });

    /// <summary>Each series is followed by its seasons, and each season by its episodes.</summary>
    public static void LogSummary(ContentHubSummaries? summaries)
    {
        foreach ((string series, ContentHubSeriesSummary seriesSummary) in summaries?.Series ?? [])
        {
            LogSummary(series, seriesSummary);
            foreach ((string season, ContentHubSeasonSummary seasonSummary) in seriesSummary.Seasons ?? [])
            {
                LogSummary(season, seasonSummary);
                foreach ((string episode, ContentHubEpisodeSummary summary) in seasonSummary.Episodes ?? []) LogSummary(episode, summary);
            }
        }
    }

    public static void LogSummary(string? id, ContentHubSummary? summary)
    {
        if (summary is null || string.IsNullOrEmpty(id)) return;
        string kind = summary switch { ContentHubSeriesSummary => "Series", ContentHubSeasonSummary => "Season", _ => "Episode" };
        StringBuilder text = new StringBuilder().Append($"{kind} Summary\n - ID: {id}\n  - playThroughId: {summary.playThroughId}\n");
        if (summary is ContentHubSeriesSummary series) text.Append($"  - currentSeasonId: {series.currentSeasonId}\n");
        else text.Append($"  - parentPlayThroughId: {summary.parentPlayThroughId}\n");
        if (summary is ContentHubSeasonSummary season) text.Append($"  - currentEpisodeId: {season.currentEpisodeId}\n");
        HubDebug.Log(text.Append($"  - starts: {summary.starts}\n  - completes: {summary.completes}\n").ToString());
    }
}
