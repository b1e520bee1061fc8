using System;
using System.Collections.Generic;
using System.IO;
using System.Threading.Tasks;
using CV.Core;
using CV.Core.SaveService;
using CV.Hub.Core;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces;
using CV.Hub.Core.DataProviders.CVOrmelle;
using CV.Hub.Core.DataProviders.Progression;
using CV.Hub.Core.Flow;
using CV.Hub.Core.Managers.Player;
using CV.Hub.Core.SaveState;
using CV.Hub.Core.Util;
using CV.Ivra;
using CV.Praxel;

namespace CV.Hub.App;

using Task = System.Threading.Tasks.Task;

/// <remarks>
/// What is saved: the player's record, how far the player has come, and the simulations of each series. Where it can't be told what a slot
/// holds, nothing is written over it.
/// </remarks>
public partial class HubUX : IHubRecords
{
    /// <summary>Slots that couldn't be read, with the reason.</summary>
    private readonly Dictionary<string, SaveServiceReadResult> _unreadable = [];

    private KeptRecord<ContentProjectState>? _states;
    private IDisposable? _lastWork;

    /// <summary>When the cloud got the simulations that were read last.</summary>
    private string? _statesTimestamp;

    public string? PlayerId => CVOrmelleManager.SDKState?.CurrentProfile?.playerId;

    /// <summary>The saved simulations of the series that is played; none as long as it isn't known what its slot holds.</summary>
    public ContentProjectState? ContentProjectState => _states is { IsKnown: true } states ? states.Value : null;

    /// <summary>Each series has a slot of its own.</summary>
    public static string GetContentProjectStateSaveKey(ICatalogProviderEntry entry) => (entry switch
    {
        ICatalogProviderEpisodeEntry episode => episode.SeriesEntry,
        ICatalogProviderSeasonEntry season => season.SeriesEntry,
        _ => null,
    } ?? entry).Identifier;

    public Task<ContentHubSummaries?> ReadSummaries() => Read(HubContentProgress.SaveKey, 3, ContentHubSummaries.FromByteArray);

    public Task WriteSummaries(ContentHubSummaries summaries) => Write(HubContentProgress.SaveKey, ContentHubSummaries.ToByteArray(summaries), 0);

    /// <summary>The sign-in tells the player by itself when this fails.</summary>
    public Task<Player?> ReadPlayer() => Read(PlayerManager.SaveKey, 0, Player.FromByteArray, tellsPlayer: false);

    public Task WritePlayer(Player player) => Write(PlayerManager.SaveKey, Player.ToByteArray(player), 3, tellsPlayer: false);

    public Task<ContentProjectState?> ReadStates(string key) => Read(key, 3, ContentProjectState.FromByteArray);

    public Task WriteStates(string key, ContentProjectState states) => Write(key, ContentProjectState.ToByteArray(states), 3);

    /// <summary>Saves the episode that is played, with the player's progress.</summary>
    public Task SaveGame() => HubFlow.Instance.CurrentFlowState is IEpisodeFlowState { EpisodeEntry: { } episode }
        ? Task.WhenAll(SaveSim(episode), HubContentProgress.Instance.Save())
        : Task.CompletedTask;

    /// <summary>Saves what runs of the episode. Once its simulation has gone, the saved one stays.</summary>
    /// <returns>Whether the slot has it.</returns>
    public Task<bool> SaveSim(ICatalogProviderEpisodeEntry episode) =>
        (episode as IProjectName)?.ProjectName is { Length: > 0 } project && GetUXSim(project)?.Sim is { } sim
            ? SaveSim(episode, sim)
            : Task.FromResult(false);

    /// <param name="sim">Without one, what was saved of the episode goes.</param>
    /// <returns>Whether the slot has it. If not, it is saved with the next one.</returns>
    public async Task<bool> SaveSim(ICatalogProviderEpisodeEntry episode, ScriptedSim? sim)
    {
        byte[]? bytes = sim is null ? null : CVSerializer.Serialize(sim, SerializableTypes.Instance);
        (string, string, string) ids = ExtractIdentifiersFromEpisodeEntry(episode);
        KeptRecord<ContentProjectState> states = StatesOf(episode);
        states.Remember(Change);
        Change();
        return await states.Save();

        void Change() => states.Value.SetEpisodeSim(ids, bytes);
    }

    public Task<bool> DeleteSim(ICatalogProviderEpisodeEntry episode) => SaveSim(episode, null);

