/*
 * Checks what a load does with objects and values whose definitions read something that the
 * simulation has lost since. A test hands its definitions to Play, makes objects or values,
 * changes the game inside Sim.Process and then calls SaveAndLoad, often twice, since what a first
 * load leaves behind has to load again too. The outcome is read from the notes of effects, the
 * lines of the log and the values of the simulation. Objects are told apart by ids, which follow
 * the order in which they are made, so that order matters.
 */
using System;
using System.Collections.Generic;
using System.Linq;
using CV.Core;
using CV.Ivra;
using Lyrra.Workshop;
using Xunit;
using static Lyrra.Workshop.Effects;
using static Lyrra.Workshop.Terms;

namespace Lyrra.Tests.Simulation;

/// <summary>Saves of games in which something has gone that definitions read.</summary>
[Collection("Loaded data")]
public sealed class LostFriendTests : SimTest
{
    /// <summary>
    /// An expression, not an object: it is looked up when a definition that holds it is evaluated,
    /// so the same term works at first and fails once sim.friend is an empty text.
    /// </summary>
    private static readonly Term _friend = Name("sim")["friend"];

    /// <summary>What a definition reads once, and whether the story may give up an object that lacks it.</summary>
    private static readonly (string What, bool IsAsked, Func<ProtoScriptedObject> Make)[] _readers =
    [
        ("scope", false, () => Listening(new() { Scope = _friend })),
        ("condition", false, () => Listening(new() { SubscribeIf = _friend["hp"] > 2 })),
        ("default scope", false, () => new() { EventHandlers = new() { DefaultScope = _friend, EventHandlers = new() { ["shout"] = new(), ["horn"] = new() { Scope = Name("global") } } } }),
        ("parameter", true, () => new() { Params = new() { ["courage"] = _friend["hp"], ["n"] = (Term)2 } }),
        ("dispatch", true, () => new() { DefaultActionHandler = new() { Dispatch = List(_friend["script_name"]) } }),
        ("parameter of the values", true, () => new() { Values = new() { Params = new() { ["courage"] = _friend["hp"] } } }),
    ];

    /// <summary>
    /// isGivenUp is what both requirements answer, that of the simulation and that of the parent,
    /// so the outcome has to be the same with and without a parent.
    /// </summary>
    [Theory, InlineData(false, false), InlineData(false, true), InlineData(true, false), InlineData(true, true)]
    public void An_object_does_without_those_who_have_gone(bool isChild, bool isGivenUp)
    {
        foreach ((string what, bool isAsked, Func<ProtoScriptedObject> make) in _readers)
        {
            // The scout's definition is built anew for each round, because the steps below add a
            // name, a value and a handler to it.
            ProtoScriptedObject hero = new() { Name = "hero", ScriptName = "hero", Values = Hp() }, scout = make();
            Requirement givesUp = new() { Expression = (Term)isGivenUp };
            ProtoScriptedObject home = new() { Name = "home", Requirements = new() { ["remove_child_on_error"] = givesUp } };
            scout.Name = "scout";
            ((scout.Values ??= new()).Values ??= []).Add("hp", Hp().Values!["hp"]);
            // Readers without handlers get an empty set. The others keep theirs, and with them
            // what they read of the friend.
            scout.EventHandlers ??= new() { EventHandlers = [] };
            // Doesn't read the friend, and notes the id of its object, which shows later whether
            // the object still listens. In the default scope reader it replaces a horn without
            // effects, and names its own scope as that one did.
            scout.EventHandlers.EventHandlers!["horn"] = new() { Scope = Name("global"), Effects = [Note("{this.id}")] };
            Play(
                new ProtoSimulation
                {
                    Values = new() { Values = new() { ["friend"] = new ProtoVarValue { Value = (Term)"" } } },
                    Requirements = new() { ["remove_sim_object_on_error"] = givesUp },
                },
                hero, scout, home);
            // The order gives the ids: the hero is 1, home 2 and the scout 3, whether or not home
            // becomes its parent.
            ScriptedObject friend = Make(hero), parent = Make(home);
            Sim.Process(() => Sim.ScriptSet("friend", friend));
            ScriptedObject made = Make(scout, isChild ? parent : null);
            // 4 differs from the 3 of the definition, so the check after the load can tell a saved
            // value from a fresh one.
            Sim.Process(() => made.ScriptSet("hp", 4L));
            Assert.Equal("3", Log(Blow));
            Sim.Process(() => Sim.ScriptSet("friend", ""));

            // Also in a load of what was loaded.
            for (int load = 1; load <= 2; load++)
            {
                using var lines = new LogLines();
                SaveAndLoad();
                // Both must hold. With isGivenUp true, the scout with the unreadable scope stays
                // and the one with the unreadable parameter goes.
                bool isGone = isAsked && isGivenUp;
                Assert.Equal((what, load, isGone), (what, load, Get(3) is null));
                Assert.Equal((what, isGone ? "" : "3"), (what, Log(Blow)));
                // The scout is gone, so a second load has nothing more to show.
                if (isGone) break;
                // The scout keeps its saved hp, and its error is reported once in each load, not
                // once for each thing that failed to read.
                Assert.Equal((what, 4, 1), (what, Get(3).ScriptGetAs<int>("hp"), lines.Count));
                Assert.Contains("ScriptedObject:3 scout", lines[0]);
            }
            if (isAsked && isGivenUp) continue;

            // When the friend is back, the next load finds nothing wrong.
            Sim.Process(() => Sim.ScriptSet("friend", Get(1)));
            using var none = new LogLines();
            SaveAndLoad();
            Assert.Empty(none);
        }

        // Goes to the global scope, which is the one that the horn handler names.
        void Blow() => Sim.Publish(new NamedEvent("horn"), GlobalScope.Instance);
    }

