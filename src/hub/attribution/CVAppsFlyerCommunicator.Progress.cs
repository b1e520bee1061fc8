using System.Globalization;
using System.Linq;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces.PlayerSpecific;

namespace CVOrmelle.SDKInt._AppsFlyer.IO;

public partial class CVAppsFlyerCommunicator
{
    private void EvaluatePlayerProgressStarts(ICatalogProviderEpisodeEntry? episode)
    {
        if (State is not { } state || !ParseEpisodeMetadata(episode, out string series, out short chapter)) return;
        _currentSeries = series;
        bool isNew = episode as IPlayerState is null or { CompletesCount: 0, HasCompleted: false };
        if (!state.IsFirstChapterStarted && series.Length > 0 && state.ChaptersCompletedBySeries.Count == 0 && isNew)
        {
            state.IsFirstChapterStarted = true;
            Send("first_chapter_start", ("chapter", chapter), ("series", series));
            Send("first_season_start", ("series", series));
        }
        if (state.ChaptersCompletedBySeries.TryAdd(series, 0)) _dirty = true;
    }

    private void EvaluatePlayerProgressCompletes(ICatalogProviderEpisodeEntry? episode)
    {
        if (State is not { } state || !ParseEpisodeMetadata(episode, out string series, out short chapter)) return;
        if (_currentSeries.Length > 0 && state.SeriesCompletes.TryAdd(_currentSeries, 0)) _dirty = true;
        if (episode is IPlayerState { HasCompleted: true } progress)
        {
            bool isKnown = state.ChaptersCompletedBySeries.TryGetValue(series, out short stored);
            if (!state.IsFirstChapterCompleted && isKnown && stored == 0 && progress.CompletesCount == 1)
            {
                state.IsFirstChapterCompleted = _dirty = true;
                Send("first_chapter_complete", ("chapter", chapter), ("series", series));
            }
            if (stored < chapter)
            {
                state.ChaptersCompletedBySeries[series] = chapter;
                _dirty = true;
                Send("chapter_complete", ("chapter", chapter), ("chapter_delta", chapter - stored), ("series", series));
            }
        }

        if (FindCurrentSeries(episode!.RootEntry) is not { } entry || !IsSeriesCompleted(entry, state)) return;
        int completes = CompletesOf(entry);
        if (!state.IsFirstSeriesCompleted && completes > 0)
        {
            state.IsFirstSeriesCompleted = _dirty = true;
            Send("first_season_complete", ("series", series));
        }
        if (state.SeriesCompletes.TryGetValue(_currentSeries, out int closed) && closed < completes)
        {
            ResetForNextPlaythrough(entry);
            Send("season_complete", ("series", _currentSeries));
        }
    }

    /// <summary>Reads a catalog name such as "Lantern/x_episode_s1_e3".</summary>
    private static bool ParseEpisodeMetadata(ICatalogProviderEpisodeEntry? episode, out string series, out short chapter)
    {
        (series, chapter) = ("", 0);
        if (episode is not IAssetCatalog { AssetCatalog: { Length: > 0 } name }) return false;
        string[] parts = name.Split('_');
        if (parts.Length < 3) return true;
        series = parts[0].Split('/')[0];
        if (parts.Length > 3 && parts[3].Length > 0)
            short.TryParse(parts[3][1..], NumberStyles.Integer, CultureInfo.InvariantCulture, out chapter);
        return true;
    }

    private ICatalogProviderSeriesEntry? FindCurrentSeries(ICatalogProviderRootEntry? root) => _currentSeries.Length == 0 ? null
        : root?.Series.FirstOrDefault(series => (series as IProjectName)?.ProjectName?.Replace("_", "") == _currentSeries);

    private bool IsSeriesCompleted(ICatalogProviderSeriesEntry series, CVAppsFlyerValueObject state) =>
        state.ChaptersCompletedBySeries.TryGetValue(_currentSeries, out short chapter)
        && chapter >= series.Seasons.Sum(static season => season.Episodes.Count);

    private void ResetForNextPlaythrough(ICatalogProviderSeriesEntry? series)
    {
        if (series is null || _currentSeries.Length == 0 || State is not { } state) return;
        state.ChaptersCompletedBySeries[_currentSeries] = 0;
        state.SeriesCompletes[_currentSeries] = CompletesOf(series);
        _dirty = true;
    }

    private static int CompletesOf(ICatalogProviderSeriesEntry series) => (series as IPlayerState)?.CompletesCount ?? 0;
}
