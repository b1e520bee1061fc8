using System;
using System.Collections.Generic;
using System.Linq;
using System.Threading.Tasks;
using CV.Engine;
using CV.Hub.Core.DataProviders.Catalog.Models;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces;
using CV.Hub.Core.Util;
using CV.Praxel;
using Stage;

namespace CV.Hub.Core;

/// <summary>Each series brings one: a table from ids that all series share to its own assets.</summary>
public interface IHubMetaCatalogAsset
{
    bool IsInitialized { get; }

    void Initialize();

    void Cleanup();

    /// <summary>Null for what the series doesn't bring.</summary>
    string? GetAddress(string id);
}

/// <summary>Gets what a series brings to the hub's screens. Callers get copies of their own.</summary>
public sealed class HubMetaCatalogAssetManager
{
    private static readonly PerHub<HubMetaCatalogAssetManager> _instance = new(static () => new HubMetaCatalogAssetManager(), static old => old.End());

    private readonly List<Operation> _assetHandlers = [];
    private readonly Dictionary<string, Task<IHubMetaCatalogAsset?>> _metaAssetTasks = [];

    private HubMetaCatalogAssetManager()
    {
    }

    public static HubMetaCatalogAssetManager Instance => _instance.Current;

    /// <summary>The table of the entry's series. It is loaded once: only a load that gave none is tried again.</summary>
    public async Task<IHubMetaCatalogAsset?> LoadMetaAsset(ICatalogProviderEntry entry)
    {
        if (IdOf(entry) is not { Length: > 0 } id)
        {
            HubDebug.LogWarning($"{entry.Identifier}'s hub meta asset is null or empty.");
            return null;
        }

        if (!_metaAssetTasks.TryGetValue(id, out Task<IHubMetaCatalogAsset?>? load)) _metaAssetTasks[id] = load = LoadMetaAsset(id);
        IHubMetaCatalogAsset? asset = null;
        try
        {
            asset = await load;
        }
        finally
        {
            if (asset is null && _metaAssetTasks.GetValueOrDefault(id) == load) _metaAssetTasks.Remove(id);
        }

        if (asset is { IsInitialized: false }) asset.Initialize();
        return asset;
    }

    /// <summary>For what the player waits for: a tile of the catalog may have asked for the same table long ago, behind those of other series.</summary>
    public async Task<string?> GetAddressAsync(ICatalogProviderEntry entry, string id)
    {
        if (IdOf(entry) is { } table) Stage.Engine.Current.Assets.AskAgain(table);
        return (await LoadMetaAsset(entry))?.GetAddress(id);
    }

    /// <returns>Null where the series doesn't bring it, or it can't be loaded.</returns>
    public async Task<SceneObject?> GetAssetAsync(ICatalogProviderEntry entry, string id)
    {
        HubDebug.Log($"start {entry.Identifier} load {id} from meta asset");
        SceneObject? asset = null;
        if (await LoadMetaAsset(entry) is not { } series) HubDebug.LogWarning($"{entry} {id} Failed to load meta asset");
        else
        {
            if (series.GetAddress(id) is { Length: > 0 } address) asset = await LoadAssetFromAddress<SceneObject>(address);
            if (asset is null) HubDebug.LogWarning($"{entry} {id} Failed to load");
        }

        HubDebug.Log($"end {entry.Identifier} load {id} from meta asset");
        return asset;
    }

    /// <summary>Loads all assets at the same time.</summary>
    public async Task<Dictionary<string, SceneObject?>> GetAssetsAsync(ICatalogProviderEntry entry, IReadOnlyList<string> ids)
    {
        SceneObject?[] assets = await Task.WhenAll(ids.Select(id => GetAssetAsync(entry, id)));
        return ids.Zip(assets).ToDictionary(static pair => pair.First, static pair => pair.Second);
    }

    /// <summary>The asset stays loaded until <see cref="ReleaseAssets"/>, and the copy until its owner destroys it.</summary>
    public async Task<T?> LoadAssetFromAddress<T>(string address) where T : EngineObject
    {
        Stage.Assets.AssetHandle<T> load = AddressablesManager.LoadAssetAsync<T>(address);
        _assetHandlers.Add(load);
        await load;
        if (load.Result is { } asset) return asset.Copy();
        // There is nothing to hold.
        _assetHandlers.Remove(load);
        AddressablesManager.CancelAssetRequest(load);
        return null;
    }

    /// <summary>Releases the assets that were loaded so far. The tables of the series are still known.</summary>
    public void ReleaseAssets()
    {
        Operation[] loads = [.. _assetHandlers.Where(static load => load.IsDone)];
        _assetHandlers.RemoveAll(static load => load.IsDone);
        foreach (Operation load in loads) AddressablesManager.CancelAssetRequest(load);
    }

    /// <summary>
    /// Unloads the asset catalogs of all series, and forgets what the series bring: that is loaded anew when it is asked for.
    /// </summary>
    public void UnloadAll()
    {
        GameContentManager.UnloadHubCatalogs();
        _metaAssetTasks.Clear();
    }

    private static string? IdOf(ICatalogProviderEntry entry) => ProviderModelUtil.FindFirstImplementor<IHubMetaAssetId>(entry)?.HubMetaAssetId;

    private void End()
    {
        foreach (Operation load in (Operation[])[.. _assetHandlers]) AddressablesManager.CancelAssetRequest(load);
    }

    private async Task<IHubMetaCatalogAsset?> LoadMetaAsset(string id) => await LoadAssetFromAddress<DataAsset>(id) switch
    {
        null => null,
        IHubMetaCatalogAsset asset => asset,
        { } other => throw new InvalidCastException($"{id} is a {other.GetType().Name}, and tells nothing of what a series brings."),
    };
}
