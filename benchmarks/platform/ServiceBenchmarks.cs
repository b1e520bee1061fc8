/*
 * Measures one update of the plugin manager after SetUp has put the interconnect component into a
 * scene and given the request manager a response provider; no request is made here, so the update
 * finds none from this benchmark.
 */
using BenchmarkDotNet.Attributes;
using CV.Engine;
using CV.Server;
using Stage;
using Stage.Platform;

namespace Lyrra.Benchmarks;

/// <summary>What the services cost in a frame without work for them. Target: 0 bytes.</summary>
[MemoryDiagnoser]
public class ServiceBenchmarks
{
    private Engine _engine = null!;

    [GlobalSetup]
    public void SetUp()
    {
        _engine = new Engine(new EngineSettings { Platform = new NullPlatform() });
        _engine.Scenes.Create("Root").Add<CVEngineInterconnectComponent>();
        RequestManager.Initialize();
        RequestManager.ResponseProvider = new WWWServerResponseProvider();
    }

    [GlobalCleanup]
    public void CleanUp() => _engine.Dispose();

    [Benchmark]
    public void Frame() => CVPluginManager.Update();
}
