using CV.Hub.Behaviours.ActionPaths;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces;
using Stage;
using Stage.Drawing;
using Stage.Tweens;
using Stage.UI;

namespace CV.Hub.UI;

/// <summary>One story on the catalog page, as a tile or large.</summary>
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

/// <summary>Lets the picture of a tile grow a little inside its frame while the pointer is over it.</summary>
public class GrowingPicture : ScriptBehaviour, IEnterHandler, IExitHandler
{
    private const float Growth = 1.03f, Duration = 0.12f;

    [Authored] public Transform? picture;

    public void OnPointerEnter(PointerData data) => Grow(Growth);

    public void OnPointerExit(PointerData data) => Grow(1);

    protected override void WhenDisabled()
    {
        if (picture is not { IsAlive: true }) return;
        Tween.Of(picture).Kill();
        picture.LocalScale = System.Numerics.Vector3.One;
    }

    private void Grow(float scale)
    {
        Tween.Of(picture).Kill();
        Tween.To(picture, Properties.LocalScale, new System.Numerics.Vector3(scale, scale, 1), Duration).InRealTime();
    }
}
