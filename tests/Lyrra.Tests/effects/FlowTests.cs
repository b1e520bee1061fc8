/*
 * Checks the effects that steer other effects: blocks, waits, branches, loops and scopes. The
 * clock stands still until a test calls After, so the notes that come back from each call show
 * exactly which second an effect ran in. Effects that need no time run within Run itself and are
 * read with Read. Work of asynchronous blocks is counted by Async and the rest by Queue, and a
 * count of zero at the end shows that nothing was left behind.
 */
using System.Collections.Generic;
using CV.Core;
using CV.Ivra;
using CV.Praxel;
using Lyrra.Tests.Simulation;
using Lyrra.Workshop;
using Xunit;
using static Lyrra.Workshop.Terms;

namespace Lyrra.Tests.Presentation;

public class FlowTests : EffectTest
{
    private static WaitEffect Wait(double seconds) => new() { Duration = Value(seconds) };

    [Fact]
    public void Blocks_hold_the_caller_until_their_last_effect_is_over()
    {
        // The serial block ends at second 2, and the parallel one begins in that same frame. Its
        // waits don't hold its notes, so "c d" come at once; the longer wait then holds "end"
        // until second 4.
        Run(
            new SerialEffect { Effects = [Note("a"), Wait(1), Note("b"), Wait(1)] },
            new ParallelEffect { Effects = [Wait(1), Note("c"), Wait(2), Note("d")] },
            Note("end"));
        Assert.Equal("a", Read());
        Assert.Equal("b", After(1));
        Assert.Equal("c d", After(1));
        Assert.Equal("", After(1));
        Assert.Equal("end", After(1));
        Assert.Equal(0, Queue.Count);
    }

    [Fact]
    public void Blocks_whose_effects_end_at_once_hold_nobody()
    {
        Run(new SerialEffect { Effects = [Note("a"), Note("b")] }, new ParallelEffect { Effects = [Note("c")] });
        // No After was needed: the queue is empty as soon as Run returns.
        Assert.Equal(("a b c", 0), (Read(), Queue.Count));
    }

    [Fact]
    public void A_block_is_cancelled_by_its_id_and_by_its_token()
    {
        var token = new CallbackToken();
        Scope.Set("token", token);
        Run(
            new SerialEffect { TaskID = Value("first"), Effects = [Wait(9), Note("never")] },
            new AsyncEffect { CancelToken = Name("token"), Effects = [new WaitEffect { Duration = Value(9), Effects = [Note("never")] }] },
            Note("on"));
        // The immediate block gets through although the queue is held. The empty and the unknown
        // ID are passed over, and "first" is cancelled even though it comes last in the list.
        Run(new ImmediateEffect { Effects = [new CancelTaskEffect { TaskID = List("", "unknown", "first") }] });
        Assert.Equal("on", Read());
        // The ID has ended the serial block alone; the asynchronous one waits for its token.
        Assert.Equal(1, Async.Count);
        token.Invoke();
        // Ten seconds outlast both waits, so a "never" that survived would show.
        Assert.Equal("", After(10));
        Assert.Equal((0, 0), (Queue.Count, Async.Count));
    }

    /// <summary>The block has ended and its task may serve others when the token fires.</summary>
    [Fact]
    public void A_token_cancels_no_other_block_than_its_own()
    {
        var token = new CallbackToken();
        Scope.Set("token", token);
        Run(new SerialEffect { TaskID = Value("early"), CancelToken = Name("token"), Effects = [] });
        Run(new SerialEffect { Effects = [Wait(1), Note("late")] });
        // The ended block can still be named by its token and by its ID. Neither may reach the
        // block that runs now.
        token.Invoke();
        Index.Cancel("early");
        Assert.Equal("late", After(1));
    }