    /// <summary>Forgets the saved simulations of a series.</summary>
    /// <returns>False where they are still there.</returns>
    public async Task<bool> ClearContentState(ICatalogProviderSeriesEntry series)
    {
        KeptRecord<ContentProjectState> states = StatesOf(series);
        if (!await states.Read()) return false;
        SaveServiceDeleteResult deleted = await SaveRoad.Delete(GetContentProjectStateSaveKey(series));
        states.Value = new ContentProjectState();
        // A write may have to wait for its turn. Nothing depends on that once the slot is gone.
        Task<bool> saved = states.Save();
        return deleted.success || await saved;
    }

    /// <summary>Forgets what was saved of the series that is played.</summary>
    /// <param name="deleteSummary">Deletes the player's progress through the series, too.</param>
    public async Task DeleteSavedGame(bool deleteSummary)
    {
        if (HubFlow.Instance.CurrentFlowState is not IEpisodeFlowState { EpisodeEntry.SeriesEntry: { } series }) return;
        await ClearContentState(series);
        if (!deleteSummary) return;
        HubContentProgress.Instance.HubSummaries?.DeleteSeriesData(series.Identifier);
        await HubContentProgress.Instance.Save();
    }

    /// <summary>Forgets the record of the player who is signed in.</summary>
    public async Task<bool> DeletePlayer() => (await SaveRoad.Delete(PlayerManager.SaveKey)).success;

    private static (string Series, string Season, string Episode) ExtractIdentifiersFromEpisodeEntry(ICatalogProviderEpisodeEntry episode) =>
        (episode.SeriesEntry?.Identifier ?? "", episode.SeasonEntry?.Identifier ?? "", episode.Identifier);

    private KeptRecord<ContentProjectState> StatesOf(ICatalogProviderEntry entry)
    {
        string key = GetContentProjectStateSaveKey(entry);
        // While a token is renewed, nobody counts as signed in.
        string? player = PlayerId ?? _states?.PlayerId;
        if (_states?.IsOf(player, key) == true) return _states;
        _states?.Leave();
        return _states = KeptRecord<ContentProjectState>.Of(
            player, key, slots => slots.ReadStates(key), (slots, states) => slots.WriteStates(key, states));
    }

    /// <summary>A save that has failed is tried again on the next page, and at the end of the program.</summary>
    private Task SaveWhatIsAhead() => Task.WhenAll(_states?.SaveAgain() ?? Task.CompletedTask, KeptRecord<ContentProjectState>.SaveLeft(PlayerId));

    /// <returns>Null for a slot that was never written, or that holds nothing which can be read: that is put aside.</returns>
    private async Task<T?> Read<T>(string key, int retries, Func<byte[]?, T?> decode, bool tellsPlayer = true) where T : class
    {
        CheckErrorManager();
        SaveServiceReadResult result = await SaveRoad.Read(key, retries);
        if (!result.success && tellsPlayer) Manager.Publish(new LoadErrorEvent(result.status, result.message, key));
        if (!result.success && result.status != StatusCode.ErrorUnknownSlotId)
        {
            _unreadable[key] = result;
            throw new IOException($"{result.status}: {result.message}");
        }

        _unreadable.Remove(key);
        if (typeof(T) == typeof(ContentProjectState)) _statesTimestamp = result.remoteServerSyncTimestamp;
        if (result.result is not { Length: > 0 } bytes) return null;
        try
        {
            if (decode(bytes) is { } record) return record;
        }
        catch (Exception error)
        {
            HubDebug.LogError(error.ToString(), true);
        }

        HubDebug.LogError($"What is saved as {key} is damaged. A new record begins.", true);
        DamagedSaves.Keep(key, bytes);
        return null;
    }

    private async Task Write(string key, byte[]? bytes, int retries, bool tellsPlayer = true)
    {
        CheckErrorManager();
        SaveServiceWriteResult result = _unreadable.TryGetValue(key, out SaveServiceReadResult unread)
            ? new SaveServiceWriteResult(false, unread.status, unread.message, key)
            : await SaveRoad.Write(key, bytes, retries);
        if (result.success) return;
        // In a conflict the player has chosen the other copy.
        if ((tellsPlayer || _unreadable.ContainsKey(key)) && result.status != StatusCode.SlotConflict)
            Manager.Publish(new SaveErrorEvent(result.status, result.message, key));
        throw new IOException($"{result.status}: {result.message}");
    }
}
