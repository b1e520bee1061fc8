using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces;

namespace CV.Hub.UI;

/// <summary>The same about the episode that comes next.</summary>
public class NextComingSoonFormatter : ComingSoonFormatter
{
    public override void SetCatalogEntry(ICatalogProviderEntry? entry) =>
        base.SetCatalogEntry((entry as ICatalogProviderEpisodeEntry)?.GetNextEpisode() ?? entry);
}