    [Fact]
    public void A_persistent_block_takes_the_effects_of_all_that_have_its_id()
    {
        // Both blocks share one ID, so the second hands its effects to the first: "b" queues
        // behind the wait and "a" instead of running at once.
        SerialEffect Channel(params Effect[] effects) => new() { Persist = true, TaskID = Value("channel"), Effects = [.. effects] };
        Run(new AsyncEffect { Effects = [Channel(Wait(1), Note("a")), Channel(Note("b"))] });
        Assert.Equal("a b", After(1));
        Run(new AsyncEffect { Effects = [Channel(Note("c"))] });
        // The channel has outlived its effects and takes "c" without a second task being made.
        Assert.Equal(("c", 1), (After(1), Async.Count));
        Index.Cancel("channel");
        // The cancelled channel is taken out of the count by the next update.
        After(0);
        Assert.Equal(0, Async.Count);
        Assert.Equal("id must not be null or empty with persist=true", MessageOf(() => Run(new SerialEffect { Persist = true })));
    }

    [Fact]
    public void Waits_end_by_time_frames_conditions_events_and_changes()
    {
        var door = new VarValue<bool>(false, "UX");
        Scope.Set("door", door);
        Run(Wait(0), Note("at once"));
        // A wait without settings lasts for a frame and not for ever.
        Run(new WaitEffect(), Note("next frame"));
        Run(new WaitEffect { Until = Name("door") }, Note("open"));
        Run(new WaitEffect { OnChange = Name("door") }, Note("changed"));
        Run(new WaitEffect { EventName = Value("bell"), Effects = [NoteOf("event")] }, Note("heard"));
        // The wait's own effects belong to a condition that came true, so the timeout skips them
        // and the queue goes on.
        Run(new WaitEffect { Until = Value(false), Timeout = Value(1), Effects = [Note("never")] }, Note("too long"));
        Assert.Equal("at once", Read());
        // The two readings are joined, so the note may fall into either frame.
        Assert.Equal("next frame", After(0) + After(0));
        Assert.Equal(("", Awaited.Condition), (After(1), Queue.AwaitedNow));
        door.Set(true);
        Assert.Equal("open", After(0));
        Assert.Equal("", After(0));
        // The wait for a change began with the value true. Setting it to false counts, so any
        // change will do and not just one to true.
        door.Set(false);
        Assert.Equal(("changed", Awaited.Event), (After(0), Queue.AwaitedNow));
        Events.Publish(new NamedEvent("bell"));
        Assert.Matches("bell.* heard$", After(0));
        Assert.Equal("too long", After(1));
    }

    [Fact]
    public void The_first_branch_that_fits_is_taken()
    {
        // Calling an unknown function would fail, so a test that passes shows that conditions
        // behind the chosen one are not evaluated.
        static Term Not(string error) => Call("unknown_function", error);
        Run(
            new IfEffect { Branches = [new() { Condition = Value(false), Effects = [Note("no")] }, new() { Effects = [Note("else")] }, new() { Condition = Not("asked") }] },
            new SwitchEffect
            {
                On = Value(2), Default = new() { Effects = [Note("default")] },
                Cases = [new() { Exp = Value(1), Effects = [Note("1")] }, new() { Exp = Value(2), Effects = [Note("2")] }, new() { Exp = Not("asked") }],
            },
            new SwitchEffect { On = Value(3), Cases = [new() { Effects = [Note("no")] }], Default = new() { Effects = [Note("default")] } },
            new IfEffect());
        // A branch without a condition fits as "else", but a case without an expression does not
        // match 3, and the default is taken. The empty IfEffect adds nothing.
        Assert.Equal("else 2 default", Read());
    }

    /// <summary>
    /// Rounds are written as index:item. Negative bounds count from the end of the five items, so
    /// -2 begins at 4. Both bounds are included, and a start above the end runs downwards: -1 to 0
    /// gives 5 4 3 2 1. With neither items nor bounds there is one round with 0.
    /// </summary>
    public static TheoryData<int?, int?, bool, string> Loops => new()
    {
        { -2, null, true, "0:4 1:5" },
        { -1, 0, true, "0:5 1:4 2:3 3:2 4:1" },
        { 3, 1, false, "0:3 1:2 2:1" },
        { null, null, false, "0:0" },
    };

