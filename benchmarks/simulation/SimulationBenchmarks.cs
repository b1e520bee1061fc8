using System;
using System.Collections.Generic;
using System.Linq;
using BenchmarkDotNet.Attributes;
using CV.Ivra;

namespace Lyrra.Benchmarks;

/// <summary>What a simulation does all the time: run what is due, and queue what comes later.</summary>
[MemoryDiagnoser]
public class SimulationBenchmarks
{
    private const int Count = 10_000;

    private readonly PriorityQueue<SimCommand, DateTime> _plain = new();
    private readonly SimCommand[] _commands = Enumerable.Range(0, Count).Select(_ => (SimCommand)new Increment()).ToArray();
    private readonly Simulation _sim = new();

    [Benchmark(Baseline = true, OperationsPerInvoke = Count)]
    public void PriorityQueue()
    {
        DateTime time = default;
        foreach (SimCommand command in _commands) _plain.Enqueue(command, time = time.AddMilliseconds(1));
        while (_plain.TryDequeue(out SimCommand? command, out _)) command.OnProcess(_sim);
    }

    [Benchmark(OperationsPerInvoke = Count)]
    public void Commands()
    {
        DateTime time = _sim.Now;
        foreach (SimCommand command in _commands) _sim.QueueCommand(command, time = time.AddMilliseconds(1));
        _sim.UpdateTo(time);
    }

    private sealed class Increment : SimCommand
    {
        private long _count;

        public override void OnProcess(ISimCommandQueue sim_) => _count++;
    }
}

/// <summary>Queues a command among others, and takes it out again.</summary>
public class SimulationQueueBenchmarks
{
    private static readonly DateTime _start = new(2030, 1, 1);

    private readonly SimCommand _command = new();
    private readonly Simulation _sim = new();

    [Params(10, 10_000)]
    public int Waiting { get; set; }

    [GlobalSetup]
    public void Setup()
    {
        for (int i = 1; i <= Waiting; i++) _sim.QueueCommand(new SimCommand(), _start.AddSeconds(i));
    }

    [Benchmark]
    public void First() => Queue(0);

    [Benchmark]
    public void Last() => Queue(Waiting + 1);

    [Benchmark]
    public void Middle() => Queue(Waiting / 2);

    private void Queue(int second)
    {
        _sim.QueueCommand(_command, _start.AddSeconds(second));
        _sim.Withdraw(_command);
    }
}
