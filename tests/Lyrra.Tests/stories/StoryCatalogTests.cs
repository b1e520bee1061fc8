using System;
using System.Collections.Generic;
using System.IO;
using System.Linq;
using System.Text.RegularExpressions;
using Lyrra.Workshop.Stories;
using Stage.Assets;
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

    /// <summary>In French a space stands before them. One that breaks would let them begin a line.</summary>
    [Fact]
    public void French_signs_stay_with_their_words()
    {
        IEnumerable<string> tables = new[] { StoryFolder.Content, StoryFolder.Of("") }
            .SelectMany(static folder => Directory.EnumerateFiles(folder, "*.json", SearchOption.AllDirectories)).Where(static file => file.EndsWith("fr-FR.json") || file.EndsWith("series.json"));
        string[] lines = [.. tables.SelectMany(static file => File.ReadLines(file).Where(line => file.EndsWith("fr-FR.json") || line.Contains("\"fr-FR\"")))];
        Assert.Contains(lines, static line => line.Contains("\u00a0?"));
        Assert.DoesNotContain(lines, static line => Regex.IsMatch(line, " [?!:;»]|« "));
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
    [InlineData("""{ "type": "episode", "id": "e", "story": "lamp" }""", "e: there is no story 'lamp'. There are: *")]
    [InlineData("""{ "type": "episode", "id": "e", "stori": "lantern" }""", "e: doesn't say to which story it belongs")]
    [InlineData("""{ "type": "episode", "id": "e", "story": "lantern", "protodata_entrypoint": "lantern_begin", "auto_play": true }""", "e: there is no property 'auto_play'. There are: *")]
    [InlineData("""{ "type": "episode", "id": "e", "story": "lantern", "protodata_entrypoint": "lantern_begin", "play_in_portrait": "no" }""",
        "e: play_in_portrait can't be \"no\". It is something like true")]
    [InlineData("""{ "type": "episode", "id": "e", "story": "lantern", "protodata_entrypoint": "gone", "strings": ["lantern", "lamp"] }""",
        "e: there is no chapter 'gone'. There are: lantern_begin, lantern_morning|e: there is no string table 'lamp' in C")]
    [InlineData("""{ "type": "episode", "id": "e", "story": "lantern", "protodata_entrypoint": "lantern_begin", "protodata_prologue_entrypoint": "lantern_noon" }""",
        "e: needs the file stories/lantern/assets/lantern_noon.json, which names all that the chapter shows and plays")]
    [InlineData("""{ "type": "episode", "id": "e", "story": "lantern" }""", "e: needs a protodata_entrypoint")]
    [InlineData("""{ "type": "episode", "id": "e", "story": "lantern", "platform": { "android": { "asset_catalog": "gone.json" } } }""",
        "e: there is no asset catalog 'gone.json'")]
    [InlineData("""
        { "type": "episode", "id": "e", "story": "lantern", "protodata_entrypoint": "marrowfen_local_notification_strings_en-US", "strings": [],
          "platform": { "android": { "asset_catalog": "series/marrowfen/assets.json" } } }
        """, "e: has the asset catalog of its series, which would lose its pictures when the episode is left|e: there is no chapter 'marrowfen_local_notification_strings_en-US'. There are: lantern_begin, lantern_morning")]
    [InlineData("""{ "type": "chapter", "id": "e", "story": "lantern", "protodata_entrypoint": "lantern_begin" }""",
        "HUB: Failed to create child of s|HUB: s has no episodes.")]
    [InlineData(Chapter + ", oops", "source.json, line 3: 'o' is an invalid start of a value*")]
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
            found = error.Message.Replace("lantern/assets_chapter_s1_e1_e.json", "C").Replace("source.json: error: ", "").Replace($"{Path.GetFileName(_folder)}: error: ", "").Replace('\n', '|');
        }
        if (mistakes.EndsWith('*')) Assert.StartsWith(mistakes[..^1], found);
        else Assert.Equal(mistakes, found);
        Assert.Equal(mistakes.Length == 0, File.Exists(target));
    }

    [Fact]
    public void One_series_has_the_billboard_and_each_has_a_page()
    {
        string source = Path.Combine(_folder, "source.json");
        File.WriteAllText(source, """
            { "id": "all", "children": [
                { "type": "series", "id": "marrowfen", "project_name": "marrowfen", "billboard": true }, { "type": "series", "id": "lantern", "project_name": "lantern", "billboard": true },
                { "type": "series", "id": "soup", "project_name": "lantern" } ] }
            """);
        Assert.Equal(
            ["lantern: marrowfen has the billboard already, the large picture above all others", "soup: needs the file stories/soup/series.json, which its page shows"],
            Assert.Throws<StoryException>(() => StoryCatalog.Build(source, _folder)).Message.Replace("source.json: error: ", "").Split('\n'));
    }

    /// <summary>Authors know their files, and not what the build makes of them.</summary>
    [Fact]
    public void An_asset_that_is_missing_is_named_by_its_file()
    {
        string source = Directory.CreateTempSubdirectory().FullName;
        File.WriteAllText(Path.Combine(source, "lantern_begin.json"), """{ "data": "EpisodeAssets", "fields": { "assets": ["lantern_fr-FR", "lantern_sqare", "lantern/plan", "lantern/tune"] } }""");
        File.WriteAllText(Path.Combine(Directory.CreateDirectory(Path.Combine(source, "lantern")).FullName, "tune.mp3"), "");
        File.WriteAllText(Path.Combine(source, "lantern/plan.json"), """{ "objct": {} }""");
        using Stage.Engine engine = StoryBuilder.NewEngine();
        var error = Assert.Throws<ContentException>(() => StoryBuilder.WriteAssets(engine, source, Path.Combine(source, "built/assets.json")));
        Assert.Equal(
            [
                "assets/lantern_begin.json: assets[0]: There is no asset 'lantern_fr-FR': the file texts_fr-FR.json is missing.",
                "assets/lantern_begin.json: assets[1]: There is no asset 'lantern_sqare': the file assets/lantern_sqare.* is missing.",
                "assets/lantern_begin.json: assets[2]: There is no asset 'lantern/plan': plan.json has no \"object\", \"objects\" or \"data\".",
                "assets/lantern_begin.json: assets[3]: There is no asset 'lantern/tune': tune.mp3 is a kind of file that can't be read. Pictures are .jpg, .png or .webp, sounds .ogg or .wav.",
            ],
            error.Mistakes.Select(static mistake => StoryFolder.NameFiles("lantern", mistake)).Order());
        Directory.Delete(source, recursive: true);
    }

    [Fact]
    public void A_file_that_says_nothing_is_one_mistake_however_many_need_it()
    {
        string target = Directory.CreateTempSubdirectory().FullName;
        using Stage.Engine engine = StoryBuilder.NewEngine();
        var error = Assert.Throws<StoryException>(() => StoryBuilder.WriteAssets(engine, "soup", static mistake => mistake, Path.Combine(target, "assets.json"), static draft =>
        {
            foreach (string scene in new[] { "hot", "cold" })
                File.WriteAllText(Path.Combine(draft, $"{scene}.json"), """{ "data": "EpisodeAssets", "fields": { "assets": ["plan"] } }""");
            File.WriteAllText(Path.Combine(draft, "plan.json"), "{}");
        }));
        Assert.Equal("soup: error: There is no asset 'plan': plan.json has no \"object\", \"objects\" or \"data\".", error.Message);
        Directory.Delete(target, recursive: true);
    }

    [Theory]
    [InlineData("assets/sounds/steps.*", "the file is called Steps.ogg, and capital letters count")]
    [InlineData("assets/sounds/tun.*", "the file assets/sounds/tun.* is missing")]
    [InlineData("assets/sets/tune.*", "the file assets/sets/tune.* is missing")]
    public void A_file_that_is_there_is_not_called_missing(string file, string reason)
    {
        string folder = Directory.CreateTempSubdirectory().FullName, sounds = Directory.CreateDirectory(Path.Combine(folder, "assets/sounds")).FullName;
        File.WriteAllText(Path.Combine(sounds, "Steps.ogg"), "");
        Assert.Equal(reason, StoryFolder.Absence(folder, file));
        Directory.Delete(folder, recursive: true);
    }

    [Theory]
    [InlineData("""{ "title": { "en-US": "Soup", "de-DE": "Suppe" }, "text": { "en-US": "Hot." }, "genres": ["comedy"] }""", "Suppe, Hot.")]
    [InlineData("""{ "title": { "en-US": "Soup" }, "text": { "en-US": "Hot.", "de-DE": "Heiß." } }""", "Soup, Heiß.")]
    [InlineData("""{ "title": { "en-US": "Soup" }, "text": "Hot." }""", "series.json: text has to stand between { and }")]
    [InlineData("""{ "title": { "en-US": "Soup", "de": "Suppe" } }""", "series.json: there is no language 'de'. There are: de-DE, ")]
    [InlineData("""{ "title": { "en-US": "Soup" }, "genres": ["comdy"] }""", "series.json: there is no genre 'comdy'. There are: adventure, ")]
    public void What_a_series_lacks_in_a_language_is_read_in_English(string words, string read)
    {
        string source = Directory.CreateTempSubdirectory().FullName;
        File.WriteAllText(Path.Combine(source, "series.json"), words);
        string found;
        try
        {
            SeriesFiles.Write(source, "soup", [], source);
            var table = JsonFile.Read(Path.Combine(source, "series/soup/words_de-DE.json")).Get<Dictionary<string, object?>>("fields", "entries");
            found = $"{table["title"]}, {table["text"]}";
        }
        catch (StoryException error)
        {
            found = error.Message.Replace($"{Path.GetFileName(source)}: error: ", "");
        }

        Assert.StartsWith(read, found);
        Directory.Delete(source, recursive: true);
    }

    /// <summary>All stories, without a catalog.</summary>
    public sealed class BuiltStories : IDisposable
    {
        public BuiltStories() => StoryBuilder.Build(Story.All, Folder);

        public string Folder { get; } = Directory.CreateTempSubdirectory().FullName;

        public void Dispose() => Directory.Delete(Folder, recursive: true);
    }
}
