/*
 * Checks how command and action effects hand their work to a handler and hold the queue until it
 * calls back. The test class is that handler: its constructor enters it in the scope under both
 * keys, and both interface methods end in Take, which writes the command down and keeps the two
 * callbacks. A test starts effects with Run, calls the kept callbacks by hand in place of a
 * session, and lets After or Read return what was noted. The last test goes another way, on which
 * Performer objects receive the action themselves.
 */
using System;
using System.Collections.Generic;
using System.Linq;
using CV.Core;
using CV.Core.Collections;
using CV.Ivra;
using CV.Praxel;
using CV.Server;
using Xunit;
using static Lyrra.Workshop.Terms;

namespace Lyrra.Tests.Presentation;

public class CommandTests : EffectTest, SimCommandEffect.Handler, SimActionEffect.Handler
{
    private readonly List<string> _commands = [];
    /// <summary>
    /// Take overwrites both callbacks, so they belong to the latest accepted command. They are null
    /// until a first command has come.
    /// </summary>
    private Action? _onProcessed;
    private Action<object?>? _onResponse;

    public CommandTests() => Scope.Set(SimCommandEffect.HandlerKey, this).Set(SimActionEffect.HandlerKey, this);

    void SimCommandEffect.Handler.ProcessCommand(
        string name, Dictionary<string, object?>? parameters, Action? onProcessed, Action<object?>? onResponse) => Take(name, parameters, onProcessed, onResponse);

    void SimActionEffect.Handler.ProcessAction(
        string[]? simNames, int id, Dictionary<string, object?>? parameters, Action? onProcessed, Action<object?>? onResponse) =>
        Take($"{id} in {string.Join('+', simNames!)}", parameters, onProcessed, onResponse);

    /// <summary>
    /// Refuses the name "fail" before anything is stored, so a refused command leaves the list and
    /// the callbacks as they were. "buy" with a=1 and b=3 is written as "buy(a=1 b=3)", and null
    /// parameters give empty brackets.
    /// </summary>
    private void Take(string name, Dictionary<string, object?>? parameters, Action? onProcessed, Action<object?>? onResponse)
    {
        if (name == "fail") throw new InvalidOperationException("refused");
        _commands.Add($"{name}({string.Join(' ', (parameters ?? []).Select(pair => $"{pair.Key}={TextOf(pair.Value)}"))})");
        (_onProcessed, _onResponse) = (onProcessed, onResponse);
    }

    /// <summary>
    /// The order of the notes must not depend on the block around them: plain, with a task ID, or
    /// nested in a parallel or an asynchronous one.
    /// </summary>
    public static TheoryData<Func<Effect[], Effect>> Queues => new()
    {
        effects => new SerialEffect { Effects = [.. effects] },
        effects => new SerialEffect { TaskID = Value("id"), Effects = [.. effects] },
        effects => new ParallelEffect { Effects = [new SerialEffect { Effects = [.. effects] }] },
        effects => new AsyncEffect { Effects = [new SerialEffect { Effects = [.. effects] }] },
    };

    [Theory, MemberData(nameof(Queues), DisableDiscoveryEnumeration = true)]
    public void What_stands_behind_a_command_comes_before_its_own_effects(Func<Effect[], Effect> block)
    {
        Run(block([new SimCommandEffect { Name = Value("buy"), Effects = [Note("a")] }, Note("b")]));
        // Even "b" is held while the command is not processed. The callback then frees the queue,
        // and "a", which belongs to the command, comes behind "b".
        Assert.Equal("", After(1));
        _onProcessed!();
        Assert.Equal("b a", After(0));
        Assert.Equal((0, 0), (Queue.Count, Async.Count));
    }

    [Fact]
    public void Commands_carry_their_parameters()
    {
        // Both sources name "a": the 1 from Params wins over the 2 from ParamsExp, which still
        // adds b=3.
        Run(new SimCommandEffect { Name = Value("buy"), Params = new() { ["a"] = Value(1) }, ParamsExp = Dict(("a", 2), ("b", 3)) });
        // Without this call the command would still hold the queue, and the action below would not
        // reach the handler.
        _onProcessed!();
        After(0);
        Run(new SimActionEffect { ID = 7, SimName = Value("town") });
        Assert.StartsWith("Unable to find the simulations of action 7", MessageOf(() => new SimActionEffect { ID = 7, SimName = Null }.Execute(Scope)));
        Assert.Equal(["buy(a=1 b=3)", "7 in town()"], _commands);
    }

