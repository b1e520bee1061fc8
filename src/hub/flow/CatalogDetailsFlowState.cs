using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces;
using CV.Hub.Core.Flow;

namespace CV.Hub.App.FlowStates;

/// <summary>The page of one story, on top of the catalog.</summary>
public class CatalogDetailsFlowState : BaseStackedDialogHubFlowState
{
    /// <summary>What is shown of the entry that the page was opened for: it, or where the player is in it.</summary>
    public ICatalogProviderEntry? CurrentEpisodeEntry { get; private set; }
}
