using System;
using System.Numerics;
using BenchmarkDotNet.Attributes;
using CV.Core;
using CV.Ivra;
using CV.Praxel;
using Stage;
using Stage.Drawing;
using Stage.Physics;
using Stage.Platform;

namespace Lyrra.Benchmarks;

/// <summary>
/// What the stage does all the time. Targets: an instance out of a filled pool and back, a frame with 500 shadows of one material, and one
/// with 1,000 models that nothing moves, cost no memory. Moving 1,000 models takes at most three times as long as moving as many bare
/// values, and 64 bytes for each component that changes.
/// </summary>
[MemoryDiagnoser]
public class StageBenchmarks
{
    private const int Shadowed = 500;
    private const int Cast = 1000;

    private readonly ScriptTransform[] _values = new ScriptTransform[Cast];
    private readonly ScriptableUXObject[] _cast = new ScriptableUXObject[Cast];
    private readonly FVector3 _velocity = new(1, 2, 3);

    private Engine _engine = null!;
    private SceneObject _coin = null!;

    [GlobalSetup(Targets = [nameof(Pool), nameof(Shadows)])]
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

    [GlobalSetup(Targets = [nameof(Idle), nameof(MoveValues)])]
    public void SetUpCast()
    {
        _engine = new Engine(new EngineSettings { Platform = new NullPlatform() });
        var manager = new UXManager(null);
        var proto = new ProtoUX { Name = "person", Model = new ProtoModel() };
        SceneObject template = SceneObject.CreateTemplate("Person");
        for (int i = 0; i < Cast; i++)
        {
            _values[i] = new ScriptTransform();
            _cast[i] = ScriptableUXObject.Create(manager, null, proto, null, new() { ["prefab_object"] = template });
        }
        _engine.Run(frames: 2);
    }

    [GlobalSetup(Target = nameof(Move))]
    public void SetUpMove()
    {
        SetUpCast();
        foreach (ScriptableUXObject shown in _cast) shown.Velocity.Position.Set(_velocity);
    }

    [GlobalCleanup]
    public void CleanUp() => _engine.Dispose();

    [Benchmark]
    public void Pool() => PoolManager.Release(_coin, PoolManager.Get(_coin));

    [Benchmark]
    public void Shadows() => _engine.Run(frames: 1);

    [Benchmark]
    public void Idle() => _engine.Run(frames: 1);

    [Benchmark]
    public void Move() => _engine.Run(frames: 1);

    /// <summary>Sets the values that <see cref="Move"/> sets, without models.</summary>
    [Benchmark]
    public void MoveValues()
    {
        FixedPointNumber seconds = TimeSpan.FromMilliseconds(17).ToFixedPointNumber();
        foreach (ScriptTransform values in _values) values.Position.Set(values.Position.Get() + _velocity * seconds);
    }
}
