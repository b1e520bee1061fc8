using System.Collections.Generic;
using CV.Core;

namespace CV.Hub.Core.SaveState;

/// <summary>The saved simulations of one series' episodes. Every map goes by the identifiers of the catalog.</summary>
public class ContentProjectState : SavedRecord<ContentProjectState>
{
    public Dictionary<string, ContentProjectSeriesState>? Series;

    public static readonly StoredMembers<ContentProjectState> Stored = new() { { "Series", state => ref state.Series } };

    protected override StoredMembers Members => Stored;

    public byte[]? GetEpisodeSim((string Series, string Season, string Episode) ids) =>
        Series.GetOrDefault(ids.Series)?.Seasons.GetOrDefault(ids.Season)?.Episodes.GetOrDefault(ids.Episode)?.Sim;

    /// <param name="bytes">Kept as they are. Without any, what was saved of the episode goes.</param>
    public void SetEpisodeSim((string Series, string Season, string Episode) ids, byte[]? bytes)
    {
        bool isClearing = bytes is null or [];
        if (isClearing && Series.GetOrDefault(ids.Series)?.Seasons.GetOrDefault(ids.Season) is null) return;
        ContentProjectSeriesState series = (Series ??= []).GetOrCreate(ids.Series);
        ContentProjectSeasonState season = (series.Seasons ??= []).GetOrCreate(ids.Season);
        if (isClearing) season.Episodes?.Remove(ids.Episode);
        else (season.Episodes ??= []).GetOrCreate(ids.Episode).Sim = bytes;
        if (season.Episodes is null or { Count: 0 }) series.Seasons.Remove(ids.Season);
    }
}

public class ContentProjectSeriesState : StoredObject
{
    public Dictionary<string, ContentProjectSeasonState>? Seasons;

    public static readonly StoredMembers<ContentProjectSeriesState> Stored = new() { { "Seasons", state => ref state.Seasons } };

    protected override StoredMembers Members => Stored;
}

public class ContentProjectSeasonState : StoredObject
{
    public Dictionary<string, ContentProjectEpisodeState>? Episodes;

    public static readonly StoredMembers<ContentProjectSeasonState> Stored = new() { { "Episodes", state => ref state.Episodes } };

    protected override StoredMembers Members => Stored;
}

public class ContentProjectEpisodeState : StoredObject
{
    public byte[]? Sim;

    public static readonly StoredMembers<ContentProjectEpisodeState> Stored = new() { { "Sim", state => ref state.Sim } };

    protected override StoredMembers Members => Stored;
}
