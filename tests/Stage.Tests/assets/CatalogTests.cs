using System;
using System.Collections.Generic;
using System.IO;
using System.Linq;
using System.Text.Json;
using System.Threading;
using System.Threading.Tasks;
using Stage.Assets;
using Xunit;

namespace Stage.Tests.Assets;

public class CatalogTests : ContentTest
{
    [Fact]
    public void Loads_end_at_once_where_they_can_and_else_in_a_frame()
    {
        Write("note.json", """{ "data": "Note", "fields": { "text": "hello" } }""");
        Write("second.json", """{ "data": "Note" }""");
        Write("studio/tune.mp3", "");
        Write("studio/plan.json", """{ "objcts": [] }""");
        AssetHandle<Note> handle = Engine.Assets.Load<Note>("note");
        Assert.Equal((OperationStatus.None, null), (handle.Status, handle.Result));
        Engine.Run(frames: 1);
        Assert.Equal((OperationStatus.Succeeded, "hello", "note"), (handle.Status, handle.Result!.Text, handle.Key));
        Operation<Note> again = Engine.Assets.Load<Note>("note");
        Assert.Same(handle.Result, again.UntypedResult);

        foreach ((Operation wrong, string reason) in ((Operation, string)[])[
            (Engine.Assets.Load<Note>("Note"), "There is no asset 'Note'."),
            (Engine.Assets.Load<Note>("no\0te"), "There is no asset 'no\0te'."),
            (Engine.Assets.Load<Note>("studio/tune"), "There is no asset 'studio/tune': tune.mp3 is a kind of file that can't be read. Pictures are .jpg, .png or .webp, sounds .ogg or .wav."),
            (Engine.Assets.Load<Note>("studio/plan"), "There is no asset 'studio/plan': plan.json has no \"object\", \"objects\" or \"data\"."),
            (Engine.Assets.Load<SceneObject>("note"), "'note' is a Note, not a SceneObject.")])
        {
            Assert.Equal((OperationStatus.Failed, reason), (wrong.Status, wrong.Error!.Message));
        }

        handle.Release();
        Assert.Equal((false, null), (handle.IsValid, handle.Result));

        Engine.Assets.WaitsForLoads = false;
        AssetHandle<Note> dropped = Engine.Assets.Load<Note>("second"), kept = Engine.Assets.Load<Note>("second");
        dropped.Release();
        while (!kept.IsDone || !dropped.IsDone) Engine.Run(frames: 1);
        Assert.Equal((OperationStatus.Succeeded, OperationStatus.Failed, null), (kept.Status, dropped.Status, dropped.Result));
    }

    [Fact]
    public void The_word_that_says_what_a_file_is_may_come_late()
    {
        Write("long.json", $$$"""{ "about": "{{{new string('é', 10_000)}}}", "more": [ { "data": 1 } ], "data": "Note" }""");
        Write("half.json", $$$"""{ "about": { "text": "{{{new string('x', 4070)}}}" }, "data": "Note" }""");
        Assert.NotNull(Engine.Assets.Load<Note>("long").Wait());
        Assert.NotNull(Engine.Assets.Load<Note>("half").Wait());
    }

    [Fact]
    public void Callers_hear_of_a_load_on_their_own_and_never_while_another_call_waits()
    {
        Write("note.json", """{ "data": "Note" }""");
        for (int i = 0; i < 100; i++) Write($"other {i}.json", """{ "data": "Note" }""");
        List<string> heard = [];
        AssetHandle<Note> note = Engine.Assets.Load<Note>("note");
        note.Completed += _ => heard.Add("first");
        Action<Operation> takenBack = _ => heard.Add("taken back");
        ((Operation)note).Completed += takenBack;
        Go();
        // Only what isn't in memory yet makes a call wait.
        for (int i = 0; i < 100 && !note.IsDone; i++) Engine.Assets.Load<Note>($"other {i}").Wait();
        Assert.True(note.IsDone);
        Assert.Empty(heard);
        note.Completed += _ => heard.Add("late");
        ((Operation)note).Completed -= takenBack;
        Assert.Equal(["late"], heard);
        Engine.Run(frames: 1);
        Assert.Equal(["late", "first", "awaited in True"], heard);

        async void Go()
        {
            await note;
            heard.Add($"awaited in {SynchronizationContext.Current == MainThread.Context}");
        }
    }

