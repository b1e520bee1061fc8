/*
 * Measures the steps from catalog text to a usable model: reading the JSON, building the model
 * from the nodes, and refreshing release states. SetUp does the first two once and keeps the
 * results, so that Build is timed without parsing and Refresh without building. The methods at the
 * end generate the text from the top down, with each level passing its id on to its children.
 */
using System.Linq;
using BenchmarkDotNet.Attributes;
using CV.Core;
using CV.Hub.Core.DataProviders.Catalog.Models;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces;
using Stage;
using Stage.Platform;

namespace Lyrra.Benchmarks;

/// <summary>
/// A catalog of 100 series with 3,600 episodes. Targets: <see cref="Build"/> is no slower than <see cref="ReadText"/>, and
/// <see cref="Refresh"/> allocates nothing.
/// </summary>
[MemoryDiagnoser]
public class CatalogBenchmarks
{
    private Engine _engine = null!;
    private string _text = null!;
    /// <summary>
    /// Shared by all runs of Build, which are alike only as long as building leaves the nodes
    /// unchanged.
    /// </summary>
    private object? _nodes;
    private ICatalogProviderRootEntry _root = null!;

    [GlobalSetup]
    public void SetUp()
    {
        Log.Output = null;
        _engine = new Engine(new EngineSettings { Platform = new NullPlatform() });
        _text = Write(100);
        _nodes = Json.Read(_text);
        _root = Build()!;
    }

    [GlobalCleanup]
    public void CleanUp() => _engine.Dispose();

    [Benchmark(Baseline = true)]
    public object? ReadText() => Json.Read(_text);

    [Benchmark]
    public ICatalogProviderRootEntry? Build() => CatalogDataModelFactory.CreateRoot(_nodes, "default_catalog");

    [Benchmark]
    public void Refresh() => _root.TryUpdateReleaseStates();

    /// <summary>
    /// Each series has 3 seasons of 12 episodes, so 100 series give 3,600 episodes.
    /// </summary>
    internal static string Write(int series) =>
        $$"""{"type":"catalog","id":"all","children":[{{string.Join(',', Enumerable.Range(0, series).Select(Series))}}]}""";

    /// <summary>
    /// The space in "} }" is needed: with two dollar signs, two closing braces in a row end an
    /// interpolation and don't compile as plain text.
    /// </summary>
    private static string Series(int number) => $$"""
        {"type":"series","id":"series{{number}}","project_name":"lantern","hub_meta_asset_id":"series{{number}}/page","billboard":false,
        "fully_released":false,"release_schedule":"Release_Schedule_Weekly","platform":{"android":{"asset_catalog":"series{{number}}/assets.json"} },
        "cdn":{},"preview":false,"children":[{{string.Join(',', Enumerable.Range(1, 3).Select(season => Season($"series{number}-{season}", season)))}}]}
        """;

    private static string Season(string id, int sort) => $$"""
        {"type":"season","id":"{{id}}","project_name":"lantern","hub_meta_asset_id":"{{id}}/page","sort":{{sort}},"fully_released":true,
        "children":[{{string.Join(',', Enumerable.Range(1, 12).Select(episode => Episode($"{id}-{episode}", episode)))}}]}
        """;

    /// <summary>
    /// The id extends that of the season, as in "series0-1-12" for the last episode of the first
    /// season, so ids don't repeat within a catalog.
    /// </summary>
    private static string Episode(string id, int sort) => $$"""
        {"type":"episode","id":"{{id}}","protodata_entrypoint":"begin","protodata_prologue_entrypoint":"begin","project_name":"lantern",
        "hub_meta_asset_id":"page","sort":{{sort}},"play_in_portrait":true,"release_state":"released","release_date":"2024-03-01T17:00:00.000Z",
        "build_version":"1","p4_revision":"2","strings":["lantern"],"platform":{"android":{"asset_catalog":"lantern/assets.json",
        "protodata":{"lantern":{"data":"lantern-0123456789abcdef"} } } },"auto_play_next_chapter":false,"children":[]}
        """;
}
