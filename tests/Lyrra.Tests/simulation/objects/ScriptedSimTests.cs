using System;
using System.Collections.Generic;
using System.Linq;
using CV.Core;
using CV.Ivra;
using Xunit;
using static Lyrra.Workshop.Effects;
using static Lyrra.Workshop.Terms;

namespace Lyrra.Tests.Simulation;

[Collection("Loaded data")]
public sealed class ScriptedSimTests : SimTest
{
    [Fact]
    public void The_time_is_the_seed_unless_there_is_one()
    {
        Play();
        Workshop.Term roll = Call("irange", 1, 6);
        Sim.Process(() => Assert.Equal([2, 5, 4, 3, 4, 1], Enumerable.Range(0, 6).Select(_ => ((Expression)roll).Evaluate<int>(Sim.Context))));
        Assert.Equal(7, new ScriptedSim(Sim.Proto!, Start, 7).Rand!.CurrentSeed);
        Assert.Equal("sim", new ScriptedSim(new ProtoSimulation(), Start).SimName);
    }

    [Fact]
    public void It_hears_of_its_objects_and_does_what_its_definition_says()
    {
        ProtoScriptedObject rat = new() { Name = "rat" };
        Play(
            new ProtoSimulation
            {
                Values = new() { Values = new() { ["born"] = new ProtoIntValue() } },
                SimObjectAdded = new() { Effects = [Add(Name("sim")["born"], 1), Note("+{action.sim_object.id}")] },
                SimObjectRemoved = Action("-{action.sim_object.id}"),
                CreateAction = Action("create", new CallEffect(_ => Sim.Spawn(default, 1, null, null))),
                RemoveAction = Action("remove", Spawn(Name("get_sim").Call(1)["proto"])),
            }, rat);
        Make(rat);
        SaveAndLoad();
        Assert.Contains("Unexpected data_: 1", Assert.Throws<InvalidOperationException>(Sim.PerformCreateAction).GetBaseException().Message);
        Sim.PerformRemoveAction();
        Sim.Process(Get(1).Remove);
        Assert.Equal(("+1 create remove +2 -1", 2L), (Log(), Sim.ScriptGetOrDefault<long>("born")));
        var born = (ISettable)Sim.Values!["born"];
        Assert.Contains("values while not Processing", Record.Exception(() => born.Set(9L))!.Message);
    }

    /// <summary>Even if the story lacks their definition for a while.</summary>
    [Fact]
    public void Who_is_remembered_keeps_what_was_theirs()
    {
        ProtoScriptedObject rat = new()
        {
            Name = "rat", Params = new() { ["tail"] = (Workshop.Term)9 }, Strings = new() { ["cry"] = Localized("squeak") },
            Values = new() { Values = new() { ["hp"] = new ProtoIntValue { Value = (Workshop.Term)7 }, ["worth"] = new ProtoIntValue { Exp = Name("sim")["gold"] * 2 } } },
        };
        ProtoSimulation sim = new() { Values = new() { Values = new() { ["foe"] = new ProtoVarValue { Value = (Workshop.Term)"" }, ["gold"] = new ProtoIntValue { Value = (Workshop.Term)3 } } } };
        Play(sim, rat);
        ScriptedObject foe = Make(rat);
        Sim.Process(() =>
        {
            Sim.ScriptSet("foe", foe);
            foe.ScriptSet("hp", 2L);
            foe.Remove();
        });
        const string Known = "ScriptedObject:1 rat<removed> rat 2 6 9 squeak";
        Assert.Equal(Known, Recall());
        SaveAndLoad();
        Assert.Equal(Known, Recall());

        Load(sim);
        SaveAndLoad();
        SaveAndLoad();
        Load(sim, rat);
        SaveAndLoad();
        Assert.Equal(Known, Recall());

        string Recall()
        {
            Workshop.Term one = Name("sim")["foe"];
            return ((Expression)Text($"{one} {one["proto"]["name"]} {one["hp"]} {one["worth"]} {one["params"]["tail"]} {one["strings"]["cry"]["id"]}")).Evaluate<string>(Sim.Context);
        }
    }