    /// <summary>A quest that is won pays, and its clock goes on, wherever it lies.</summary>
    [Theory, InlineData("collection"), InlineData("family"), InlineData("collection in a family"), InlineData("family in a collection")]
    public void A_value_that_cannot_be_made_takes_no_effects_along(string place)
    {
        Term sim = Name("sim"), told = Name("told");
        // near reads the friend but depends on told alone, and it is strict, so a load without the
        // friend can't make it. Its neighbours read nothing of the friend and have to survive: won
        // pays 100 once told is 3, and clock ticks every 5 seconds.
        Dictionary<string, IProtoValue> log = new()
        {
            ["near"] = new ProtoIntValue { Exp = _friend["hp"], DependsOn = told, LazyDefault = false, Strict = true },
            ["won"] = new ProtoBoolValue { Exp = told >= 3, DependsOn = told, LazyDefault = false, OnChange = new() { Name = "pay", Effects = [Add(sim["gold"], 100)] } },
            ["clock"] = new ProtoInterval { Frequency = new() { Value = Value(TimeSpan.FromSeconds(5)) }, OnTick = new() { Name = "tick", Effects = [Add(sim["ticks"], 1)] } },
            ["told"] = new ProtoIntValue(),
        };
        IProtoValue Collection(Dictionary<string, IProtoValue> values) => new ProtoValueCollection { Values = values };
        // Lists dragon up front, the member that the paths below lead to.
        IProtoValue Family(Dictionary<string, IProtoValue> values) => new ProtoValueCollectionsByID { Names = List("dragon"), Values = values };
        (IProtoValue quests, string[] path) = place switch
        {
            "collection" => (Collection(log), (string[])["quests"]),
            "family" => (Family(log), ["quests", "dragon"]),
            "collection in a family" => (Family(new() { ["log"] = Collection(log) }), ["quests", "dragon", "log"]),
            _ => (Collection(new() { ["of"] = Family(log) }), ["quests", "of", "dragon"]),
        };
        Play(new ProtoSimulation
        {
            Values = new() { Values = new() { ["quests"] = quests, ["friend"] = new ProtoVarValue { Value = Dict(("hp", 1)) }, ["gold"] = new ProtoIntValue(), ["ticks"] = new ProtoIntValue() } },
        });
        Sim.Process(() => Sim.ScriptSet("friend", ""));
        for (int load = 1; load <= 2; load++)
        {
            using var lines = new LogLines();
            SaveAndLoad();
            Assert.Contains("Unable to create value: near", Assert.Single(lines));
            // Ticks are due at 5 and 10 seconds. The loads come at 0 and 7 and the clock ends at
            // 14, which gives the 2 ticks checked below.
            Sim.UpdateTo(Sim.Now.AddSeconds(7));
        }
        // Walks the path down to the collection that holds told. 3 meets the condition of won,
        // which turns true and pays.
        Sim.Process(() => Sim.ScriptInspect<object>(path)!.ScriptSet("told", 3L));
        Assert.Equal((100, 2), (Sim.ScriptGetAs<int>("gold"), Sim.ScriptGetAs<int>("ticks")));
        // won is already true in this load, so a second payment would show as 200.
        SaveAndLoad();
        Assert.Equal(100, Sim.ScriptGetAs<int>("gold"));
    }

    /// <summary>The first to read a parameter is a value that the parameter reads.</summary>
    [Fact]
    public void What_is_asked_for_too_early_is_there_in_the_end()
    {
        Term rat = Call("get_sim", 1);
        // The circle runs through the rat: its x reads total, and total reads its y. Before the
        // rat exists total is 7. In a load it exists, so total has to give y, which is 2, and x
        // with it.
        ProtoIntValue total = new() { Exp = If(rat == Null, 7, rat["params"]["y"]), DependsOn = Name("sim")["omen"], LazyDefault = false, Strict = true };
        Play(
            new ProtoSimulation { Values = new() { Values = new() { ["total"] = total, ["omen"] = new ProtoIntValue() } } },
            new ProtoScriptedObject { Name = "rat", Params = new() { ["y"] = (Term)2, ["x"] = Name("sim")["total"] + 0 } });
        Make((ProtoScriptedObject)GameProtoData.LoadedData!.ProtosByID!.Values.Single(one => one is ProtoScriptedObject));
        SaveAndLoad();
        Assert.Equal(2, Get(1).Param<int>("x"));
    }

