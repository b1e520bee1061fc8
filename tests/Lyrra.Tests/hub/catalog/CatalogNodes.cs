using System.Collections.Generic;
using System.Linq;
using CV.Core;
using CV.Hub.Core.DataProviders.Catalog.Models;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces;

namespace Lyrra.Tests.Hub;

/// <summary>Nodes of a catalog with every key, as a server sends them. Tests change them before they build the catalog.</summary>
internal static class CatalogNodes
{
    public static Dictionary<string, object?> Series(string id, bool isFullyReleased, params Dictionary<string, object?>[] seasons) => new()
    {
        ["type"] = "series",
        ["id"] = id,
        ["project_name"] = "lantern",
        ["hub_meta_asset_id"] = $"{id}/page",
        ["billboard"] = false,
        ["fully_released"] = isFullyReleased,
        ["release_schedule"] = "Release_Schedule_Weekly",
        ["platform"] = Android(("asset_catalog", $"{id}/assets.json")),
        ["cdn"] = new Dictionary<string, object?>(),
        ["preview"] = false,
        ["children"] = seasons.ToList<object?>(),
    };

    public static Dictionary<string, object?> Season(string id, int sort, bool isFullyReleased, params Dictionary<string, object?>[] episodes) => new()
    {
        ["type"] = "season",
        ["id"] = id,
        ["project_name"] = "lantern",
        ["hub_meta_asset_id"] = $"{id}/page",
        ["sort"] = sort,
        ["fully_released"] = isFullyReleased,
        ["children"] = episodes.ToList<object?>(),
    };

    public static Dictionary<string, object?> Episode(string id, int sort, string state = "released") => new()
    {
        ["type"] = "episode",
        ["id"] = id,
        ["protodata_entrypoint"] = "lantern/begin",
        ["protodata_prologue_entrypoint"] = "lantern/prologue",
        ["project_name"] = "lantern",
        ["hub_meta_asset_id"] = $"{id}/page",
        ["sort"] = sort,
        ["play_in_portrait"] = false,
        ["release_state"] = state,
        ["release_date"] = "2024-03-01T17:00:00.000Z",
        ["build_version"] = "1",
        ["p4_revision"] = "2",
        ["strings"] = new List<object?> { "lantern" },
        ["platform"] = Android(
            ("asset_catalog", "lantern/assets.json"),
            ("protodata", new Dictionary<string, object?> { ["lantern"] = new Dictionary<string, object?> { ["data"] = "lantern-1" } })),
        ["auto_play_next_chapter"] = false,
        ["children"] = new List<object?>(),
    };

    public static Dictionary<string, object?> Root(params Dictionary<string, object?>[] series) =>
        new() { ["type"] = "catalog", ["id"] = "all", ["children"] = series.ToList<object?>() };

    /// <summary>Over text, as the catalog comes.</summary>
    public static ICatalogProviderRootEntry? Build(object? nodes) => CatalogDataModelFactory.CreateRoot(Json.Read(Json.Write(nodes)), "default_catalog");

    private static Dictionary<string, object?> Android(params (string Key, object? Value)[] values) =>
        new() { ["android"] = values.ToDictionary(pair => pair.Key, pair => pair.Value) };
}
