using System;
using System.Collections.Generic;
using System.IO;
using System.Linq;
using CV.Core;
using CV.Engine;
using CV.Hub.Core;
using CV.Ivra;
using Lyrra.Tests.Hub;
using Lyrra.Tests.Script;
using Lyrra.Workshop;
using Lyrra.Workshop.Stories;
using Stage;
using Stage.Tests;
using Xunit;
using static Lyrra.Workshop.Terms;

namespace Lyrra.Tests.Simulation;

/// <summary>The first story, from a server: its assets, its texts and its definitions.</summary>
public sealed class StoryContentTests : ContentTest
{
    private static readonly string _served = Path.Combine(AppContext.BaseDirectory, "served");

    private readonly LoopbackServer _server;

    /// <summary>The builder needs an engine of its own, before that of the test.</summary>
    static StoryContentTests() => StoryBuilder.Build(Story.All, _served);

    public StoryContentTests()
    {
        Write("localization/locales.json", """
            { "data": "LocaleSettings", "fields": { "locales": [
                { "code": "en-US" }, { "code": "de-DE" }, { "code": "fr-FR", "fallback": "en-US" } ] } }
            """);
        _server = new LoopbackServer(request =>
        {
            string file = Path.Combine(_served, request.Split(' ')[1][1..]);
            return File.Exists(file) ? LoopbackServer.Answer(File.ReadAllBytes(file)) : LoopbackServer.Answer([], 404);
        });
        GameContentManager.AssetsRoot = _server.Address;
        StringTableManager.Instance.Tables = new EngineStringTables(Engine.Localizer);
        Engine.Steps.Add(FrameSlot.Input, 0, static () => LoadManager.Instance.Update());
    }

    public override void Dispose()
    {
        StringTableManager.Instance.Tables = null;
        GameContentManager.AssetsRoot = null;
        GameProtoData.ClearLoadedData();
        _server.Dispose();
        base.Dispose();
    }

    /// <summary>A missing translation keeps no player away.</summary>
    [Theory]
    [InlineData("en-US", "The keeper")]
    [InlineData("de-DE", "Der Wärter")]
    [InlineData("fr-FR", "The keeper")]
    public void It_comes_and_goes_as_one(string locale, string keeper)
    {
        Engine.Localizer.InitializeNow();
        Engine.Localizer.Selected = Engine.Localizer.Find(locale)!;
        var index = (Dictionary<string, object?>)Json.Read(File.ReadAllText(Path.Combine(_served, "index.json")))!;
        var story = (Dictionary<string, object?>)index["lantern"]!;
        string version = (string)story["version"]!, catalog = GameContentManager.GetURI((string)story["catalog"]!);
        LoadManager manager = LoadManager.Instance;
        LoadManager.Request assets = manager.RequestLoadCatalog(catalog), texts = manager.RequestLoadStringTable("lantern");
        manager.AddDependency(texts, assets);
        Assert.True(Run(assets, texts, manager.RequestLoadProtoData("episode", version)));
        Assert.True(AddressablesManager.Exists("lantern_en-US"));
        Assert.Equal(keeper, StringTableManager.Instance.GetLocalizedString("cast.keeper"));
        Assert.NotNull(ReadSim());

        Assert.True(Run(
            manager.RequestUnloadCatalog(catalog), manager.RequestUnloadStringTable("lantern"), manager.RequestUnloadProtoData("episode")));
        Assert.Null(GameProtoData.LoadedData);
        Assert.DoesNotContain(Engine.Assets.Catalogs, other => other.Source == catalog);

        _server.Dispose();
        Assert.True(Run(manager.RequestLoadProtoData("episode", version)));
        Assert.NotNull(ReadSim());

        static object? ReadSim() =>
            Name("proto_data")["lantern"]["ux_sim"]["sim"].AsExpression().Evaluate(Context.Create(ScriptFunctions.Context).WithProtoData());
    }

