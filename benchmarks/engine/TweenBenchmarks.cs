/*
 * Compares an engine frame full of running tweens with the bare arithmetic behind them. SetUp
 * gives tween i and element i of the arrays the same ease and end, and throws if the engine's ease
 * and the written-out one disagree, so it has to run before either benchmark. Frame then lets the
 * engine advance its tweens, while PlainLoop keeps its own clock in _time and writes to arrays. In
 * both, even indexes are numbers and odd ones are vectors.
 */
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
    /// <summary>
    /// So long that the tweens don't run out while they are measured: with the 1/60 that PlainLoop
    /// adds per call, the end is 6,000,000 calls away.
    /// </summary>
    private const float Length = 100_000;

    /// <summary>The eases of <see cref="Ease"/>, in its order, written out as the loop would have them without the engine.</summary>
    private static readonly Func<double, double>[] _bareEases =
    [
        t => t,
        ..Ways(t => 1 - Math.Cos(t * Math.PI / 2)),
        ..Ways(t => t * t),
        ..Ways(t => t * t * t),
        ..Ways(t => t * t * t * t),
        ..Ways(t => t * t * t * t * t),
        ..Ways(t => t == 0 ? 0 : Math.Pow(2, 10 * t - 10)),
        ..Ways(t => 1 - Math.Sqrt(1 - t * t)),
        ..Ways(t => 2.70158 * t * t * t - 1.70158 * t * t),
        ..Ways(t => t is 0 or 1 ? t : -Math.Pow(2, 10 * t - 10) * Math.Sin((t - 1.075) * Math.Tau / 0.3)),
        ..Ways(t =>
        {
            // The pieces below describe the way out, so time is turned round here and the result
            // again in the return. For 0.5, middle is 1.5 / 2.75 and height 0.75, which gives 1 -
            // 0.015625 - 0.75 = 0.234375.
            t = 1 - t;
            double middle = t < 1 / 2.75 ? 0 : t < 2 / 2.75 ? 1.5 / 2.75 : t < 2.5 / 2.75 ? 2.25 / 2.75 : 2.625 / 2.75;
            double height = t < 1 / 2.75 ? 0 : t < 2 / 2.75 ? 0.75 : t < 2.5 / 2.75 ? 0.9375 : 0.984375;
            return 1 - 7.5625 * (t - middle) * (t - middle) - height;
        }),
    ];

    private readonly Func<double, double>[] _formulas = new Func<double, double>[Count];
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
            // Halving i gives a number and the vector after it the same ease: 0 and 1 take the
            // first, and after 31 eases index 62 starts over. The cast relies on _bareEases having
            // the order of the enum.
            var ease = (Ease)(i / 2 % _bareEases.Length);
            (_formulas[i], _ends[i]) = (_bareEases[(int)ease], new Vector3(i + 1, 5, 6));
            for (double t = 0; t < 1; t += 0.1)
            {
                if (Math.Abs(_formulas[i](t) - ease.At(t)) > 0.0001) throw new InvalidOperationException($"{ease} differs at {t}.");
            }
            Mover mover = _engine.Scenes.Create("mover").Add<Mover>();
            if (i % 2 == 0) Tween.To(mover, speed, i + 1, Length).With(ease);
            else Tween.To(mover.Transform, Properties.LocalPosition, _ends[i], Length).With(ease);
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
            // The X of an end is i + 1, the same target that SetUp gives the tween of Speed.
            _numbers[i] = float.Lerp(0, _ends[i].X, (float)_formulas[i](_time / Length));
            _places[i + 1] = Vector3.Lerp(Vector3.Zero, _ends[i + 1], (float)_formulas[i + 1](_time / Length));
        }
    }

    [Benchmark]
    public void Frame() => _engine.Run(frames: 1);

    /// <summary>In, out, and both, from the way in.</summary>
    private static Func<double, double>[] Ways(Func<double, double> begin) =>
        [begin, t => 1 - begin(1 - t), t => t < 0.5 ? begin(2 * t) / 2 : 1 - begin(2 - 2 * t) / 2];

    private sealed class Mover : Behaviour
    {
        public float Speed;
    }
}
