using System;
using System.Collections.Generic;
using System.IO;
using System.Linq;
using CV.Core;
using CV.Engine;
using CV.Hub.Core;
using CV.Ivra;
using Lyrra.Content;
using Lyrra.Tests.Script;
using Stage;
using Stage.Assets;
using Stage.Tests;
using Xunit;
using static Lyrra.Content.Terms;

namespace Lyrra.Tests.Simulation;

/// <summary>A whole story from a server: its assets, its texts and its definitions.</summary>
public sealed class StoryContentTests : ContentTest
{
    private readonly LoopbackServer _server;

    public StoryContentTests()
    {
        Write("localization/locales.json", """{ "data": "LocaleSettings", "fields": { "locales": [ { "code": "en-US" }, { "code": "de-DE" } ] } }""");
        string source = Path.Combine(Folder, "story"), served = Path.Combine(Folder, "served");
        Directory.CreateDirectory(source);
        File.WriteAllText(Path.Combine(source, "story_en-US.json"), """{ "data": "StringTable", "fields": { "entries": { "hello": "Hello" } } }""");
        new CatalogBuilder(Engine.Assets).Build(source, Path.Combine(served, "catalog.json"));
        File.WriteAllBytes(Path.Combine(served, "v1"), CVSerializer.Serialize(
            new GameProtoData { Extensions = new() { ["demo"] = new ProtoNamed { Name = "hello" } } }, SerializableTypes.Instance).Bytes!);
        _server = new LoopbackServer(request =>
        {
            string file = Path.Combine(served, request.Split(' ')[1][1..]);
            return File.Exists(file) ? LoopbackServer.Answer(File.ReadAllBytes(file)) : LoopbackServer.Answer([], 404);
        });
        GameContentManager.AssetsRoot = _server.Address;
        StringTableManager.Instance.Tables = new EngineStringTables(Engine.Localizer);
        Engine.Steps.Add(FrameSlot.Input, 0, static () => LoadManager.Instance.Update());
    }

    public override void Dispose()
    {
        LoadManager.Instance.Cleanup();
        StringTableManager.Instance.Tables = null;
        GameContentManager.AssetsRoot = null;
        GameProtoData.ClearLoadedData();
        _server.Dispose();
        base.Dispose();
    }

    [Theory]
    [InlineData("en-US")]
    [InlineData("de-DE")]
    public void It_comes_and_goes_as_one(string locale)
    {
        Engine.Localizer.InitializeNow();
        Engine.Localizer.Selected = Engine.Localizer.Find(locale)!;
        string catalog = GameContentManager.GetURI("catalog.json");
        LoadManager manager = LoadManager.Instance;
        for (int i = 0; i < 2; i++)
        {
            LoadManager.Request assets = manager.RequestLoadCatalog(catalog), texts = manager.RequestLoadStringTable("story");
            manager.AddDependency(texts, assets);
            Assert.True(Run(assets, texts, manager.RequestLoadProtoData("episode", "v1")));
            Assert.True(AddressablesManager.Exists("story_en-US"));
            Assert.True(Engine.Localizer.TryGetText("story", "hello", null, out _) || locale != "en-US");
            Assert.Equal("hello", Name("proto_data")["demo"]["name"].AsExpression().Evaluate(Context.Create(ScriptFunctions.Context).WithProtoData()));

            Assert.True(Run(
                manager.RequestUnloadCatalog(catalog), manager.RequestUnloadStringTable("story"), manager.RequestUnloadProtoData("episode")));
            Assert.Null(GameProtoData.LoadedData);
            Assert.DoesNotContain(Engine.Assets.Catalogs, other => other.Source == catalog);
        }

        Assert.Single(_server.Requests, request => request.StartsWith("GET /v1 ", StringComparison.Ordinal));
    }

    [Fact]
    public void A_catalog_that_is_left_while_it_loads_goes_when_it_comes()
    {
        string catalog = GameContentManager.GetURI("catalog.json");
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
