using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces;
using Stage.Localization;

namespace CV.Hub.UI;

/// <summary>Fills a text with what <see cref="DetailsUtil"/> knows about the entry.</summary>
public class EpisodeDetailsHubStringFormatter : HubStringFormatter, IDisplayCatalogEntry
{
    protected ICatalogProviderEntry? providerEntry;

    public virtual void SetCatalogEntry(ICatalogProviderEntry? entry) => providerEntry = entry;

    public override string? FormatText(StringTable? table, string? text) =>
        providerEntry is null ? text : DetailsUtil.GetUpdatedDisplayText(providerEntry, table, text);
}
