using System;
using System.Collections.Generic;
using System.IO;
using Stage;
using Stage.Assets;
using Stage.Device;

namespace CV.Engine;

/// <summary>The keys of all assets, and where files that came from elsewhere are kept.</summary>
public static class AddressablesManager
{
    /// <summary>Replaced as a whole: the main thread reads it while a catalog is being added.</summary>
    private static HashSet<string>? _keys;

    /// <summary>Looks up which keys there are, after catalogs have changed.</summary>
    public static void UpdateAddressablesAssetsCache()
    {
        var keys = new HashSet<string>();
        foreach (AssetCatalog catalog in Stage.Engine.Current.Assets.Catalogs) keys.UnionWith(catalog.Keys);
        _keys = keys;
    }

    public static bool Exists(string key) => (_keys ?? throw new InvalidOperationException("Not initialized")).Contains(key);

    /// <summary>Loads an asset, and calls back when that has ended in any way. The handle is a claim on the asset until it is released.</summary>
    public static AssetHandle<T> LoadAssetAsync<T>(string key_, Action<AssetHandle<T>>? callback_ = null, bool optional_ = false) where T : class
    {
        AssetHandle<T> handle = Stage.Engine.Current.Assets.Load<T>(key_);
        if (handle.Status == OperationStatus.Failed)
            Log.Error($"AddressablesManager: Load failed for \"{key_}\", exception message:\n{handle.Error?.Message}");
        if (callback_ is not null) handle.Completed += _ => callback_(handle);
        return handle;
    }

    /// <summary>Gives the asset back, or ends its load.</summary>
    public static void CancelAssetRequest(Operation? handle_) => handle_?.Release();

    /// <summary>What remains of an address or a path when it becomes a file's name.</summary>
    public static string GetCacheKey(string text)
    {
        int scheme = text.IndexOf("://", StringComparison.Ordinal);
        if (scheme >= 0) return text[(scheme + 3)..];
        string data = Application.DataFolder;
        return text.StartsWith(data) ? $"app_data/{text[Math.Min(text.Length, data.Length + 1)..]}" : text;
    }

    /// <summary>The file for an address or a path in the program's own folder, with "/" between its parts.</summary>
    public static string GetCachePath(string text) =>
        Path.GetFullPath($"{Application.PersistentFolder}/{GetCacheKey(text)}").Replace('\\', '/');
}
