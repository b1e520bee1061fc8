using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces.Properties.ReleaseState;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces.Properties.Special;

namespace CV.Hub.Core;

/// <summary>Which episode is loaded or unloaded, and why.</summary>
/// <param name="entry">Of a season or a series, the episode counts that the player has come to in that series.</param>
public class EpisodeLoadParams(ICatalogProviderEntry? entry, EpisodeLoadParams.SourceAction requestSource = EpisodeLoadParams.SourceAction.Unknown)
{
    public enum SourceAction
    {
        StartEpisode = 0,
        NextEpisode = 1,
        ReplaySeries = 2,
        ReturnToHub = 3,
        Unknown = 4,
    }

    public ICatalogProviderEpisodeEntry? EpisodeEntry { get; } = entry switch
    {
        ICatalogProviderEpisodeEntry episode => episode,
        ICatalogProviderSeasonEntry season => CurrentEpisode(season.SeriesEntry),
        ICatalogProviderSeriesEntry series => CurrentEpisode(series),
        _ => null,
    };

    /// <summary>Begins with the episode's prologue.</summary>
    public bool UsePrologueEntryPoint { get; set; }

    /// <summary>A load that fails leaves nothing behind.</summary>
    public bool UnloadOnFail { get; set; }

    /// <summary>Whether all that the episode needs is loaded.</summary>
    internal bool HasContent { get; set; }

    public SourceAction RequestSource { get; set; } = requestSource;

    /// <summary>The next episode is out, and begins by itself after this one.</summary>
    public bool AutoPlayNext =>
        EpisodeEntry is IAutoPlayNext { AutoPlayNext: true } && EpisodeEntry.GetNextEpisode() is not (null or IComingSoon { IsComingSoon: true });

    private static ICatalogProviderEpisodeEntry? CurrentEpisode(ICatalogProviderSeriesEntry? series) =>
        series?.GetCurrentSeason()?.GetCurrentEpisode();
}