    [Fact]
    public void Objects_that_follow_others_do_so_in_their_order_also_after_a_load()
    {
        Requirement isThere = new() { Expression = Name("this")["id"] > 0 };
        ProtoScriptedObject guard = new()
        {
            Name = "guard", Requirements = new() { ["awake"] = isThere }, Actions = new() { ["call"] = new() { ActionRequirement = isThere } },
            Values = new()
            {
                Values = new()
                {
                    ["alarm"] = new ProtoBoolValue
                    {
                        Exp = Optional(Call("get_sim", 3)["can_execute"].Call("call") & Call("get_sim", 2)["eval_req"].Call("awake")).Infix("??", false) & Name("sim")["foes"] > 0,
                        DependsOn = Name("sim")["foes"], LazyDefault = false, OnChange = new() { Name = "ring", Effects = [Note("{this.id}")] },
                    },
                },
            },
        };
        Play(new ProtoSimulation { Values = new() { Values = new() { ["foes"] = new ProtoIntValue() } } }, guard);
        ScriptedObject first = Make(guard);
        Make(guard);
        Make(guard, first);
        foreach (long foes in (long[])[1, 0, 2])
        {
            Assert.Equal("1 2 3", Log(() => Sim.ScriptSet("foes", foes)));
            SaveAndLoad();
        }
    }

    /// <summary>Such as when somebody who isn't there any more was put into a list.</summary>
    [Theory, InlineData(false), InlineData(true)]
    public void A_value_that_cannot_be_made_after_a_load_costs_nothing_else(bool isRemoved)
    {
        ProtoIntValue Worth() => new() { Exp = Name("sim")["foe"]["hp"] * 2, DependsOn = Name("sim")["foe"], LazyDefault = false, OnChange = new() { Name = "tell", Effects = [Note("worth")] } };
        ProtoScriptedObject rat = new() { Name = "rat", Values = new() { Values = new() { ["worth"] = Worth(), ["hp"] = new ProtoIntValue { Value = (Workshop.Term)7, LazyDefault = false } } } };
        Play(
            new ProtoSimulation
            {
                Requirements = new() { ["remove_sim_object_on_error"] = new() { Expression = (Workshop.Term)isRemoved } },
                Values = new() { Values = new() { ["worth"] = Worth(), ["foe"] = new ProtoVarValue { Value = Dict(("hp", 1)) }, ["gold"] = new ProtoIntValue { LazyDefault = false }, ["bag"] = new ProtoValueCollection { Values = new() { ["worth"] = Worth(), ["coins"] = new ProtoIntValue() } } } },
            }, rat);
        Make(rat).ScriptGet("hp");
        Sim.Process(() => Sim.ScriptSet("gold", 5L));
        Assert.ThrowsAny<Exception>(() => Sim.Process(() => Sim.ScriptSet("foe", 1L)));
        using var lines = new LogLines();
        SaveAndLoad();
        Assert.Equal((isRemoved ? 2 : 3, isRemoved, 5), (lines.Count, Get(1) is null, Sim.ScriptGetAs<int>("gold")));
        if (!isRemoved) Assert.Equal(7, Get(1).ScriptGetAs<int>("hp"));
        Assert.Contains("Unable to create value: worth", lines[0]);
        // What lies beside it still belongs to the simulation, which refuses changes while it rests.
        Assert.NotNull(Record.Exception(() => ((ISettable)Sim.ScriptGet("bag").ScriptGet("coins")!).Set(2L)));
        Sim.Process(() => Sim.ScriptGet("bag").ScriptSet("coins", 3L));
        SaveAndLoad();
        Assert.Equal((3, 5), (Sim.ScriptGet("bag").ScriptGetAs<int>("coins"), Sim.ScriptGetAs<int>("gold")));
        Sim.Process(() => Sim.ScriptSet("foe", new Dictionary<string, object?> { ["hp"] = 4L }));
        Assert.Equal(8, Sim.ScriptGetAs<int>("worth"));
    }

    [Fact]
    public void All_roots_perform_an_action()
    {
        ProtoScriptedObject rat = new() { Name = "rat" };
        Play(rat);
        Assert.Empty(Sim.ScriptGetOrDefault<object[]>("roots")!);
        var action = new ProtoSimAction { BlockParams = new() { Params = new() { ["x"] = new() { Name = "x", Required = true } } }, Costs = [], Effects = [Note("{this.id}")] };
        var given = new Dictionary<string, object?> { ["x"] = 1 };
        Assert.True(Sim.PerformAction(action, null));
        Make(rat);
        Make(rat);
        Assert.Equal("1 2", Log(() => Assert.True(Sim.PerformAction(action, given))));
        Assert.Equal("", Log(() => Assert.False(Sim.PerformAction(action, null))));
    }
}
