using System.Collections.Generic;
using System.Linq;
using System.Threading.Tasks;
using CV.Core;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces.PlayerSpecific;
using CV.Hub.Core.SaveState;
using CV.Hub.Core.Util;
using CV.Ivra;
using CV.Praxel;

namespace CV.Hub.App;

/// <remarks>How an episode's simulation starts.</remarks>
public partial class HubUX
{
    /// <summary>Counts starts and ends: a start that takes too long is given up, and must not get in the way of the next one.</summary>
    private int _turn;

    /// <summary>The read that the next start waits for.</summary>
    private (KeptRecord<ContentProjectState> States, Task<bool> Read)? _ahead;

    /// <summary>The set that was loaded for an episode, or else the current one.</summary>
    public static GameProtoData? GetProtoDataOrDefault(string? key) => GameProtoData.GetLoadedData(key) ?? GameProtoData.LoadedData;

    /// <summary>A project's own definition, or else the common one.</summary>
    public static ProtoUXSimulation? GetProtoUXSimulation(GameProtoData? data, string? projectName) =>
        data.ScriptInspect<ProtoUXSimulation>(projectName, "ux_sim") ?? data.ScriptInspect<ProtoUXSimulation>("lyrra", "narrative_ux_sim");

    /// <summary>Begins to read what was saved of an episode, while the rest of it is still on its way.</summary>
    public void ReadAhead(ICatalogProviderEpisodeEntry episode)
    {
        KeptRecord<ContentProjectState> states = StatesOf(episode);
        _ahead = (states, states.Read());
    }

    /// <summary>Starts an episode where it was saved, or else where the one before was.</summary>
    /// <returns>None where its data have no simulation, where it can't be told what was saved, or where the episode was left meanwhile.</returns>
    public async Task<UXSim?> LoadOrSpawnSim(ICatalogProviderEpisodeEntry episode)
    {
        string? project = (episode as IProjectName)?.ProjectName;
        if (string.IsNullOrEmpty(project) || GetProtoUXSimulation(GetProtoDataOrDefault(episode.Identifier), project) is not { } proto)
        {
            HubDebug.LogError($"GetProtoUXSimulation({project}) returned null.", true);
            return null;
        }

        int turn = ++_turn;
        KeptRecord<ContentProjectState> states = StatesOf(episode);
        Task<bool> read = _ahead is { } ahead && ahead.States == states ? ahead.Read : states.Read();
        _ahead = null;
        if (!await HubAsyncUtil.AwaitWithTimeout(read, HubAsyncUtil.ServiceLimit) || turn != _turn) return null;
        // The lamps of the catalog would light the stage until the story opens its first dialog.
        CVLightingManager.CurrentLightSet = "";
        UXSim spawned = SpawnUXSim(project, proto, new Dictionary<string, object?> { ["episode_info"] = episode });
        try
        {
            byte[]? saved = GetEpisodeSimBytes(states.Value, episode);
            if (saved is null or [] && (episode as ISort)?.Sort > 1) ReportMissingSim();
            spawned.InstantiateSim(saved);
            // The old end would wait for a player who leaves again before the first save.
            if (IsFinished(episode)) _ = SaveSim(episode);
            return spawned;
        }
        catch
        {
            spawned.Destroy();
            throw;
        }
    }

    /// <summary>False where there is none.</summary>
    public bool UnloadSim(string? projectName)
    {
        _turn++;
        _ahead = null;
        return !string.IsNullOrEmpty(projectName) && RemoveUXSim(projectName);
    }

    /// <summary>The player has come to its end, and begins it anew.</summary>
    private static bool IsFinished(ICatalogProviderEpisodeEntry episode) =>
        episode is IPlayerState { StartsCount: > 0 and var starts, CompletesCount: var completes } && completes >= starts;

    /// <summary>
    /// Earlier episodes count as long as they are made of the same data. What a finished one has saved is its end: it begins as the one before
    /// it has left the story.
    /// </summary>
    private static byte[]? GetEpisodeSimBytes(ContentProjectState states, ICatalogProviderEpisodeEntry episode)
    {
        for (ICatalogProviderEpisodeEntry candidate = episode; ;)
        {
            byte[]? saved = candidate == episode && IsFinished(episode) ? null : states.GetEpisodeSim(ExtractIdentifiersFromEpisodeEntry(candidate));
            if (saved is { Length: > 0 } || candidate.GetPreviousEpisode() is not { } previous) return saved;
            // The first episode of a season is before itself.
            if (previous == episode || previous == candidate || !SharesSaves(previous, episode)) return saved;
            candidate = previous;
        }
    }

    private static bool SharesSaves(ICatalogProviderEpisodeEntry a, ICatalogProviderEpisodeEntry b) =>
        (a as IProjectName)?.ProjectName == (b as IProjectName)?.ProjectName
        && VersionsOf(a) is { } versions && VersionsOf(b) is { } others && versions.SetEquals(others);

    private static HashSet<string>? VersionsOf(ICatalogProviderEpisodeEntry episode) =>
        (episode as IProtoDataSources)?.ProtoDataSources?.Values.SelectMany(static source => source.Values).ToHashSet();

    private void ReportMissingSim()
    {
        string message = $"Unable to retrieve Episode Sim, using defaults. Timestamp of used save: {_statesTimestamp}";
        Telemetry.Publish("error_internal", TelemetryScope.Corvane, "error_code", "FatalSimError", "error_log", message);
        HubDebug.LogError(message, true);
    }
}
