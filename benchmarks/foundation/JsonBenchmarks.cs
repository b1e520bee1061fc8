/*
 * Compares Json.Read with Newtonsoft.Json on the same text, which is written once when the class
 * is created and so isn't timed. Newtonsoft.Json parses into its own tokens first, so ToValue
 * turns these into plain dictionaries and lists to bring both to a like result.
 */
using System.Collections.Generic;
using System.Linq;
using BenchmarkDotNet.Attributes;
using CV.Core;
using Newtonsoft.Json.Linq;

namespace Lyrra.Benchmarks;

/// <summary>1.3 MB like those of a catalog, read into dictionaries and lists. Target: at most half the time of Newtonsoft.Json.</summary>
[MemoryDiagnoser]
public class JsonBenchmarks
{
    private readonly string _catalog = Json.Write(Enumerable.Range(0, 3000).Select(static i => new Dictionary<string, object?>
    {
        ["type"] = "episode", ["id"] = $"series_{i / 30}_episode_{i}", ["project_name"] = $"project_{i / 30}",
        ["protodata_entrypoint"] = $"episodes/{i}/start", ["sort"] = i, ["weight"] = i / 7.0, ["play_in_portrait"] = i % 2 == 0,
        ["release_date"] = "2026-01-02T03:04:05.678Z", ["strings"] = new[] { "common", $"episode_{i}" }, ["p4_revision"] = null,
        ["platform"] = new Dictionary<string, object?>
        {
            ["android"] = new Dictionary<string, object?> { ["asset_catalog"] = $"https://content/{i}/catalog.json", ["size"] = 1000L * i },
        },
    }).ToArray());

    [Benchmark]
    public object? Read() => Json.Read(_catalog);

    [Benchmark(Baseline = true)]
    public object? Newtonsoft() => ToValue(JToken.Parse(_catalog));

    /// <summary>
    /// Goes down the tree recursively; what is neither map nor list has to be a JValue, whose Value
    /// is null for a JSON null. The cast of map picks one of the two sequences that JObject
    /// implements, which ToDictionary couldn't infer by itself.
    /// </summary>
    private static object? ToValue(JToken token) => token switch
    {
        JObject map => ((IEnumerable<KeyValuePair<string, JToken?>>)map).ToDictionary(entry => entry.Key, entry => ToValue(entry.Value!)),
        JArray list => list.Select(ToValue).ToList(),
        _ => ((JValue)token).Value,
    };
}
