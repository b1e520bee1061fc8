using System.Collections.Generic;
using CV.Core;

namespace CV.Hub.Core.SaveState;

/// <summary>How far a player has come in all series. Every map goes by the identifiers of the catalog.</summary>
public class ContentHubSummaries : SavedRecord<ContentHubSummaries>
{
    /// <summary>Null after the last one was deleted.</summary>
    public Dictionary<string, ContentHubSeriesSummary>? Series = [];

    public static readonly StoredMembers<ContentHubSummaries> Stored = new() { { "Series", record => ref record.Series } };

    protected override StoredMembers Members => Stored;

    public void DeleteSeriesData(string? series)
    {
        if (!string.IsNullOrEmpty(series) && Series?.Remove(series) == true && Series.Count == 0) Series = null;
    }
}

/// <summary>How often something was begun and finished. While it is being played, it was begun once more than finished.</summary>
public abstract class ContentHubSummary : StoredObject
{
    public int starts;
    public int completes;
    /// <summary>A new one each time that the player begins.</summary>
    public string? playThroughId;
    /// <summary>The play-through of the season or the series that this one belongs to. A series has none.</summary>
    public string? parentPlayThroughId;

    public static readonly StoredMembers<ContentHubSummary> Stored = new()
    {
        { "completes", summary => ref summary.completes },
        { "parentPlayThroughId", summary => ref summary.parentPlayThroughId },
        { "playThroughId", summary => ref summary.playThroughId },
        { "starts", summary => ref summary.starts },
    };

    protected override StoredMembers Members => Stored;
}

public class ContentHubSeriesSummary : ContentHubSummary
{
    public Dictionary<string, ContentHubSeasonSummary>? Seasons = [];
    public string? currentSeasonId;

    public static new readonly StoredMembers<ContentHubSeriesSummary> Stored = new(ContentHubSummary.Stored, joinsBase: true)
    {
        { "currentSeasonId", summary => ref summary.currentSeasonId },
        { "Seasons", summary => ref summary.Seasons },
    };

    protected override StoredMembers Members => Stored;
}

public class ContentHubSeasonSummary : ContentHubSummary
{
    public Dictionary<string, ContentHubEpisodeSummary>? Episodes = [];
    public string? currentEpisodeId;

    public static new readonly StoredMembers<ContentHubSeasonSummary> Stored = new(ContentHubSummary.Stored, joinsBase: true)
    {
        { "currentEpisodeId", summary => ref summary.currentEpisodeId },
        { "Episodes", summary => ref summary.Episodes },
    };

    protected override StoredMembers Members => Stored;
}

public class ContentHubEpisodeSummary : ContentHubSummary;
