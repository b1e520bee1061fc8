using System;
using System.Collections.Generic;
using Stage.Content;

namespace Stage.Assets;

/// <summary>Everything that is loaded by key: from the program's own content folder, and from catalogs that come and go.</summary>
public sealed class AssetLibrary
{
    internal AssetLibrary()
    {
    }

    /// <summary>Textures, fonts, sounds and whatever else isn't written as data.</summary>
    public AssetLoaders Loaders { get; } = new();

    /// <summary>Values of the program's own types in data files.</summary>
    public ValueKinds Values { get; } = new();

    public SceneSettingKinds SceneSettings { get; } = new();

    /// <summary>Where keys are looked up, the newest first. Can be read from any thread.</summary>
    public IReadOnlyList<AssetCatalog> Catalogs { get; } = [];

    /// <summary>
    /// Loads an asset by its exact key. A missing key or a wrong type has failed when this returns, an asset in memory has succeeded;
    /// everything else ends near the beginning of a frame.
    /// </summary>
    public AssetHandle<T> Load<T>(string key) where T : class
    {
        var handle = new AssetHandle<T>(key);
        handle.Fail(new InvalidOperationException($"There is no asset '{key}'."));
        return handle;
    }

    /// <summary>Adds the keys of a catalog, from a path or an address in the web.</summary>
    public Operation<AssetCatalog> LoadCatalog(string pathOrUrl)
    {
        var operation = new Operation<AssetCatalog>();
        operation.Fail(new InvalidOperationException($"There is no catalog '{pathOrUrl}'."));
        return operation;
    }
}
