using System;
using System.Collections.Generic;
using System.Linq;
using System.Text.Json;
using BenchmarkDotNet.Attributes;
using CV.Stats;
using Stage;
using Stage.Platform;

namespace Lyrra.Benchmarks;

/// <summary>
/// The text of a batch of 100 events with ten values each. Target: half the time of System.Text.Json at most, and 1.2 times the memory of
/// the finished text.
/// </summary>
[MemoryDiagnoser]
public class StatsBenchmarks
{
    private readonly StatsBody _body = new();
    private Engine _engine = null!;
    private StatsSession _session = null!;
    private AugmentedStatEvent[] _batch = [];

    [GlobalSetup]
    public void SetUp()
    {
        _engine = new Engine(new EngineSettings { Platform = new NullPlatform() });
        _session = new StatsSession("http://stats");
        _batch = [.. Enumerable.Range(0, 100).Select(i => new AugmentedStatEvent(i, 1767323045678, _session, Enumerable.Range(0, 10)
            .ToDictionary(i => $"parameter_{i}", i => i % 3 == 0 ? $"value {i}" : i % 3 == 1 ? (object?)i : i / 7.0)))];
        Console.WriteLine($"Finished text: {2 * Batch()!.Length} bytes");
    }

    [GlobalCleanup]
    public void CleanUp() => _engine.Dispose();

    [Benchmark]
    public string? Batch() => _body.Write(_batch, _session);

    /// <summary>The same text, made the plain way.</summary>
    [Benchmark(Baseline = true)]
    public string SystemTextJson() => JsonSerializer.Serialize(new Dictionary<string, object?>
    {
        ["stats"] = _batch.Select(stat => new Dictionary<string, object?>
        {
            ["stats_sid"] = stat.Session.Sid, ["seq"] = stat.StatId, ["ts"] = stat.Timestamp, ["cat_01"] = "unspecified", ["cat_02"] = "unspecified",
            ["cat_03"] = "unspecified", ["json"] = JsonSerializer.Serialize(stat.Evt),
        }).ToList(),
        ["token"] = _session.Token, ["sid"] = _session.Sid,
    });
}
