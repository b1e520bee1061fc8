using System;
using System.Numerics;
using BenchmarkDotNet.Attributes;
using Stage;
using Stage.Platform;
using Stage.Tweens;

namespace Lyrra.Benchmarks;

/// <summary>
/// A frame with 10,000 tweens of all eases, half of them vectors, beside a loop over plain arrays that works out the same values.
/// Target: at most 4 times as long, and no allocations.
/// </summary>
[MemoryDiagnoser]
public class TweenBenchmarks
{
    private const int Count = 10_000;
    private const float Length = 100_000;

    private readonly Ease[] _eases = new Ease[Count];
    private readonly Vector3[] _ends = new Vector3[Count];
    private readonly Vector3[] _places = new Vector3[Count];
    private readonly float[] _numbers = new float[Count];
    private double _time;
    private Engine _engine = null!;

    [GlobalSetup]
    public void SetUp()
    {
        _engine = new Engine(new EngineSettings { Platform = new NullPlatform() });
        var speed = new Property<Mover, float>(mover => mover.Speed, (mover, value) => mover.Speed = value);
        for (int i = 0; i < Count; i++)
        {
            (_eases[i], _ends[i]) = ((Ease)(i / 2 % 31), new Vector3(i + 1, 5, 6));
            Mover mover = _engine.Scenes.Create("mover").Add<Mover>();
            if (i % 2 == 0) Tween.To(mover, speed, i + 1, Length).With(_eases[i]);
            else Tween.To(mover.Transform, Properties.LocalPosition, _ends[i], Length).With(_eases[i]);
        }

        _engine.Run(frames: 10);
    }

    [GlobalCleanup]
    public void CleanUp() => _engine.Dispose();

    [Benchmark(Baseline = true)]
    public void PlainLoop()
    {
        _time = (_time + 1 / 60.0) % Length;
        for (int i = 0; i < Count; i += 2)
        {
            _numbers[i] = float.Lerp(0, _ends[i].X, (float)_eases[i].At(_time / Length));
            _places[i + 1] = Vector3.Lerp(Vector3.Zero, _ends[i + 1], (float)_eases[i + 1].At(_time / Length));
        }
    }

    [Benchmark]
    public void Frame() => _engine.Run(frames: 1);

    private sealed class Mover : Behaviour
    {
        public float Speed;
    }
}
