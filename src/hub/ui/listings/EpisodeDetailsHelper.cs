using System;
using System.Collections.Generic;
using System.Threading.Tasks;
using CV.Hub.Core;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces.PlayerSpecific;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces.Properties.ReleaseState;
using CV.Hub.Core.Flow;
using CV.Hub.Core.Util;
using CV.Praxel;

namespace CV.Hub.UI;

/// <summary>Chooses what the page of a story shows, and which page that is.</summary>
public static class EpisodeDetailsHelper
{
    public const string DetailsDialogMetaAssetName = "details_dialog_{{id}}";
    public const string ComingSoonDialogMetaAssetName = "comingsoon_dialog_{{id}}";
    public const string ComingSoonAllEpisodesDialogMetaAssetName = "comingsoon_all_episodes_dialog_{{id}}";

    /// <summary>The episode that the player has come to, or the season where none was begun. A series without seasons stands for itself.</summary>
    public static ICatalogProviderEntry? DetermineWhatToShow(ICatalogProviderEntry? sourceEntry)
    {
        ICatalogProviderSeasonEntry? season = sourceEntry switch
        {
            ICatalogProviderEpisodeEntry episode => episode.SeasonEntry,
            ICatalogProviderSeasonEntry own => own,
            ICatalogProviderSeriesEntry series => series.GetCurrentSeason(),
            _ => null,
        };
        if (season is null) return sourceEntry as ICatalogProviderSeriesEntry;
        if (season is not IPlayerState { InProgress: true }) return season;
        return sourceEntry as ICatalogProviderEpisodeEntry ?? season.GetCurrentEpisode();
    }

    /// <param name="callback">Gets the page once it is on display.</param>
    public static void ShowEpisodeDetailsDialog(ICatalogProviderEntry? sourceEntry, Action<EpisodeDetailsDialog>? callback) =>
        _ = ShowAsync(sourceEntry, callback);

    /// <summary>The page that the series brings for a story that isn't out yet, if any.</summary>
    public static async Task<string?> GetComingSoonDialogAddress(ICatalogProviderEntry sourceEntry)
    {
        string id = sourceEntry.Identifier;
        if (!HasAnyComingSoon(sourceEntry))
        {
            HubDebug.Log($"No coming soon needed for {id}");
            return null;
        }

        foreach (string name in GetComingSoonDialogNames(sourceEntry))
        {
            if (await HubMetaCatalogAssetManager.Instance.GetAddressAsync(sourceEntry, name) is not { Length: > 0 } address) continue;
            HubDebug.Log($"Coming Soon Dialog for {id} is address {address}");
            return address;
        }

        HubDebug.LogWarning($"No coming soon address found for {id}.", true);
        return null;
    }

    public static bool HasAnyComingSoon(ICatalogProviderEntry? sourceEntry)
    {
        // An episode goes by the current season of its series, which need not be its own.
        (string? kind, object?[] levels) = sourceEntry switch
        {
            ICatalogProviderSeriesEntry series => ("series", (object?[])[series, series.GetCurrentSeason(), series.GetCurrentSeason()?.GetCurrentEpisode()]),
            ICatalogProviderSeasonEntry season => ("season", [season.SeriesEntry, season, season.GetCurrentEpisode()]),
            ICatalogProviderEpisodeEntry episode => ("episode", [episode.SeriesEntry, episode.SeriesEntry?.GetCurrentSeason(), episode]),
            _ => (null, []),
        };
        bool isComing = Array.Exists(levels, static level => level is IComingSoon { IsComingSoon: true });
        if (isComing) HubDebug.Log($"Coming Soon for {kind} {sourceEntry!.Identifier}");
        HubDebug.Log($"Coming Soon State for {sourceEntry?.Identifier} is {isComing}");
        return isComing;
    }

