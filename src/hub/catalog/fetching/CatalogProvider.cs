using System;
using System.Threading.Tasks;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces;

namespace CV.Hub.Core.DataProviders.Catalog;

/// <summary>Brings the catalog of stories, and a newer one from time to time.</summary>
public interface ICatalogProvider
{
    /// <summary>Gives null where there is none.</summary>
    /// <param name="force">Ask for a newer one in any case.</param>
    Task<ICatalogProviderRootEntry?> GetCatalog(bool force);

    /// <inheritdoc cref="GetCatalog(bool)"/>
    void GetCatalog(Action<ICatalogProviderRootEntry?>? callback, bool force);
}

/// <summary>The hub's one provider of the catalog.</summary>
public static class CatalogProvider
{
    /// <summary>None until a provider was set.</summary>
    public static ICatalogProvider? Instance { get; set; }

    public static bool HasInstance => Instance is not null;

    /// <summary>For a reset of the hub.</summary>
    public static void Cleanup() => Instance = null;
}
