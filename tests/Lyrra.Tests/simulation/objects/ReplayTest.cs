/*
 * Tests that saving and loading don't alter the course of a game. For each seed Play runs the same
 * random commands twice, without and with saves, while Try and the Listener write down steps,
 * errors and events. Both the record and the final bytes must match. A subclass supplies the
 * definitions and calls AssertThatSavesLeaveNoTrace.
 */
using System;
using System.Collections.Generic;
using System.Linq;
using CV.Core;
using CV.Ivra;
using CV.Praxel;
using Lyrra.Workshop;
using Lyrra.Workshop.Stories;
using Xunit;
using static Lyrra.Workshop.Terms;
using Random = System.Random;

namespace Lyrra.Tests.Simulation;

/// <summary>
/// Plays a game at random, once straight through, and once with a save and a load now and then. Its commands get "who" and "below", ids of
/// objects, and the numbers "n", "in" and "for".
/// </summary>
public abstract class ReplayTest : IDisposable
{
    private static readonly DateTime _start = new(2030, 1, 1);

    private readonly ProtoSimulation _proto;
    private readonly string _first;
    private readonly List<string> _events = [];
    /// <summary>
    /// Each load puts a new simulation here, so a listener has to be attached again.
    /// </summary>
    private ScriptedSim _played = null!;

    /// <param name="first">The command that a game begins with.</param>
    protected ReplayTest(ProtoSimulation proto, string first)
    {
        (_proto, _first) = (proto, first);
        // The definitions must be completed without errors and loaded before a simulation is made
        // from them. The loaded data is shared, hence the clearing in Dispose.
        var data = new GameProtoData { Extensions = new() { ["sim"] = _proto } };
        Assert.Empty(Definitions.Complete(data));
        GameProtoData.LoadData("test", data);
    }

    public void Dispose() => GameProtoData.ClearLoadedData();

    protected void AssertThatSavesLeaveNoTrace(int seeds)
    {
        int objects = 0;
        for (int seed = 0; seed < seeds; seed++)
        {
            (string straight, byte[] bytes) = Play(seed, 0);
            (string saved, byte[] savedBytes) = Play(seed, 1 + seed % 3);
            Assert.Equal($"{seed}\n{straight}", $"{seed}\n{saved}");
            Assert.Equal((seed, Convert.ToHexString(bytes)), (seed, Convert.ToHexString(savedBytes)));
            objects += _played.SimObjectsByID?.Count ?? 0;
        }
        // Guards against games that pass because hardly anything lives in them.
        Assert.True(objects > 2 * seeds, $"{objects} objects");
    }

    protected static ProtoSimAction Action(params IExecutable[] effects) => new() { Effects = [.. effects] };

    protected static ProtoSimCommand Command(params IExecutable[] effects) => new() { Effects = [.. effects] };

    /// <summary>
    /// Reads a parameter of the running command, such as n.
    /// </summary>
    protected static Term Given(string name) => Name("action")[name];

    protected static Term One(string name) => Call("get_sim", Given(name));

    private (string Events, byte[] Bytes) Play(int seed, int saves)
    {
        // Two generators, so that drawing save points doesn't shift the game's own draws. With
        // saves 1 each step is a save point, with 3 about one in three, with 0 none.
        Random random = new(seed), savePoints = new(seed);
        _events.Clear();
        _played = new ScriptedSim(_proto, _start);
        Watch();
        string[] commands = [.. _proto.Commands!.Keys];
        for (int step = 0; step < 60; step++)
        {
            long Choose(int max) => random.Next(max);
            var parameters = new Dictionary<string, object?>
            {
                ["who"] = 1 + Choose(12), ["below"] = Choose(12), ["n"] = Choose(10), ["in"] = Choose(2) == 0 ? null : Choose(5),
                ["for"] = Choose(2) == 0 ? null : 1 + Choose(20),
            };
            // Eight opening steps fill the game, and later about a quarter of the steps go to the
            // first command as well.
            string command = step < 8 || Choose(4) == 0 ? _first : commands[Choose(commands.Length)];
            Try($"{step} {command}", () => _played.ProcessCommandNow(new NamedCommand(command, parameters)));
            DateTime next = _played.Now.AddMilliseconds(Choose(3000));
            // An error can stop the update short of its goal, so it is tried again, 20 times at
            // most.
            for (int tries = 0; _played.Now < next && tries < 20; tries++) Try($"{step} time", () => _played.UpdateTo(next));
            // No save while something is due after an error: a loaded simulation runs it at once, the other one with its next command.
            if (saves > 0 && savePoints.Next(saves) == 0 && !(_played.NextCommandTime <= _played.Now)) SaveAndLoad();
        }
        // The keys of timers begin at the clock of the machine.
        SerializationSettings settings = SerializableTypes.Instance;
        settings.RegisterSerializeReplacement<InvokableKey>(static _ => default(InvokableKey));
        return (string.Join('\n', _events), CVSerializer.Serialize(_played, settings)!);
    }

    private void Try(string what, Action action)
    {
        _events.Add(what);
        // Errors are part of the record: both games have to fail at the same step in the same way.
        if (Record.Exception(action) is { } error) _events.Add($"{error.GetBaseException().GetType().Name} {error.GetBaseException().Message}");
    }

    private byte[] Save() => CVSerializer.Serialize(_played, SerializableTypes.Instance)!;

    private void SaveAndLoad()
    {
        byte[] saved = Save();
        _played = (ScriptedSim)CVDeserializer.Deserialize(saved, SerializableTypes.Instance).Object!;
        // Comes before PostDeserialize, so that events raised there are recorded too.
        Watch();
        _played.PostDeserialize();
        Assert.Equal(Convert.ToHexString(saved), Convert.ToHexString(Save()));
    }

    private void Watch()
    {
        _played.AddSubscriber(new Listener(_played, _events));
    }

    private sealed class Listener(ScriptedSim sim, List<string> events) : IEventHandler
    {
        /// <summary>
        /// The seed betrays a random draw too many or too few at the next event, even if no value
        /// shows it yet.
        /// </summary>
        public void OnEvent(IEventScope?[] scopes, Event happened) =>
            events.Add($"{(sim.Now - _start).TotalSeconds} {happened.Names[^1]} {(happened as SimObjectCreatedEvent)?.ScriptedObject} {sim.Rand!.CurrentSeed}");
    }
}
