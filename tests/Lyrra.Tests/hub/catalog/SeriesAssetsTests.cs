/*
 * Checks how a series' page, a small table from ids to asset addresses, is loaded, shared, retried
 * and released. The tests write JSON content to a folder, build a catalog of series that names
 * those pages, and ask the asset manager or a tile's loader for addresses and objects. SeriesTable
 * stands at the end of that path: it is the data type the pages name, and it counts how often it
 * is initialized, which shows whether a page was loaded anew. Loads need engine frames, so the
 * tests drive the engine until a task is done.
 */
using System.Collections.Generic;
using System.IO;
using System.Linq;
using System.Threading;
using System.Threading.Tasks;
using CV.Engine;
using CV.Hub.Core;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces;
using CV.Hub.Core.DataProviders.Progression;
using CV.Hub.UI;
using Stage;
using Stage.Assets;
using Stage.Tests;
using Xunit;
using static Lyrra.Tests.Hub.CatalogNodes;

namespace Lyrra.Tests.Hub;

public class SeriesAssetsTests : ContentTest
{
    /// <summary>
    /// Series a has a row for tile, whose file exists, and one for lost, whose file doesn't; series
    /// b has a page without rows. That covers an address that works, one that leads nowhere and
    /// none at all.
    /// </summary>
    public SeriesAssetsTests()
    {
        Write("a/page.json", """{ "data": "SeriesTable", "fields": { "rows": ["tile=a/tile", "lost=a/lost"] } }""");
        Write("a/tile.json", """{ "object": {} }""");
        Write("b/page.json", """{ "data": "SeriesTable" }""");
        AddressablesManager.EnableLog = false;
    }

    private static HubMetaCatalogAssetManager Manager => HubMetaCatalogAssetManager.Instance;

    public override void Dispose()
    {
        HubContentProgress.Cleanup();
        base.Dispose();
    }

    [Fact]
    public void A_series_tells_once_what_it_brings()
    {
        ICatalogProviderSeriesEntry series = Build(Root(Series("a", true, Season("s", 1, true, Episode("e", 1)))))!.Series[0];
        // The counter is static and isn't reset between tests, so only the difference from this
        // value means anything.
        int before = SeriesTable.Initialized;
        // Both questions are put before a frame runs, and they must share one load of the page:
        // the counter rises by one, not two.
        Task<string?>[] addresses = [Manager.GetAddressAsync(series, "tile"), Manager.GetAddressAsync(series, "none")];
        Assert.Equal(["a/tile", null], addresses.Select(Wait));
        Assert.Equal(before + 1, SeriesTable.Initialized);

        Dictionary<string, SceneObject?> assets = Wait(Manager.GetAssetsAsync(series, ["tile", "none", "lost"]));
        // Three values are joined, and the last two are null: none has no row, lost has a row but
        // no file. Hence the two spaces at the end.
        Assert.Equal("tile(Clone)  ", string.Join(' ', assets.Values.Select(static asset => asset?.Name)));
        int held = AddressablesManager.HeldCount;
        // This lets go of held assets, but the copy made from tile lives on and the page stays
        // initialized. Only UnloadAll makes the next question load the page again.
        Manager.ReleaseAssets();
        Assert.True(AddressablesManager.HeldCount < held);
        Assert.True(assets["tile"]!.IsAlive);
        Assert.Equal("a/tile", Wait(Manager.GetAddressAsync(series, "tile")));
        Assert.Equal(before + 1, SeriesTable.Initialized);
        Manager.UnloadAll();
        Assert.Equal("a/tile", Wait(Manager.GetAddressAsync(series, "tile")));
        Assert.Equal(before + 2, SeriesTable.Initialized);
        TakeLog();
    }

    /// <summary>The series' assets may come a little later.</summary>
    [Fact]
    public void What_could_not_be_loaded_is_loaded_again()
    {
        ICatalogProviderSeriesEntry series = Build(Root(Series("b", true, Season("s", 1, true, Episode("e", 1)))))!.Series[0];
        // The value is dropped, so only the act of reading counts. It has to come while the page
        // still exists, before the file is deleted.
        _ = Engine.Assets.Catalogs;
        File.Delete(Path.Combine(Folder, "content/b/page.json"));
        // A failed load must not be remembered as the answer; the same question has to succeed
        // once the file is there.
        Assert.Null(Wait(Manager.GetAddressAsync(series, "tile")));
        Write("b/page.json", """{ "data": "SeriesTable", "fields": { "rows": ["tile=b/tile"] } }""");
        Assert.Equal("b/tile", Wait(Manager.GetAddressAsync(series, "tile")));
        TakeLog();
    }

