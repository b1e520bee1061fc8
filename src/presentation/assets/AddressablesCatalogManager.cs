using System;
using System.Collections.Generic;
using System.IO;
using System.Threading.Tasks;
using Stage;
using Stage.Assets;

namespace CV.Engine;

/// <summary>The asset catalogs of stories, by the address or path that they were loaded from.</summary>
public static class AddressablesCatalogManager
{
    private static readonly Dictionary<string, AssetCatalog> _catalogs = [];

    private static AssetLibrary Assets => Stage.Engine.Current.Assets;

    /// <summary>
    /// Takes the copy that came with the program, where there is one that can be read. Gives null after a failure, and tells the
    /// callback the same.
    /// </summary>
    public static async Task<AssetCatalog?> LoadContentCatalogAsync(string catalogName, Action<bool>? onCompleteCallback)
    {
        AssetCatalog? catalog = null;
        if (catalogName.Contains("https://") && CheckFileExistsInJar(catalogName))
        {
            string packed = Path.Combine(Assets.RuntimeFolder, Path.GetFileName(catalogName));
            Log.Info($"LoadContentCatalogAsync: Valid!  Loading! ))))) {packed}");
            catalog = await Assets.LoadCatalog(packed);
        }

        if (catalog is null)
        {
            Log.Info($"LoadContentCatalogAsync: Loading catalog from {catalogName}.");
            Operation<AssetCatalog> load = Assets.LoadCatalog(catalogName);
            catalog = await load;
            if (catalog is null) Log.Warning($"LoadContentCatalogAsync failed! Error: {load.Error?.Message}.");
        }

        if (catalog is not null) Keep(catalogName, catalog);
        onCompleteCallback?.Invoke(catalog is not null);
        return catalog;
    }

    /// <summary>Its assets are no longer found.</summary>
    public static void RemoveResourceLocator(string catalogName)
    {
        if (_catalogs.Remove(catalogName, out AssetCatalog? catalog)) Assets.Remove(catalog);
        else Log.Warning($"Unable to remove content catalog: {catalogName}.");
    }

    public static bool CheckFileExistsInJar(string path) => Assets.IsPacked(Path.Combine("aa", Path.GetFileName(path)));

    private static void Keep(string name, AssetCatalog catalog)
    {
        // The same one, loaded again, takes the place of the first.
        if (_catalogs.TryGetValue(name, out AssetCatalog? known)) Assets.Remove(known);
        _catalogs[name] = catalog;
    }
}
