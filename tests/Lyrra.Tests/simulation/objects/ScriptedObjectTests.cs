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
public sealed class ScriptedObjectTests : SimTest
{
    private readonly ProtoScriptedObject _rat;

    public ScriptedObjectTests() => _rat = new()
    {
        Name = "rat",
        Values = new() { Values = new() { ["hp"] = new ProtoIntValue { Value = (Workshop.Term)5 } } },
        CreateAction = Action("create{this.id}"),
        RemoveAction = Action("remove{this.id}"),
        Actions = new()
        {
            ["run"] = Action("run{this.id}"),
            ["hide"] = new() { Dispatch = Name("this")["hp"] > 5, Effects = [Note("hide")] },
            ["child_added"] = Action("+{action.child.id}"),
            ["child_removed"] = Action("-{action.child.id}"),
            ["pre_remove"] = Action("pre{action.removing.id}"),
            ["post_remove"] = Action("post{action.removed.id}"),
        },
        DefaultActionHandler = new() { Dispatch = List("run", "jump"), Effects = [Note("default:{action.name}{this.id}")] },
    };

    [Fact]
    public void Dispatched_actions_reach_all_who_take_them()
    {
        Play(_rat);
        ScriptedObject mother = Make(_rat);
        Make(_rat, mother, new() { ["dispatch_parent_actions"] = true });
        Make(_rat, mother);
        Assert.Equal("create1 +2 create2 +3 create3", Log());
        Rows.AreEqual(
            ("run1 default:run1 run2 default:run2", Log(() => mother.DispatchAction("run"))),
            ("default:jump1 default:jump2", Log(() => mother.DispatchAction("jump"))),
            ("", Log(() => mother.DispatchAction("hide"))),
            ("hide", Log(() => mother.PerformAction("hide"))),
            ("", Log(() => mother.DispatchAction("sing"))),
            (false, mother.CanExecute("sing")), (true, mother.EvaluateRequirement("sing")), (false, mother.ExecuteEffect("sing", Sim.Context)));
        Assert.EndsWith("action not found", Assert.Throws<InvalidOperationException>(() => mother.PerformAction("sing")).Message, StringComparison.Ordinal);
        SaveAndLoad();
        Assert.Equal("default:jump1 default:jump2", Log(() => Get(1).DispatchAction("jump")));

        Assert.Equal("pre2 remove2 post2 -2 default:jump1", Log(() =>
        {
            Get(2).Remove();
            Get(1).DispatchAction("jump");
        }));
    }

    [Fact]
    public void Objects_are_grouped_counted_and_found_by_their_values()
    {
        Play(_rat);
        ScriptedObject[] rats = [Make(_rat), Make(_rat), Make(_rat)];
        Sim.Process(() => rats[2].ScriptSet("hp", 7));
        Workshop.Term all = Name("rats"), hp = Name("_")["hp"], seven = all[2]["hp"], each = all.Map(rat => rat["hp"]);
        Context scope = Context.Create(ScriptFunctions.Context).Set("rats", rats).Set("chosen", new VarValue(rats[0]));
        string Read(Workshop.Term term) => ScriptFunctions.Print(((Expression)term).Evaluate(scope));
        Rows.AreEqual(
            ("{5: 2, 7: 1}", Read(all["aggregate"].Call(hp, 1))),
            ("{5: 2, 7: 1}", Read(Call("count_unique", each))),
            ("{7: 1}", Read(Dict((seven, 1)))),
            ("1", Read(Dict((7, 1))[seven])),
            ("1", Read(List(5, 7)["index_of"].Call(seven))),
            ("2", Read(each["index_of"].Call(7))),
            ("1", Read(each["index_of"].Call(all[1]["hp"]))),
            ("[5, 5]", Read(each - 7)),
            ("true", Read(List(Name("chosen")) == List(all[0]))));
    }

    [Fact]
    public void Removal_comes_to_children_first_and_takes_back_what_is_queued()
    {
        Play(_rat);
        ScriptedObject mother = Make(_rat), child = Make(_rat, mother);
        var later = new Schedule { In = TimeSpan.FromSeconds(1) };
        Sim.Process(() => child.DispatchAction("run", null, later));
        // Removing itself again on the way changes nothing.
        _rat.Actions!["pre_remove"].Effects!.Add(new CallEffect(scope => scope.ScriptInspect<SimObject>("action", "removing")!.Remove()));
        Log();
        Assert.Equal("pre1 remove2 remove1 post1 -2", Log(mother.Remove));
        Assert.Equal((null, null, null), (mother.Sim, child.Sim, Sim.NextCommandTime));
    }

    [Fact]
    public void An_object_can_move_with_its_scope()
    {
        ProtoScriptedObject cat = new() { Name = "cat" };
        Play(_rat, cat);
        ScriptedObject rat = Make(_rat), home = Make(cat), inner = Make(cat, home);
        Sim.Process(() => Assert.True(((object)rat).ScriptSet("parent", inner)));
        Assert.Equal((home, inner), (Sim.Roots.Single(), rat.Context!["cat"]));
        foreach (ScriptedObject below in new[] { home, inner, rat })
            Assert.Throws<InvalidOperationException>(() => Sim.Process(() => home.Parent = below));
        SaveAndLoad();
        Assert.Equal([3], Get(2).Children.Select(one => one.InstanceID));
        Sim.Process(() => Get(1).Parent = null);
        Assert.False(Get(1).Context!.TryGet("cat", out _));
        SaveAndLoad();
        Assert.Equal([2, 1], Sim.Roots.Select(one => one.InstanceID));
        Log();
        Assert.Equal("run1", Log(() => Get(1).PerformAction("run")));
    }

