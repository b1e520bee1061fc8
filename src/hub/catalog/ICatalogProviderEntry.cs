using System.Collections.Generic;

namespace CV.Hub.Core.DataProviders.Catalog.Models.Interfaces;

/// <summary>A series, season or episode of the catalog, or the catalog itself. What else an entry has is told by further interfaces.</summary>
public interface ICatalogProviderEntry
{
    string Identifier { get; }
}

public interface ICatalogProviderRootEntry : ICatalogProviderEntry
{
    IReadOnlyList<ICatalogProviderSeriesEntry> Series { get; }
}

public interface ICatalogProviderSeriesEntry : ICatalogProviderEntry
{
    IReadOnlyList<ICatalogProviderSeasonEntry> Seasons { get; }
}

public interface ICatalogProviderSeasonEntry : ICatalogProviderEntry
{
    IReadOnlyList<ICatalogProviderEpisodeEntry> Episodes { get; }
}

public interface ICatalogProviderEpisodeEntry : ICatalogProviderEntry
{
    ICatalogProviderRootEntry? RootEntry { get; }

    ICatalogProviderSeriesEntry? SeriesEntry { get; }

    ICatalogProviderSeasonEntry? SeasonEntry { get; }
}

public interface IAssetCatalog
{
    string? AssetCatalog { get; }
}

/// <summary>The project that the content belongs to.</summary>
public interface IProjectName
{
    string? ProjectName { get; }
}

public interface IProtoDataEntryPoint
{
    string? ProtoDataEntryPoint { get; }
}

/// <summary>How far the player has come.</summary>
public interface IPlayerState
{
    string? PlayThroughId { get; }

    int CompletesCount { get; }

    bool HasCompleted { get; }
}
