using System;
using System.Collections.Generic;
using System.Linq;
using CV.Core;
using CV.Ivra;
using Xunit;
using Sim = CV.Ivra.Simulation;

namespace Lyrra.Tests.Simulation;

public class SimulationTests
{
    private static readonly DateTime Start = new(2030, 1, 1);

    private readonly Sim _sim = new();
    private readonly List<string> _log = [];

    public SimulationTests() => _sim.UpdateTo(Start);

    [Fact]
    public void Commands_run_in_the_order_of_their_times_and_then_of_their_queueing()
    {
        foreach ((int second, string name) in new[] { (3, "d"), (1, "a"), (5, "f"), (3, "e"), (1, "b"), (2, "c") })
            _sim.QueueCommand(Note(name), Start.AddSeconds(second));
        _sim.QueueCommand(new Call(sim => sim.QueueCommand(Note("within"), sim.Now)), Start.AddSeconds(3));
        _sim.QueueCommand(Note("after"), Start.AddSeconds(3));

        Assert.Equal(Start.AddSeconds(1), _sim.NextCommandTime);
        _sim.UpdateTo(Start.AddSeconds(4));
        Assert.Equal("a1 b1 c2 d3 e3 after3 within3", Log());
        Assert.Equal(Start.AddSeconds(4), _sim.Now);

        _sim.UpdateTo(Start);
        Assert.Equal(Start.AddSeconds(4), _sim.Now);
        Assert.Throws<ArgumentException>(() => _sim.QueueCommand(Note("late"), _sim.Now.AddTicks(-1)));
        _sim.QueueCommand(Note("now"), _sim.Now);
        _sim.UpdateTo(Start);
        Assert.Equal("now4", Log());

        // As a damaged save has it: the queue holds a command of long ago.
        _sim.QueueCommand(Note("old"), _sim.Now);
        CV.Ivra.Simulation.Stored.Single(static member => member.Name == "_now").Set(_sim, Start.AddSeconds(7));
        _sim.UpdateTo(Start.AddSeconds(9));
        Assert.Equal("old7 f7", Log());
    }

    [Fact]
    public void The_queue_stays_in_order_wherever_commands_join_and_leave_it()
    {
        var random = new System.Random(1);
        var expected = new List<(int Second, Call Command)>();
        for (int i = 0; i < 500; i++)
        {
            if (random.Next(3) == 0 && expected.Count > 0)
            {
                (int Second, Call Command) entry = expected[random.Next(expected.Count)];
                expected.RemoveAll(other => other.Command == entry.Command);
                Assert.True(_sim.Withdraw(entry.Command));
                Assert.False(_sim.IsQueued(entry.Command));
                continue;
            }
            // Now and then one stands there twice.
            Call command = random.Next(5) == 0 && expected.Count > 0 ? expected[random.Next(expected.Count)].Command : Note($"{i}:");
            int second = random.Next(20);
            _sim.QueueCommand(command, Start.AddSeconds(second));
            expected.Add((second, command));
            Assert.True(_sim.IsQueued(command));
        }
        _sim.UpdateTo(Start.AddSeconds(20));
        string log = Log();
        foreach ((int second, Call command) in expected.OrderBy(entry => entry.Second))
        {
            _sim.Process(() => command.OnProcess(_sim));
            Assert.False(_sim.IsQueued(command));
        }
        Assert.Equal(string.Join(' ', log.Split(' ').Select(entry => entry.Split(':')[0])),
            string.Join(' ', Log().Split(' ').Select(entry => entry.Split(':')[0])));
    }

    [Fact]
    public void An_error_leaves_the_rest_in_the_queue()
    {
        SimCommand failing = new Call(_ => throw new FormatException());
        _sim.QueueCommand(failing, Start.AddSeconds(1));
        _sim.QueueCommand(Note("next"), Start.AddSeconds(1));
        Assert.Throws<FormatException>(() => _sim.UpdateTo(Start.AddSeconds(9)));
        Assert.Equal((Start.AddSeconds(1), false, false, false), (_sim.Now, _sim.Processing, failing.Processed, _sim.IsQueued(failing)));
        _sim.UpdateTo(Start.AddSeconds(9));
        Assert.Equal("next1", Log());
    }

