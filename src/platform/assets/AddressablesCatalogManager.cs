using System;
using System.Collections.Generic;
using System.IO;
using System.Threading;
using System.Threading.Tasks;
using Stage;
using Stage.Assets;

namespace CV.Engine;

/// <summary>The asset catalogs of stories, by the address or path that they were loaded from.</summary>
public static class AddressablesCatalogManager
{
    private static readonly Dictionary<string, AssetCatalog> _catalogs = [];

    /// <summary>Catalogs are removed from any thread, and recorded on the main one.</summary>
    private static readonly Lock _lock = new();

    private static Stage.Engine? _engine;

    private static AssetLibrary Assets => Stage.Engine.Current.Assets;

    /// <summary>
    /// Takes the copy that came with the program, where there is one that can be read. Gives null after a failure, and tells the
    /// callback the same.
    /// </summary>
    public static async Task<AssetCatalog?> LoadContentCatalogAsync(string catalogName, Action<bool>? onCompleteCallback = null)
    {
        AssetCatalog? catalog = null;
        if (catalogName.Length == 0)
        {
            if (AddressablesManager.EnableLog) AddressablesManager.Logger.LogError("Missing catalogName.");
        }
        else
        {
            catalog = await LoadPacked(catalogName) ?? await Load(catalogName);
        }

        if (catalog is not null) Keep(catalogName, catalog);
        if (onCompleteCallback is not null) Guarded.Run(onCompleteCallback, catalog is not null);
        return catalog;
    }

    /// <summary>Removes a catalog: its assets are no longer found.</summary>
    public static void RemoveResourceLocator(string catalogName)
    {
        AssetCatalog? catalog;
        lock (_lock) _catalogs.Remove(catalogName, out catalog);
        if (catalog is null)
        {
            if (AddressablesManager.EnableLog) AddressablesManager.Logger.LogWarning($"Unable to remove content catalog: {catalogName}.");
            return;
        }

        Tell($"Removing content catalog: {catalogName}.");
        Assets.Remove(catalog);
        AddressablesManager.UpdateAddressablesAssetsCache();
    }

    /// <summary>Forgets the names. The assets are still found.</summary>
    public static void UnloadAllCatalogs()
    {
        Tell("Removing all content catalogs.");
        lock (_lock) _catalogs.Clear();
    }

    /// <summary>Whether the program came with a catalog of that file name.</summary>
    public static bool CheckFileExistsInJar(string path) => Assets.IsPacked(Path.Combine("aa", Path.GetFileName(path)));

    private static async Task<AssetCatalog?> LoadPacked(string name)
    {
        if (!name.Contains("https://", StringComparison.Ordinal) || !CheckFileExistsInJar(name)) return null;
        string packed = Path.Combine(Assets.RuntimeFolder, Path.GetFileName(name));
        AddressablesManager.Logger.Log($"LoadContentCatalogAsync: Valid!  Loading! ))))) {packed}");
        return await LoadFrom(packed);
    }

    private static async Task<AssetCatalog?> Load(string name)
    {
        AddressablesManager.Logger.Log($"LoadContentCatalogAsync: Loading catalog from {name}.");
        Tell($"Loading content catalog: {name}.");
        return await LoadFrom(name);
    }

    private static async Task<AssetCatalog?> LoadFrom(string source)
    {
        Operation<AssetCatalog> load = Assets.LoadCatalog(source);
        AssetCatalog? catalog = await load;
        if (catalog is not null) Tell($"LoadContentCatalogAsync: Load completed successfully for content catalog: {source}.");
        else if (AddressablesManager.EnableLog)
            AddressablesManager.Logger.LogWarning($"LoadContentCatalogAsync failed! Error: {load.TryGetDownloadError()}.");
        return catalog;
    }

    private static void Keep(string name, AssetCatalog catalog)
    {
        AssetCatalog? known;
        lock (_lock)
        {
            if (_engine != Stage.Engine.Current)
            {
                // The catalogs of an engine end with it.
                _engine = Stage.Engine.Current;
                _catalogs.Clear();
            }

            // A catalog that is loaded again takes the place of the first.
            _catalogs.Remove(name, out known);
            _catalogs[name] = catalog;
        }

        if (known is not null) Assets.Remove(known);
    }

    private static void Tell(string text)
    {
        if (AddressablesManager.EnableLog) AddressablesManager.Logger.Log(text);
    }
}
