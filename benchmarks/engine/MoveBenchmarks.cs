using System.Numerics;
using BenchmarkDotNet.Attributes;
using Stage;
using Stage.Platform;

namespace Lyrra.Benchmarks;

/// <summary>Moving an object below which nothing is read. Target: the same time however much hangs on it.</summary>
public class MoveBenchmarks
{
    private Engine _engine = null!;
    private Transform _moved = null!;

    [Params(1000, 10_000)]
    public int Below { get; set; }

    [GlobalSetup]
    public void SetUp()
    {
        _engine = new Engine(new EngineSettings { Platform = new NullPlatform() });
        _moved = _engine.Scenes.Create("moved").Transform;
        for (int i = 0; i < Below; i++) _engine.Scenes.Create("below").Transform.SetParent(_moved);
    }

    [GlobalCleanup]
    public void CleanUp() => _engine.Dispose();

    [Benchmark]
    public void Move() => _moved.Position += Vector3.UnitX;
}
