using System;
using System.Collections.Generic;
using System.IO;
using System.Linq;
using System.Text;
using CV.Core;
using CV.Hub.Core.DataProviders.Catalog.Models;
using CV.Hub.Core.DataProviders.Progression;
using Lyrra.Workshop.Scenes;
using Stage;
using Node = System.Collections.Generic.Dictionary<string, object?>;

namespace Lyrra.Workshop.Stories;

/// <summary>
/// Writes the catalog of the stories that ship with the program. Its source says what players find: series, seasons and episodes in the form
/// that servers send, of which each episode names its <c>story</c>. All that follows from the stories is filled in, and what is left out has
/// its usual value.
/// <para>
/// The page and picture of a series are in the folder of the story that has its id. An episode's entry point is the
/// address of a chapter, or an <see cref="CV.Hub.Core.EpisodeAssets"/> among the assets of its story.
/// </para>
/// </summary>
internal sealed class StoryCatalog
{
    private const string AnyDay = "0001-01-01T00:00:00.000Z";

    /// <summary>The properties of all entries that have no usual value.</summary>
    private static readonly string[] _common = ["type", "id", "children"];

    private readonly string _folder;
    private readonly Engine _engine;
    private readonly Node _stories;
    private readonly HashSet<string> _ids = [];
    private readonly List<string> _mistakes = [];

    /// <summary>The series that has it.</summary>
    private string? _billboard;

    private StoryCatalog(string folder, Engine engine)
    {
        (_folder, _engine) = (folder, engine);
        _stories = (Node)Json.Read(File.ReadAllText(Path.Combine(folder, "index.json")))!;
    }

    public static string Source { get; } = Path.Combine(StoryFolder.Root, "stories/catalog.json");

    /// <param name="folder">Where the stories were built.</param>
    /// <exception cref="StoryException">Something can't be played. The folder has no catalog then.</exception>
    public static void Build(string source, string folder)
    {
        string target = Path.Combine(folder, "catalog.json");
        File.Delete(target);
        using Engine engine = StoryBuilder.NewEngine();
        var catalog = new StoryCatalog(folder, engine);
        Node root = JsonFile.Read(source).Root;
        foreach (string old in Directory.GetFiles(folder, "assets_chapter_*", SearchOption.AllDirectories)) File.Delete(old);
        foreach (Node series in Children(root)) catalog.CompleteSeries(series);
        string text = Json.Write(root, indent: true);
        if (catalog._mistakes.Count == 0) catalog.Try(text);
        if (catalog._mistakes.Count > 0) throw new StoryException(Path.GetFileName(source), catalog._mistakes.Distinct());
        StoryBuilder.WriteFile(target, Encoding.ASCII.GetBytes(text));
    }

    private static IEnumerable<Node> Children(object? node) => ((node as Node)?.GetValueOrDefault("children") as List<object?> ?? []).OfType<Node>();

    private void CompleteSeries(Node series)
    {
        string id = CheckId(series), assets = $"series/{id}/assets.json";
        string source = StoryFolder.Of(id);
        string? missing = new[] { "series.json", "picture.webp" }.FirstOrDefault(file => !File.Exists(Path.Combine(source, file)));
        if (missing is not null && !series.ContainsKey("platform"))
        {
            _mistakes.Add($"{id}: needs the file stories/{id}/{missing}, which its page shows");
            return;
        }

        if (Directory.Exists(source))
        {
            IEnumerable<string> entries = Children(series).SelectMany(static season => Children(season).Prepend(season))
                .Select(static node => $"{node.GetValueOrDefault("id")}").Distinct();
            StoryBuilder.WriteAssets(
                _engine, id, mistake => mistake.Replace(SeriesFiles.RemindersOf(id), "reminders"), Path.Combine(_folder, assets),
                draft => SeriesFiles.Write(source, id, entries, draft), static _ => "assets.zip");
        }

        CheckStory(id, series.GetValueOrDefault("project_name"));
        Fill(
            series, id,
            ("project_name", ""), ("hub_meta_asset_id", $"Assets/GameData/HUB_assets/{id}_hub_meta_catalog_asset.asset"),
            ("billboard", false), ("fully_released", false), ("release_schedule", "Release_Schedule_Not_Set"),
            ("cdn", new Node()), ("preview", false), ("platform", new Node()));
        if (series["billboard"] is true)
        {
            if (_billboard is not null) _mistakes.Add($"{id}: {_billboard} has the billboard already, the large picture above all others");
            _billboard ??= id;
        }

        assets = FillAndroid(series, id, ("asset_catalog", assets));
        int seasons = 0, episodes = 0;
        foreach (Node season in Children(series))
        {
            Fill(
                season, CheckId(season),
                ("project_name", series.GetValueOrDefault("project_name")), ("hub_meta_asset_id", series["hub_meta_asset_id"]),
                ("sort", ++seasons), ("fully_released", false));
            int place = 0;
            foreach (Node episode in Children(season)) CompleteEpisode(episode, season, ++place, $"s{seasons}_e{++episodes}", assets);
        }
    }

