/*
 * Measures simulations at work, in three classes. The first runs script actions and compares the
 * command queue of Simulation with a plain PriorityQueue. The second puts a command into a queue
 * of a given length and withdraws it. The third saves, restores and builds a simulation of a
 * thousand objects, with MessagePack on like records for comparison; its Setup loads the
 * prototypes, then creates and saves the simulation that Save and Restore work on.
 */
using System;
using System.Collections.Generic;
using System.Linq;
using BenchmarkDotNet.Attributes;
using CV.Core;
using CV.Ivra;
using Lyrra.Workshop;
using MessagePack;

namespace Lyrra.Benchmarks;

/// <summary>What a simulation does all the time: run what is due, and queue what comes later.</summary>
[MemoryDiagnoser]
public class SimulationBenchmarks
{
    private const int Count = 10_000;

    private readonly PriorityQueue<SimCommand, DateTime> _plain = new();
    /// <summary>
    /// The same command objects are queued again in each run, which works because a run empties the
    /// queue before the next one begins.
    /// </summary>
    private readonly SimCommand[] _commands = Enumerable.Range(0, Count).Select(_ => (SimCommand)new Increment()).ToArray();
    private readonly Simulation _sim = new();
    private readonly ScriptedSim _story = new(new ProtoSimulation { Name = "story" }, new DateTime(2030, 1, 1));
    private readonly ProtoScriptedObject _rat = new()
    {
        Name = "rat",
        Values = new ProtoValueCollection { Values = new() { ["hp"] = new ProtoIntValue() } },
        Actions = new() { ["heal"] = new ProtoSimAction { Name = "heal", Effects = [Effects.Add(Terms.Name("this")["hp"], 1)] } },
    };

    /// <summary>A thousand runs of an action that changes one value.</summary>
    [Benchmark(OperationsPerInvoke = 1_000)]
    public void Actions() => _story.Process(() =>
    {
        // The first run creates the object and later runs find it as the first root, so its
        // creation hardly weighs in the result.
        var rat = _story.Roots.First?.Value as ScriptedObject ?? (ScriptedObject)_story.CreateSimObject(null, _rat)!;
        for (int i = 0; i < 1_000; i++) rat.PerformAction("heal");
    });

    [Benchmark(Baseline = true, OperationsPerInvoke = Count)]
    public void PriorityQueue()
    {
        DateTime time = default;
        // Times rise by a millisecond per command, as in Commands, so both queues get their
        // entries in the order in which they leave.
        foreach (SimCommand command in _commands) _plain.Enqueue(command, time = time.AddMilliseconds(1));
        while (_plain.TryDequeue(out SimCommand? command, out _)) command.OnProcess(_sim);
    }

    [Benchmark(OperationsPerInvoke = Count)]
    public void Commands()
    {
        // Starts from the simulation's own time, which moves on with each run: 10,000 commands a
        // millisecond apart take it 10 seconds further.
        DateTime time = _sim.Now;
        foreach (SimCommand command in _commands) _sim.QueueCommand(command, time = time.AddMilliseconds(1));
        _sim.UpdateTo(time);
    }

    /// <summary>
    /// Does next to nothing, so that the time measured is that of the queue.
    /// </summary>
    private sealed class Increment : SimCommand
    {
        private long _count;

        public override void OnProcess(ISimCommandQueue queue) => _count++;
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
        // Fills the seconds 1 to Waiting, which leaves second 0 free before them and Waiting + 1
        // free behind them.
        for (int i = 1; i <= Waiting; i++) _sim.QueueCommand(new SimCommand(), _start.AddSeconds(i));
    }

    [Benchmark]
    public void First() => Queue(0);

    [Benchmark]
    public void Last() => Queue(Waiting + 1);

    /// <summary>
    /// Falls on a time that is already taken: with 10 waiting, second 5 is also that of the fifth
    /// command.
    /// </summary>
    [Benchmark]
    public void Middle() => Queue(Waiting / 2);

    /// <summary>
    /// Withdraws what it queued, so the queue has the same length at the start of each run, and one
    /// command object is enough.
    /// </summary>
    private void Queue(int second)
    {
        _sim.QueueCommand(_command, _start.AddSeconds(second));
        _sim.Withdraw(_command);
    }
}

