using System;
using System.Linq;
using BenchmarkDotNet.Attributes;
using CV.Core;
using CV.Ivra;
using CV.Praxel;
using Stage;
using Stage.Platform;
using Stage.Tweens;
using static Lyrra.Workshop.Terms;

namespace Lyrra.Benchmarks;

/// <summary>
/// A frame of what stories do. Targets: 10,000 numbers that scripts move take at most 8 times as long as as many tweens of the engine, and
/// at most 64 bytes each; 1,000 waits, sequences and holds under way cost no memory. A block of ten effects that end at once takes at most
/// 1 KB.
/// </summary>
[MemoryDiagnoser]
public class EffectBenchmarks
{
    private const int Count = 10_000;
    private const double Length = 100_000;

    private readonly SerialEffect _block = new() { Effects = [.. Enumerable.Repeat(new ImmediateEffect(), 10)] };

    private Engine _engine = null!;
    private UXManager _manager = null!;

    [GlobalSetup]
    public void SetUp()
    {
        _engine = new Engine(new EngineSettings { Platform = new NullPlatform() });
        _manager = new UXManager(null);
        _engine.Steps.Add(FrameSlot.Input, 0, _manager.Update);
    }

    [GlobalSetup(Target = nameof(EngineTweens))]
    public void SetUpEngineTweens()
    {
        SetUp();
        var speed = new Property<Mover, float>(mover => mover.Speed, (mover, value) => mover.Speed = value);
        for (int i = 0; i < Count; i++) Stage.Tweens.Tween.To(_engine.Scenes.Create("mover").Add<Mover>(), speed, 1000, (float)Length);
        _engine.Run(frames: 10);
    }

    [GlobalSetup(Target = nameof(Tween))]
    public void SetUpTweens()
    {
        SetUp();
        // As many objects as beside the tweens of the engine.
        for (int i = 0; i < Count; i++) _engine.Scenes.Create("mover").Add<Mover>();
        var tween = new TweenEffect { Value = Name("value"), To = Value(1000), Duration = Value(Length) };
        for (int i = 0; i < Count; i++) RunBeside(tween, "value", new VarValue<FixedPointNumber>(FixedPointNumber.Zero, "UX"));
        _engine.Run(frames: 10);
    }

    [GlobalSetup(Target = nameof(Waiting))]
    public void SetUpWaiting()
    {
        SetUp();
        var wait = new WaitEffect { Duration = Value(Length) };
        var sequence = new SequenceEffect { Name = Value("sequence"), Events = new() { ["a"] = Value(Length) } };
        for (int i = 0; i < 1000; i++)
        {
            RunBeside(wait);
            RunBeside(sequence);
            Hold.Start(_manager.AsyncTaskManager, null);
        }
        _engine.Run(frames: 10);
    }

    [GlobalCleanup]
    public void CleanUp() => _engine.Dispose();

    [Benchmark(Baseline = true)]
    public void EngineTweens() => _engine.Run(frames: 1);

    [Benchmark]
    public void Tween() => _engine.Run(frames: 1);

    [Benchmark]
    public void Waiting() => _engine.Run(frames: 1);

    [Benchmark]
    public void Block() => _block.Execute(_manager.Context);

    private void RunBeside(Effect effect, string name = "nothing", object? value = null) =>
        effect.Execute(_manager.Context.With(("task_manager", _manager.AsyncTaskManager), (name, value)));

    private sealed class Mover : Behaviour
    {
        public float Speed;
    }
}
