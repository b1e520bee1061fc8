/*
 * Fills two texts with the identifier of a catalog entry and the id of the missing asset, as soon
 * as the object has woken and Initialize has been called.
 */
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces;
using CV.Praxel;
using Stage;
using Stage.Text;

namespace CV.Hub.UI;

/// <summary>Stands where a series has no picture yet, and says which one is missing.</summary>
public class ContentPlaceHolderBehaviour : ScriptBehaviour
{
    [Authored] private MeshText? _titleTMP = null, _bodyTMP = null;

    private ICatalogProviderEntry? _catalogEntry;
    private string? _placeHoldingForAssetId;
    private bool _isCreated;

    public bool IsInitialized { get; private set; }

    /// <summary>
    /// A later call replaces both values and writes them at once if the object has woken.
    /// </summary>
    public void Initialize(ICatalogProviderEntry? entry, string? assetId)
    {
        (_catalogEntry, _placeHoldingForAssetId, IsInitialized) = (entry, assetId, true);
        TryReady();
    }

    /// <summary>
    /// Either order works: the earlier of the two events stops at the guard, the later one writes.
    /// Null values become empty text.
    /// </summary>
    public void TryReady()
    {
        if (!_isCreated || !IsInitialized) return;
        GuiHelper.SetTextSafe(_titleTMP, _catalogEntry?.Identifier ?? "");
        GuiHelper.SetTextSafe(_bodyTMP, _placeHoldingForAssetId ?? "");
    }

    protected override void WhenWoken()
    {
        _isCreated = true;
        TryReady();
    }
}
