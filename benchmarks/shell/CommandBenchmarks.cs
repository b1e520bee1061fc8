/*
 * Measures one "tell" command, which publishes ten named events, along two paths. Directly hands
 * it to a ScriptedSim, while Process queues it in a GameUX and updates that. Both simulations come
 * from the same prototype, so the difference is what the shell adds. SetUp subscribes a counting
 * handler to each event on both paths, and CleanUp fails if the counter never moved.
 */
using System;
using System.Linq;
using BenchmarkDotNet.Attributes;
using CV.Core;
using CV.Ivra;
using CV.Praxel;
using Stage;
using Stage.Platform;

namespace Lyrra.Benchmarks;

/// <summary>
/// A player's command that publishes ten events: queued, processed and shown, beside processing it in the simulation with ten subscribers.
/// Target: at most four times the time.
/// </summary>
[MemoryDiagnoser]
public class CommandBenchmarks
{
    private const int Count = 10;

    /// <summary>
    /// The effect runs within the command and looks up its simulation by the name "sim", so one
    /// prototype serves both paths.
    /// </summary>
    private readonly ProtoSimulation _proto = new()
    {
        Name = "sim",
        Commands = new()
        {
            ["tell"] = new()
            {
                Name = "tell",
                Effects =
                [
                    new DelegateEffect(scope =>
                    {
                        var sim = (ScriptedSim)scope.ScriptGet("sim")!;
                        for (int i = 0; i < Count; i++) sim.Publish(new NamedEvent(_names[i]));
                    }),
                ],
            },
        },
    };

    private static readonly string[] _names = [.. Enumerable.Range(0, Count).Select(static i => $"event{i}")];

    private Engine _engine = null!;
    private ScriptedSim _sim = null!;
    private GameUX _ux = null!;
    private EventAction[] _subscribers = [];
    private int _heard;

    [GlobalSetup]
    public void SetUp()
    {
        _engine = new Engine(new EngineSettings { Platform = new NullPlatform() });
        _sim = new ScriptedSim(_proto, new DateTime(2030, 1, 1));
        _ux = new GameUX();
        _ux.BindToSession(new GameSession());
        _ux.SpawnUXSim("story", new ProtoUXSimulation { Sim = _proto }).InstantiateSim("");
        // Ten names on two dispatchers give 20 subscriptions. They are made last, because both
        // dispatchers must exist by then.
        _subscribers = [.. new IEventDispatcher[] { _sim, _ux.Manager }.SelectMany(
            dispatcher => _names.Select(name => new EventAction(dispatcher, (_, _) => _heard++).Subscribe(name)))];
    }

    [GlobalCleanup]
    public void CleanUp()
    {
        // A run without events would look fast and mean nothing, so it ends in an error.
        if (_heard == 0 || _subscribers.Length == 0) throw new InvalidOperationException("No event arrived.");
        _engine.Dispose();
    }

    [Benchmark(Baseline = true)]
    public void Directly() => _sim.ProcessCommandNow(new NamedCommand("tell"));

    [Benchmark]
    public void Process()
    {
        _ux.QueueUserCommand(new NamedCommand("tell"));
        _ux.Update();
    }
}
