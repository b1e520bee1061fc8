/*
 * Measures the upkeep of waits in ParallelTaskScheduler. The conditions never come true and the
 * class itself supplies a clock that stands still, so each Update meets the same 100 waits.
 */
using System;
using BenchmarkDotNet.Attributes;
using CV.Core;

namespace Lyrra.Benchmarks;

[MemoryDiagnoser]
public class TaskSchedulerBenchmarks : ITimeProvider
{
    private readonly ParallelTaskScheduler _scheduler;

    public TaskSchedulerBenchmarks() => _scheduler = new ParallelTaskScheduler(this);

    public DateTime Now => default;

    public DateTime RealTime => default;

    [GlobalSetup]
    public void AddWaits()
    {
        for (int i = 0; i < 100; i++) _scheduler.Wait(null, until: static () => false);
    }

    /// <summary>One frame of 100 waits that go on.</summary>
    [Benchmark]
    public void Update() => _scheduler.Update();
}
