/*
 * Waits in a routine until the catalog provider exists, asks it for the catalog and passes the
 * answer to the handlers found below its object.
 */
using System.Collections;
using System.Collections.Generic;
using CV.Hub.Core.DataProviders.Catalog;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces;
using Stage;

namespace CV.Hub.UI;

/// <summary>Takes the catalog as it comes from the server.</summary>
public interface IDebugCatalogHandler
{
    /// <summary>
    /// The root can be null, as it is passed on unchecked.
    /// </summary>
    void HandleCatalog(ICatalogProviderRootEntry? root);
}

/// <summary>Gives the catalog to all handlers below its object. Offered to developers' scenes.</summary>
public class DebugCatalogManager : ScriptBehaviour
{
    private ICatalogProviderRootEntry? _catalog;
    private Routine? loadingCoroutine;

    public void HandleCatalog(ICatalogProviderRootEntry? root)
    {
        // Stopping the routine ends only the waiting; an answer already asked for can still arrive
        // after the object is destroyed.
        if (!IsAlive) return;
        _catalog = root;
        List<IDebugCatalogHandler> handlers = [];
        // Searched at each catalog, so handlers added since the last one are included.
        SceneObject.GetAllBelow(handlers);
        foreach (IDebugCatalogHandler handler in handlers) handler.HandleCatalog(_catalog);
    }

    public void StopLoading()
    {
        if (loadingCoroutine is { } running) StopRoutine(running);
        loadingCoroutine = null;
    }

    protected override void WhenStarted() => loadingCoroutine = StartRoutine(Load());

    protected override void WhenDestroyed() => StopLoading();

    /// <summary>
    /// Checks once a frame, since the provider may be set up later than this object.
    /// </summary>
    private IEnumerator Load()
    {
        while (CatalogProvider.Instance is null) yield return null;
        CatalogProvider.Instance.GetCatalog(HandleCatalog, false);
    }
}
