using System;
using System.Collections;
using System.Collections.Generic;
using System.Globalization;
using System.Linq;
using CV.Config;
using CV.Core;
using CV.Hub.Core.DataProviders.Catalog;
using CV.Hub.Core.DataProviders.Catalog.Models;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces.PlayerSpecific;
using CV.Hub.UI;
using CV.Praxel;
using Stage;
using Stage.UI;
using Node = System.Collections.Generic.Dictionary<string, object?>;

namespace Gallery;

/// <summary>Opens the hub's catalog, or the page of one of its stories, on entries of a file: without a server, and with nobody signed in.</summary>
internal sealed class CatalogShow : ScriptBehaviour
{
    /// <summary>How many stories there are; the file's are used again and again. 0 for those of the file, -1 for a catalog that didn't come.</summary>
    [Authored] private int _count = 0;

    [Authored] private string _language = "en-US";

    /// <summary>The story whose page lies over the catalog; empty for none.</summary>
    [Authored] private string _story = "";

    /// <summary>The story of which the player has just ended a chapter; empty for none.</summary>
    [Authored] private string _ended = "";

    /// <summary>In units of the canvas.</summary>
    [Authored] private float _scrolled = 0;

    [Authored] private Transform? _stage = null;

    protected override void WhenWoken()
    {
        Engine.Current.Localizer.InitializeNow();
        Engine.Current.Localizer.Selected = Engine.Current.Localizer.Find(_language)!;
        Program.ReadSettings();
        List<Node> given = [.. ((List<object?>)Json.Read(Engine.Current.Assets.ReadBuiltInText("series/catalog")!)!).Cast<Node>()];
        if (_count > 0) given.RemoveAll(static one => one.GetValueOrDefault("art") is false);
        int count = _count == 0 ? given.Count : Math.Max(_count, 0);
        Node[] series = [.. Enumerable.Range(0, count).Select(i => Complete(given[i % given.Count], i / given.Count))];
        ICatalogProviderRootEntry root = CatalogDataModelFactory.CreateRoot(new Node { ["id"] = "gallery", ["children"] = series.ToList<object?>() }, "gallery")!;
        for (int i = 0; i < count; i++) Read(root.Series[i], given[i % given.Count]);
        root.TryUpdateReleaseStates();
        CatalogProvider.Instance = new Provider(_count < 0 ? null : root);
        ScrollView page = Open("Browser/ListingsDialog_R").GetBelow<ScrollView>()!;
        if (_story.Length + _ended.Length == 0)
        {
            Open("../App/HubTopBarDialog");
            Open("../App/HubBottomBarDialog");
        }

        if (_scrolled > 0) StartRoutine(Scroll(page.Content!));
        if (_ended.Length > 0) Open("../Episode/EpisodeCompleteDialog").Get<EpisodeCompleteDialog>()!.ShowEntry(LastRead(root.Series.First(one => one.Identifier == _ended)));
        if (_story.Length > 0) Open("Details/EpisodeDetailsDialogTemplate").Get<EpisodeDetailsDialog>()!.ShowEntry(root.Series.First(one => one.Identifier == _story));
    }

