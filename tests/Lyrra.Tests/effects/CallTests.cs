using System;
using System.Collections.Generic;
using System.Linq;
using CV.Core;
using CV.Ivra;
using CV.Praxel;
using Lyrra.Tests.Simulation;
using Lyrra.Workshop;
using Xunit;
using static Lyrra.Workshop.Terms;

namespace Lyrra.Tests.Presentation;

public class CallTests : EffectTest
{
    private readonly CallbackToken.Registry _bindings = new();

    private static CustomEffect Call(string name, params IExecutable[] body) => new() { EffectName = name, InnerEffects = [.. body] };

    private void Define(string name, params IExecutable[] effects) => Scope.SetNamedEffect(name, [.. effects]);

    [Fact]
    public void A_block_sees_the_parameters_of_its_call()
    {
        Define("greet", NoteOf("who"), new CallEffect(scope => Note(TextOf(scope.ScriptGet("greet").ScriptGet("who"))).Execute(scope)));
        Run(new CustomEffect
        {
            EffectName = "greet", Params = new() { ["who"] = Value("mia") }, ParamsExpression = Dict(("who", "nobody"), ("how", "loud")),
        });
        Assert.Equal("mia mia", Read());
        Run(new CustomEffect { EffectType = Value("greet"), Params = new() { ["who"] = Value("ben") } });
        Assert.StartsWith("ben", Read());
    }

    [Fact]
    public void Each_call_runs_the_body_of_its_own_caller()
    {
        Define("outer", Note("<outer"), Call("inner_effects"), Note("outer>"));
        Define("inner", Note("<inner"), Call("inner_effects"), Note("inner>"));
        Run(Call("outer", Note("a"), Call("inner", Note("b")), Note("c")));
        Assert.Equal("<outer a <inner b inner> c outer>", Read());
        Assert.False(CustomEffect.ExecuteInnerEffects(Scope));
    }

    [Fact]
    public void A_block_that_overrides_others_calls_them_by_the_same_name()
    {
        IReadOnlyList<IReadOnlyList<IExecutable>> chain =
            [[Note("1"), Call("talk")], [Note("2"), Call("talk")], [Note("3"), Call("talk"), Note("end")]];
        Scope.SetNamedEffect("talk", chain);
        Run(Call("talk"));
        Assert.Equal("3 2 1 end", Read());
    }

    [Fact]
    public void A_block_of_another_scope_holds_the_callers_queue()
    {
        Context other = Context.Create().Set("name", "lamp").Set("task_manager", Async)
            .SetNamedEffect("shine", [new WaitEffect { Duration = Value(1) }, NoteOf("name")]);
        Scope.Set("lamp", other);
        Run(new CustomEffect { EffectName = "shine", Context = Name("lamp") }, Note("end"));
        Assert.Equal("", Read());
        Assert.Equal("lamp end", After(1));
        Run(new CustomEffect { EffectName = "shine", Context = Optional(Name("none")) });
        Assert.Equal("Invalid context for effect 'shine'", MessageOf(() => Run(new CustomEffect { EffectName = "shine", Context = Null })));
    }

    [Fact]
    public void A_name_that_is_unknown_is_one_error_with_those_that_are_known()
    {
        Assert.Equal("Named Effect (wave) not found! named_effects not found!", MessageOf(() => Run(Call("wave"))));
        Define("greet");
        Define("leave");
        Assert.Equal("Named Effect (wave) not found! named_effects: [leave, greet]", MessageOf(() => Run(Call("wave"))));
    }

    /// <summary>All effects ask for the task index: where each call lacks it, the error mustn't take a minute.</summary>
    [Theory, InlineData(false), InlineData(true)]
    public void A_block_that_calls_itself_for_ever_is_an_error(bool hasNoIndex)
    {
        if (hasNoIndex) Scope.Clear("task_index");
        Define("again", new ImmediateEffect(), Call("again"));
        Run(new WaitEffect { Duration = Value(1) }, Call("again"));
        Assert.StartsWith("(CustomEffect (again)) goes on without an end", MessageOf(() => After(1)));
    }

