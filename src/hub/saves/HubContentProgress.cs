using System;
using System.Diagnostics.CodeAnalysis;
using System.Threading.Tasks;
using CV.Core;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces;
using CV.Hub.Core.Managers.Player;
using CV.Hub.Core.SaveState;
using CV.Hub.Core.Util;
using CV.Praxel;

namespace CV.Hub.Core.DataProviders.Progression;

using Task = System.Threading.Tasks.Task;

/// <summary>
/// Keeps the player's summaries, from their slot and back. The entries of the catalog change them, each start and end through
/// <see cref="Play"/>.
/// </summary>
public class HubContentProgress : IHubProgressionProvider, IHubProgressionState, IEventHandler
{
    /// <summary>The key of their slot.</summary>
    public const string SaveKey = "content_hub_summaries";

    private static readonly PerHub<HubContentProgress> _instance = new(static () => new HubContentProgress(), static old => old.End());

    private readonly IEventDispatcher? _events = GameManager.UX?.Manager;
    private readonly IDisposable? _lastWork;
    private string? _playerId;
    private KeptRecord<ContentHubSummaries> _record;
    private Task? _update;
    private int _depth;

    private HubContentProgress()
    {
        TakeRecord(Records?.PlayerId);
        _events?.AddSubscription(this, HubScopedSubscription.Instance);
        _events?.AddSubscription(this, new TypedSubscription(typeof(SaveLoadConflictResolutionEvent)));
        _lastWork = Stage.Engine.Running?.AddLastWork(() => _record.IsAhead ? _record.Save() : Task.CompletedTask);
    }

    /// <summary>Made at its first use. The first one that comes when the player is known reads the slot.</summary>
    public static IHubProgressionProvider Instance => Current;

    public IHubProgressionState State => this;

    public bool IsInitialized { get; private set; }

    public bool IsRequestingUpdate => _update is { IsCompleted: false };

    public ContentHubSummaries? HubSummaries
    {
        get => _record.Value;
        set => _record.Value = value ?? _record.Value;
    }

    private static HubContentProgress Current
    {
        get
        {
            if (_instance.Known is { } known && (known._playerId is not null || Records?.PlayerId is null)) return known;
            // A text may have asked before it was known who plays.
            _instance.End();
            HubContentProgress made = _instance.Current;
            if (Records?.PlayerId is not null) made.RequestUpdate();
            return made;
        }
    }

    private static IHubRecords? Records => GameManager.UX as IHubRecords;

    /// <summary>The next use makes a new one.</summary>
    public static void Cleanup() => _instance.End();

    /// <summary>Makes a change that the player has brought about. If the record is yet to come, the change is made on that, too.</summary>
    /// <param name="follows">True for a change that the record itself brings about: it needn't be remembered.</param>
    internal static void Play(Action change, bool follows = false)
    {
        HubContentProgress progress = Current;
        // Only the outermost change is remembered: made again, it brings about the others again.
        if (progress._depth++ == 0 && !follows) progress._record.Remember(change);
        try
        {
            change();
        }
        finally
        {
            progress._depth--;
        }
    }

    public Task<bool> Save() => _record.Save();

    public Task RequestUpdate() => IsRequestingUpdate ? _update! : _update = Update(_record.Read);

    public ContentHubEpisodeSummary? EpisodeSummary(ICatalogProviderEpisodeEntry? entry) => HubProgressUtil.GetSummary(entry, HubSummaries);

    public ContentHubSeasonSummary? SeasonSummary(ICatalogProviderSeasonEntry? entry) => HubProgressUtil.GetSummary(entry, HubSummaries);

    public ContentHubSeriesSummary? SeriesSummary(ICatalogProviderSeriesEntry? entry) => HubProgressUtil.GetSummary(entry, HubSummaries);

    public void LogSummary(ICatalogProviderEntry? entry) => HubProgressUtil.LogSummary(entry, HubSummaries);

    public void LogAllSummaries() => HubProgressUtil.LogSummary(HubSummaries);

    public void OnEvent(IEventScope?[] scopes, Event happened)
    {
        switch (happened)
        {
            case ProfileChangeEvent change when change.PlayerId != _playerId:
                TakeRecord(change.PlayerId);
                break;
            case SaveLoadConflictResolutionEvent { Key: SaveKey, KeptLocal: false }:
                _update = Update(_record.ReadAnew);
                break;
        }
    }

    private void End()
    {
        _events?.RemoveHandler(this);
        _lastWork?.Dispose();
        _record.Leave();
    }

    [MemberNotNull(nameof(_record))]
    private void TakeRecord(string? playerId)
    {
        _record?.Leave();
        _playerId = playerId;
        _record = KeptRecord<ContentHubSummaries>.Of(
            playerId, SaveKey, static slots => slots.ReadSummaries(), static (slots, summaries) => slots.WriteSummaries(summaries));
        // The record can also be replaced by a save, long after the visit that has asked for it.
        _record.Replaced += () =>
        {
            if (!IsRequestingUpdate) PublishProgressionUpdate();
        };
    }

    private async Task Update(Func<Task> read)
    {
        await read();
        IsInitialized = true;
        PublishProgressionUpdate();
    }

    private void PublishProgressionUpdate() => _events?.Publish(new HubProgressionUpdated(this), HubEventScope.Instance);
}