    [Fact]
    public void A_command_that_always_comes_back_ends_with_an_error()
    {
        int runs = 0;
        var endless = new Call(null!);
        endless.Do = sim =>
        {
            runs++;
            sim.QueueCommand(endless, sim.Now);
        };
        _sim.QueueCommand(endless, Start);
        _sim.QueueCommand(Note("later"), Start.AddSeconds(1));
        Assert.Contains("Call", Assert.Throws<InvalidOperationException>(() => _sim.UpdateTo(Start.AddSeconds(1))).Message);
        Assert.Equal(100_000, runs);
        _sim.UpdateTo(Start.AddSeconds(1));
        Assert.Equal("later1", Log());
    }

    [Fact]
    public void Only_a_simulation_at_work_changes()
    {
        var command = new SimCommand();
        Assert.Equal("!Processing", Error(() => _sim.Block(command)));
        Assert.Equal("!IsBlocked", Error(_sim.Continue));
        Assert.Equal("Publishing a Sim Event while not Processing a Command", Error(() => _sim.Publish(new NamedEvent("x"))));
        Assert.Equal("Removing a Queued command while not processing! (SimCommand)", Error(() => _sim.RemoveQueuedCommand(command)));
        _sim.Process(() =>
        {
            Assert.Equal("Processing", Error(() => _sim.UpdateTo(Start)));
            Assert.Equal("Processing", Error(() => _sim.Process(() => { })));
            // The command stays in the queue, and runs when the simulation is done with the present one.
            Assert.Equal("Processing", Error(() => _sim.ProcessCommandNow(Note("nested"))));
            Assert.Equal("", Log());
            _sim.Block(command);
            Assert.Equal("IsBlocked", Error(() => _sim.Block(command)));
            Assert.Equal("Processing", Error(_sim.Continue));
            _sim.QueueCommand(command, Start);
            Assert.True(_sim.RemoveQueuedCommand(command));
            Assert.False(_sim.RemoveQueuedCommand(command));
        });
        Assert.Equal("nested0", Log());

        var events = new Listener();
        _sim.AddSubscriber(events);
        _sim.Continue();
        var holder = (Sim.BlockingCommand)events[0].Params!["command"]!;
        Assert.Equal((false, false, true, command), (_sim.IsBlocked, command.Processed, holder.Processed, holder.Command));
        Assert.Equal(["begin_command", "end_command"], events.Select(one => one.Names[0]));
        Assert.Same(events[0].Params, events[1].Params);
    }

    [Fact]
    public void Delayed_invokes_find_their_callbacks_by_key()
    {
        InvokableKey key = _sim.GenerateInvokableKey(), other = _sim.GenerateInvokableKey();
        Assert.NotEqual(key, other);
        _sim.ScheduleInvoke(Start, key, null);
        _sim.RegisterInvokable(key, parameters => _log.Add($"{parameters?[0]}@{(_sim.Now - Start).TotalSeconds}"));
        _sim.ScheduleInvoke(Start, key, ["now"]);
        Assert.False(_sim.AnyInvokesScheduled(key));
        _sim.ScheduleInvoke(Start.AddSeconds(2), key, ["then"]);
        _sim.ScheduleInvoke(Start.AddSeconds(3), other, ["nobody"]);
        Assert.True(_sim.AnyInvokesScheduled(key));
        _sim.UpdateTo(Start.AddSeconds(2));
        _sim.ScheduleInvoke(Start.AddSeconds(4), key, ["never"]);
        _sim.CancelAllInvokes(key);
        Assert.True(_sim.AnyInvokesScheduled(other));
        _sim.UpdateTo(Start.AddSeconds(9));
        Assert.Equal("now@0 then@2", Log());

        // A key that was saved may lie ahead of the clock.
        for (int i = 0; i < 1000; i++) other = other.Next();
        _sim.RegisterInvokable(other, _ => { });
        Assert.Equal(other.Next(), _sim.GenerateInvokableKey());
    }

    private Call Note(string name) => new(sim => _log.Add(name + (sim.Now - Start).TotalSeconds));

    private string Log()
    {
        string text = string.Join(' ', _log);
        _log.Clear();
        return text;
    }

    private static string Error(Action action) => Assert.Throws<InvalidOperationException>(action).Message;

    private sealed class Call(Action<Sim> action) : SimCommand
    {
        public Action<Sim> Do = action;

        public override void OnProcess(ISimCommandQueue queue) => Do((Sim)queue);
    }

    private sealed class Listener : List<NamedEvent>, IEventHandler
    {
        public void OnEvent(IEventScope?[] scopes, Event happened) => Add((NamedEvent)happened);
    }
}
