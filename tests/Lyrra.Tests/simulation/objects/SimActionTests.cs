/*
 * Checks how actions run on simulated objects: nested, calling themselves, with handlers of their
 * own, and scheduled across a save. The tests load definitions with Play, create objects with Make
 * and mainly compare the text that Log returns. Effects and the event handler of this class write
 * to the same log, so an expected string also fixes the order of events and effects.
 */
using System;
using System.Collections.Generic;
using System.Linq;
using System.Threading;
using CV.Core;
using CV.Ivra;
using Xunit;
using static Lyrra.Workshop.Effects;
using static Lyrra.Workshop.Terms;

namespace Lyrra.Tests.Simulation;

/// <summary>
/// xUnit does not run the classes of one collection in parallel. These tests replace the static
/// loaded definitions, so they must not overlap with others that do the same.
/// </summary>
[Collection("Loaded data")]
public sealed class SimActionTests : SimTest, IEventHandler
{
    private static readonly Schedule Later = new() { In = TimeSpan.FromSeconds(5) };

    void IEventHandler.OnEvent(IEventScope?[] scopes, Event happened)
    {
        // Takes the second of exactly two names and skips other events. A scope that is no
        // SimObject counts as 0, so the global scope and object 1 give "0+1".
        if (happened is NamedEvent { Names: [_, string name] }) Write($"{name}@{string.Join('+', scopes.Select(scope => (scope as SimObject)?.InstanceID ?? 0))}");
    }

    [Fact]
    public void Actions_stand_on_each_other_and_tell_of_themselves()
    {
        ProtoSimAction open = new()
        {
            Name = "open", EventScope = List(Name("global"), Name("this")),
            Effects = [Note("{action_stack}"), new CallEffect(scope => Write(scope.ScriptGet("action")!.ScriptGet("action_stack")!.ToString()!)), Note("{enter.n}{enter.count}")],
        };
        ProtoScriptedObject door = new() { Name = "door", ScriptName = "door", Actions = new() { ["open"] = open } };
        door.Actions["enter"] = new()
        {
            Name = "enter",
            Effects = [PerformAction("open"), new CallEffect(scope => Write(Sim.ActionStack.ToString()))],
        };
        Play(door);
        Sim.AddSubscriber(this);
        ScriptedObject one = Make(door);
        // The "35" is n and count of the calling action, which open reads under the name enter.
        // The last entry is written after open has left the stack, so door.enter stands alone. The
        // action enter has no EventScope and logs no begin or end.
        Assert.Equal("begin_open@0+1 door.enter -> door.open door.enter -> door.open 35 end_open@0+1 door.enter", Log(() => one.PerformAction("enter", "n", 3, "count", 5)));
        Assert.Equal("begin_code@1 code end_code@1", Log(() => SimAction.Execute(one, "code", () => Write("code"))));
        // With a Null scope the begin and end events disappear from the log. No enter is running
        // now, so the third note has nothing to print and leaves the trailing space.
        open.EventScope = Null;
        Assert.Equal("door.open door.open ", Log(() => one.PerformAction("open", "n", 3)));
        Assert.Equal(0, Sim.ActionStack.Count);
    }

    [Fact]
    public void An_action_that_runs_itself_ends_with_its_name()
    {
        ProtoScriptedObject loop = new()
        {
            Name = "loop", Actions = new() { ["again"] = new() { Name = "again", Effects = [PerformAction("again")] } },
        };
        Play(loop);
        ScriptedObject one = Make(loop);
        Exception? error = null;
        // The stack size is fixed at 1 << 20 bytes (1 MiB), so the depth of the recursion does not
        // depend on the runner's thread. The exception is recorded inside the thread, because an
        // unhandled one there would end the process.
        var thread = new Thread(() => error = Record.Exception(() => Sim.Process(() => one.DispatchAction("again"))), 1 << 20);
        thread.Start();
        thread.Join();
        Assert.Equal("Failed to execute SimAction: again", error?.Message);
        Assert.NotEmpty(error!.ToString());
        // The failure has to unwind the action stack and end the processing. The Make below then
        // shows that the simulation still takes work.
        Assert.Equal((0, false), (Sim.ActionStack.Count, Sim.Processing));
        Make(loop);
    }

