using System;
using System.Threading.Tasks;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces;

namespace CV.Hub.Core.DataProviders.Catalog;

public sealed class HubMetaCatalogAssetManager
{
    public static HubMetaCatalogAssetManager Instance => field ??= new();

    public Task<string?> GetAddressAsync(ICatalogProviderEntry? entry, string id) => Task.FromResult<string?>(null);

    public void ReleaseAssets()
    {
    }
}
