/*
 * Turns one episode node of the catalog into a model that can be played, and supplies a
 * placeholder with the same interface for an episode still to come. The base class starts the
 * reading: it hands the node to a table of keys, which fills the properties in a fixed order and
 * tells whether the episode is whole. A second table answers scripts that ask for a member by
 * name. What the catalog says is kept in the model, while progress is looked up in the player's
 * record. The placeholder asks its season and series for a little, and answers the rest with
 * constants.
 */
using System;
using System.Collections.Generic;
using System.Globalization;
using CV.Core;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces.PlayerSpecific;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces.Properties.ReleaseState;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces.Properties.Special;
using CV.Hub.Core.SaveState;

namespace CV.Hub.Core.DataProviders.Catalog.Models;

/// <summary>An episode, or the placeholder for those to come.</summary>
internal interface IEpisodeModel : ICatalogProviderEpisodeEntry, IReadInTurn, IAssetCatalog, IProtoDataSources, IStrings,
    IProtoDataEntryPoint, IProjectName, IHubMetaAssetId, IPlayOrientation, IBuildVersion, IPerforceRevision, IComingSoon, INewRelease,
    IReleasePreview, IAutoPlayNext
{
    /// <summary>
    /// Taken from the season; without one, or with one that can't tell, the answer is false. The
    /// body sits in the interface, so it is reached through IEpisodeModel and not through the
    /// class.
    /// </summary>
    bool IReleasePreview.IsReleasePreview => SeasonEntry is IReleasePreview { IsReleasePreview: true };
}

internal sealed class EpisodeProviderModel : PlayableProviderModel, IEpisodeModel, IScriptInspectable
{
    /// <summary>
    /// The order counts: the prologue falls back on the entry point, and the orientation on the
    /// project name, so those have to be read before. The episode can't do without a key that names
    /// no IfMissing, whereas a missing sort just logs an error and gives 0. The project name and
    /// the asset id come from the parent when missing; if it has none either, NodeKeys throws and
    /// the episode is left out altogether. That is why the prologue's fallback ends in an empty
    /// string: a null would throw as well.
    /// </summary>
    private static readonly NodeKeys<EpisodeProviderModel> _keys = new NodeKeys<EpisodeProviderModel>()
        .Key<string>("protodata_entrypoint", (episode, value) => episode.ProtoDataEntryPoint = value)
        .Key<string>("protodata_prologue_entrypoint", (episode, value) => episode.ProtoDataPrologueEntryPoint = value,
            IfMissing.Warn, " or its value is null, using {0}", episode => episode.ProtoDataEntryPoint ?? "")
        .Key<string>("project_name", (episode, value) => episode.ProjectName = value,
            IfMissing.Mention, ", using {0}", episode => (episode.Parent as IProjectName)?.ProjectName)
        .Key<string>("hub_meta_asset_id", (episode, value) => episode.HubMetaAssetId = value,
            IfMissing.Mention, ", using {0}", episode => (episode.Parent as IHubMetaAssetId)?.HubMetaAssetId)
        .Key<int>("sort", (episode, value) => episode.Sort = value, IfMissing.Complain)
        .Key<bool>("play_in_portrait", (episode, value) => episode.PlayInPortrait = value,
            IfMissing.Mention, "", episode => episode.ProjectName != "dunmoor")
        .Key<string>("release_state", (episode, value) => episode.SetReleaseState(value), IfMissing.Mention)
        .Key<string>("release_date", (episode, value) => episode.SetReleaseDate(value), IfMissing.Mention)
        .Key<string>("build_version", (episode, value) => episode.BuildVersion = value, IfMissing.Complain)
        .Key<string>("p4_revision", (episode, value) => episode.PerforceRevision = value, IfMissing.Complain)
        .Key<List<object?>>("strings", (episode, value) => episode.Strings = ScriptConvert.ConvertToArray<string>(value))
        .Key<string>($"platform.{CatalogConstants.Android}.asset_catalog", (episode, value) => episode.AssetCatalog = value)
        .Key<Dictionary<string, object?>>($"platform.{CatalogConstants.Android}.protodata", (episode, value) => episode.SetSources(value))
        .Key<bool>("auto_play_next_chapter", (episode, value) => episode.AutoPlayNext = value, IfMissing.Mention, ", defaulting to false.");

