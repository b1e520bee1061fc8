using System.Numerics;
using BenchmarkDotNet.Attributes;
using CV.Praxel;
using Stage;
using Stage.Drawing;
using Stage.Physics;
using Stage.Platform;

namespace Lyrra.Benchmarks;

/// <summary>
/// What the stage does all the time. Targets: an instance out of a filled pool and back, and a frame with 500 shadows of one material, cost
/// no memory.
/// </summary>
[MemoryDiagnoser]
public class StageBenchmarks
{
    private const int Shadowed = 500;

    private Engine _engine = null!;
    private SceneObject _coin = null!;

    [GlobalSetup]
    public void SetUp()
    {
        _engine = new Engine(new EngineSettings { Platform = new NullPlatform() });
        _coin = SceneObject.CreateTemplate("Coin");
        PoolManager.Create(_coin, 10);

        _engine.Scenes.Create("ground").Add<BoxCollider>().Size = new Vector3(1000, 1, 1000);
        var material = new Material(Shader.Find("Unlit"));
        for (int i = 0; i < Shadowed; i++)
        {
            SceneObject shadow = _engine.Scenes.Create("shadow");
            shadow.Transform.Position = new Vector3(i, 1, 0);
            shadow.Add<MeshFilter>().Shape = MeshShape.Quad;
            shadow.Add<MeshRenderer>().SharedMaterial = material;
            shadow.Add<BasicShadow>();
        }
        _engine.Run(frames: 2);
    }

    [GlobalCleanup]
    public void CleanUp() => _engine.Dispose();

    [Benchmark]
    public void Pool() => PoolManager.Release(_coin, PoolManager.Get(_coin));

    [Benchmark]
    public void Shadows() => _engine.Run(frames: 1);
}
