/*
 * Measures LoadManager at rest, with 200 blocked requests, and while it loads a large data set.
 * SetUp serializes 30,000 prototypes and puts them into ProtoDataCache under a fixed version.
 * Episode loads that version through the manager, and Episode_Deserializer reads the same file
 * directly as the baseline. Two managers keep the waiting requests away from the other
 * measurements.
 */
using System;
using System.Collections.Generic;
using System.IO;
using System.Linq;
using System.Threading.Tasks;
using BenchmarkDotNet.Attributes;
using CV.Core;
using CV.Hub.Core;
using CV.Ivra;
using Stage;
using Stage.Platform;

namespace Lyrra.Benchmarks;

/// <summary>
/// What the load manager costs in a frame, and a cached data set of 5 MB through it and without it. Targets: frames allocate nothing,
/// and the set takes at most 1.2 times as long.
/// </summary>
[MemoryDiagnoser]
public class LoadingBenchmarks
{
    private const string Version = "large";

    private readonly LoadManager _manager = new(), _busy = new();
    private Engine _engine = null!;
    private string _path = "";

    [GlobalSetup]
    public void SetUp()
    {
        Log.Output = null;
        _engine = new Engine(new EngineSettings { Platform = new NullPlatform() });
        GameContentManager.AssetsRoot = "https://stories";
        // PadRight makes each name 130 characters long, so the names alone come to 3.9 million
        // characters, the greater part of the set.
        Dictionary<int, IProtoIdentifiable> protos = Enumerable.Range(1, 30_000).ToDictionary(
            id => id, id => (IProtoIdentifiable)new ProtoIdentifiable { ProtoID = id, Name = $"{id}".PadRight(130, '_') });
        using var set = new MemoryStream(CVSerializer.Serialize(new GameProtoData { ProtosByID = protos }, SerializableTypes.Instance)!);
        Console.WriteLine($"// {set.Length} bytes");
        ProtoDataCache.WriteVersion(Version, set);
        _path = ProtoDataCache.PathFromVersion(Version)!;

        // Nothing ever completes this task, so the requests that depend on it stay waiting through
        // the whole run.
        LoadManager.Request never = _busy.RequestAwait(new TaskCompletionSource().Task);
        for (int i = 0; i < 200; i++)
        {
            LoadManager.Request request = _busy.RequestInvoke(static () => { });
            // The dependency is added before the start, since the empty action has nothing else to
            // wait for.
            _busy.AddDependency(request, never);
            _busy.Start(request);
        }
    }

    [GlobalCleanup]
    public void CleanUp() => _engine.Dispose();

    [Benchmark]
    public void Frame() => _manager.Update();

    /// <summary>With 200 requests waiting, all of them looked at.</summary>
    [Benchmark]
    public void Frame_Waiting()
    {
        _busy.RequestFrameUpdate();
        _busy.Update();
    }

    [Benchmark(Baseline = true)]
    public object Episode_Deserializer() =>
        CVDeserializer.Deserialize<GameProtoData>(File.ReadAllBytes(_path), SerializableTypes.Instance)!;

    [Benchmark]
    public object Episode()
    {
        using (_manager.StartUpdate()) _manager.Start(_manager.RequestLoadProtoData("episode", Version));
        // Read between the two scopes: after loading has ended, and before the unload that lets
        // the next run load anew.
        GameProtoData loaded = GameProtoData.LoadedData!;
        using (_manager.StartUpdate()) _manager.Start(_manager.RequestUnloadProtoData("episode"));
        return loaded;
    }
}