    /// <summary>Makes of a series the node that a server would send.</summary>
    private static Node Complete(Node given, int round)
    {
        string series = (string)given["id"]!, id = round == 0 ? series : $"{series}-{round}";
        int chapters = Convert.ToInt32(given["chapters"], CultureInfo.InvariantCulture), at = Convert.ToInt32(given.GetValueOrDefault("at") ?? 0, CultureInfo.InvariantCulture);
        bool isNew = given.GetValueOrDefault("new") is true, isComplete = given.GetValueOrDefault("soon") is null;
        string meta = $"Assets/GameData/HUB_assets/{series}_hub_meta_catalog_asset.asset";
        List<object?> episodes = [.. Enumerable.Range(1, chapters).Select(object? (chapter) =>
        {
            object? soon = chapter == at || at == 0 ? given.GetValueOrDefault("soon") : null;
            DateTime date = soon is "day" ? LongDay() : default;
            return new Node
            {
                ["type"] = "episode", ["id"] = $"{id}-1-{chapter}", ["project_name"] = id, ["hub_meta_asset_id"] = meta, ["sort"] = chapter, ["play_in_portrait"] = false,
                ["protodata_entrypoint"] = "none", ["protodata_prologue_entrypoint"] = "none", ["strings"] = new List<object?>(), ["build_version"] = "1", ["p4_revision"] = "1",
                ["release_state"] = soon is not null ? "coming_soon" : isNew ? "new_release" : "released", ["release_date"] = date.ToString("yyyy-MM-dd'T'HH:mm:ss.fff'Z'", CultureInfo.InvariantCulture),
                ["auto_play_next_chapter"] = false, ["platform"] = new Node { ["android"] = new Node { ["asset_catalog"] = id, ["protodata"] = new Node() } }, ["children"] = new List<object?>(),
            };
        })];
        return new Node
        {
            ["type"] = "series", ["id"] = id, ["project_name"] = id, ["hub_meta_asset_id"] = meta, ["billboard"] = round == 0 && given.GetValueOrDefault("billboard") is true,
            ["fully_released"] = isComplete, ["release_schedule"] = "Release_Schedule_Weekly", ["cdn"] = new Node(), ["preview"] = false,
            ["platform"] = new Node { ["android"] = new Node { ["asset_catalog"] = id } },
            ["children"] = new List<object?>
            {
                new Node
                {
                    ["type"] = "season", ["id"] = $"{id}-1", ["project_name"] = id, ["hub_meta_asset_id"] = meta, ["sort"] = 1, ["fully_released"] = isComplete, ["children"] = episodes,
                },
            },
        };
    }

    /// <summary>
    /// A day to come whose name takes the most room, so that what fits here fits on all days. That is one late in September, and the catalog
    /// names no day that is almost a year away.
    /// </summary>
    private static DateTime LongDay()
    {
        DateTime now = DateTime.UtcNow;
        var day = new DateTime(now.Year, 9, 28);
        return day > now ? day : new DateTime(now.Year + 1, 9, 12);
    }

    /// <summary>As far as the player has come.</summary>
    private static void Read(ICatalogProviderSeriesEntry series, Node given)
    {
        int at = Convert.ToInt32(given.GetValueOrDefault("at") ?? 0, CultureInfo.InvariantCulture);
        bool isDone = given.GetValueOrDefault("done") is true;
        IReadOnlyList<ICatalogProviderEpisodeEntry> episodes = series.Seasons[0].Episodes;
        for (int i = 0; i < (isDone ? episodes.Count : at); i++)
        {
            var chapter = (IPlayThroughActions)episodes[i];
            chapter.StartNewPlayThrough(restarting: false, children: false);
            if (isDone || i + 1 < at) chapter.EndCurrentPlayThrough(restarting: false, children: false);
        }
    }

    private static ICatalogProviderEpisodeEntry LastRead(ICatalogProviderSeriesEntry series)
    {
        IReadOnlyList<ICatalogProviderEpisodeEntry> episodes = series.Seasons[0].Episodes;
        return episodes.LastOrDefault(static episode => episode is IPlayerState { HasCompleted: true }) ?? episodes[0];
    }

    /// <summary>Once the page has its size.</summary>
    private IEnumerator Scroll(RectTransform content)
    {
        yield return null;
        yield return null;
        content.AnchoredPosition = content.AnchoredPosition with { Y = _scrolled };
    }

    private SceneObject Open(string page)
    {
        SceneObject shown = Engine.Current.Assets.LoadBuiltIn<SceneObject>(page.StartsWith("../") ? $"hub/ui/Dialogs/{page[3..]}.prefab" : $"hub/ui/Dialogs/Listings/{page}.prefab")!.Copy(_stage);
        shown.Get<TransitionManager>()?.RevealImmediate();
        if (shown.Get<CanvasGroup>() is { } group) group.Alpha = 1;
        return shown;
    }

    private sealed class Provider(ICatalogProviderRootEntry? root) : ICatalogProvider
    {
        public System.Threading.Tasks.Task<ICatalogProviderRootEntry?> GetCatalog(bool force) => System.Threading.Tasks.Task.FromResult(root);

        public void GetCatalog(Action<ICatalogProviderRootEntry?>? callback, bool force) => callback?.Invoke(root);
    }

    /// <summary>The program itself doesn't run here.</summary>
    private abstract class Program : GameManager
    {
        public static void ReadSettings() => CurrentConfig = PraxelBuildConfig.LoadBuiltIn(Engine.Current.Assets);
    }
}