    [Fact]
    public void A_copy_shares_what_lies_outside_of_it()
    {
        ProtoScriptedObject arrow = new() { Name = "arrow", ScriptName = "shot", Actions = new() { ["hit"] = new() { Effects = [Add(Name("this")["params"]["target"]["hp"], -1)] } } };
        Play(_rat, arrow);
        ScriptedObject rat = Make(_rat), first = Make(arrow, null, new() { ["target"] = rat });
        Sim.Process(() =>
        {
            first.DispatchAction("hit", null, new Schedule { In = TimeSpan.FromSeconds(1) });
            var copy = (ScriptedObject)first.Clone(null)!;
            Assert.Same(rat, copy.Params!["target"]);
            Assert.Same(copy, copy.Context!["shot"]);
            Assert.True(copy.QueuedActions is null or { Count: 0 });
            copy.PerformAction("hit");
            Assert.Equal(4L, rat.ScriptGetOrDefault<long>("hp"));
            Assert.Equal([1, 2, 3], Sim.Roots.Select(one => one.InstanceID));
        });
    }

    [Fact]
    public void Values_change_only_while_the_simulation_is_at_work()
    {
        _rat.Values!.Values!["kin"] = new ProtoValueCollectionsByID { Values = new() { ["age"] = new ProtoIntValue { Value = (Workshop.Term)2 } } };
        Play(_rat);
        ScriptedObject rat = Make(_rat);
        // A member of a family that is made for its reader is no change.
        Assert.Equal(2, rat.ScriptGet("kin").ScriptGet("ann").ScriptGetAs<int>("age"));
        var hp = (ISettable)rat.Values!["hp"];
        Sim.Process(() => hp.Set(3L));
        Assert.Contains("values while Sim is not Processing", Record.Exception(() => hp.Set(4L))!.Message);
    }

    [Fact]
    public void A_definition_can_be_replaced_by_a_parameter()
    {
        ProtoScriptedObject king = new() { Name = "king" };
        Play(_rat, king);
        Assert.Same(king, Make(_rat, null, new() { ["proto_override"] = king.ProtoID }).Proto);
        Assert.Same(_rat, Make(_rat, null, new() { ["proto_override"] = 12345 }).Proto);
        foreach ((GeneratedScriptedObject? generated, ProtoScriptedObject? proto) in new[] { (null, null), (new GeneratedScriptedObject(), _rat) })
            Assert.Equal("Must provide generated_ OR proto_", Assert.Throws<ArgumentException>(() => Sim.Process(() => ScriptedObject.Create(generated, proto, null, Sim, null))).Message);
        Assert.Equal(2, Sim.SimObjectsByID!.Count);
    }

    [Fact]
    public void Saves_leave_out_what_they_cannot_hold_and_fail_without_a_definition()
    {
        Play(_rat);
        Make(_rat, null, new() { ["call"] = new Func<int>(() => 1), ["name"] = "ann" });
        using (var lines = new LogLines())
        {
            SaveAndLoad();
            Assert.Single(lines);
        }
        Assert.Equal(["name"], Get(1).Params!.Keys);

        byte[] saved = Save(Sim);
        Load(Sim.Proto!);
        var sim = (ScriptedSim)CVDeserializer.Deserialize(saved, SerializableTypes.Instance).Object!;
        Assert.StartsWith("Failed to find proto data for ScriptedObject:1", Assert.Throws<InvalidOperationException>(sim.PostDeserialize).Message, StringComparison.Ordinal);
    }

    /// <summary>An update of the story has lost the definition of the rat, but not that of the flea on it.</summary>
    [Fact]
    public void A_story_may_play_on_without_objects_that_it_lost()
    {
        ProtoScriptedObject flea = new() { Name = "flea", RemoveAction = Action("flea") }, cat = new() { Name = "cat" };
        var story = new ProtoSimulation
        {
            SimObjectRemoved = Action("-{action.sim_object.id}"),
            Requirements = new() { ["remove_sim_object_on_error"] = new() { Expression = Name("sim_object")["id"] == 1 } },
        };
        _rat.Actions = new() { ["bite"] = Action("bite") };
        Play(story, _rat, flea, cat);
        Make(_rat);
        Make(flea, Get(1));
        Make(cat);
        Make(_rat);
        Sim.Process(() =>
        {
            Get(1).DispatchAction("bite", null, new Schedule { In = TimeSpan.FromSeconds(1) });
            Get(1).Remove(null, null, TimeSpan.FromSeconds(2));
        });
        Assert.StartsWith("Failed to find proto data for ScriptedObject:4", LoadWithout(_rat)!.Message, StringComparison.Ordinal);
        Load(story, _rat, flea, cat);
        Sim.Process(Get(4).Remove);
        Log();
        Assert.Null(LoadWithout(_rat));
        Assert.Equal(3, Assert.Single(Sim.Roots)!.InstanceID);
        Sim.UpdateTo(Start.AddSeconds(5));
        SaveAndLoad();
        Assert.Equal("-1 -2", Log());

        Exception? LoadWithout(ProtoScriptedObject lost)
        {
            Load([story, .. new[] { _rat, flea, cat }.Where(proto => proto != lost)]);
            return Record.Exception(SaveAndLoad);
        }
    }
}