    /// <summary>As a character does that breathes while a story runs.</summary>
    [Fact]
    public void Blocks_can_call_each_other_for_hours()
    {
        int calls = 0;
        ProtoEffect Breathe(string name, string next, params IExecutable[] bases) => new()
        {
            Name = name, BaseEffects = [[.. bases]],
            Effects = [new CallEffect(_ => calls++), new WaitEffect { Duration = Value(1) }, Call(next)],
        };
        Scope.MergeNamedEffects(new Dictionary<string, ProtoEffect> { ["in"] = Breathe("in", "out", Note("a")), ["out"] = Breathe("out", "in") });
        Run(Call("in"));
        for (int second = 1; second <= 5000; second++) After(1);
        Assert.Equal(5001, calls);
    }

    [Fact]
    public void Events_reach_their_scope_or_everybody()
    {
        var heard = new List<string>();
        var here = new Place();
        Scope.Set("here", here).Set("event_scope", here);
        _ = new EventAction(Events, (_, e) => heard.Add("here " + e.Names[0])).Subscribe("bell", here);
        _ = new EventAction(Events, (scopes, e) => heard.Add($"{scopes.Length} {((NamedEvent)e).Param<int>("n")}")).Subscribe("bell");
        Run(
            new EventEffect { EventName = List("bell", "ring"), Params = new() { ["n"] = Value(1) } },
            new EventEffect { EventName = Value("bell"), Scope = Name("global") },
            new EventEffect { EventName = Value("bell"), GlobalScope = Value(true) });
        Assert.Equal("0 0, 0 0, 1 1, here bell", string.Join(", ", heard.Order()));
        heard.Clear();
        Scope.Clear("event_scope");
        using var lines = new LogLines();
        Run(new EventEffect { EventName = List("bell", "ring") });
        Assert.Empty(heard);
        Assert.Equal("EventEffect: scopes is null or empty. No event published. names=bell, ring", Assert.Single(lines));
        lines.Clear();
        Run(new EventEffect { EventName = Null, GlobalScope = Value(true) }, new EventEffect { EventName = List(Null), GlobalScope = Value(true) });
        Assert.Equal(Enumerable.Repeat("EventEffect: names is null or empty. No event published.", 2), lines);
        Assert.Equal("Failed to parse Event Name.  Did you forget single-quotes?", MessageOf(() => Run(new EventEffect { EventName = Name("bell") })));
    }

    /// <summary>Also names that maps answer themselves.</summary>
    [Fact]
    public void Scripts_read_what_events_commands_and_dialogs_carry_by_its_name()
    {
        var parameters = new Dictionary<string, object?> { ["count"] = 3, ["any"] = "x" };
        foreach (IScriptInspectable one in (IScriptInspectable[])[new NamedEvent("paid", parameters), new NamedCommand("buy", parameters), new ScriptSetupState { Params = parameters }])
            Assert.Equal((3, "x"), (one.ScriptGet("count"), one.ScriptGet("any")));
    }

    [Fact]
    public void Lines_are_written_with_their_values_unless_they_go_to_a_channel()
    {
        using var lines = new LogLines();
        Run(
            new LogEffect { Message = "plain", DumpObjects = new() { ["a"] = Value(1) } },
            new LogEffect { Exp = Value(2) + 3, Message = "unused" },
            new LogEffect { Message = "hidden", Channel = Name("sound") },
            new LogEffect { Message = "shown", Channel = Name("sound"), LogToEngine = Value(true) },
            new LogEffect { Message = "hidden", If = Value(false) },
            new LogEffect { Message = "hidden", Type = LogEffect.LogType.EditorLog });
        Assert.Equal(["plain\na: 1", "5", "shown"], lines);
    }

    [Fact]
    public void A_thrown_error_carries_its_parameters()
    {
        var error = Assert.Throws<ThrowEffectException>(() => new ThrowEffect { Message = Value("oh"), Params = new() { ["n"] = Value(1) } }.Execute(Scope));
        Assert.Equal(("oh", "1"), (error.Message, ScriptFunctions.Print(error.Parameters!["n"])));
    }