    /// <param name="chapter">Attribution and telemetry read it in the name of the episode's asset catalog, where it counts through the series.</param>
    private void CompleteEpisode(Node episode, Node season, int place, string chapter, string seriesAssets)
    {
        string id = CheckId(episode);
        episode.Remove("story", out object? name);
        if (CheckStory(id, name) is not { } story) return;
        var strings = (List<object?>)story["strings"]!;
        string version = (string)story["version"]!, assets = (string)story["catalog"]!;
        string own = $"{Path.GetDirectoryName(assets)}/assets_chapter_{chapter}_{id}.json";
        File.Copy(Path.Combine(_folder, assets), Path.Combine(_folder, own), overwrite: true);
        Fill(
            episode, id,
            ("protodata_entrypoint", null), ("protodata_prologue_entrypoint", episode.GetValueOrDefault("protodata_entrypoint")),
            ("project_name", name), ("hub_meta_asset_id", season["hub_meta_asset_id"]), ("sort", place),
            ("play_in_portrait", true), ("release_state", "released"), ("release_date", AnyDay),
            ("build_version", typeof(SerializableTypes).Assembly.GetName().Version!.ToString(3)),
            ("p4_revision", version.Split('-')[^1]), ("strings", strings), ("auto_play_next_chapter", false),
            ("children", new List<object?>()), ("platform", new Node()));
        own = FillAndroid(episode, id, ("asset_catalog", own), ("protodata", new Node { [$"{name}"] = new Node { ["data"] = version } }));
        if (own == seriesAssets) _mistakes.Add($"{id}: has the asset catalog of its series, which would lose its pictures when the episode is left");
        if (!File.Exists(Path.Combine(_folder, own))) return;
        var found = (Node)((Node)Json.Read(File.ReadAllText(Path.Combine(_folder, own)))!)["assets"]!;
        CheckEntries(episode, id, $"{name}", found);
        foreach (object? table in episode["strings"] as List<object?> ?? [])
            if (!found.ContainsKey($"{table}_en-US")) _mistakes.Add($"{id}: there is no string table '{table}' in {own}");
    }

    private void CheckEntries(Node episode, string id, string story, Node found)
    {
        string first = $"{episode.GetValueOrDefault("protodata_entrypoint")}", prologue = $"{episode["protodata_prologue_entrypoint"]}";
        IEnumerable<Chapter> written = Story.All.Where(one => one.Project == story).SelectMany(static one => one.Chapters);
        var chapters = new KnownNames("chapter", [.. written.Select(static chapter => chapter.Address)]);
        if (first.Length == 0) _mistakes.Add($"{id}: needs a protodata_entrypoint");
        else if (chapters.Names.Count > 0 && !chapters.Names.Contains(first))
            _mistakes.AddRange(chapters.Without([first]).Select(mistake => $"{id}: {mistake}"));
        else
        {
            foreach (string entry in new[] { first, prologue }.Distinct().Where(entry => !found.ContainsKey(entry)))
            {
                _mistakes.Add(StoryFolder.FileOf(story, entry) is { } file
                    ? $"{id}: needs the file stories/{story}/{file}, which names all that the chapter shows and plays"
                    : $"{id}: there is no asset '{entry}' for the chapter to begin with");
            }
        }
    }

    private string CheckId(Node node)
    {
        string id = $"{node.GetValueOrDefault("id")}";
        // Ids name saves, files and parts of addresses.
        if (id.Length == 0 || !id.All(letter => char.IsAsciiLetterLower(letter) || char.IsAsciiDigit(letter) || letter is '-' or '_'))
            _mistakes.Add($"{id}: an id has lower-case letters, digits, '-' and '_'");
        if (!_ids.Add(id)) _mistakes.Add($"{id}: several entries have this id");
        return id;
    }

    private Node? CheckStory(string id, object? name)
    {
        if (name is null) _mistakes.Add($"{id}: doesn't say to which story it belongs");
        else _mistakes.AddRange(new KnownNames("story", _stories.Keys).Without([$"{name}"]).Select(mistake => $"{id}: {mistake}"));
        return _stories.GetValueOrDefault($"{name}") as Node;
    }

    /// <param name="usual">All that the entry can have, with the values that it has by itself.</param>
    private void Fill(Node node, string id, params ReadOnlySpan<(string Key, object? Value)> usual)
    {
        string[] given = [.. node.Keys.Except(_common)];
        foreach ((string key, object? value) in usual)
        {
            if (node.TryAdd(key, value) || value is not (bool or string or Node or List<object?>) || node[key]?.GetType() == value.GetType()) continue;
            _mistakes.Add($"{id}: {key} can't be {Json.Write(node[key])}. It is something like {Json.Write(value)}");
            node[key] = value;
        }

        string[] keys = [.. usual.ToArray().Select(static one => one.Key)];
        _mistakes.AddRange(new KnownNames("property", keys).Without(given).Select(mistake => $"{id}: {mistake}"));
    }

    /// <returns>The name of the asset catalog.</returns>
    private string FillAndroid(Node node, string id, params ReadOnlySpan<(string Key, object? Value)> values)
    {
        var platform = (Node)node["platform"]!;
        Fill(platform, id, ("android", new Node()));
        var android = (Node)platform["android"]!;
        Fill(android, id, values);
        string catalog = $"{android["asset_catalog"]}";
        if (!File.Exists(Path.Combine(_folder, catalog))) _mistakes.Add($"{id}: there is no asset catalog '{catalog}'");
        return catalog;
    }

    /// <summary>Builds the catalog as the program does. It would complain to players' logs at each start.</summary>
    private void Try(string text)
    {
        TextWriter? output = Log.Output;
        Log.Output = null;
        Log.Written += Note;
        CatalogDataModelFactory.CreateRoot(Json.Read(text), "default_catalog");
        Log.Written -= Note;
        Log.Output = output;
        HubContentProgress.Cleanup();

        void Note(LogEntry line)
        {
            if (line.Kind != LogKind.Log) _mistakes.Add(line.Text);
        }
    }
}
