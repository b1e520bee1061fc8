using System;
using System.Collections.Generic;
using CV.Hub.App;
using CV.Hub.Behaviours.ActionPaths;
using CV.Hub.Core.DataProviders.Catalog;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces.Properties.Special;
using CV.Hub.Core.Util;
using Stage;
using Stage.Tweens;
using Stage.UI;

namespace CV.Hub.UI;

using Task = System.Threading.Tasks.Task;

public enum ListingsViewType
{
    NONE = 0,
    Billboard = 1,
    Grid = 2,
    Shelf = 3,
}

/// <summary>Fills the catalog page: one story large, and a tile for each.</summary>
public class ListingsView : ScriptBehaviour
{
    /// <summary>Seconds for which the player sees at least that the server is asked: a notice that only flashes up looks like a fault.</summary>
    private const float LeastWait = 0.6f;

    private const float FadeTime = 0.25f;

    private readonly List<ListingViewEntry> _entries = [];
    private readonly Dictionary<ListingsViewType, List<ListingViewEntry>> _entriesByViewType = [];
    private SceneObject? _currentGrid;

    [Authored] public ListingViewEntry? billboardTemplate, gridEntryTemplate;

    [Authored] public TileGridContainer? gridContainerTemplate;

    /// <summary>Takes billboard and grid.</summary>
    [Authored] public Transform? target;

    [Authored] public ListingsDialog? listingsDialog;

    /// <summary>Says that there is nothing to see, and offers to ask again.</summary>
    [Authored] public SceneObject? emptyNotice;

    /// <summary>The notice that stands there until the catalog's answer comes.</summary>
    [Authored] public SceneObject? waitingNotice;

    public bool IsInitialized { get; private set; }

    public bool AreInspectorValuesConfigured =>
        (billboardTemplate, gridContainerTemplate, gridEntryTemplate, target, listingsDialog) is (not null, not null, not null, not null, not null);

    public void Initialize()
    {
        if (IsInitialized)
        {
            HubDebug.LogWarning("ListingsView is already initialized");
            return;
        }

        IsInitialized = true;
        CatalogProvider.Instance.GetCatalog(CreateView, false);
        if (!AreInspectorValuesConfigured) HubDebug.LogError($"{SceneObject.Name}: the template values of the view are not configured.", true);
    }

    /// <summary>Asks the server anew.</summary>
    public void TryAgain()
    {
        ShowNotice(false);
        waitingNotice?.SetActive(true);
        Task pause = HubAsyncUtil.Until(static () => false, LeastWait);
        CatalogProvider.Instance.GetCatalog(async root =>
        {
            await pause;
            Guarded.Run(CreateView, root);
            FadeIn();
        }, true);
    }

    /// <summary>The page may have gone while the catalog was on its way.</summary>
    public void CreateView(ICatalogProviderRootEntry? catalogRoot)
    {
        if (!IsAlive) return;
        waitingNotice?.SetActive(false);
        CreateTileGridContainerView();
        bool isEmpty = catalogRoot is not { Series.Count: > 0 };
        ShowNotice(isEmpty);
        if (isEmpty)
        {
            HubDebug.LogError("Unable to display listings, no entries in CMS catalog", true);
            return;
        }

        foreach (ICatalogProviderSeriesEntry series in catalogRoot!.Series) CreateCatalogEntryViews(series);
        if (!_entriesByViewType.ContainsKey(ListingsViewType.Billboard)) HubDebug.LogError("No billboard created on the landing page.", true);
    }

    protected override void WhenWoken() => Initialize();

    /// <summary>No loading screen lies over the page while its parts fill.</summary>
    private void FadeIn()
    {
        if (target is not { IsAlive: true } || target.SceneObject.Get<CanvasGroup>() is not { } group) return;
        group.Alpha = 0;
        Tween.To(group, Properties.GroupAlpha, 1, FadeTime).InRealTime();
    }

    private void ShowNotice(bool isShown)
    {
        if (emptyNotice is { IsAlive: true } notice) notice.SetActive(isShown);
    }

    private void CreateTileGridContainerView()
    {
        if (_currentGrid is null && gridContainerTemplate is { } template) _currentGrid = template.SceneObject.Copy(target);
        if (_currentGrid is null) HubDebug.LogError("_currentGrid is null");
        else _currentGrid.SetActive(!HubManager.StandaloneLyrraConfig.IsStandAlone);
    }

    private void CreateCatalogEntryViews(ICatalogProviderSeriesEntry series)
    {
        IStandaloneLyrra settings = HubManager.StandaloneLyrraConfig;
        bool isLarge = settings.IsStandAlone
            ? settings.SeriesId is { } id && series.Identifier.Contains(id, StringComparison.Ordinal)
            : series is IShowAsBillboard { ShowAsBillboard: true };
        if (isLarge) CreateViewEntry(ListingsViewType.Billboard, series);
        CreateViewEntry(ListingsViewType.Grid, series);
    }

    private void CreateViewEntry(ListingsViewType type, ICatalogProviderEntry? entry)
    {
        if (entry is null) HubDebug.LogError("catalogProviderEntry is null", true);
        else if (type == ListingsViewType.Billboard && CreateTile(type, billboardTemplate, target, entry) is { } billboard)
            billboard.Transform.SiblingIndex = 0;
        else if (type == ListingsViewType.Grid)
            CreateTile(type, gridEntryTemplate, _currentGrid?.Get<TileGridContainer>()?.Container ?? _currentGrid?.Transform, entry);
        else HubDebug.LogError(type switch
        {
            ListingsViewType.NONE => $"ListingsViewType.NONE for {entry.Identifier}",
            ListingsViewType.Shelf => "ListingsViewType.Shelf type not implemented",
            _ => $"Unhandled type {type}",
        }, true);
    }

    private ListingViewEntry? CreateTile(ListingsViewType type, ListingViewEntry? template, Transform? parent, ICatalogProviderEntry entry)
    {
        if (template?.SceneObject.Copy(parent).Get<ListingViewEntry>() is not { } tile)
        {
            HubDebug.LogError("ListingViewEntry entry is null", true);
            return null;
        }

        if (type == ListingsViewType.Grid) tile.SceneObject.Name = entry.Identifier;
        tile.Initialize(entry, listingsDialog?.ButtonHandler ?? new HubActionPathButtonHandler());
        _entries.Add(tile);
        if (!_entriesByViewType.TryGetValue(type, out List<ListingViewEntry>? tiles)) _entriesByViewType[type] = tiles = [];
        tiles.Add(tile);
        return tile;
    }
}
