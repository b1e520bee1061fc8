/*
 * Reads one season of the catalog and works out which of its episodes is first, current, next or
 * previous. The key table fills the properties from a node, and TryUpdateReleaseStates relies on
 * them and on the episode list. The current episode's id is kept in the saved progress, so Current
 * is worked out anew at each call. Where the season has no next or previous episode to give, the
 * neighbouring season is asked.
 */
using System;
using System.Collections.Generic;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces.Properties.ReleaseState;
using CV.Hub.Core.SaveState;

namespace CV.Hub.Core.DataProviders.Catalog.Models;

internal sealed class SeasonProviderModel() : GroupProviderModel<IEpisodeModel>(_texts), ICatalogProviderSeasonEntry, IReadInTurn
{
    private static readonly GroupTexts _texts = new("season", "Episode", " cleared episode id", " set next episode to ");

    /// <summary>
    /// The last argument of the first two keys yields the parent's value; sort and fully_released
    /// name no substitute.
    /// </summary>
    private static readonly NodeKeys<SeasonProviderModel> _keys = new NodeKeys<SeasonProviderModel>()
        .Key<string>("project_name", (season, value) => season.ProjectName = value,
            IfMissing.Mention, ", using {0}", season => (season.Parent as IProjectName)?.ProjectName)
        .Key<string>("hub_meta_asset_id", (season, value) => season.HubMetaAssetId = value,
            IfMissing.Mention, ", using {0}", season => (season.Parent as IHubMetaAssetId)?.HubMetaAssetId)
        .Key<int>("sort", (season, value) => season.Sort = value, IfMissing.Complain)
        .Key<bool>("fully_released", (season, value) => season.IsFullyReleased = value, IfMissing.Complain);

    public IReadOnlyList<ICatalogProviderEpisodeEntry> Episodes => Entries;

    public int Sort { get; private set; }

    public override bool IsReleasePreview => Parent is IReleasePreview { IsReleasePreview: true };

    protected override ContentHubSummary Summary => Progress.SeasonSummary(this)!;

    protected override string? CurrentId
    {
        get => Progress.SeasonSummary(this)!.currentEpisodeId;
        set => Progress.SeasonSummary(this)!.currentEpisodeId = value;
    }

    /// <summary>
    /// A saved episode counts only until it is completed. With no unread episode either, the last
    /// entry is current, so a finished season of three stays at its third. Null is left for an
    /// empty list.
    /// </summary>
    protected override IEpisodeModel? Current =>
        Find(CurrentId) is { HasCompleted: false } current ? current : FindUnread() ?? (Entries.Count > 0 ? Entries[^1] : null);

    private ICatalogProviderSeasonEntry Entry => this;

    public ICatalogProviderEpisodeEntry? GetFirstEpisode() => GetFirst();

    public ICatalogProviderEpisodeEntry? GetCurrentEpisode() => Current;

    public ICatalogProviderEpisodeEntry? GetNextEpisode(ICatalogProviderEpisodeEntry? source)
    {
        GetFirst();
        return FindNext(source) ?? Entry.GetNextSeason()?.GetCurrentEpisode();
    }

    public ICatalogProviderEpisodeEntry? GetPreviousEpisode(ICatalogProviderEpisodeEntry? source) => GetPreviousEpisode(source, false);

    /// <summary>
    /// A season that isn't fully released ends with a placeholder for what is to come. It is coming soon when the player has come that
    /// far, and new as long as its new first episode wasn't begun.
    /// </summary>
    public override void TryUpdateReleaseStates()
    {
        // An empty season gets a placeholder, so that Entries[0], Entries[^1] and Current have an
        // entry to give below. The sort is added up as a long and capped: 7 gives 8, and
        // int.MaxValue stays as it is instead of overflowing.
        if (Entries.Count == 0) AddEntry(new PlaceholderEpisodeModel(this, 1));
        else if (!IsFullyReleased && Entries[^1].ReleaseState != ReleaseStates.coming_soon)
            AddEntry(new PlaceholderEpisodeModel(this, (int)Math.Min(int.MaxValue, Entries[^1].Sort + 1L)));

        IEpisodeModel current = Current!;
        bool isUpToDate = current.HasCompleted && current == Entries[^1] && Parent is not IFullyReleased { IsFullyReleased: true };
        bool isComingSoon = isUpToDate || current.ReleaseState == ReleaseStates.coming_soon;
        HasNewEpisodes = false;
        foreach (IEpisodeModel episode in Entries) HasNewEpisodes |= !isComingSoon && IsUnreadNews(episode, current);
        // The first entry alone decides here, while HasNewEpisodes looks at the whole list: with
        // the current episode at sort 2, an unbegun new one at sort 3 sets the flag, yet the
        // season is merely released.
        ReleaseState = isComingSoon ? ReleaseStates.coming_soon
            : IsUnreadNews(Entries[0], current) ? ReleaseStates.new_release : ReleaseStates.released;
    }

    protected override bool InitializeProperties(Dictionary<string, object?> node) => _keys.Read(this, node);

    private static bool IsUnreadNews(IEpisodeModel episode, IEpisodeModel current) =>
        episode.ReleaseState == ReleaseStates.new_release && episode.Sort >= current.Sort && !episode.InProgress && !episode.HasCompleted;

    private ICatalogProviderEpisodeEntry? GetPreviousEpisode(ICatalogProviderEpisodeEntry? source, bool isAgain)
    {
        GetFirst();
        ICatalogProviderSeasonEntry? previous = Entry.GetPreviousSeason();
        int place = IndexOf(source?.Identifier ?? CurrentId);
        if (place == 0 && previous == this) return source;
        // A source at place 2 passes 1, an unknown one the last index.
        if (FindBegun(place < 0 ? Entries.Count - 1 : place - 1) is { } begun) return begun;
        if (previous != this) return previous?.GetPreviousEpisode(null);
        // Reached when the season is its own previous one. The second try starts from the saved
        // id, and isAgain keeps it from calling itself forever.
        return isAgain ? null : GetPreviousEpisode(null, true);
    }
}