    /// <summary>
    /// Goes through Entry for members whose body is in an interface, since the class doesn't expose
    /// those itself.
    /// </summary>
    private static readonly ScriptMembers<EpisodeProviderModel> _members = new ScriptMembers<EpisodeProviderModel>()
        .Value("identifier", episode => episode.Identifier)
        .Value("parent", episode => episode.Parent)
        .Value("children", episode => episode.Children)
        .Value("is_initialized", episode => episode.IsInitialized)
        .Value("root_entry", episode => episode.Entry.RootEntry)
        .Value("series_entry", episode => episode.Entry.SeriesEntry)
        .Value("season_entry", episode => episode.Entry.SeasonEntry)
        .Value("asset_catalog", episode => episode.AssetCatalog)
        .Value("proto_data_sources", episode => episode.ProtoDataSources)
        .Value("proto_data_entry_point", episode => episode.ProtoDataEntryPoint)
        .Value("proto_data_prologue_entry_point", episode => episode.ProtoDataPrologueEntryPoint)
        .Value("strings", episode => episode.Strings)
        .Value("project_name", episode => episode.ProjectName)
        .Value("hub_meta_asset_id", episode => episode.HubMetaAssetId)
        .Value("sort", episode => episode.Sort)
        .Value("play_in_portrait", episode => episode.PlayInPortrait)
        .Value("release_state", episode => episode.ReleaseState)
        .Value("release_date", episode => episode.ReleaseDate)
        .Value("build_version", episode => episode.BuildVersion)
        .Value("perforce_revision", episode => episode.PerforceRevision)
        .Value("auto_play_next", episode => episode.AutoPlayNext)
        .Value("is_release_preview", episode => episode.Entry.IsReleasePreview)
        .Value("is_new_release", episode => episode.IsNewRelease)
        .Value("is_coming_soon", episode => episode.IsComingSoon)
        .Value("in_progress", episode => episode.InProgress)
        .Value("has_completed", episode => episode.HasCompleted)
        .Value("play_through_id", episode => episode.PlayThroughId)
        .Value("play_through_count", episode => episode.PlayThroughCount)
        .Value("starts_count", episode => episode.StartsCount)
        .Value("completes_count", episode => episode.CompletesCount);

    public string? AssetCatalog { get; private set; }

    /// <summary>
    /// By source name, then by the keys inside that source. Null when the node had no such object
    /// for the platform.
    /// </summary>
    public IReadOnlyDictionary<string, IReadOnlyDictionary<string, string>>? ProtoDataSources { get; private set; }

    public IReadOnlyList<string>? Strings { get; private set; }

    public string? ProtoDataEntryPoint { get; private set; }

    /// <summary>
    /// An empty or missing prologue gives way to the entry point when it is asked for, not when it
    /// is set.
    /// </summary>
    public string? ProtoDataPrologueEntryPoint { get => field is { Length: > 0 } ? field : ProtoDataEntryPoint; private set; }

    public int Sort { get; private set; }

    public bool PlayInPortrait { get; private set; }

    /// <summary>
    /// Stays at DateTime.MinValue when the key is missing, as SetReleaseDate isn't called then.
    /// </summary>
    public DateTime ReleaseDate { get; private set; }

    public string? BuildVersion { get; private set; }

    public string? PerforceRevision { get; private set; }

    public bool AutoPlayNext { get; private set; }

    protected override ContentHubSummary Summary => Progress.EpisodeSummary(this)!;

    private IEpisodeModel Entry => this;

    public bool ScriptTryGet(object? key, out object? result) => _members.TryGet(this, key, out result);

    /// <summary>
    /// On false the base class leaves IsInitialized false. The season then keeps the episode among
    /// its children but not in Entries, from which the next one to play is chosen.
    /// </summary>
    protected override bool InitializeProperties(Dictionary<string, object?> node) => _keys.Read(this, node);

    /// <summary>
    /// An episode has nothing below it, so a list of children in its node is ignored.
    /// </summary>
    protected override void InitializeChildren(List<object?> children) { }

    /// <summary>The season must not begin anew with each episode that does.</summary>
    protected override void TellParentOfStart(IChildActions parent, bool restarting) => parent.OnChildStarted(this, false);

