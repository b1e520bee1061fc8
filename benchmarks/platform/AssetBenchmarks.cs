/*
 * Measures asset lookups and an idle log update against one tiny string table in a temporary
 * folder. SetUp writes the table before it starts the engine, loads it once and starts the log
 * file; the benchmarks then use the same name again and again.
 */
using System.IO;
using BenchmarkDotNet.Attributes;
using CV.Engine;
using Stage;
using Stage.Device;
using Stage.Localization;
using Stage.Platform;

namespace Lyrra.Benchmarks;

/// <summary>What it costs to ask for an asset that is there. Target: 0 bytes for <see cref="Exists"/> and <see cref="MirrorNothing"/>.</summary>
[MemoryDiagnoser]
public class AssetBenchmarks
{
    private Engine _engine = null!;
    private string _folder = null!;
    /// <summary>
    /// Result of the first load, which is not released here, so LoadAndRelease asks for an asset
    /// that has been loaded before.
    /// </summary>
    private StringTable? _kept;

    [GlobalSetup]
    public void SetUp()
    {
        _folder = Directory.CreateTempSubdirectory().FullName;
        Directory.CreateDirectory(Path.Combine(_folder, "content"));
        File.WriteAllText(Path.Combine(_folder, "content", "texts.json"), """{ "data": "StringTable", "fields": { "entries": { } } }""");
        Log.Output = null;
        _engine = new Engine(new EngineSettings { Platform = new NullPlatform(), Application = new ApplicationSettings { DataFolder = _folder } });
        AddressablesManager.EnableLog = false;
        _kept = AddressablesManager.LoadAssetAsync<StringTable>("texts").Wait();
        LogToFile.StartLog(new FileInfo(Path.Combine(_folder, "run.log")), LogToFile.Options.Default);
    }

    [GlobalCleanup]
    public void CleanUp()
    {
        _engine.Dispose();
        Directory.Delete(_folder, recursive: true);
    }

    [Benchmark]
    public bool Exists() => AddressablesManager.Exists("texts");

    /// <summary>
    /// Each request is cancelled at once, so that requests do not add up over the many calls of a
    /// run.
    /// </summary>
    [Benchmark]
    public void LoadAndRelease() => AddressablesManager.CancelAssetRequest(AddressablesManager.LoadAssetAsync<StringTable>("texts"));

    [Benchmark]
    public void MirrorNothing() => LogToFile.Update();
}
