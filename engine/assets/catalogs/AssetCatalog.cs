using System.Collections.Generic;
using System.Linq;

namespace Stage.Assets;

/// <summary>The keys that came with one catalog.</summary>
public sealed class AssetCatalog
{
    private readonly Dictionary<string, AssetLocation> _locations = [];
    private readonly Dictionary<string, string> _unreadable = [];

    internal AssetCatalog(string source) => Source = source;

    /// <summary>The path or address that it was loaded from.</summary>
    public string Source { get; }

    /// <summary>All keys. They never change: any thread may read them.</summary>
    public IReadOnlyCollection<string> Keys => _locations.Keys;

    internal IReadOnlyCollection<AssetLocation> Locations => _locations.Values;

    /// <summary>False where the address is taken.</summary>
    internal bool Add(AssetLocation location) => _locations.TryAdd(location.Address, location);

    internal AssetLocation? Find(string key) => _locations.GetValueOrDefault(key);

    /// <summary>A file that is no asset, at the address that it would have.</summary>
    internal void AddUnreadable(string address, string file) => _unreadable.TryAdd(address, file);

    internal string? FindUnreadable(string address) => _unreadable.GetValueOrDefault(address);

    /// <summary>By the address, or by its last part.</summary>
    internal AssetLocation? FindScene(string nameOrAddress) =>
        Find(nameOrAddress) is { Kind: AssetLocation.SceneKind or AssetLocation.DamagedKind } exact ? exact : _locations.Values.FirstOrDefault(location =>
            location.Kind is AssetLocation.SceneKind or AssetLocation.DamagedKind && location.Address.EndsWith($"/{nameOrAddress}"));
}