    [Fact]
    public void A_page_that_the_player_opens_comes_before_the_pictures_of_the_catalog()
    {
        string served = Path.Combine(Folder, "served"), files = Path.Combine(Folder, "files");
        string[] names = [.. Enumerable.Range(10, 20).Select(static i => $"s{i}")];
        foreach (string name in names)
        {
            Directory.CreateDirectory(Path.Combine(files, name));
            // The rows hold no '=', so GetAddress finds nothing for "tile". The null answers at
            // the end therefore come from pages that were loaded.
            File.WriteAllText(Path.Combine(files, name, "page.json"), $$"""{ "data": "SeriesTable", "fields": { "rows": ["{{name}}"] } }""");
        }

        new CatalogBuilder(Engine.Assets).Build(files, Path.Combine(served, "catalog.json"));
        // Declared before the server so that it is disposed after it: the server's handlers wait
        // on this event.
        using var end = new ManualResetEventSlim();
        using var server = new LoopbackServer(request =>
        {
            // "GET /s29/page.json HTTP/1.1" gives "s29/page.json". The catalog itself is answered
            // at once, while every other file is held back until the event is set.
            string file = request.Split(' ')[1][1..];
            if (file != "catalog.json") end.Wait();
            return LoopbackServer.Answer(File.ReadAllBytes(Path.Combine(served, file)));
        });
        Engine.Assets.WaitsForLoads = false;
        Operation<AssetCatalog> catalog = Engine.Assets.LoadCatalog($"{server.Address}/catalog.json");
        RunUntil(() => catalog.IsDone);

        IReadOnlyList<ICatalogProviderSeriesEntry> series =
            Build(Root([.. names.Select(static name => Series(name, true, Season($"{name}-1", 1, true, Episode(name, 1))))]))!.Series;
        Task<string?>[] tiles = [.. series.Select(static one => Manager.GetAddressAsync(one, "tile"))];
        // The catalog's request and eight pages make nine; the other twelve of the twenty pages
        // have to wait their turn.
        RunUntil(() => server.Requests.Count == 9);
        // The last series stands at the end of the queue. No page has been answered yet, so its
        // request can only go out by passing the others, not by taking a place that became free.
        EpisodeDetailsHelper.ShowEpisodeDetailsDialog(series[^1], null);
        RunUntil(() => server.Requests.Any(static request => request.StartsWith("GET /s29/page.json")));

        // Whoever presses Play sees nothing until it is known which loading screen the story has.
        Task<string?> screen = EpisodeFlowStateHelper.GetStoryLoadingDialogAddress(series[0].GetFirstSeason()!.GetFirstEpisode());
        // The server still holds the page of series[0], so this answer must come within 100 frames
        // without it.
        Engine.Run(frames: 100);
        Assert.True(screen.IsCompletedSuccessfully);
        end.Set();
        Assert.All(tiles, static tile => Assert.Null(Wait(tile)));
        TakeLog();
    }

    [Fact]
    public void A_tile_tries_again_what_it_lacks()
    {
        ICatalogProviderSeriesEntry series = Build(Root(Series("a", true, Season("s", 1, true, Episode("e", 1)))))!.Series[0];
        // The file exists while the catalogs are read and is deleted afterwards, so its first load
        // fails and a later one can succeed.
        Write("a/lost.json", """{ "object": {} }""");
        _ = Engine.Assets.Catalogs;
        File.Delete(Path.Combine(Folder, "content/a/lost.json"));
        SceneObject place = Engine.Scenes.Create("tile");
        var loader = place.Add<UIListingAssetLoader>();
        loader.assetLoadEntries = [new() { id = "tile", target = place }, new() { id = "lost", target = place }];
        loader.Initialize(series);
        Assert.Equal("tile(Clone)", Load());
        Write("a/lost.json", """{ "object": {} }""");
        Assert.Equal("tile(Clone) lost(Clone)", Load());
        Assert.Equal("tile(Clone) lost(Clone)", Load());
        TakeLog();

        // Both entries put their copies under the same place, so its children show what has been
        // loaded. The third call proves that nothing is added twice.
        string Load()
        {
            UIListingAssetLoader.LoadMissing();
            Engine.Run(frames: 10);
            return string.Join(' ', place.Transform.Children.Select(static child => child.SceneObject.Name));
        }
    }

    /// <summary>
    /// Result is read only once the task is complete, because blocking on it earlier would stop the
    /// frames that the load needs.
    /// </summary>
    private static T Wait<T>(Task<T> task)
    {
        RunUntil(() => task.IsCompleted);
        return task.Result;
    }

    public sealed class SeriesTable : DataAsset, IHubMetaCatalogAsset
    {
        public List<string> Rows = [];

        public static int Initialized { get; private set; }

        public bool IsInitialized { get; private set; }

        public void Initialize() => (IsInitialized, Initialized) = (true, Initialized + 1);

        public void Cleanup() => IsInitialized = false;

        /// <summary>
        /// A row is "id=address": for "tile" the first five characters of "tile=a/tile" are cut
        /// off, which leaves "a/tile". The '=' belongs to the prefix, so "tile" doesn't match
        /// "tiles=…". The first matching row wins, and without one the answer is null.
        /// </summary>
        public string? GetAddress(string id) => Rows.Find(row => row.StartsWith($"{id}="))?[(id.Length + 1)..];
    }
}
