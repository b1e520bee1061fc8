using System.Collections.Generic;

namespace CV.Hub.Core.DataProviders.Catalog.Models.Interfaces;

/// <summary>Where the assets of a series or an episode are listed: a name that <see cref="GameContentManager"/> knows to find.</summary>
public interface IAssetCatalog
{
    string? AssetCatalog { get; }
}

/// <summary>The headers that every download of content has to send.</summary>
public interface IHeaders
{
    IReadOnlyList<KeyValuePair<string, string>> Headers { get; }
}

/// <summary>The project that the content belongs to. Episodes of one project share their saved games.</summary>
public interface IProjectName
{
    string? ProjectName { get; }
}

/// <summary>The address of the asset that has the entry's pictures and page.</summary>
public interface IHubMetaAssetId
{
    string? HubMetaAssetId { get; }
}

/// <summary>Episodes of a season, and seasons of a series, stand in ascending order of this.</summary>
public interface ISort
{
    int Sort { get; }
}

/// <summary>The versions of an episode's data. The first one is loaded; episodes with the same ones can take over each other's saved games.</summary>
public interface IProtoDataSources
{
    IReadOnlyDictionary<string, IReadOnlyDictionary<string, string>>? ProtoDataSources { get; }
}

/// <summary>The addresses of the assets that an episode begins with.</summary>
public interface IProtoDataEntryPoint
{
    string? ProtoDataEntryPoint { get; }

    /// <summary>The entry point of an episode without a prologue.</summary>
    string? ProtoDataPrologueEntryPoint { get; }
}

/// <summary>The names of the string tables that an episode needs.</summary>
public interface IStrings
{
    IReadOnlyList<string>? Strings { get; }
}

public interface IBuildVersion
{
    string? BuildVersion { get; }
}

public interface IPerforceRevision
{
    string? PerforceRevision { get; }
}

public static class EpisodeVersion
{
    /// <summary>Which state of its content an episode is made of, as players and telemetry tell it.</summary>
    public static string GetVersion(this ICatalogProviderEpisodeEntry? episode) =>
        $"{(episode as IBuildVersion)?.BuildVersion}_{(episode as IPerforceRevision)?.PerforceRevision}";
}