/// <summary>A thousand objects with five values each: saved, read again until the first command can run, and made anew.</summary>
[MemoryDiagnoser]
public class SimulationSaveBenchmarks
{
    private const int Count = 1_000;

    private static readonly ProtoScriptedObject _rat = new()
    {
        Name = "rat",
        ProtoID = 1,
        Values = new ProtoValueCollection
        {
            Values = new()
            {
                ["name"] = new ProtoVarValue { Value = Terms.Value("rat") },
                ["hp"] = new ProtoIntValue(),
                ["speed"] = new ProtoFixValue(),
                ["is_awake"] = new ProtoBoolValue(),
                ["place"] = new ProtoVec2Value(),
            },
        },
    };

    private static readonly ProtoSimulation _story = new() { Name = "story", ProtoID = 2 };

    /// <summary>
    /// The same data as Create gives its objects, as plain records: number 8 has hp 8, speed 1 and
    /// place (8, -8). Changes to one need the same change in the other, or the sizes that Setup
    /// prints no longer compare.
    /// </summary>
    private readonly object[] _records = Enumerable.Range(1, Count).Select(id => (object)new Rat
    {
        ID = id,
        ProtoID = 1,
        Values = new() { ["name"] = "rat " + id, ["hp"] = (long)id, ["speed"] = id / 8.0, ["is_awake"] = true, ["place"] = new Place { X = id, Y = -id } },
    }).ToArray();

    private ScriptedSim _sim = null!;
    private byte[] _saved = null!;

    [GlobalSetup]
    public void Setup()
    {
        // The keys have to be the ProtoID of each prototype. The order of the steps matters too:
        // Save needs the simulation from Create, and Restore needs the bytes from Save.
        GameProtoData.LoadData("story", new GameProtoData { ProtosByID = new() { [1] = _rat, [2] = _story } });
        _sim = Create();
        _saved = Save();
        Console.WriteLine($"// Bytes: {_saved.Length}, MessagePack {((byte[])MessagePack()).Length}");
    }

    [Benchmark]
    public byte[] Save() => CVSerializer.Serialize(_sim, SerializableTypes.Instance).Bytes!;

    /// <summary>
    /// Typeless writes type names into the data, which the records need because they are held as
    /// object and their values differ in type.
    /// </summary>
    [Benchmark]
    public object MessagePack() => MessagePackSerializer.Typeless.Serialize(_records);

    [Benchmark]
    public ScriptedSim Restore()
    {
        ScriptedSim sim = CVDeserializer.Deserialize<ScriptedSim>(_saved, SerializableTypes.Instance)!;
        // Part of the measured work, since the simulation counts as restored only when its first
        // command can run.
        sim.PostDeserialize();
        return sim;
    }

    [Benchmark]
    public ScriptedSim Create()
    {
        var sim = new ScriptedSim(_story, new DateTime(2030, 1, 1));
        sim.Process(() =>
        {
            for (int i = 1; i <= Count; i++)
            {
                var rat = (ScriptedObject)sim.CreateSimObject(null, _rat)!;
                Set(rat, "name", "rat " + i);
                Set(rat, "hp", (long)i);
                Set(rat, "speed", (FixedPointNumber)(i / 8.0));
                Set(rat, "is_awake", true);
                Set(rat, "place", new FVector2(i, -i));
            }
        });
        return sim;
    }

    /// <summary>
    /// The value's type has to suit the prototype's value of that name, which is why Create casts
    /// to long and to FixedPointNumber.
    /// </summary>
    private static void Set(ScriptedObject rat, string name, object value) => ((ISettable)rat.Values![name]).Set(value);

    /// <summary>Keeps its values as stories define them: by name, and of any type.</summary>
    public sealed class Rat
    {
        public int ID { get; set; }
        public int ProtoID { get; set; }
        public Dictionary<string, object>? Values { get; set; }
    }

    public struct Place
    {
        public double X { get; set; }
        public double Y { get; set; }
    }
}
