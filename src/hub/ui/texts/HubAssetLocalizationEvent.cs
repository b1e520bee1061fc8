using System;
using System.Collections.Generic;
using CV.Engine;
using CV.Hub.Core.Util;
using Stage;
using Stage.Localization;

namespace CV.Hub.UI;

/// <summary>
/// Something that differs from language to language: a copy of the template that the table names. Offered to the hub's templates.
/// </summary>
public class HubAssetLocalizationEvent : HubLocalizationEvent
{
    /// <summary>By default the object itself.</summary>
    public Transform? AssetParent;

    /// <summary>Stands in where the language has none.</summary>
    public SceneObject? DefaultAsset;

    private DataAsset? _table;

    public SceneObject? CurrentAsset { get; private set; }

    public Transform? TargetTransform
    {
        get
        {
            Transform? target = AssetParent is { IsAlive: true } parent ? parent : IsAlive ? Transform : null;
            if (target is null) HubDebug.LogWarning("Null transform returned");
            return target;
        }
    }

    /// <param name="loadedCallback">Gets the copy.</param>
    public void GetAsset(AssetTable table, string? entryName, Action<SceneObject> loadedCallback)
    {
        if (string.IsNullOrEmpty(entryName) || table.Entries.GetValueOrDefault(entryName) is not { Length: > 0 } id)
        {
            TableError(table.Name, entryName, "");
            return;
        }

        AddressablesManager.LoadAssetAsync<SceneObject>(id, load =>
        {
            // The player may have chosen another language, or closed the page.
            if (!IsAlive || this.entryName != entryName || table != _table) return;
            if (load.Result?.Copy(TargetTransform) is { } copy) loadedCallback(copy);
            else TableError(table.ToString(), entryName, "");
        });
    }

    /// <param name="asset">Null for the <see cref="DefaultAsset"/>.</param>
    public void UpdateCurrentAsset(SceneObject? asset)
    {
        asset ??= DefaultAsset;
        if (asset == CurrentAsset) return;
        ClearCurrentAsset();
        CurrentAsset = asset;
        if (asset is null) return;
        asset.Transform.SetParent(TargetTransform, keepWorld: false);
        asset.SetActive(true);
    }

    public void ClearCurrentAsset()
    {
        if (CurrentAsset is not { IsAlive: true } current) return;
        current.SetActive(false);
        if (current == DefaultAsset) return;
        current.Destroy();
        CurrentAsset = null;
    }

    protected override void WhenWoken()
    {
        if (AssetParent is not { IsAlive: true }) AssetParent = Transform;
        if (CurrentAsset is not { IsAlive: true }) UpdateCurrentAsset(DefaultAsset);
    }

    protected override void TableError(string? tableName, string? entryName, string? locale)
    {
        base.TableError(tableName ?? "null", entryName ?? "null", locale ?? "null");
        UpdateCurrentAsset(DefaultAsset);
    }

    protected override void HandleTableLoaded(DataAsset? table, string? entryName)
    {
        _table = table;
        if (table is AssetTable assets) GetAsset(assets, entryName, UpdateCurrentAsset);
        else TableError(table?.Name, entryName, "");
    }
}
