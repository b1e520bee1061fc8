using System.Collections.Generic;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces.PlayerSpecific;

namespace CV.Praxel.Data;

/// <summary>The facts about the hub that telemetry and support need.</summary>
public interface IHubFacts
{
    string? SessionId { get; }

    string? StorySessionId { get; }

    double SecondsPlayed { get; }

    /// <summary>The one that is loaded or played; null in the catalog.</summary>
    ICatalogProviderEpisodeEntry? Episode { get; }

    int CompletionCount(string episode);

    int PlayerLevel { get; }

    string? Language { get; }

    /// <summary>The publisher's id of the signed-in player.</summary>
    string? ProfileId { get; }

    (string Id, string? Handle)? Player { get; }

    void SendInGameEvent(string name, string json);
}

/// <summary>Adds what many events have in common. What an event says itself stays.</summary>
public static class TelemetryDataHelper
{
    /// <summary>Adds the facts about the episode that is loaded or played, if there is one.</summary>
    public static void AddCommonChapterData(Dictionary<string, object?>? data)
    {
        if (Telemetry.Hub?.Episode is { } episode) AddCommonChapterData(episode, data);
    }

    public static void AddCommonChapterData(ICatalogProviderEpisodeEntry? episodeEntry, Dictionary<string, object?>? data)
    {
        if (data is null) return;
        data.TryAdd(TelemetryConstants.Param_Story_Session_ID, Telemetry.Hub?.StorySessionId);
        data.TryAdd(TelemetryConstants.Param_Current_Language, Telemetry.Hub?.Language);
        if (episodeEntry is null) return;
        data.TryAdd(TelemetryConstants.Param_Playthrough_ID_Episode, PlayThroughOf(episodeEntry));
        data.TryAdd(TelemetryConstants.Param_Playthrough_ID_Season, PlayThroughOf(episodeEntry.SeasonEntry));
        data.TryAdd(TelemetryConstants.Param_Playthrough_ID_Series, PlayThroughOf(episodeEntry.SeriesEntry));
        data.TryAdd(TelemetryConstants.Param_Chapter_Identifier, episodeEntry.Identifier);
        data.TryAdd(TelemetryConstants.Param_Chapter_ProtoData_EntryPoint, (episodeEntry as IProtoDataEntryPoint)?.ProtoDataEntryPoint);
        data.TryAdd(TelemetryConstants.Param_Story_Name, (episodeEntry.SeriesEntry as IProjectName)?.ProjectName);
        data.TryAdd(TelemetryConstants.Param_Replay_Flag, Telemetry.Hub?.CompletionCount(episodeEntry.Identifier) > 0);
    }

    public static void AddSecondPlayedData(Dictionary<string, object?>? data) =>
        data?.TryAdd(TelemetryConstants.Param_Seconds_Played, Telemetry.Hub?.SecondsPlayed ?? 0);

    private static string? PlayThroughOf(ICatalogProviderEntry? entry) => (entry as IPlayerState)?.PlayThroughId;
}
