using System.Collections.Generic;
using System.Globalization;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces.Properties.ReleaseState;
using CV.Hub.Core.Util;
using Stage.Localization;
using Stage.Text;

namespace CV.Hub.UI;

/// <summary>Facts about an entry of the catalog, for texts.</summary>
public static class DetailsUtil
{
    /// <summary>By the names that texts use. Without a table, words that it has stand as their keys.</summary>
    public static Dictionary<string, object?> CreateDisplayData(
        ICatalogProviderEntry? providerEntry, StringTable? stringTable = null, object? sourceData = null)
    {
        var data = new Dictionary<string, object?>
        {
            ["episode_id"] = null, ["season_id"] = null, ["series_id"] = null, ["episode_number"] = null, ["total_episodes"] = null,
            ["fully_released"] = null, ["release_schedule"] = null, ["release_date"] = "", ["release_month_day"] = "", ["release_month_day_abbr"] = "",
        };
        (ICatalogProviderEpisodeEntry? episode, ICatalogProviderSeasonEntry? season, ICatalogProviderSeriesEntry? series) = providerEntry switch
        {
            ICatalogProviderEpisodeEntry entry => (entry, entry.SeasonEntry, entry.SeriesEntry),
            ICatalogProviderSeasonEntry entry => (entry.GetCurrentEpisode(), entry, entry.SeriesEntry),
            ICatalogProviderSeriesEntry entry => (entry.GetCurrentSeason()?.GetCurrentEpisode(), entry.GetCurrentSeason(), entry),
            _ => default,
        };
        if (episode is null && season is null && series is null)
        {
            HubDebug.LogWarning("providerEntry entry not supported.");
            return data;
        }

        if (episode is IReleaseDate { ReleaseDate: var date })
        {
            CultureInfo culture = Stage.Engine.Current.Localizer.Culture;
            data["release_date"] = date.ToString(culture);
            data["release_month_day"] = date.ToString(WithoutYear(culture.DateTimeFormat), culture);
            data["release_month_day_abbr"] = date.ToString(culture.DateTimeFormat.MonthDayPattern.Replace("MMMM", "MMM"), culture);
        }

        (data["episode_id"], data["season_id"], data["series_id"]) = (episode?.Identifier, season?.Identifier, series?.Identifier);
        data["episode_number"] = (episode as ISort)?.Sort;
        PopulateReleaseInfo(data, season, series, stringTable);
        return data;
    }

    public static void PopulateReleaseInfo(
        IDictionary<string, object?> displayData, ICatalogProviderSeasonEntry? season, ICatalogProviderSeriesEntry? series, StringTable? stringTable)
    {
        bool isFullyReleased = season is IFullyReleased { IsFullyReleased: true };
        int count = season?.Episodes.Count ?? 0;
        string schedule = ((series as IReleaseSchedule)?.ReleaseSchedule ?? default).ToString();
        displayData["fully_released"] = isFullyReleased.ToString();
        if (stringTable is not null)
        {
            SaveLocalizedReleaseData(displayData, count, schedule.ToLowerInvariant(), isFullyReleased, stringTable);
            return;
        }

        displayData["total_episodes"] = isFullyReleased ? count : "shared_released_chapters_ongoing";
        displayData["release_schedule"] = $"shared_{schedule}";
    }

    public static void SaveLocalizedReleaseData(
        IDictionary<string, object?> displayData, int count, string schedule, bool isFullyReleased, StringTable stringTable)
    {
        displayData["total_episodes"] = !isFullyReleased ? Read("shared_released_chapters_ongoing")
            : Read(count == 1 ? "shared_label_chapter_singular" : "shared_label_chapter_plural") is { } chapters ? $"{count} {chapters}" : null;
        displayData["release_schedule"] = Read(isFullyReleased ? "shared_release_schedule_fully_released" : $"shared_{schedule}");

        string? Read(string key) => HubStringLocalizationEvent.GetLocalizedText(stringTable, key);
    }

    public static string? GetUpdatedDisplayText(ICatalogProviderEntry? providerEntry, StringTable? stringTable, string? originalText) =>
        HubDynamicLocStringUtil.ReplaceTokens(originalText, CreateDisplayData(providerEntry, stringTable));

    public static void UpdateDisplayText(ICatalogProviderEntry? providerEntry, MeshText? textField)
    {
        if (textField is { IsAlive: true }) textField.Text = ReplaceVariableTokens(providerEntry, textField.Text) ?? "";
    }

    public static string? ReplaceVariableTokens(ICatalogProviderEntry? providerEntry, string? displayString, object? sourceData = null) =>
        GetUpdatedDisplayText(providerEntry, null, displayString);

    /// <summary>"M/d/yyyy" becomes "M/d".</summary>
    private static string WithoutYear(DateTimeFormatInfo format) => format.ShortDatePattern
        .Replace($"{format.DateSeparator}yyyy", "").Replace($"yyyy{format.DateSeparator}", "");
}
