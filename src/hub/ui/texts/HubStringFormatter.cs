using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces;
using Stage;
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
