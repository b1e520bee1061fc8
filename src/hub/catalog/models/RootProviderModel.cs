/*
 * Holds the whole catalog and finds any entry by its identifier. While the nodes are built, each
 * entry reports itself up to the root, whose AddChild sorts it into the flat lists and the index.
 * Once all are in, the release states are worked out, and again whenever a progression event
 * arrives after Listen.
 */
using System;
using System.Collections.Generic;
using CV.Core;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces;
using CV.Hub.Core.DataProviders.Progression;
using CV.Hub.Core.Util;

namespace CV.Hub.Core.DataProviders.Catalog.Models;

/// <summary>The catalog itself.</summary>
internal sealed class RootProviderModel : BaseProviderModel, ICatalogProviderRootEntry, IEventHandler
{
    private readonly List<SeriesProviderModel> _series = [];
    private readonly List<SeasonProviderModel> _seasons = [];
    private readonly List<IEpisodeModel> _episodes = [];
    /// <summary>
    /// Also holds entries that lack something, since AddChild doesn't ask whether they are whole.
    /// </summary>
    private readonly Dictionary<string, ICatalogProviderEntry> _allEntriesById = [];
    private IEventDispatcher? _events;

    /// <summary>
    /// This identifier lasts only if the catalog comes as a bare list; an object brings its own or
    /// falls back to "root".
    /// </summary>
    public RootProviderModel(string id = "root") => Identifier = id;

    public DateTime RetrievalTime { get; internal set; } = DateTime.UtcNow;

    public IReadOnlyList<ICatalogProviderSeriesEntry> Series => _series;

    public IReadOnlyList<ICatalogProviderSeasonEntry> Seasons => _seasons;

    public IReadOnlyList<ICatalogProviderEpisodeEntry> Episodes => _episodes;

    /// <summary>Takes the whole catalog, or just the list of its series.</summary>
    public override bool Initialize(object? value, ICatalogProviderEntry? parent)
    {
        // Doesn't call the base method, which would throw for a list or a missing id.
        if (IsInitialized || value is not (Dictionary<string, object?> or List<object?>)) return false;
        if (value is List<object?> series) InitializeChildren(series);
        else
        {
            var node = (Dictionary<string, object?>)value;
            InitializeProperties(node);
            InitializeChildren(node);
        }
        if (_series.Count == 0) HubDebug.LogError("No series in CMS catalog.", true);
        // Has to wait until all children are in, as it goes through the finished lists.
        TryUpdateReleaseStates();
        return IsInitialized = true;
    }

    public override bool AddChild(ICatalogProviderEntry? entry)
    {
        // The base refuses null and an entry that it already has, so nothing gets into the lists
        // twice.
        if (!base.AddChild(entry)) return false;
        switch (entry)
        {
            case SeriesProviderModel series: _series.Add(series); break;
            case SeasonProviderModel season: _seasons.Add(season); break;
            case IEpisodeModel episode: _episodes.Add(episode); break;
        }
        // Where two entries share an identifier the first one is found; the later one is still in
        // the lists.
        _allEntriesById.TryAdd(entry!.Identifier, entry);
        return true;
    }

    public ICatalogProviderEntry? GetEntryFromIdentifier(string? id) => _allEntriesById.GetOrDefault(id);

    /// <summary>Follows the player's progress. Called for the catalog that is shown, and for no other.</summary>
    public void Listen(IEventDispatcher? events)
    {
        // Leaves the old dispatcher first, so that one event isn't handled twice. Null just stops
        // the listening.
        _events?.RemoveHandler(this);
        (_events = events)?.AddSubscription(this, HubScopedSubscription.Instance);
    }

    public override void Cleanup()
    {
        base.Cleanup();
        Listen(null);
    }

    public void OnEvent(IEventScope?[] scopes, Event happened)
    {
        if (happened is HubProgressionUpdated) TryUpdateReleaseStates();
    }

    /// <summary>Updates the seasons first: the states of a series follow from them.</summary>
    public void TryUpdateReleaseStates()
    {
        // Seasons end before series, since a series ends here only if all its seasons count as
        // completed.
        foreach (SeasonProviderModel season in _seasons) season.EndWhenAllIsRead();
        foreach (SeriesProviderModel series in _series) series.EndWhenAllIsRead();
        foreach (SeasonProviderModel season in _seasons) season.TryUpdateReleaseStates();
        foreach (SeriesProviderModel series in _series) series.TryUpdateReleaseStates();
    }

    protected override bool InitializeProperties(Dictionary<string, object?> node)
    {
        if (node.GetOrDefaultAs<string>("id") is { Length: > 0 } id) Identifier = id;
        else
        {
            HubDebug.LogWarning("Catalog root missing id");
            Identifier = "root";
        }
        return true;
    }

    protected override void InitializeChildren(List<object?> children) =>
        CatalogDataModelFactory.CreateChildren<SeriesProviderModel>(children, this);
}