    [Fact]
    public void A_cancelled_command_leaves_nothing_behind()
    {
        Run(new SerialEffect { TaskID = Value("id"), Effects = [new SimCommandEffect { Name = Value("buy"), Effects = [Note("never")] }] }, Note("on"));
        // The command is still pending here. Its late callback must not bring "never" back, while
        // "on" is free to run.
        Index.Cancel("id");
        _onProcessed!();
        Assert.Equal("on", After(1));
    }

    [Fact]
    public void A_command_that_fails_holds_nobody()
    {
        Assert.Equal("refused", MessageOf(() => Run(new SimCommandEffect { Name = Value("fail") })));
        After(0);
        Assert.Equal(0, Queue.Count);
    }

    [Fact]
    public void Answers_of_a_server_run_the_block_for_them()
    {
        var command = new SimCommandEffect
        {
            Name = Value("buy"), OnSuccess = new ProtoEffect { Name = "yes", Effects = [NoteOf("response")] },
            OnError = new ProtoEffect
            {
                Name = "no", Effects = [new WaitEffect { Duration = Value(1) }, NoteOf("error_code", "error_message")],
            },
        };
        Run(new SerialEffect { Effects = [command] });
        _onProcessed!();
        After(0);
        var headers = new Dictionary<string, string> { ["a"] = "b" };
        // The fourth argument carries the error, so null makes this a success. Both answers come
        // after the command has been processed and left the queue.
        _onResponse!(new Response(null, "{\"n\": 1}", headers, null));
        _onResponse(new Response(null, null, headers, "404 Not Found"));
        // OnError waits a second first, so the code can't be there yet. Read also clears the note
        // of the first answer, which leaves After(1) with the code 404 and the whole error text.
        Assert.DoesNotContain("404", Read());
        Assert.Equal("404:404 Not Found", After(1));
    }

    [Fact]
    public void Each_object_performs_the_action_or_tells_why_not()
    {
        var action = new ProtoSimAction { Name = "jump" };
        var willing = new Performer(true);
        var lazy = new Performer(false);
        // The null in the middle is passed over, and the refusal of one object doesn't keep the
        // others from their turn.
        Scope.Set("all", new object?[] { willing, null, lazy }).Set("jump", action);
        Run(
            new PerformActionEffect { Scope = Name("all"), Proto = Name("jump"), ErrorCallbacks = new() { ["any"] = NoteOf("error_strings") } },
            new PerformActionEffect { Scope = Name("all"), Name = Value("run"), In = Value(5) });
        Assert.Contains("tired", Read());
        Assert.Equal(["perform", "run 5"], willing.Done);
        Assert.Equal(["perform", "run 5"], lazy.Done);
        Assert.StartsWith("Unable to find ProtoSimAction", MessageOf(() => Run(new PerformActionEffect { Proto = Null })));
        // A missing Proto and an optional name that isn't found do nothing, whereas the Null above
        // is an error.
        Run(new PerformActionEffect(), new PerformActionEffect { Proto = Optional(Name("none")) });
        // The variable "chosen" holds null, and the action then goes to "this". An empty list, in
        // contrast, means nobody, so "never" is not performed.
        Scope.Set("this", willing).Set("chosen", new VarValue<object?>(null, "UX"));
        Run(new PerformActionEffect { Scope = Name("chosen"), Name = Value("wait") }, new PerformActionEffect { Scope = List(), Name = Value("never") });
        Assert.Equal(["perform", "run 5", "wait "], willing.Done);
    }

    private sealed class Performer(bool isWilling) : ISimActionDispatcher
    {
        public List<string> Done { get; } = [];

        public BindableList<QueuedActionCommand>? QueuedActions => null;

        /// <summary>
        /// A schedule without a delay leaves nothing behind the blank, hence "wait " in the test
        /// above.
        /// </summary>
        public void DispatchAction(string actionName, Dictionary<string, object?>? parameters, Schedule? schedule) =>
            Done.Add($"{actionName} {schedule?.In?.TotalSeconds}");

        public bool? PerformAction(
            ProtoSimAction protoSimAction, Dictionary<string, object?>? parameters, List<LocalizedString>? errors, Schedule? schedule)
        {
            Done.Add("perform");
            // An unwilling performer needs a list to write to; a willing one doesn't touch it.
            if (!isWilling) errors!.Add("tired");
            return isWilling;
        }
    }
}
