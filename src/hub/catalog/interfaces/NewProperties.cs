namespace CV.Lyrra.Hub.Core.DataProviders.Catalog.Models.Interfaces.Properties.ReleaseState;

/// <summary>Whether there are new episodes that the player hasn't begun.</summary>
public interface INewEpisodes
{
    bool HasNewEpisodes { get; }
}

/// <summary>Whether there are new seasons that the player hasn't begun.</summary>
public interface INewSeasons
{
    bool HasNewSeasons { get; }
}