    [Fact]
    public void A_catalog_that_is_released_while_it_loads_leaves_no_keys()
    {
        string path = Path.Combine(Folder, "catalog.json");
        File.WriteAllText(path, """{ "assets": { "a": { "type": "Note", "file": "a.json" } } }""");
        Operation<AssetCatalog> load = Engine.Assets.LoadCatalog(path);
        load.Release();
        Engine.Run(frames: 2);
        Assert.Equal((OperationStatus.Failed, 0), (load.Status, Engine.Assets.Catalogs.Count));
    }

    [Fact]
    public void Bundles_are_closed_when_the_engine_ends()
    {
        Write("note.json", """{ "data": "Note" }""");
        string path = Path.Combine(Folder, "catalog.json"), bundle = Path.Combine(Folder, "all.zip");
        new CatalogBuilder(Engine.Assets) { BundleOf = _ => "all.zip" }.Build(Path.Combine(Folder, "content"), path);
        AssetCatalog catalog = LoadCatalog(path);
        Assert.NotNull(Engine.Assets.Load<Note>("note").Wait());
        Assert.Throws<IOException>(Open);
        Engine.Dispose();
        Open();
        GC.KeepAlive(catalog);

        void Open() => File.Open(bundle, FileMode.Open, FileAccess.Read, FileShare.None).Dispose();
    }

    [Fact]
    public void The_newest_catalog_answers_until_it_is_removed()
    {
        string old = Build("old"), young = Build("young");
        Assert.Equal(OperationStatus.Failed, Engine.Assets.Load<Note>("note").Status);
        AssetCatalog first = LoadCatalog(old), second = LoadCatalog(young);
        Assert.Equal(["note"], second.Keys);
        Assert.Equal("young", Engine.Assets.Load<Note>("note").Wait()!.Text);
        Engine.Assets.Remove(second);
        Assert.Equal("old", Engine.Assets.Load<Note>("note").Wait()!.Text);
        Engine.Assets.Remove(first);
        Assert.Equal(OperationStatus.Failed, Engine.Assets.Load<Note>("note").Status);

        string Build(string name)
        {
            string folder = Directory.CreateDirectory(Path.Combine(Folder, name)).FullName;
            File.WriteAllText(Path.Combine(folder, "note.json"), $$"""{ "data": "Note", "fields": { "text": "{{name}}" } }""");
            string catalog = Path.Combine(Folder, "out", $"{name}.json");
            new CatalogBuilder(Engine.Assets) { BundleOf = _ => $"{name}.zip" }.Build(folder, catalog);
            Directory.Delete(folder, recursive: true);
            return catalog;
        }
    }

    /// <summary>A damaged catalog costs time, but no content.</summary>
    [Theory]
    [InlineData("""{ "assets": { "listed": { "type": "Note", "file": "note.json" } } }""", "listed")]
    [InlineData("""{ "assets": { "listed": """, "note")]
    [InlineData("""{ "assets": { "listed": { "type": "Note", "file": "../note.json" } } }""", "note")]
    public void A_release_says_itself_what_it_has(string catalog, string address)
    {
        Write("note.json", """{ "data": "Note", "fields": { "text": "hello" } }""");
        Write(AssetLibrary.OwnCatalog, catalog);
        Assert.Contains(address, Engine.Assets.Catalogs.Single().Keys);
        Assert.Equal(address == "listed" ? 0 : 1, TakeLog().Count);
        Assert.Equal("hello", Engine.Assets.Load<Note>(address).Wait()!.Text);
    }

    [Fact]
    public void What_came_with_the_program_is_there_at_once()
    {
        Write("ui/Box.json", """{ "object": {} }""");
        Write("config.json", """{ "server": "none" }""");
        Write("data.version.txt", "5");
        Write("data.bytes", "01");
        Write("../secret.txt", "hidden");
        Assert.Equal("Box", Engine.Assets.LoadBuiltIn<SceneObject>("ui/Box")!.Name);
        Assert.Null(Engine.Assets.LoadBuiltIn<SceneObject>("config"));
        Assert.Equal(
            ["""{ "server": "none" }""", "5", "01", null, null, null],
            new[] { "config", "data.version", "data", "dat", "gone/config", "../secret" }.Select(Engine.Assets.ReadBuiltInText));
    }

