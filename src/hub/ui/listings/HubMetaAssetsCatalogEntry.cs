using System.Collections.Generic;
using CV.Hub.Core;
using CV.Hub.Core.Util;
using Stage;

namespace CV.Hub.UI;

/// <summary>The table of what a series brings to the hub's screens.</summary>
public class HubMetaAssetsCatalogEntry : DataAsset, IHubMetaCatalogAsset
{
    private readonly Dictionary<string, HubMetaCatalogEntry> _entryLookup = [];

    [Authored] public List<HubMetaCatalogEntry> entries = [];

    [Authored(false)] public bool IsInitialized { get; private set; }

    /// <summary>Once. An id that stands twice must not cost the series all of its pictures: the first counts.</summary>
    public void Initialize()
    {
        if (IsInitialized) return;
        foreach (HubMetaCatalogEntry entry in entries)
        {
            entry.Initialize();
            if (!_entryLookup.TryAdd(entry.Id ?? "", entry)) HubDebug.LogError($"{Name} has the id {entry.Id} twice. The first one counts.");
        }

        IsInitialized = true;
    }

    public string? GetAddress(string id)
    {
        if (!IsInitialized) return null;
        if (_entryLookup.TryGetValue(id.ToLowerInvariant(), out HubMetaCatalogEntry? entry)) return entry.Address;
        HubDebug.LogWarning($"Unable to find by id: {id}");
        return null;
    }

    public void Cleanup()
    {
        if (!IsInitialized) return;
        foreach (HubMetaCatalogEntry entry in _entryLookup.Values) entry.Cleanup();
        _entryLookup.Clear();
        IsInitialized = false;
    }
}

[Authored]
public sealed class HubMetaCatalogEntry
{
    public string? id, address;

    public string? Id => id;

    public string? Address => address;

    public bool IsInitialized { get; private set; }

    public void Initialize()
    {
        if (IsInitialized) return;
        id = id?.ToLowerInvariant();
        IsInitialized = true;
    }

    public void Cleanup() => (id, address, IsInitialized) = (null, null, false);
}