    /// <summary>
    /// Case doesn't matter, but it has to be a name: "Coming_Soon" gives coming_soon, while "3" or
    /// a name that isn't in the enum gives unknown.
    /// </summary>
    private void SetReleaseState(string value) => ReleaseState = NamesOf<ReleaseStates>.TryParse(value, out ReleaseStates state) ? state : default;

    private void SetReleaseDate(string value)
    {
        // A text without a zone is read as UTC and turned into local time: midnight becomes 02:00
        // on a device two hours ahead. The result of the call can be ignored, because a text that
        // doesn't fit the format sets the date to DateTime.MinValue, which stands for an unknown
        // one.
        DateTime.TryParseExact(value, CatalogConstants.DateFormat, CultureInfo.InvariantCulture, DateTimeStyles.AssumeUniversal, out DateTime date);
        ReleaseDate = date;
    }

    private void SetSources(Dictionary<string, object?> value)
    {
        var sources = new Dictionary<string, IReadOnlyDictionary<string, string>>();
        foreach ((string name, object? versions) in value)
        {
            var texts = new Dictionary<string, string>();
            // A source that isn't an object still gets its entry, with nothing in it. So {"a":
            // {"x": "1", "y": 2}, "b": null} becomes a with x alone, and an empty b.
            foreach ((string key, object? version) in versions as Dictionary<string, object?> ?? [])
            {
                if (version is string text) texts.Add(key, text);
            }
            sources.Add(name, texts);
        }
        ProtoDataSources = sources;
    }
}

/// <summary>Stands behind the last episode of a season that goes on.</summary>
internal sealed class PlaceholderEpisodeModel(ICatalogProviderSeasonEntry parent, int sort) : IEpisodeModel
{
    /// <summary>
    /// Made up for each instance, so an identifier saved from one placeholder won't be found once
    /// the catalog is built again.
    /// </summary>
    public string Identifier { get; } = Guid.NewGuid().ToString();

    public ICatalogProviderEntry? Parent => parent;

    public int Sort => sort;

    public ReleaseStates ReleaseState => ReleaseStates.coming_soon;

    /// <summary>
    /// Has to be kept in agreement with ReleaseState by hand, as this class doesn't inherit the
    /// base that derives one from the other.
    /// </summary>
    public bool IsComingSoon => true;

    public bool IsNewRelease => false;

    public string? AssetCatalog => null;

    public IReadOnlyDictionary<string, IReadOnlyDictionary<string, string>>? ProtoDataSources => null;

    public IReadOnlyList<string>? Strings => null;

    public string? ProtoDataEntryPoint => null;

    public string? ProtoDataPrologueEntryPoint => null;

    public string? ProjectName => null;

    public string? HubMetaAssetId => (parent as IHubMetaAssetId)?.HubMetaAssetId;

    /// <summary>The orientation of the series' first episode; upright where there is none.</summary>
    public bool PlayInPortrait
    {
        get
        {
            foreach (ICatalogProviderSeasonEntry season in parent.SeriesEntry?.Seasons ?? [])
            {
                // Passes over seasons that are empty or begin with a placeholder. Asking any
                // IEpisodeModel here could lead a placeholder back to itself without end.
                if (season.Episodes is [EpisodeProviderModel first, ..]) return first.PlayInPortrait;
            }
            return true;
        }
    }

    public DateTime ReleaseDate => DateTime.MinValue;

    public string? BuildVersion => "";

    public string? PerforceRevision => "";

    public bool AutoPlayNext => false;

    public bool InProgress => false;

    /// <summary>
    /// As this is never true, a season that holds a placeholder among its entries isn't ended by
    /// EndWhenAllIsRead.
    /// </summary>
    public bool HasCompleted => false;

    public string? PlayThroughId => null;

    public int PlayThroughCount => 0;

    public int StartsCount => 0;

    public int CompletesCount => 0;

    public ICatalogProviderEpisodeEntry? GetNextEpisode() => null;

    /// <summary>
    /// A season that starts or ends its entries calls these on a placeholder too, so they have to
    /// do nothing rather than throw.
    /// </summary>
    public void StartNewPlayThrough(bool restarting, bool children) { }

    public void EndCurrentPlayThrough(bool restarting, bool children) { }

    public void Cleanup() { }
}
