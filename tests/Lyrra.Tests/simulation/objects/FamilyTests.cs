using System;
using System.Collections.Generic;
using System.Linq;
using CV.Core;
using CV.Ivra;
using Xunit;
using static Lyrra.Workshop.Terms;

namespace Lyrra.Tests.Simulation;

/// <summary>Who hears of objects that come, move and go may change the tree that they live in.</summary>
[Collection("Loaded data")]
public sealed class FamilyTests : SimTest
{
    private static readonly Schedule Later = new() { In = TimeSpan.FromSeconds(1) };

    private readonly ProtoScriptedObject _box = new() { Name = "box", Actions = [] };

    [Fact]
    public void An_object_that_goes_takes_nothing_new()
    {
        Hear("child_removed", (box, child) =>
        {
            box.DispatchAction("rattle", null, Later);
            child.Clone(null);
            child.Parent = null;
        });
        Play(_box);
        ScriptedObject box = Make(_box);
        Make(_box, box);
        Sim.OnSimObjectRemoved += gone =>
        {
            gone.Remove(null, null, TimeSpan.FromSeconds(1));
            Sim.ScheduleSimObject(Later, _box, gone, null);
        };
        Sim.Process(box.Remove);
        Assert.Equal((0, 0, null), (Sim.SimObjectsByID!.Count, Sim.Roots.Count, Sim.NextCommandTime));
    }

    [Fact]
    public void What_has_gone_is_moved_nowhere()
    {
        Play(_box);
        ScriptedObject floor = Make(_box), cup = Make(_box);
        Sim.Process(cup.Remove);
        Sim.Process(() => cup.Parent = floor);
        Assert.Equal((null, 0), (cup.Parent, floor.Children.Count));
    }

    [Fact]
    public void An_object_can_go_with_its_last_child()
    {
        Play(_box);
        ScriptedObject child = Make(_box, Make(_box));
        Sim.OnSimObjectRemoved += gone => gone.Parent?.Remove();
        Sim.Process(child.Remove);
        Assert.Empty(Sim.SimObjectsByID!);
    }

    [Fact]
    public void What_ends_with_an_object_can_bring_more_that_does()
    {
        // As its light ends, the ring leaves a trace, which would last as long as the ring.
        ModifyEffect light = Effects.Make<ModifyEffect>(("Value", Name("this")["light"]), ("Add", 1), ("Token", Name("removal_token")));
        ModifyEffect trace = Effects.Make<ModifyEffect>(("Value", Name("sim")["traces"]), ("Add", "light"));
        var ring = new ProtoScriptedObject
        {
            Name = "ring",
            Values = new() { Values = new() { ["light"] = new ProtoModifiedLong { OnChange = new() { Name = "trace", Effects = [trace] } } } },
            Actions = new() { ["shine"] = new() { Name = "shine", Effects = [light] } },
        };
        Play(new ProtoSimulation { Values = new() { Values = new() { ["traces"] = new ProtoTagsValue() } } }, ring);
        ScriptedObject worn = Make(ring);
        Sim.Process(() => worn.PerformAction("shine"));
        var traces = (IGettable<IEnumerable<string>>)Sim.Values!["traces"];
        Assert.Equal(["light"], traces.Get());
        Sim.Process(worn.Remove);
        Assert.Empty(traces.Get());
    }

    [Fact]
    public void The_last_move_counts()
    {
        ScriptedObject? wanted = null;
        Hear("child_removed", (_, child) => child.Parent = wanted);
        Play(_box);
        ScriptedObject first = Make(_box), second = Make(_box), third = Make(_box);
        Sim.OnSimObjectAdded += one => ((ScriptedObject)one).Parent = second;
        ScriptedObject child = Make(_box, first);
        Assert.Equal((0, child), (first.Children.Count, second.Children.Single()));
        foreach (ScriptedObject parent in new[] { third, third, first })
        {
            (ScriptedObject before, wanted) = ((ScriptedObject)child.Parent!, parent);
            Sim.Process(() => child.Parent = before == first ? second : first);
            Assert.Equal((parent, 1), (child.Parent, first.Children.Count + second.Children.Count + third.Children.Count));
        }
    }

    [Fact]
    public void Whatever_happens_meanwhile_all_that_live_have_their_place()
    {
        for (int seed = 0; seed < 3000; seed++)
        {
            var random = new System.Random(seed);
            int reactions = 0;
            foreach (string action in new[] { "child_added", "child_removed", "pre_remove", "post_remove" }) Hear(action, (_, _) => React());
            Play(_box);
            Sim.OnSimObjectAdded += _ => React();
            Sim.OnSimObjectRemoved += _ => React();
            for (int step = 0; step < 8; step++)
            {
                reactions = step < 3 ? 0 : 3;
                if (random.Next(6) == 0) Sim.UpdateTo(Sim.Now.AddSeconds(2));
                else Sim.Process(Act);
                SimObject[] living = [.. Sim.SimObjectsByID?.Values ?? []], placed = [.. Sim.Roots, .. living.SelectMany(one => one.Children)];
                bool isWhole = living.All(one => one.IsAlive) && placed.ToHashSet().SetEquals(living) && placed.Length == living.Length;
                Assert.True(isWhole, $"Seed {seed}, step {step}");
            }

            void React()
            {
                if (random.Next(3) == 0 && reactions-- > 0) Act();
            }

            void Act()
            {
                SimObject[] living = [.. Sim.SimObjectsByID?.Values ?? []];
                ScriptedObject? one = Any(), other = random.Next(3) == 0 ? null : Any();
                int what = random.Next(7);
                if (what < 2) Sim.CreateSimObject(null, _box, other);
                else if (what == 2) Sim.ScheduleSimObject(Later, _box, other, null);
                else if (what == 3) one?.Remove();
                else if (what == 4) one?.Remove(null, null, TimeSpan.FromSeconds(1));
                else if (what == 5) one?.Clone(null);
                else if (one is not null && one != other && (other is null || !one.IsAncestorOf(other))) one.Parent = other;

                ScriptedObject? Any() => living.Length == 0 ? null : (ScriptedObject)living[random.Next(living.Length)];
            }
        }
    }

    private void Hear(string action, Action<ScriptedObject, ScriptedObject> listener) => _box.Actions![action] = new()
    {
        Name = action,
        Effects = [new CallEffect(scope => listener((ScriptedObject)scope.ScriptGet("this")!, scope.ScriptInspect<ScriptedObject>("action", "child")!))],
    };
}