    [Fact]
    public void A_catalog_that_is_left_while_it_loads_goes_when_it_comes()
    {
        string catalog = GameContentManager.GetURI("lantern/assets.json");
        LoadManager manager = LoadManager.Instance;
        LoadManager.Request load = manager.RequestLoadCatalog(catalog), unload = manager.RequestUnloadCatalog(catalog);
        using (manager.StartUpdate()) manager.Start(load);
        using (manager.StartUpdate()) manager.Start(unload);
        int before = Engine.Assets.Catalogs.Count;
        RunUntil(() => load.Status == LoadManager.Status.Canceled);
        Assert.Equal(before, Engine.Assets.Catalogs.Count);
        Assert.True(Run(load));
        Assert.False(Run(manager.RequestLoadCatalog(catalog + "x")));
        Assert.Single(TakeLog());
    }

    [Fact]
    public void An_episode_takes_all_with_it_that_was_loaded_before()
    {
        Engine.Localizer.InitializeNow();
        TakeCatalog(1, 2);
        Assert.Equal((true, true, false), (Load(1), Load(2), Load(3)));
        Assert.NotNull(GameProtoData.GetLoadedData("e1"));
        Assert.Equal("The keeper", StringTableManager.Instance.GetLocalizedString("cast.keeper"));
        int catalogs = Engine.Assets.Catalogs.Count;

        // A new catalog comes while the second episode is played.
        TakeCatalog(3, 4);
        Assert.True(End(2));
        Assert.Null(GameProtoData.LoadedData);
        Assert.Equal(catalogs - 1, Engine.Assets.Catalogs.Count);
        Assert.Equal((false, true), (End(1), Load(3)));
    }

    [Fact]
    public void Episodes_that_cannot_be_played_stop_no_others()
    {
        Dictionary<string, object?> broken = Episode(1), doubled = Episode(2);
        ((Dictionary<string, object?>)((Dictionary<string, object?>)broken["platform"]!)["android"]!)["protodata"] = new Dictionary<string, object?>();
        doubled["strings"] = new List<object?>();
        TakeCatalog(broken, Episode(2), doubled, Episode(3));
        Assert.Equal((false, true, true), (Load(1), Load(2), Load(3)));
        TakeLog();
    }

    private static bool Load(int episode) => Wait(complete => GameContentManager.LoadEpisodeContent($"e{episode}", complete));

    private static bool End(int episode) => Wait(complete => GameContentManager.UnloadEpisodeContent($"e{episode}", complete));

    private static bool Wait(Action<Action<bool>> start)
    {
        bool? isDone = null;
        start(outcome => isDone = outcome);
        RunUntil(() => isDone is not null);
        return isDone!.Value;
    }

    private static void TakeCatalog(params int[] episodes) => TakeCatalog([.. episodes.Select(Episode)]);

    private static void TakeCatalog(params Dictionary<string, object?>[] episodes)
    {
        Dictionary<string, object?> series = CatalogNodes.Series("a", true, CatalogNodes.Season("s", 1, true, episodes));
        ((Dictionary<string, object?>)((Dictionary<string, object?>)series["platform"]!)["android"]!)["asset_catalog"] = "";
        int calls = 0;
        GameContentManager.GamesCatalogUpdated(CatalogNodes.Build(CatalogNodes.Root(series))!, 5, count => calls += count);
        RunUntil(() => calls == 10);
    }

    private static Dictionary<string, object?> Episode(int number)
    {
        var story = (Dictionary<string, object?>)((Dictionary<string, object?>)Json.Read(File.ReadAllText(Path.Combine(_served, "index.json")))!)["lantern"]!;
        Dictionary<string, object?> episode = CatalogNodes.Episode($"e{number}", number);
        episode["platform"] = new Dictionary<string, object?>
        {
            ["android"] = new Dictionary<string, object?>
            {
                ["asset_catalog"] = story["catalog"],
                ["protodata"] = new Dictionary<string, object?> { ["lantern"] = new Dictionary<string, object?> { ["data"] = story["version"] } },
            },
        };
        return episode;
    }

    private bool Run(params LoadManager.Request[] requests)
    {
        bool? isDone = null;
        using (LoadManager.Instance.StartUpdate())
        {
            LoadManager.Request parent = LoadManager.Instance.RequestInvoke(request => isDone = request.Status == LoadManager.Status.Completed);
            foreach (LoadManager.Request request in requests) LoadManager.Instance.AddDependency(parent, request);
            LoadManager.Instance.Start(parent);
        }

        RunUntil(() => isDone is not null);
        return isDone!.Value;
    }
}
