using System;
using System.Threading.Tasks;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces;
using CV.Hub.Core.Util;
using CV.Praxel;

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
    private static readonly PerHub<ICatalogProvider> _instance = new(
        static () => GameSession.RunOffline ? new CatalogOfflineProvider() : new CatalogRestfulProvider(),
        static old => (old as BaseCatalogProvider)?.Cleanup());

    /// <summary>Made at its first use. It begins to work once the hub has its events.</summary>
    public static ICatalogProvider Instance
    {
        get
        {
            ICatalogProvider current = _instance.Current;
            if (current is BaseCatalogProvider { IsInitialized: false } provider && GameManager.UX?.Manager is { } events) provider.Initialize(events);
            return current;
        }
        set => _instance.Known = value;
    }

    public static bool HasInstance => _instance.Known is not null;

    /// <summary>For a reset of the hub.</summary>
    public static void Cleanup() => _instance.End();
}
