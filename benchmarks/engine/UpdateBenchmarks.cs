/*
 * Measures what the engine adds to a frame around the per-component call. SetUp creates the
 * components through the engine and also keeps them in _all, so Frame and PlainLoop work on the
 * same objects: one through Run, the other by calling FrameHook directly. The frame that SetUp
 * runs keeps first-frame work out of the figures.
 */
using BenchmarkDotNet.Attributes;
using Stage;
using Stage.Platform;

namespace Lyrra.Benchmarks;

/// <summary>A frame with 10,000 components beside a plain loop that calls the same method. Target: at most 1.5 times as long.</summary>
public class UpdateBenchmarks
{
    private const int Components = 10_000;

    private readonly ScriptBehaviour[] _all = new ScriptBehaviour[Components];
    private Engine _engine = null!;

    [GlobalSetup]
    public void SetUp()
    {
        _engine = new Engine(new EngineSettings { Platform = new NullPlatform() });
        for (int i = 0; i < Components; i++) _all[i] = _engine.Scenes.Create("spinner").Add<Spinner>();
        _engine.Run(frames: 1);
    }

    [GlobalCleanup]
    public void CleanUp() => _engine.Dispose();

    [Benchmark(Baseline = true)]
    public void PlainLoop()
    {
        foreach (ScriptBehaviour component in _all) ScriptBehaviour.FrameHook.Call(component);
    }

    [Benchmark]
    public void Frame() => _engine.Run(frames: 1);

    private sealed class Spinner : ScriptBehaviour
    {
        /// <summary>
        /// Gives EachFrame a small effect, so that the time measured is mostly the cost of calling
        /// it.
        /// </summary>
        private float _angle;

        protected override void EachFrame() => _angle += Time.Delta;
    }
}