    [Fact]
    public void Loaders_make_other_assets_from_files_and_from_each_other()
    {
        Engine.Assets.Loaders.Add(async load =>
        {
            byte[] bytes = load.ReadBytes();
            Assert.False(MainThread.IsCurrent);
            await load.ToMain();
            Assert.True(MainThread.IsCurrent);
            return new Picture { Size = bytes.Length };
        }, ".pic");
        Engine.Assets.Loaders.Add(async load => new Sprite { Picture = await load.Need<Picture>(load.Address) }, ".pic");
        Write("heart.pic", "12345");
        Write("album.json", """{ "data": "Album", "fields": { "sprite": "heart", "picture": "heart" } }""");
        Album album = Engine.Assets.Load<Album>("album").Wait()!;
        Assert.Equal(5, album.Picture!.Size);
        Assert.Same(album.Picture, album.Sprite!.Picture);
        Assert.Same(album.Picture, Engine.Assets.Load<EngineObject>("heart").Result);
    }

    [Fact]
    public void A_catalog_with_mistakes_is_not_built()
    {
        Write("a.json", """{ "data": "Note", "fields": { "txt": "" } }""");
        Write("a.b.json", """{ "data": "Album", "fields": { "picture": "gone" } }""");
        Write("b.json", """{ "data": "Album", "fields": { "picture": "drawing" } }""");
        Write("drawing.psd", "");
        Write("c.json", """{ "data": "Nothing" }""");
        Write("d.json", """{ "object": """);
        Write("config.json", """{ "server": "none" }""");
        Write("twice.png", "");
        Write("twice.json", """{ "object": {} }""");
        Engine.Assets.Loaders.Add(load => Task.FromResult(new Picture()), ".png");
        string catalog = Path.Combine(Folder, "catalog.json");
        var error = Assert.Throws<ContentException>(() => new CatalogBuilder(Engine.Assets).Build(Path.Combine(Folder, "content"), catalog));
        Assert.Equal(
            [
                "a.b: picture: There is no asset 'gone'.",
                "a: txt: there is no such field.",
                "b: picture: There is no asset 'drawing': drawing.psd is a kind of file that can't be read. Pictures are .jpg, .png or .webp, sounds .ogg or .wav.",
                "c.json: there is no loader for a Nothing.",
                "d.json, line 1: Expected",
                "twice.png: 'twice.json' has the same address.",
            ],
            error.Mistakes.Order(StringComparer.Ordinal).Select(line => line.StartsWith("d.json") ? line[..24] : line));
        Assert.False(File.Exists(catalog));
        Engine.Run(frames: 1);
        TakeLog();
    }

    [Theory]
    [InlineData("../secret.json", null)]
    [InlineData("/etc/passwd", null)]
    [InlineData("C:\\secret", null)]
    [InlineData("a.json", "b/../../c.zip")]
    public void A_catalog_reaches_only_what_lies_below_it(string file, string? bundle)
    {
        string catalog = Path.Combine(Folder, "catalog.json");
        File.WriteAllText(catalog, JsonSerializer.Serialize(new { assets = new { a = new { type = "Note", file, bundle } } }));
        Operation<AssetCatalog> load = Engine.Assets.LoadCatalog(catalog);
        Engine.Run(frames: 1);
        Assert.Contains($"'{bundle ?? file}' isn't a path below the catalog", load.Error!.Message, StringComparison.Ordinal);
    }

    private AssetCatalog LoadCatalog(string path)
    {
        Operation<AssetCatalog> load = Engine.Assets.LoadCatalog(path);
        Engine.Run(frames: 1);
        return load.Result!;
    }

    private sealed class Note : DataAsset
    {
        public string Text = "";
    }

    private sealed class Picture : EngineObject
    {
        public int Size;
    }

    private sealed class Sprite : EngineObject
    {
        public Picture? Picture;
    }

    private sealed class Album : DataAsset
    {
        public Sprite? Sprite;
        public Picture? Picture;
    }
}
