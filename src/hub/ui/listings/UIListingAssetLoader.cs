using System.Collections.Generic;
using System.Linq;
using System.Threading.Tasks;
using CV.Engine;
using CV.Hub.Core;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces;
using CV.Hub.Core.Util;
using Stage;

namespace CV.Hub.UI;

/// <summary>
/// Puts what a series brings into the places of a tile or page. A place whose asset is missing stays as it is, until the next load.
/// </summary>
public class UIListingAssetLoader : ScriptBehaviour, IDisplayCatalogEntry
{
    /// <summary>In seconds.</summary>
    private const float Patience = 0.5f;

    private readonly HashSet<string> _filled = [];
    private LoadingState _loadingState;
    private bool _isCreated;

    [Authored] public List<UIListingAssetEntry> assetLoadEntries = [];

    public ICatalogProviderEntry? CatalogProviderEntry { get; private set; }

    public bool IsInitialized { get; private set; }

    /// <summary>Pages that aren't tiles begin here. Parts that aren't shown yet load when they are, or once the page has had time to come.</summary>
    public void SetCatalogEntry(ICatalogProviderEntry? entry)
    {
        if (entry is null || IsInitialized) return;
        Initialize(entry);
        if (_isCreated) TryLoad();
        else LoadLater();
    }

    /// <summary>Once.</summary>
    public void Initialize(ICatalogProviderEntry entry)
    {
        if (IsInitialized) return;
        CatalogProviderEntry = entry;
        IsInitialized = true;
    }

    /// <summary>Loads missing assets in all places again: they may come now.</summary>
    public static void LoadMissing()
    {
        List<UIListingAssetLoader> loaders = [];
        Stage.Engine.Current.Scenes.FindAll(loaders, includeInactive: true);
        foreach (UIListingAssetLoader loader in loaders) loader.TryLoad();
    }

    /// <summary>What belongs to another shape of the window is ready when the player gives it that shape.</summary>
    private async void LoadLater()
    {
        await HubAsyncUtil.Until(() => _isCreated, Patience);
        if (!IsAlive) return;
        _isCreated = true;
        TryLoad();
    }

    public void Load() => TryLoad();

    public void TryLoad()
    {
        if (_isCreated && IsInitialized && _loadingState == LoadingState.None) _ = AssetLoader();
    }

    public void Cleanup()
    {
        CatalogProviderEntry = null;
        IsInitialized = false;
    }

    public async Task AssetLoader()
    {
        if (!_isCreated || CatalogProviderEntry is not { } entry || _loadingState != LoadingState.None) return;
        _loadingState = LoadingState.Loading;
        Dictionary<string, UIListingAssetEntry> places = [];
        foreach (UIListingAssetEntry place in assetLoadEntries)
        {
            // One mistake in a template must not cost all pictures.
            if (!places.TryAdd(place.id, place)) HubDebug.LogError($"{SceneObject.Name} has two places for {place.id}. The first one counts.");
        }

        try
        {
            string[] ids = [.. places.Keys.Where(id => !_filled.Contains(id))];
            Dictionary<string, SceneObject?> assets = await HubMetaCatalogAssetManager.Instance.GetAssetsAsync(entry, ids);
            HandleAssetsLoaded(places, assets);
            _filled.UnionWith(ids.Where(id => assets[id] is not null));
            _loadingState = _filled.Count == places.Count ? LoadingState.Loaded : LoadingState.None;
        }
        catch (System.Exception error)
        {
            _loadingState = LoadingState.Error;
            HubDebug.LogError($"The pictures of {entry.Identifier} can't be shown. {error.Message}", true);
        }
    }

    /// <summary>The tile may have gone meanwhile.</summary>
    public void HandleAssetsLoaded(Dictionary<string, UIListingAssetEntry> loadEntries, Dictionary<string, SceneObject?> assetsLoaded)
    {
        foreach ((string id, SceneObject? asset) in assetsLoaded)
        {
            if (asset is not { IsAlive: true }) continue;
            if (!IsAlive || loadEntries.GetValueOrDefault(id)?.target is not { IsAlive: true } target)
            {
                asset.Destroy();
                continue;
            }

            asset.Transform.SetParent(target.Transform, keepWorld: false);
            asset.Get<SeriesWords>()?.Show();
        }
    }

    /// <summary>For developers: what stands in for an asset that a series doesn't have yet.</summary>
    /// <returns>None where the program has none.</returns>
    public async Task<SceneObject?> CreatePlaceHolderAsset(string id)
    {
        SceneObject? placeHolder = await AddressablesManager.LoadAssetAsync<SceneObject>("hub/dev/Content_PlaceHolder_Dev.prefab");
        SceneObject? created = placeHolder?.Copy();
        created?.Get<ContentPlaceHolderBehaviour>()?.Initialize(CatalogProviderEntry, id);
        return created;
    }

    protected override void WhenWoken()
    {
        _isCreated = true;
        TryLoad();
    }

    private enum LoadingState
    {
        None = 0,
        Loading = 1,
        Loaded = 2,
        Error = 3,
    }
}

/// <summary>Where an asset of a series goes.</summary>
[Authored]
public sealed class UIListingAssetEntry
{
    public string id = "";

    public SceneObject? target;

    public string MetaAssetId => id;

    public SceneObject? Target => target;
}
