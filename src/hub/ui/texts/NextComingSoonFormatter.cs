using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces;

namespace CV.Hub.UI;

/// <summary>Says when the next episode comes, where that is known.</summary>
public class NextComingSoonFormatter : ComingSoonFormatter
{
    public override void SetCatalogEntry(ICatalogProviderEntry? entry) =>
        base.SetCatalogEntry((entry as ICatalogProviderEpisodeEntry)?.GetNextEpisode() ?? entry);
}
