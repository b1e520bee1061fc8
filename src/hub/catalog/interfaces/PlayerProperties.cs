namespace CV.Hub.Core.DataProviders.Catalog.Models.Interfaces.PlayerSpecific;

/// <summary>How far the player has come.</summary>
public interface IPlayerState
{
    bool InProgress { get; }

    /// <summary>Never true of a season or a series that goes on.</summary>
    bool HasCompleted { get; }

    /// <summary>The id of the player's way through the entry, another one each time the player begins.</summary>
    string? PlayThroughId { get; }

    int PlayThroughCount { get; }

    int StartsCount { get; }

    int CompletesCount { get; }
}

/// <summary>Change the player's progress in memory. The caller saves it afterwards.</summary>
public interface IPlayThroughActions
{
    /// <param name="restarting">Begins from the first episode, even if the player is in the middle.</param>
    /// <param name="children">Begins the current season and episode within it, too.</param>
    void StartNewPlayThrough(bool restarting, bool children);

    /// <param name="restarting">Goes back to the first episode, and also closes what wasn't begun.</param>
    /// <param name="children">Ends all seasons and episodes within it, too.</param>
    void EndCurrentPlayThrough(bool restarting, bool children);
}

/// <summary>Calls by which episodes tell their season, and seasons their series, how far the player is.</summary>
public interface IChildActions
{
    void OnChildStarted(ICatalogProviderEntry entry, bool restarting);

    void OnChildCompleted(ICatalogProviderEntry entry, bool restarting);
}
