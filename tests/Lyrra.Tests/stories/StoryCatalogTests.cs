using System;
using System.IO;
using Lyrra.Workshop.Stories;
using Xunit;

namespace Lyrra.Tests.Stories;

/// <summary>The builder makes engines of its own.</summary>
[Collection("Engine")]
public class StoryCatalogTests(StoryCatalogTests.BuiltStories stories) : IClassFixture<StoryCatalogTests.BuiltStories>
{
    private const string Chapter = """{ "type": "episode", "id": "e", "story": "lantern", "protodata_entrypoint": "lantern_begin" }""";

    private readonly string _folder = stories.Folder;

    [Fact]
    public void The_catalog_that_ships_is_sound()
    {
        StoryCatalog.Build(StoryCatalog.Source, _folder);
        Assert.True(File.Exists(Path.Combine(_folder, "catalog.json")));
    }

    [Fact]
    public void Templates_name_the_layers_of_the_program()
    {
        string source = Directory.CreateTempSubdirectory().FullName, catalog = Path.Combine(_folder, "layers/assets.json");
        File.WriteAllText(Path.Combine(source, "floor.json"), """{ "object": { "name": "floor", "layer": "Ground" } }""");
        using Stage.Engine engine = StoryBuilder.NewEngine();
        StoryBuilder.WriteAssets(engine, source, catalog);
        Assert.True(File.Exists(catalog));
        Directory.Delete(source, recursive: true);
    }

    [Theory]
    [InlineData(Chapter, "")]
    [InlineData(Chapter + "," + Chapter, "e: several entries have this id")]
    [InlineData("""{ "type": "episode", "id": "E 1", "story": "lantern", "protodata_entrypoint": "lantern_begin" }""",
        "E 1: an id has lower-case letters, digits, '-' and '_'")]
    [InlineData("""{ "type": "episode", "id": "e", "story": "lamp" }""", "e: there is no story 'lamp'")]
    [InlineData("""{ "type": "episode", "id": "e", "story": "lantern", "protodata_entrypoint": "gone", "strings": ["lantern", "lamp"] }""",
        "e: there is no protodata_entrypoint 'gone' in C|e: there is no protodata_prologue_entrypoint 'gone' in C|e: there is no string table 'lamp' in C")]
    [InlineData("""{ "type": "episode", "id": "e", "story": "lantern", "platform": { "android": { "asset_catalog": "gone.json" } } }""",
        "e: there is no asset catalog 'gone.json'")]
    [InlineData("""
        { "type": "episode", "id": "e", "story": "lantern", "protodata_entrypoint": "marrowfen_local_notification_strings_en-US", "strings": [],
          "platform": { "android": { "asset_catalog": "series/marrowfen/assets.json" } } }
        """, "e: has the asset catalog of its series, which would lose its pictures when the episode is left")]
    [InlineData("""{ "type": "chapter", "id": "e", "story": "lantern", "protodata_entrypoint": "lantern_begin" }""",
        "HUB: Failed to create child of s|HUB: s has no episodes.")]
    [InlineData(Chapter + ", oops", "'o' is an invalid start of a value*")]
    public void Mistakes_stop_the_build_and_name_the_entry(string episodes, string mistakes)
    {
        string source = Path.Combine(_folder, "source.json"), target = Path.Combine(_folder, "catalog.json");
        File.WriteAllText(source, $$"""
            { "id": "all", "children": [ // a comment
                { "type": "series", "id": "marrowfen", "project_name": "lantern", "children": [
                    { "type": "season", "id": "s", "children": [{{episodes}}] } ] } ] }
            """);
        File.WriteAllText(target, "old");
        string found = "";
        try
        {
            StoryCatalog.Build(source, _folder);
        }
        catch (StoryException error)
        {
            found = error.Message.Replace("lantern/assets_chapter_s1_e1_e.json", "C").Replace("source.json: error: ", "").Replace('\n', '|');
        }
        if (mistakes.EndsWith('*')) Assert.StartsWith(mistakes[..^1], found);
        else Assert.Equal(mistakes, found);
        Assert.Equal(mistakes.Length == 0, File.Exists(target));
    }

    /// <summary>All stories, without a catalog.</summary>
    public sealed class BuiltStories : IDisposable
    {
        public BuiltStories() => StoryBuilder.Build(Story.All, Folder);

        public string Folder { get; } = Directory.CreateTempSubdirectory().FullName;

        public void Dispose() => Directory.Delete(Folder, recursive: true);
    }
}
