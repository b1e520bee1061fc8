using System;
using System.Collections.Generic;
using System.IO;
using System.Linq;
using System.Text;
using System.Text.Json;
using CV.Core;
using CV.Hub.Core.DataProviders.Catalog.Models;
using CV.Hub.Core.DataProviders.Progression;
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

    private readonly string _folder;
    private readonly Engine _engine;
    private readonly Node _stories;
    private readonly HashSet<string> _ids = [];
    private readonly List<string> _mistakes = [];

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
        object? root = null;
        try
        {
            root = Json.Read(File.ReadAllText(source));
        }
        catch (JsonException error)
        {
            catalog._mistakes.Add(error.Message);
        }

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
        if (Directory.Exists(source))
        {
            string draft = Directory.CreateTempSubdirectory().FullName;
            SeriesFiles.Write(source, id, Children(series).SelectMany(static season => Children(season).Prepend(season)).Select(static node => $"{node.GetValueOrDefault("id")}").Distinct(), draft);
            StoryBuilder.WriteAssets(_engine, draft, Path.Combine(_folder, assets), _ => "assets.zip");
            Directory.Delete(draft, recursive: true);
        }

        Fill(series, ("hub_meta_asset_id", $"Assets/GameData/HUB_assets/{id}_hub_meta_catalog_asset.asset"), ("billboard", false),
            ("fully_released", false), ("release_schedule", "Release_Schedule_Not_Set"), ("cdn", new Node()), ("preview", false));
        assets = FillAndroid(series, id, ("asset_catalog", assets));
        int seasons = 0, episodes = 0;
        foreach (Node season in Children(series))
        {
            CheckId(season);
            Fill(season, ("project_name", series.GetValueOrDefault("project_name")), ("hub_meta_asset_id", series["hub_meta_asset_id"]),
                ("sort", ++seasons), ("fully_released", false));
            int place = 0;
            foreach (Node episode in Children(season)) CompleteEpisode(episode, season, ++place, $"s{seasons}_e{++episodes}", assets);
        }
    }

    /// <param name="chapter">Attribution and telemetry read it in the name of the episode's asset catalog, where it counts through the series.</param>
    private void CompleteEpisode(Node episode, Node season, int place, string chapter, string seriesAssets)
    {
        string id = CheckId(episode);
        if (!episode.Remove("story", out object? name) || _stories.GetValueOrDefault($"{name}") is not Node story)
        {
            _mistakes.Add($"{id}: there is no story '{name}'");
            return;
        }

        var strings = (List<object?>)story["strings"]!;
        string version = (string)story["version"]!, assets = (string)story["catalog"]!;
        string own = $"{Path.GetDirectoryName(assets)}/assets_chapter_{chapter}_{id}.json";
        File.Copy(Path.Combine(_folder, assets), Path.Combine(_folder, own), overwrite: true);
        Fill(episode, ("protodata_prologue_entrypoint", episode.GetValueOrDefault("protodata_entrypoint")), ("project_name", name),
            ("hub_meta_asset_id", season["hub_meta_asset_id"]), ("sort", place), ("play_in_portrait", true), ("release_state", "released"),
            ("release_date", AnyDay), ("build_version", typeof(SerializableTypes).Assembly.GetName().Version!.ToString(3)),
            ("p4_revision", version.Split('-')[^1]), ("strings", strings), ("auto_play_next_chapter", false), ("children", new List<object?>()));
        own = FillAndroid(episode, id, ("asset_catalog", own), ("protodata", new Node { [$"{name}"] = new Node { ["data"] = version } }));
        if (own == seriesAssets) _mistakes.Add($"{id}: has the asset catalog of its series, which would lose its pictures when the episode is left");
        if (!File.Exists(Path.Combine(_folder, own))) return;
        var found = (Node)((Node)Json.Read(File.ReadAllText(Path.Combine(_folder, own)))!)["assets"]!;
        foreach (string key in (string[])["protodata_entrypoint", "protodata_prologue_entrypoint"])
            if (!found.ContainsKey($"{episode[key]}")) _mistakes.Add($"{id}: there is no {key} '{episode[key]}' in {own}");
        foreach (object? table in episode["strings"] as List<object?> ?? [])
            if (!found.ContainsKey($"{table}_en-US")) _mistakes.Add($"{id}: there is no string table '{table}' in {own}");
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

    private static void Fill(Node node, params ReadOnlySpan<(string Key, object? Value)> values)
    {
        foreach ((string key, object? value) in values) node.TryAdd(key, value);
    }

    /// <returns>The name of the asset catalog.</returns>
    private string FillAndroid(Node node, string id, params ReadOnlySpan<(string Key, object? Value)> values)
    {
        Fill(node, ("platform", new Node()));
        var platform = (Node)node["platform"]!;
        Fill(platform, ("android", new Node()));
        var android = (Node)platform["android"]!;
        Fill(android, values);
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
