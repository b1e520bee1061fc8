namespace CV.Lyrra.Hub.Core.DataProviders.Catalog.Models.Interfaces.Properties.ReleaseState;

/// <summary>There are new episodes that the player hasn't begun.</summary>
public interface INewEpisodes
{
    bool HasNewEpisodes { get; }
}

/// <summary>There are new seasons that the player hasn't begun.</summary>
public interface INewSeasons
{
    bool HasNewSeasons { get; }
}
