/*
 * Reads one series of the catalog, finds its first, current, next and previous season, and sums up
 * the news of its seasons. TryUpdateReleaseStates reads the flags that the seasons have worked out
 * for themselves, so theirs have to be updated first. Reading a node also acts outside the model:
 * the headers under cdn are handed to AddressablesManager and LoadManager. The current season's id
 * is kept in the saved progress.
 */
using System.Collections.Generic;
using System.Linq;
using CV.Engine;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces.Properties.ReleaseState;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces.Properties.Special;
using CV.Hub.Core.SaveState;
using CV.Hub.Core.Util;
using CV.Ivra;
using CV.Lyrra.Hub.Core.DataProviders.Catalog.Models.Interfaces.Properties.ReleaseState;

namespace CV.Hub.Core.DataProviders.Catalog.Models;

internal sealed class SeriesProviderModel() : GroupProviderModel<SeasonProviderModel>(_texts),
    ICatalogProviderSeriesEntry, IAssetCatalog, IHeaders, IShowAsBillboard, IReleaseSchedule, INewSeasons
{
    private static readonly GroupTexts _texts = new("series", "Season", " cleared current season id.", " set current season id ");

    /// <summary>
    /// The substitute path for hub_meta_asset_id is built from the identifier, which has to be set
    /// before the keys are read.
    /// </summary>
    private static readonly NodeKeys<SeriesProviderModel> _keys = new NodeKeys<SeriesProviderModel>()
        .Key<string>("project_name", (series, value) => series.ProjectName = value)
        .Key<string>("hub_meta_asset_id", (series, value) => series.HubMetaAssetId = value,
            IfMissing.Warn, " using {0}", series => $"Assets/GameData/HUB_assets/{series.Identifier}_hub_meta_catalog_asset.asset")
        .Key<bool>("billboard", (series, value) => series.ShowAsBillboard = value, IfMissing.Warn, " using {0}")
        .Key<bool>("fully_released", (series, value) => series.IsFullyReleased = value, IfMissing.Mention)
        .Key<string>("release_schedule", (series, value) => series.SetReleaseSchedule(value), IfMissing.Mention)
        .Key<string>($"platform.{CatalogConstants.Android}.asset_catalog", (series, value) => series.AssetCatalog = value)
        .Key<Dictionary<string, object?>>("cdn", (series, value) => series.SetHeaders(value), IfMissing.Complain, ".")
        .Key<bool>("preview", (series, value) => series._isReleasePreview = value, IfMissing.Warn, ".");

    private bool _isReleasePreview;

    public IReadOnlyList<ICatalogProviderSeasonEntry> Seasons => Entries;

    public string? AssetCatalog { get; private set; }

    public IReadOnlyList<KeyValuePair<string, string>> Headers { get; private set; } = [];

    public bool ShowAsBillboard { get; private set; }

    public ReleaseSchedules ReleaseSchedule { get; private set; }

    public bool HasNewSeasons { get; private set; }

    public override bool IsReleasePreview => _isReleasePreview;

    protected override ContentHubSummary Summary => Progress.SeriesSummary(this)!;

    protected override string? CurrentId
    {
        get => Progress.SeriesSummary(this)!.currentSeasonId;
        set => Progress.SeriesSummary(this)!.currentSeasonId = value;
    }

    /// <summary>
    /// Unlike an episode in a season, a saved season stays current when it is completed, and the
    /// last resort is the first entry, not the last.
    /// </summary>
    protected override SeasonProviderModel? Current => Find(CurrentId) ?? FindUnread() ?? (Entries.Count > 0 ? Entries[0] : null);

    public ICatalogProviderSeasonEntry? GetFirstSeason() => GetFirst();

    public ICatalogProviderSeasonEntry? GetCurrentSeason() => Current;

    public ICatalogProviderSeasonEntry? GetNextSeason(ICatalogProviderSeasonEntry? source)
    {
        GetFirst();
        return FindNext(source);
    }

    public ICatalogProviderSeasonEntry? GetPreviousSeason(ICatalogProviderSeasonEntry? source)
    {
        GetFirst();
        int place = IndexOf(source?.Identifier ?? CurrentId);
        // The source's own index is passed, not the one before it. A season's GetPreviousEpisode
        // therefore checks whether it got itself back.
        return FindBegun(place < 0 ? Entries.Count - 1 : place);
    }

    /// <summary>A series says what the player's current season says, and tells of news behind it.</summary>
    public override void TryUpdateReleaseStates()
    {
        (HasNewEpisodes, HasNewSeasons) = (false, false);
        // This stands, with both flags false, when there is no current season or when that one is
        // itself coming soon.
        ReleaseState = ReleaseStates.coming_soon;
        if (Current is not { IsComingSoon: false } current) return;
        foreach (SeasonProviderModel season in Entries)
        {
            // With the current season at sort 2, news in season 1 is passed over, while the
            // current season and season 3 count until they are completed.
            if (season.Sort < current.Sort || season.HasCompleted) continue;
            HasNewEpisodes |= season.HasNewEpisodes;
            HasNewSeasons |= season.IsNewRelease;
        }
        // A series is new only while the player is in its first season. A new later season shows
        // in HasNewSeasons instead.
        bool isNew = current == Entries[0] && current.IsNewRelease && !current.HasCompleted;
        ReleaseState = isNew ? ReleaseStates.new_release : ReleaseStates.released;
    }

    protected override bool InitializeProperties(Dictionary<string, object?> node) => _keys.Read(this, node);

    private void SetReleaseSchedule(string value)
    {
        // A value that can't be parsed is logged and leaves the schedule as it was.
        if (NamesOf<ReleaseSchedules>.TryParse(value, out ReleaseSchedules schedule)) ReleaseSchedule = schedule;
        else HubDebug.LogError($"Unable to parse release schedule {value} for {Identifier}", true);
    }

    /// <summary>Sets the headers that go with all downloads of content. Those of the series that was read last count.</summary>
    private void SetHeaders(Dictionary<string, object?> cdn)
    {
        // Without this key the headers of a series read earlier stay in force.
        if (!cdn.TryGetValue("headers", out object? value)) return;
        var headers = new List<KeyValuePair<string, string>>();
        // A single header may stand without a list around it. A null value becomes one item, which
        // is logged as unusable.
        foreach (object? item in value as List<object?> ?? [value])
        {
            // A header that can't be sent would stop every download.
            if (item is Dictionary<string, object?> pair && pair.GetValueOrDefault("name") is string name && IsHeaderName(name)
                && pair.GetValueOrDefault("value") is string text && !text.Any(char.IsControl)) headers.Add(new(name, text));
            else HubDebug.LogError($"{Identifier} has a header that can't be sent.", true);
        }
        // The new list replaces the old one and isn't merged with it, even when every header was
        // rejected and it is empty.
        Headers = AddressablesManager.AuthHeaders = headers;
        LoadManager.AuthHeaders = [.. headers.Select(header => (header.Key, header.Value))];
    }

    /// <summary>
    /// Allows the characters that HTTP permits in a header name: "X-Key" passes, while "X Key",
    /// "X:Key" and an empty name don't.
    /// </summary>
    private static bool IsHeaderName(string text) =>
        text.Length > 0 && text.All(letter => char.IsAsciiLetterOrDigit(letter) || "!#$%&'*+-.^_`|~".Contains(letter));
}