    [Theory, MemberData(nameof(Loops))]
    public void Items_and_numbers_are_run_through(int? from, int? to, bool overItems, string rounds)
    {
        Run(new ForEachEffect
        {
            In = overItems ? (Expression)List(1, 2, 3, 4, 5) : null, From = Number(from), To = Number(to),
            Var = "item", Index = "at", InnerEffects = [NoteOf("at", "item")],
        });
        Assert.Equal(rounds, Read());
    }

    /// <summary>
    /// Keeps a missing bound missing, so the effect gets null and not an expression that yields
    /// null.
    /// </summary>
    private static Expression? Number(int? value) => value is { } number ? (Expression)Value(number) : null;

    [Fact]
    public void A_loop_waits_for_what_each_round_begins()
    {
        var count = new VarValue<int>(0, "UX");
        Scope.Set("count", count);
        // The count is raised to 1, 2 and 3 at seconds 0, 1 and 2. The condition is asked again
        // after each wait and fails at second 3.
        Run(
            new WhileEffect { Condition = Name("count") < 3, Effects = [new CallEffect(_ => count.Set(count.Get() + 1)), Note("round"), Wait(1)] },
            Note("end"));
        Assert.Equal("round", Read());
        Assert.Equal("round", After(1));
        Assert.Equal("round", After(1));
        Assert.Equal("end", After(1));
    }

    /// <summary>On an idle queue, on a busy one, and where a wait holds nobody.</summary>
    [Fact]
    public void A_loop_without_an_end_is_one_error_that_names_it()
    {
        var loop = new WhileEffect { Condition = Value(true), Effects = [new ImmediateEffect()] };
        Assert.StartsWith("(WhileEffect (True)) goes on without an end", MessageOf(() => Run(loop)));
        // Behind a wait the loop begins in an update, so the error comes out of After and not out
        // of Run.
        Run(Wait(1), loop);
        Assert.StartsWith("(WhileEffect (True)) goes on without an end", MessageOf(() => After(1)));
        // The failed loop is gone from the queue: it isn't reported a second time, and later
        // effects run as usual.
        Assert.Equal("", After(1));
        Assert.Equal(0, Queue.Count);
        Run(Note("on"));
        Assert.Equal("on", Read());
    }

    [Fact]
    public void A_scope_can_have_its_own_names_values_effects_and_clock()
    {
        // The variable "b" is computed from "a" beside it, which gives 2. At double speed the wait
        // of two seconds is over after one second of the test's clock.
        Run(new WithEffect
        {
            TimeScale = Value(2), Vars = new() { ["a"] = Value(1), ["b"] = Name("a") + 1 },
            Values = new ProtoValueCollection { Values = new() { ["c"] = new ProtoVarValue { Value = Value(3) } } },
            NamedEffects = new() { ["greet"] = new ProtoEffect { Name = "greet", Effects = [Note("hello")] } },
            Effects = [NoteOf("b"), NoteOf("c"), new CustomEffect { EffectName = "greet" }, new SerialEffect { Effects = [Wait(2)] }, Note("end")],
        });
        Assert.Equal("2 3 hello", Read());
        Assert.Equal("end", After(1));
    }

    [Fact]
    public void Effects_of_changes_call_the_blocks_that_stand_beside_the_values()
    {
        // The value's change effect finds "greet" in the same WithEffect, and the note already
        // reads the new value 4.
        Run(new WithEffect
        {
            Values = new ProtoValueCollection { Values = new() { ["n"] = new ProtoIntValue { OnChange = new() { Name = "tell", Effects = [new CustomEffect { EffectName = "greet" }] } } } },
            NamedEffects = new() { ["greet"] = new ProtoEffect { Name = "greet", Effects = [NoteOf("n")] } },
            Effects = [Workshop.Effects.Set(Name("n"), 4)],
        });
        Assert.Equal("4", Read());
    }
}