    /// <summary>The one that fits best comes first.</summary>
    public static List<string> GetComingSoonDialogNames(ICatalogProviderEntry? sourceEntry)
    {
        if (sourceEntry is null) return [];
        ICatalogProviderSeriesEntry? series = GetSeries(sourceEntry);
        ICatalogProviderSeasonEntry? season = sourceEntry as ICatalogProviderSeasonEntry
            ?? (sourceEntry as ICatalogProviderEpisodeEntry)?.SeasonEntry
            ?? series?.GetCurrentSeason();
        ICatalogProviderEpisodeEntry? episode = sourceEntry as ICatalogProviderEpisodeEntry ?? season?.GetCurrentEpisode();
        List<string> names = [];
        bool isFirst = episode is not null && episode == season?.GetFirstEpisode();
        if (!isFirst)
        {
            Add(episode);
            names.Add(GetComingSoonAllEpisodesDialogMetaAssetName(series));
        }

        if (!isFirst || season != series?.GetFirstSeason()) Add(season);
        Add(series);
        if (names.Count == 0) HubDebug.Log($"No coming soon for {sourceEntry.Identifier}");
        return names;

        void Add(ICatalogProviderEntry? entry)
        {
            if (entry is not null) names.Add(GetComingSoonDialogMetaAssetName(entry));
        }
    }

    public static string GetDetailsDialogMetaAssetName(ICatalogProviderEntry? entry) => Name(DetailsDialogMetaAssetName, entry);

    public static string GetComingSoonDialogMetaAssetName(ICatalogProviderEntry? entry) => Name(ComingSoonDialogMetaAssetName, entry);

    public static string GetComingSoonAllEpisodesDialogMetaAssetName(ICatalogProviderEntry? entry) =>
        Name(ComingSoonAllEpisodesDialogMetaAssetName, entry is null ? null : GetSeries(entry));

    public static ICatalogProviderSeriesEntry? GetSeries(ICatalogProviderEntry? entry) => entry switch
    {
        ICatalogProviderSeriesEntry series => series,
        ICatalogProviderSeasonEntry season => season.SeriesEntry,
        ICatalogProviderEpisodeEntry episode => episode.SeriesEntry,
        _ => null,
    };

    /// <summary>Shows a page beside the stack of dialogs. The player may have gone back before it comes: then it isn't shown.</summary>
    /// <param name="address">Null for the page that all series share.</param>
    public static void RequestDialog(ICatalogProviderEntry? sourceEntry, Action<EpisodeDetailsDialog>? callback, string? address)
    {
        IHubFlowStateAsync? asked = HubFlow.Instance.CurrentFlowState;
        UIManager.Instance?.ShowDialog<EpisodeDetailsDialog>(
            callback: dialog =>
            {
                if (asked == HubFlow.Instance.CurrentFlowState) callback?.Invoke(dialog);
                else UIManager.Instance?.ReleaseDialog(dialog);
            }, overridePrefabPath: address);
    }

    private static async Task ShowAsync(ICatalogProviderEntry? entry, Action<EpisodeDetailsDialog>? callback)
    {
        IHubFlowStateAsync? asked = HubFlow.Instance.CurrentFlowState;
        string? address = null;
        // The page comes with what the series brings, which the catalog may not show yet.
        Stage.Engine.Current.Assets.Hurry();
        if (entry is not null)
        {
            try
            {
                address = await GetComingSoonDialogAddress(entry);
                if (string.IsNullOrEmpty(address))
                    address = await HubMetaCatalogAssetManager.Instance.GetAddressAsync(entry, GetDetailsDialogMetaAssetName(entry));
            }
            catch (Exception error)
            {
                HubDebug.LogError(error.Message, true);
            }
        }

        // Without a page, presses on tiles would lead nowhere until the player restarts.
        if (string.IsNullOrEmpty(address)) HubDebug.LogError($"No dialog address found for {entry?.Identifier}.", true);
        if (asked == HubFlow.Instance.CurrentFlowState) RequestDialog(entry, callback, string.IsNullOrEmpty(address) ? null : address);
    }

    private static string Name(string pattern, ICatalogProviderEntry? entry) => pattern.Replace("{{id}}", entry?.Identifier);
}
