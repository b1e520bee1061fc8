using System;
using System.Collections.Generic;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces.Properties.ReleaseState;

namespace CV.Hub.Core.DataProviders.Catalog.Models.Interfaces;

/// <summary>
/// A series, season or episode of the catalog, or the catalog itself. What else an entry has is told by further interfaces, as in
/// <c>(entry as IProjectName)?.ProjectName</c>.
/// </summary>
public interface ICatalogProviderEntry
{
    string Identifier { get; }

    /// <summary>Null for the catalog itself.</summary>
    ICatalogProviderEntry? Parent { get; }

    /// <summary>Called when a newer catalog takes the place of this one.</summary>
    void Cleanup();
}

/// <summary>The side of an entry that is used while the catalog is built.</summary>
public interface ICatalogEntryInternal : ICatalogProviderEntry
{
    /// <summary>False for an entry that lacks something it can't do without.</summary>
    bool IsInitialized { get; }

    /// <summary>Reads a node of the catalog, with all below it.</summary>
    /// <returns><see cref="IsInitialized"/></returns>
    bool Initialize(object? value, ICatalogProviderEntry? parent);

    /// <summary>Makes an entry known here and in all that this one belongs to.</summary>
    void AddEntry(ICatalogProviderEntry entry);

    /// <summary>False for what doesn't belong here, or is here already.</summary>
    bool AddChild(ICatalogProviderEntry? entry);
}

public interface ICatalogProviderRootEntry : ICatalogProviderEntry, IUpdateReleaseState
{
    /// <summary>When the catalog came; UTC.</summary>
    DateTime RetrievalTime { get; }

    /// <summary>In the catalog's own order.</summary>
    IReadOnlyList<ICatalogProviderSeriesEntry> Series { get; }

    /// <summary>Of all series.</summary>
    IReadOnlyList<ICatalogProviderSeasonEntry> Seasons { get; }

    /// <summary>Of all seasons, with the placeholders of those that aren't out yet.</summary>
    IReadOnlyList<ICatalogProviderEpisodeEntry> Episodes { get; }

    /// <summary>Any entry below this one. Of several with the same identifier it is the first.</summary>
    ICatalogProviderEntry? GetEntryFromIdentifier(string? id);
}

public interface ICatalogProviderSeriesEntry : ICatalogProviderEntry
{
    ICatalogProviderRootEntry? RootEntry => Parent as ICatalogProviderRootEntry;

    /// <summary>In the order in which they are read.</summary>
    IReadOnlyList<ICatalogProviderSeasonEntry> Seasons { get; }

    ICatalogProviderSeasonEntry? GetFirstSeason();

    /// <summary>The last one, from the source backwards, that the player has begun: it can be the source itself.</summary>
    /// <param name="source">By default the current season.</param>
    ICatalogProviderSeasonEntry? GetPreviousSeason(ICatalogProviderSeasonEntry? source);

    /// <summary>Where the player is, or will begin.</summary>
    ICatalogProviderSeasonEntry? GetCurrentSeason();

    /// <summary>The first one behind the source that the player hasn't completed.</summary>
    /// <param name="source">By default the current season.</param>
    ICatalogProviderSeasonEntry? GetNextSeason(ICatalogProviderSeasonEntry? source);
}

public interface ICatalogProviderSeasonEntry : ICatalogProviderEntry
{
    ICatalogProviderRootEntry? RootEntry => SeriesEntry?.RootEntry;

    ICatalogProviderSeriesEntry? SeriesEntry => Parent as ICatalogProviderSeriesEntry;

    /// <summary>In the order in which they are read. The last one may be a placeholder for all that isn't out yet.</summary>
    IReadOnlyList<ICatalogProviderEpisodeEntry> Episodes { get; }

    ICatalogProviderSeasonEntry? GetPreviousSeason() => SeriesEntry?.GetPreviousSeason(this);

    ICatalogProviderSeasonEntry? GetNextSeason() => SeriesEntry?.GetNextSeason(this);

    ICatalogProviderEpisodeEntry? GetFirstEpisode();

    /// <summary>
    /// The last one before the source that the player has begun, in this season or an earlier one. The first episode of a season that
    /// was begun gets itself.
    /// </summary>
    /// <param name="source">By default the current episode.</param>
    ICatalogProviderEpisodeEntry? GetPreviousEpisode(ICatalogProviderEpisodeEntry? source);

    /// <summary>Where the player is, or will begin.</summary>
    ICatalogProviderEpisodeEntry? GetCurrentEpisode();

    /// <summary>The first one behind the source that the player hasn't completed, in this season or a later one.</summary>
    /// <param name="source">By default the current episode.</param>
    ICatalogProviderEpisodeEntry? GetNextEpisode(ICatalogProviderEpisodeEntry? source);
}

public interface ICatalogProviderEpisodeEntry : ICatalogProviderEntry
{
    ICatalogProviderRootEntry? RootEntry => SeriesEntry?.RootEntry;

    ICatalogProviderSeriesEntry? SeriesEntry => SeasonEntry?.SeriesEntry;

    ICatalogProviderSeasonEntry? SeasonEntry => Parent as ICatalogProviderSeasonEntry;

    ICatalogProviderEpisodeEntry? GetPreviousEpisode() => SeasonEntry?.GetPreviousEpisode(this);

    ICatalogProviderEpisodeEntry? GetNextEpisode() => SeasonEntry?.GetNextEpisode(this);
}
