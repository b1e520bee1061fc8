using System;
using System.Collections.Generic;
using CV.Hub.Core;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces.Properties.ReleaseState;
using CV.Hub.Core.DataProviders.CVOrmelle;
using CV.Hub.Core.Managers.Localization;
using CV.Hub.Core.Util;
using Stage;
using Stage.Device;
using Stage.Localization;

namespace CV.Hub.UI;

/// <summary>Changes what the localized text on the same object shows.</summary>
public abstract class HubStringFormatter : ScriptBehaviour
{
    public abstract string? FormatText(StringTable? table, string? text);
}

/// <summary>Shows something of a catalog entry. It gets the entry of the page or tile that it lies in.</summary>
public interface IDisplayCatalogEntry
{
    void SetCatalogEntry(ICatalogProviderEntry? entry);
}

/// <summary>Fills a text with what <see cref="DetailsUtil"/> knows about the entry.</summary>
public class EpisodeDetailsHubStringFormatter : HubStringFormatter, IDisplayCatalogEntry
{
    protected ICatalogProviderEntry? providerEntry;

    public virtual void SetCatalogEntry(ICatalogProviderEntry? entry) => providerEntry = entry;

    public override string? FormatText(StringTable? table, string? text) =>
        providerEntry is null ? text : DetailsUtil.GetUpdatedDisplayText(providerEntry, table, text);
}

/// <summary>Says when something comes, where that is known.</summary>
public class ComingSoonFormatter : EpisodeDetailsHubStringFormatter
{
    /// <summary>A date further away isn't meant seriously.</summary>
    public const int VALID_COMING_SOON_DAYS = 360;

    public string datetime_key = "hub_coming_soon_with_date", no_datetime_key = "hub_coming_soon";

    public override void SetCatalogEntry(ICatalogProviderEntry? entry)
    {
        base.SetCatalogEntry(entry);
        TimeSpan wait = entry is IReleaseDate { ReleaseDate: var date } ? date.ToUniversalTime() - DateTime.UtcNow : default;
        bool hasDate = wait > TimeSpan.Zero && wait < TimeSpan.FromDays(VALID_COMING_SOON_DAYS);
        SceneObject.Get<HubStringLocalizationEvent>()?.ManuallyLocalize(hasDate ? datetime_key : no_datetime_key);
    }
}

/// <summary>The same about the episode that comes next.</summary>
public class NextComingSoonFormatter : ComingSoonFormatter
{
    public override void SetCatalogEntry(ICatalogProviderEntry? entry) =>
        base.SetCatalogEntry((entry as ICatalogProviderEpisodeEntry)?.GetNextEpisode() ?? entry);
}

/// <summary>At the end of an episode: about the next one, or else about this one.</summary>
public class EpisodeCompleteHubStringFormatter : HubStringFormatter, IDisplayCatalogEntry
{
    protected ICatalogProviderEpisodeEntry? currentEpisode, nextEpisode;

    public void SetCatalogEntry(ICatalogProviderEntry? entry)
    {
        if (entry is ICatalogProviderEpisodeEntry episode) (currentEpisode, nextEpisode) = (episode, episode.GetNextEpisode());
    }

    public override string? FormatText(StringTable? table, string? text) =>
        (nextEpisode ?? currentEpisode) is { } episode ? DetailsUtil.GetUpdatedDisplayText(episode, table, text) : text;
}

/// <summary>Fills a text with what is known only while the program runs.</summary>
public class DynamicVariableHubStringFormatter : HubStringFormatter
{
    private readonly Dictionary<string, object?> _dynamicData = [];

    [Authored] private List<DynamicLocVariableMapping> _localVariables = [];

    public override string? FormatText(StringTable? table, string? text)
    {
        foreach (DynamicLocVariableMapping variable in _localVariables)
        {
            if (variable.name.Length > 0) _dynamicData[variable.name] = Find(variable);
            else HubDebug.LogWarning($"Null variable name when trying to load dynamic data on GameObject: {SceneObject.Name}");
        }

        return HubDynamicLocStringUtil.ReplaceTokens(text, _dynamicData);
    }

    private static string? Find(DynamicLocVariableMapping variable) => variable.dataType switch
    {
        DynamicVariableDataType.Static => variable.data,
        DynamicVariableDataType.PlayerID => CVOrmelleManager.SDKState?.CurrentProfile?.playerId ?? variable.data,
        DynamicVariableDataType.CurrentLanguage => LocalizationManager.Instance?.GetLanguage() ?? variable.data,
        DynamicVariableDataType.AppVersion => Application.Version,
        DynamicVariableDataType.StoryVersion => EpisodeFlowStateHelper.CurrentEpisode?.GetVersion() ?? "",
        _ => "",
    };
}

/// <summary>What stands for a word in a text.</summary>
[Authored]
public class DynamicLocVariableMapping
{
    public string name = "";

    /// <summary>The text of a <see cref="DynamicVariableDataType.Static"/> one. For player and language, what stands there while none is known.</summary>
    public string data = "";

    public DynamicVariableDataType dataType;
}

public enum DynamicVariableDataType
{
    Static = 0,
    PlayerID = 1,
    CurrentLanguage = 2,
    AppVersion = 3,
    /// <summary>That of the episode that plays.</summary>
    StoryVersion = 4,
}
