using CV.Hub.Behaviours.ActionPaths;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces;
using Stage;

namespace CV.Hub.UI;

/// <summary>A story on the catalog page, as a tile or large.</summary>
public class ListingViewEntry : ScriptBehaviour
{
    private bool _isCreated;

    public ICatalogProviderEntry? CatalogProviderEntry { get; private set; }

    public bool IsInitialized { get; private set; }

    /// <summary>Brings the pictures and words of the series.</summary>
    public UIListingAssetLoader? AssetLoader => SceneObject.Get<UIListingAssetLoader>();

    /// <summary>The first entry stays.</summary>
    public void Initialize(ICatalogProviderEntry entry, HubActionPathButtonHandler buttonHandler)
    {
        if (!IsInitialized)
        {
            CatalogProviderEntry = entry;
            if (AssetLoader is { IsInitialized: false } loader) loader.Initialize(entry);
            DisplayEntryUtil.SetEntryAndButtonHandler(SceneObject, buttonHandler, entry);
            IsInitialized = true;
        }

        TryLoad();
    }

    public void TryLoad()
    {
        if (IsInitialized && _isCreated) AssetLoader?.TryLoad();
    }

    public void Cleanup()
    {
        CatalogProviderEntry = null;
        IsInitialized = false;
        AssetLoader?.Cleanup();
    }

    protected override void WhenWoken()
    {
        _isCreated = true;
        TryLoad();
    }
}
