/*
 * Compares recording an event through the session with serializing the same dictionary by
 * System.Text.Json and writing it to a file. Both benchmarks share one record that never changes.
 * Engine, session and file are made anew for each iteration of 2000 calls, so what one iteration
 * stores does not burden the next.
 */
using System;
using System.Collections.Generic;
using System.IO;
using System.Linq;
using System.Text.Json;
using BenchmarkDotNet.Attributes;
using BenchmarkDotNet.Jobs;
using CV.Praxel.Data;
using Microsoft.Win32.SafeHandles;
using Stage;
using Stage.Platform;

namespace Lyrra.Benchmarks;

/// <summary>
/// Storing an event with ten parameters. Target: 0 bytes, and no slower than System.Text.Json with the same write. One file takes all
/// events of an iteration.
/// </summary>
[MemoryDiagnoser]
[SimpleJob(invocationCount: 2000, iterationCount: 30)]
public class TelemetryBenchmarks
{
    /// <summary>
    /// The payload mixes types by the remainder of i: 0 gives the string "value 0", 1 the integer
    /// 1, 2 the double 2 / 7.0. That makes four strings, three integers and three doubles.
    /// </summary>
    private readonly Dictionary<string, object?> _record = new()
    {
        ["event_name"] = "chapter_start", ["seq"] = 12L, ["timestamp"] = "2026-01-02T03:04:05.1234567Z",
        ["payload"] = Enumerable.Range(0, 10)
            .ToDictionary(i => $"parameter_{i}", i => i % 3 == 0 ? $"value {i}" : i % 3 == 1 ? (object?)i : i / 7.0),
    };

    private Engine _engine = null!;
    private CVKinesisFirehoseSession _session = null!;
    private SafeFileHandle _file = null!;
    /// <summary>
    /// Where the next write begins. RandomAccess keeps no position of its own, so without this each
    /// event would overwrite the one before.
    /// </summary>
    private long _length;

    [IterationSetup]
    public void SetUp()
    {
        _engine = new Engine(new EngineSettings { Platform = new NullPlatform() });
        _session = new CVKinesisFirehoseSession(null);
        // GetTempFileName already creates the file; Create empties it, and DeleteOnClose removes
        // it when CleanUp disposes the handle.
        _file = File.OpenHandle(Path.GetTempFileName(), FileMode.Create, FileAccess.ReadWrite, FileShare.None, FileOptions.DeleteOnClose);
        _length = 0;
    }

    [IterationCleanup]
    public void CleanUp()
    {
        _session.Dispose();
        _engine.Dispose();
        _file.Dispose();
    }

    [Benchmark]
    public void Store() => _session.RecordEvent(_record);

    [Benchmark(Baseline = true)]
    public void SystemTextJson()
    {
        byte[] json = JsonSerializer.SerializeToUtf8Bytes(_record);
        RandomAccess.Write(_file, json, _length);
        _length += json.Length;
    }
}
