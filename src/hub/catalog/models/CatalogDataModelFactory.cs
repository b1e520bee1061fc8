using System;
using System.Collections.Generic;
using CV.Core;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces;
using CV.Hub.Core.Util;

namespace CV.Hub.Core.DataProviders.Catalog.Models;

/// <summary>Builds the catalog out of what the server sent. A bad node costs nothing but itself, and what is below it.</summary>
public static class CatalogDataModelFactory
{
    /// <summary>The kinds of nodes, by their "type" in any case.</summary>
    private static readonly Dictionary<string, Func<BaseProviderModel>> _types = new(StringComparer.OrdinalIgnoreCase)
    {
        ["season"] = static () => new SeasonProviderModel(),
        ["series"] = static () => new SeriesProviderModel(),
        ["episode"] = static () => new EpisodeProviderModel(),
    };

    /// <param name="value">As <see cref="Json.Read"/> gives it.</param>
    /// <returns>Null for anything but an object or a list.</returns>
    public static ICatalogProviderRootEntry? CreateRoot(object? value, string id)
    {
        var root = new RootProviderModel(id);
        if (root.Initialize(value, null)) return root;
        HubDebug.LogWarning($"Failed to create root {id}");
        return null;
    }

    /// <summary>The entries make themselves known to the parent, and to all that it belongs to. What isn't a T isn't built.</summary>
    internal static void CreateChildren<T>(List<object?> children, ICatalogProviderEntry parent)
    {
        foreach (object? child in children)
        {
            var node = child as Dictionary<string, object?>;
            try
            {
                if (node?.GetValueOrDefault("type") is string name && _types.TryGetValue(name, out Func<BaseProviderModel>? make)
                    && make() is var model && model is T && model.Initialize(node, parent)) continue;
            }
            catch (Exception error)
            {
                HubDebug.LogError($"{node!.GetValueOrDefault("id")} is left out of the catalog. {error.Message}", true);
            }
            HubDebug.LogWarning($"Failed to create child of {parent}");
        }
    }
}

public static class ProviderModelUtil
{
    /// <summary>The entry itself, or the nearest one that it belongs to, which has this property.</summary>
    public static T? FindFirstImplementor<T>(ICatalogProviderEntry? entry) where T : class
    {
        while (entry is not (null or T)) entry = entry.Parent;
        return entry as T;
    }
}