    /// <summary>Its own actions read what it lacks, and fail.</summary>
    [Theory, InlineData(false), InlineData(true)]
    public void An_object_that_is_given_up_goes_with_all_below_it(bool isChild)
    {
        Requirement givesUp = new() { Expression = (Term)true };
        // The removal adds x to the gold, and x can't be worked out without the friend. That
        // failure must not keep the rat in the game.
        ProtoScriptedObject rat = new() { Name = "rat", Params = new() { ["x"] = _friend["hp"] }, RemoveAction = new() { Effects = [Add(Name("sim")["gold"], Name("this")["params"]["x"])] } };
        ProtoScriptedObject flea = new() { Name = "flea" }, home = new() { Name = "home", Requirements = new() { ["remove_child_on_error"] = givesUp } };
        Play(
            new ProtoSimulation
            {
                Values = new() { Values = new() { ["friend"] = new ProtoVarValue { Value = Dict(("hp", 1)) }, ["gold"] = new ProtoIntValue() } },
                Requirements = new() { ["remove_sim_object_on_error"] = givesUp },
            },
            rat, flea, home);
        ScriptedObject parent = Make(home);
        // The inner Make runs first, so home or the rat's would-be parent is 1, the rat 2 and the
        // flea, its child, 3.
        Make(flea, Make(rat, isChild ? parent : null));
        Sim.Process(() => Sim.ScriptSet("friend", ""));
        SaveAndLoad();
        SaveAndLoad();
        // Just home is left: the flea reads nothing of the friend and goes because its parent
        // does.
        Assert.Equal(1, Assert.Single(Sim.SimObjectsByID!).Key);
    }

    [Fact]
    public void What_still_waits_after_an_error_fails_after_a_load_as_it_would_have()
    {
        // The note comes before the failing effect, so a bite that was tried leaves a trace
        // although it ends in an error.
        ProtoScriptedObject rat = new() { Name = "rat", Actions = new() { ["bite"] = new() { Effects = [Note("bite"), Set(Name("sim")["nothing"], 1)] } } };
        Play(rat);
        ScriptedObject made = Make(rat);
        Sim.Process(() =>
        {
            for (int i = 0; i < 3; i++) made.DispatchAction("bite", null, new Schedule { In = TimeSpan.FromSeconds(1) });
        });
        // The first bite breaks off the update, while the other two are still due at the same
        // second.
        Assert.NotNull(Record.Exception(() => Sim.UpdateTo(Start.AddSeconds(1))));
        SaveAndLoad();
        // One note is from the update before the save, the other from the second bite, which ran
        // in the load. The third bite is left for the next update.
        Assert.Equal("bite bite", Log());
        Assert.NotNull(Record.Exception(() => Sim.UpdateTo(Start.AddSeconds(1))));
        Assert.Equal("bite", Log());
    }

    /// <summary>A collection that is made when it is first read has its timers and effects from then on, also after a load.</summary>
    [Theory, InlineData(false), InlineData(true)]
    public void A_collection_that_was_there_goes_on(bool isFamily)
    {
        Dictionary<string, IProtoValue> log = new()
        {
            ["clock"] = new ProtoInterval { Frequency = new() { Value = Value(TimeSpan.FromSeconds(5)) }, OnTick = new() { Name = "tick", Effects = [Add(Name("sim")["ticks"], 1)] } },
            ["told"] = new ProtoIntValue(),
        };
        IProtoValue quests = isFamily ? new ProtoValueCollectionsByID { Values = log } : new ProtoValueCollection { Values = log };
        ((ICVSerializable)quests).Deserialize(0, "_isLazy", true);
        Play(new ProtoSimulation { Values = new() { Values = new() { ["quests"] = quests, ["ticks"] = new ProtoIntValue() } } });
        // This first read makes the collection, or the family's member dragon, at the start of the
        // game, which is when its clock begins.
        Assert.NotNull(isFamily ? Sim.ScriptGet("quests").ScriptGet("dragon") : Sim.ScriptGet("quests"));
        for (int load = 1; load <= 2; load++)
        {
            SaveAndLoad();
            // The rounds cover the seconds 0 to 6 and 6 to 12, with one tick in each, at 5 and at
            // 10.
            Sim.UpdateTo(Sim.Now.AddSeconds(6));
            Assert.Equal(load, Sim.ScriptGetAs<int>("ticks"));
        }
    }

    private static ProtoValueCollection Hp() => new() { Values = new() { ["hp"] = new ProtoIntValue { Value = (Term)3 } } };

    /// <summary>
    /// No test here publishes shout. What counts is that the terms of the handler are read when the
    /// object begins to listen.
    /// </summary>
    private static ProtoScriptedObject Listening(ProtoSimActionHandler handler) => new() { EventHandlers = new() { EventHandlers = new() { ["shout"] = handler } } };
}