    [Fact]
    public void A_bound_value_follows_until_it_is_unbound()
    {
        var from = new VarValue<int>(1, "UX");
        var to = new VarValue<int>(0, "UX");
        Scope.Set("from_value", from).Set("to_value", to).Set("bind_registry", _bindings);
        Run(new BindEffect { From = Name("from_value"), To = Name("to_value"), As = Name("value") * 2, Effects = [NoteOf("value")] });
        Assert.Equal((2, "1"), (to.Get(), Read()));
        GC.Collect();
        from.Set(5);
        Assert.Equal((10, "5"), (to.Get(), Read()));
        Run(new UnbindEffect { ID = Value(BindEffect.DEFAULT_ID) });
        from.Set(6);
        Assert.Equal(10, to.Get());
    }

    [Fact]
    public void Effects_that_come_after_the_end_of_their_block_keep_their_order()
    {
        var from = new VarValue<int>(1, "UX");
        ISettable? own = null;
        Scope.Set("from_value", from).Set("bind_registry", _bindings);
        List<Effect> Answer(string text) => [new WaitEffect { Duration = Value(1) }, Note(text)];
        var change = new ProtoEffect { Name = "change", Effects = [new SerialEffect { Effects = Answer("changed") }] };
        Run(new SerialEffect
        {
            TaskID = Value("id"),
            Effects =
            [
                new WaitEffect { Async = true, Duration = Value(1), Effects = [.. Answer("waited")] },
                new BindEffect { From = Name("from_value"), Immediate = Value(false), Effects = [new SerialEffect { Effects = Answer("bound") }] },
                new WithEffect
                {
                    Values = new() { Values = new() { ["own"] = new ProtoIntValue { Name = "own", OnChange = change } } },
                    Effects = [new CallEffect(scope => own = scope.ScriptGet("own") as ISettable)],
                },
            ],
        });
        After(0);
        from.Set(2);
        own!.Set(2);
        Assert.Equal(("", "bound changed", "waited"), (After(0), After(1), After(1)));
    }

    [Fact]
    public void Only_ids_that_there_are_end_bindings()
    {
        var from = new VarValue<int>(1, "UX");
        Scope.Set("from_value", from).Set("bind_registry", _bindings).Set("nobody", new VarValue<string?>(null, "UX"));
        Run(new BindEffect { From = Name("from_value"), ID = Value("kept"), Effects = [NoteOf("value")] });
        Run(new UnbindEffect { IDs = Optional(Name("unknown")) }, new UnbindEffect { IDs = List(Null, Value("other")) });
        Assert.Equal("Unable to evaluate ids: nobody", MessageOf(() => Run(new UnbindEffect { IDs = Name("nobody") })));
        from.Set(2);
        Run(new UnbindEffect { IDs = List("other", "kept") });
        from.Set(3);
        Assert.Equal("1 2", Read());
    }

    /// <summary>What is empty or missing at first is followed, too.</summary>
    [Fact]
    public void A_binding_hears_of_what_comes_later()
    {
        var bag = new ListValue(new List<object?>(), "UX");
        Scope.Set("bind_registry", _bindings).Set("bag", bag).Set("guest", null);
        Run(new BindEffect { From = Name("bag"), Immediate = Value(false), Effects = [NoteOf("value")] });
        Assert.Equal(0, Async.Count);
        bag.Add("key");
        Assert.Equal("[\"key\"]", Read());
        Run(new BindEffect { From = Optional(Name("guest")), Effects = [NoteOf("value")] });
        Assert.Equal("", After(1));
        Run(new BindEffect { From = Name("guest"), Immediate = Value(false), Effects = [NoteOf("value")] });
        Scope.Set("guest", "mia");
        Assert.Equal("mia", After(1));
    }

    [Fact]
    public void A_value_that_tells_of_no_change_is_looked_at_again_and_again()
    {
        int looks = 0;
        Scope.Set("bind_registry", _bindings).SetGetter("looks", () => looks);
        var look = new CallEffect(_ =>
        {
            if (++looks == 4) throw new InvalidOperationException("gone");
        });
        using var lines = new LogLines();
        Run(new BindEffect { From = Name("looks"), Poll = Value(0.5), Effects = [NoteOf("value"), look] });
        Assert.Equal("0", Read());
        Assert.Equal("", After(0.25));
        Assert.Equal("1", After(0.25));
        Assert.Equal("2", After(0.5));
        Assert.Equal(("3", 0), (After(0.5), Async.Count));
        Assert.Single(lines);
    }

    private sealed class Place : IEventScope;
}