    [Fact]
    public void Its_own_handlers_listen_as_long_as_it_runs()
    {
        ProtoScriptedObject bell = new()
        {
            Name = "bell",
            Actions = new()
            {
                ["ring"] = new()
                {
                    EventHandlers = new() { EventHandlers = new() { ["ding"] = new() { Scope = Name("global"), Effects = [Note("heard")] } } },
                    Effects = [Event("ding", global: true), new CallEffect(scope => If(scope.ScriptInspect<bool>("action", "fail")))],
                },
            },
        };
        Play(bell);
        ScriptedObject one = Make(bell);
        Assert.Equal("heard", Log(() => one.PerformAction("ring")));
        // This run throws while the handler is listening. The run before had no fail parameter,
        // which reads as false.
        Assert.Throws<InvalidOperationException>(() => Sim.Process(() => one.PerformAction("ring", "fail", true)));
        // Drops what the failed run wrote, so that the next check sees the published event alone.
        Log();
        Assert.Equal("", Log(() => Sim.Publish(new NamedEvent("ding"), GlobalScope.Instance)));

        static void If(bool fails)
        {
            if (fails) throw new InvalidTimeZoneException();
        }
    }

    [Fact]
    public void Scheduled_actions_come_in_their_time_also_after_a_load()
    {
        ProtoScriptedObject bird = new() { Name = "bird", Actions = new() { ["sing"] = Action("sing{this.id}{action.song}") } };
        ProtoSimAction fly = Action("fly{this.id}{action.to.name}");
        // Load makes the ID from the name, so a definition handed to Play needs one.
        fly.Name = "fly";
        Play(bird, fly);
        ScriptedObject one = Make(bird);
        Make(bird);
        Sim.Process(() =>
        {
            // A parameter called action does not hide the running action: action.song still gives
            // "la". The delegate among the parameters must not stop the save either.
            one.DispatchAction("sing", new() { ["song"] = "la", ["action"] = one, ["call"] = new Func<int>(() => 1) }, Later);
            // A scheduled action has not run yet, so there is nothing to return.
            Assert.Null(one.PerformAction(fly, new() { ["to"] = bird }, null, Later));
            // Dispatched on the simulation, this reaches both birds when it is due, and gives
            // "sing1 sing2" without a song.
            Sim.DispatchAction("sing", null, Later);
            one.DispatchAction("sing", new() { ["action"] = one }, Later);
            // Index 2 is the sing queued just above. Without it two actions wait on the object and
            // one on the simulation.
            one.QueuedActions![2].Remove(Sim.Context, null, null);
        });
        Assert.Equal((2, 1), (one.QueuedActions!.Count, Sim.QueuedActions!.Count));
        SaveAndLoad();
        Sim.UpdateTo(Start.AddSeconds(4));
        Assert.Equal("", Log());
        Sim.UpdateTo(Start.AddSeconds(5));
        Assert.Equal("sing1la fly1bird sing1 sing2", Log());
        Assert.Equal((0, 0), (Get(1).QueuedActions!.Count, Sim.QueuedActions!.Count));

        // The old reference belongs to the simulation from before the load, so the object is
        // fetched again by its ID.
        one = Get(1);
        // The clock now stands at Start plus five seconds, so At = Start lies in the past.
        // NextCommandTime is null afterwards, which shows that no refused call left a command
        // behind.
        Sim.Process(() => Rows.Fail(
            ("ArgumentException", () => one.DispatchAction("sing", null, new Schedule { For = TimeSpan.FromSeconds(1) })),
            ("ArgumentNullException actionName_", () => one.DispatchAction("", null, Later)),
            ("ArgumentNullException protoSimAction_", () => one.PerformAction((ProtoSimAction)null!, null, null, Later)),
            ("InvalidOperationException", () => one.PerformAction(new ProtoSimAction(), null, null, Later)),
            ("ArgumentException", () => one.DispatchAction("sing", null, new Schedule { At = Start }))));
        Assert.Null(Sim.NextCommandTime);
    }
}
