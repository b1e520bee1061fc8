using System;
using System.Collections.Generic;
using System.Linq;
using System.Threading;
using CV.Core;
using CV.Ivra;
using CV.Praxel;
using Lyrra.Tests.Script;
using Lyrra.Tests.Simulation;
using Lyrra.Workshop;
using Stage.Tests;
using Xunit;
using static Lyrra.Workshop.Terms;

namespace Lyrra.Tests.Presentation;

public sealed class UXObjectTests : UXTest
{
    private readonly ScriptedSim _sim = new(new ProtoSimulation { Name = "sim" }, new DateTime(2030, 1, 1));

    [Fact]
    public void Scripts_see_the_object_within_its_parents_scope()
    {
        ProtoUX house = new() { ScriptName = "house", Params = new() { ["rooms"] = Name("size") * 2, ["size"] = Value(9L) } };
        UXObject parent = UXObject.Create(_manager, null, house, null, new() { ["size"] = 3L });
        ProtoUX door = new()
        {
            Name = "door",
            Strings = new() { ["says"] = Name("size") },
            Offsets = new() { ["lock"] = new ProtoOffset { Position = Value(new FVector3(1, 0, 0)), Origin = Value(new FVector3(0, 5, 0)) } },
            Requirements = new() { ["open"] = new Requirement { Expression = Name("key") == 7 } },
            Values = new() { Values = new() { ["width"] = new ProtoVarValue { Name = "width", Value = Name("house")["params"]["size"] + 1 } } },
        };
        UXObject shown = UXObject.Create(null, parent, door, null, new() { ["index_tasks"] = false });
        Scripts.Give(
            Context.Create(shown.Context),
            (Name("house")["id"], "1"),
            (Name("this")["id"], "2"),
            (Name("this")["parent"]["params"]["rooms"], "6"),
            (Name("this")["width"], "4"),
            (Name("this")["values"]["width"], "4"),
            (Name("this")["children"]["count"], "0"),
            (Name("this")["offsets"]["lock"]["position"]["y"], "5.0"),
            (Name("this")["offsets"]["lock"].Call(Value(new FVector3(0, 8, 0)))["position"]["y"], "8.0"),
            (Name("this")["destroyed"], "false"),
            (Name("this")["eval_req"].Call("open", Dict(("key", 5))), "false"),
            (Name("this")["eval_req"].Call("open", Dict(("key", 7))), "true"),
            (Name("this")["eval_req"].Call("unknown"), "true"));
        Assert.Equal((parent.TaskIndex, null), (shown.Context.ScriptGet("task_index"), shown.TaskIndex));
        Assert.Equal("(UX:2)(CV.Ivra.ProtoUX)door (UX:3)UXObject", $"{shown} {new UXObject(_manager, null, null, null, null)}");
        Assert.Equal("manager_", Assert.Throws<ArgumentNullException>(() => new UXObject(null, null, null, null, null)).ParamName);
        Assert.Equal("UXManager mismatch", Assert.Throws<InvalidOperationException>(() => new UXObject(new(null), parent, null, null, null)).Message);
    }

    [Fact]
    public void Copies_of_values_follow_in_step_with_what_is_shown()
    {
        VarValue<FixedPointNumber> most = new(Number(10), null);
        ProtoUX proto = new()
        {
            Values = new()
            {
                Values = new()
                {
                    ["hp"] = new ProtoMirroredValue { Name = "hp" },
                    ["mirror"] = new ProtoMirroredValue { Name = "mirror", Value = Name("person")["hp"], As = Name("value") * 2 },
                    ["mood"] = new ProtoMirroredValue { Name = "mood", Value = Name("person")["hp"], As = If(Name("value") > 6, "good", "bad") },
                    ["power"] = new ProtoMirroredValue { Name = "power", Value = Name("power") },
                    ["tags"] = new ProtoMirroredValue { Name = "tags", Value = Name("tags") },
                    ["none"] = new ProtoMirroredValue { Name = "none" },
                    ["more"] = new ProtoVarValue { Name = "more", Exp = Name("power") + 1, DependsOn = Name("power") },
                },
            },
        };
        ScriptedObject person = Person(new ProtoVarValue { Name = "life", Value = Value(5L) });
        Clamped<FixedPointNumber> power = new(Number(8), null, most);
        TagsValue tags = new("a");
        _manager.Context.Set("power", power).Set("tags", tags);
        UXObject shown = UXObject.Create(_manager, null, proto, person, null);
        Assert.Equal("more:9 hp:5 life:5 mood:5 power:8 tags:a", Values());

        bool isOver = false;
        Wait(() => isOver);
        SetHealth(person, 7);
        tags.Tags.Add("b");
        power.Set(Number(20));
        most.Set(Number(6));
        Assert.Equal("more:9 hp:5 life:5 mood:5 power:8 tags:a", Values());
        isOver = true;
        _manager.Update();
        Assert.Equal("more:7 hp:7 life:14 mood:good power:6 tags:a+b", Values());

        Wait(() => false);
        SetHealth(person, 8);
        SetHealth(person, 9);
        _manager.CancelAll();
        Assert.Equal("more:7 hp:9 life:18 mood:good power:6 tags:a+b", Values());
        shown.Destroy();
        SetHealth(person, 1);
        Assert.Contains("hp:9", Values());

        string Values() => string.Join(' ', shown.Values!.Keys.Select(
            key => $"{key}:{(shown.Values[key] is TagsValue own ? string.Join('+', own.Get()) : shown.Values[key])}"));
    }

    [Fact]
    public void Copies_take_what_their_source_becomes()
    {
        VarValue source = new(0L);
        ListValue list = new(new object?[] { 0L }, null);
        DictionaryValue map = new(new Dictionary<object, object?> { ["a"] = 0L }, null);
        _manager.Context.Set("source", source).Set("list", list).Set("map", map);
        ProtoUX proto = new()
        {
            Values = new()
            {
                Values = new()
                {
                    ["held"] = new ProtoMirroredValue { Name = "held", Value = Name("source") },
                    ["computed"] = new ProtoMirroredValue { Name = "computed", Value = Name("half") },
                    ["item"] = new ProtoMirroredValue { Name = "item", Value = Name("list")[0] },
                    ["entry"] = new ProtoMirroredValue { Name = "entry", Value = Name("map")["a"] },
                    ["collection"] = new ProtoMirroredValue { Name = "collection", Value = Name("values") },
                },
            },
        };
        _manager.Context.Set("half", new CVScriptValue(Name("source"), _manager.Context, dependenciesExp: Name("source")));
        ProtoValueCollection collection = new() { Value = Name("a"), Values = new() { ["a"] = new ProtoVarValue { Name = "a", Value = Value(0) } } };
        var values = (NestedValueCollection)collection.CreateValueInstance(_manager.Context, null, new CallbackToken())!;
        _manager.Context.Set("values", values);
        UXObject shown = UXObject.Create(_manager, null, proto, null, null);
        foreach (object? content in new object?[] { (FixedPointNumber)0.5, "much", null, 3L })
        {
            source.Set(content);
            list.Set(0, content);
            map.Set("a", content);
            ((ISettable)values.Get()["a"]).Set(content);
            Assert.All(shown.Values!.Keys, key => Assert.Equal(content, shown.Values[key].Get()));
        }
    }

    [Fact]
    public void What_a_number_with_bounds_is_shown_as_needs_not_be_one()
    {
        Clamped<long> hp = new(20, new VarValue<long>(0, null), new VarValue<long>(100, null));
        _manager.Context.Set("hp", hp);
        Term value = Name("value"), half = If(value > 6, value / 2, If(value > 3, "weak", Null));
        ProtoUX proto = new() { Values = new() { Values = new() { ["hp"] = new ProtoMirroredValue { Name = "hp", Value = Name("hp"), As = half } } } };
        UXObject shown = UXObject.Create(_manager, null, proto, null, null);
        foreach ((long content, string expected) in new[] { (7L, "3.5"), (4L, "\"weak\""), (2L, "<null>"), (80L, "40") })
        {
            hp.Set(content);
            Scripts.Give(shown, (Name("hp"), expected), (Name("hp")["max"], "100"));
        }
        Scripts.Give(shown, (Name("hp")["percent"], "0.4"));
    }

    [Fact]
    public void Copies_of_lists_and_maps_tell_of_their_changes()
    {
        ListValue list = new(new List<object?> { 1L }, null);
        DictionaryValue map = new(new Dictionary<string, object?> { ["a"] = 1L }, null);
        _manager.Context.Set("list", list).Set("map", map);
        ProtoUX proto = new()
        {
            Values = new()
            {
                Values = new()
                {
                    ["list"] = new ProtoMirroredValue { Name = "list", Value = Name("list") },
                    ["map"] = new ProtoMirroredValue { Name = "map", Value = Name("map") },
                },
            },
        };
        UXObject shown = UXObject.Create(_manager, null, proto, null, null);
        int changes = 0;
        Action count = () => changes++;
        foreach (string key in shown.Values!.Keys) ((IBindable)shown.Values[key]).OnChange!.Add(count);
        bool isOver = false;
        Wait(() => isOver);
        list.Add(2L);
        map["b"].Set(2L);
        Scripts.Give(shown, (Name("list")["count"], "1"), (Name("map")["count"], "1"));
        isOver = true;
        _manager.Update();
        Scripts.Give(shown, (Name("list")["count"], "2"), (Name("map")["b"], "2"));
        Assert.Equal(2, changes);
    }

    [Fact]
    public void An_end_is_whole_though_a_step_of_it_fails()
    {
        ScriptedObject person = Person();
        var bound = new CallbackToken();
        ProtoUX proto = new()
        {
            Name = "house",
            NamedEffects = new() { ["greet"] = Note("hello") },
            EventHandlers = new() { EventHandlers = new() { ["ring"] = new() { Name = "handler", Scope = Name("global"), Effects = [new CallEffect(_ => _log.Add("heard"))] } } },
            DestroyEffect = CallEffect.Block(scope =>
            {
                _log.Add($"end {scope.ScriptGet("task_manager") == _manager.SerialTaskManager}");
                throw new InvalidOperationException("Broken");
            }),
        };
        UXObject top = UXObject.Create(_manager, null, proto, person, new() { ["manage_tasks"] = true });
        UXObject below = UXObject.Create(_manager, top, new ProtoUX { DestroyEffect = Note("below") }, null, null);
        Assert.Equal((top.SerialTasks, top.Time), (below.Context.ScriptGet("task_manager"), below.Context.ScriptGet("time_provider")));
        top.Execute("greet");
        top.Execute("unknown");
        below.Execute("greet", "loud", true);
        _manager.Publish(new NamedEvent("ring"), GlobalScope.Instance);
        top.Context.ScriptGetOrDefault<CallbackToken>("bind_token")!.OnInvoke(() => _log.Add("unbound"));
        ITaskManager own = top.SerialTasks!;
        own.Wait(null, until: () => false, onCancel: () => _log.Add("cancelled"));
        below.QueueAction(() => _log.Add("never"));
        _manager.Update();
        Assert.Equal("hello hello heard", Written);

        Exception error = Assert.ThrowsAny<Exception>(top.Destroy);
        Assert.Contains("(UX:1)", error.Message);
        Assert.Equal("Broken", error.GetBaseException().Message);
        top.Destroy();
        Assert.Equal("below cancelled end True unbound", Written);
        _manager.Publish(new NamedEvent("ring"), GlobalScope.Instance);
        _manager.Update();
        Assert.Equal(("", 0, null, 0), (Written, own.Count, _manager.GetUXForSim(person), top.Children.Count));
        Assert.Empty(_manager.GetRootUXObjects());
    }

    [Fact]
    public void What_cannot_be_made_leaves_nothing_behind()
    {
        ScriptedObject person = Person();
        UXObject parent = UXObject.Create(_manager, null, null, null, null), first = UXObject.Create(_manager, parent, null, person, null);
        Assert.Contains("already exists", Assert.Throws<InvalidOperationException>(() => UXObject.Create(_manager, parent, null, person, null)).Message);
        Assert.Equal(first, _manager.GetUXForSim(person));

        ProtoUX broken = new() { CreateEffect = CallEffect.Block(_ => throw new InvalidOperationException("Broken")), DestroyEffect = CallEffect.Block(_ => throw new InvalidOperationException("Also")) };
        Assert.Equal("Broken", Assert.ThrowsAny<Exception>(() => UXObject.Create(_manager, parent, broken, null, null)).GetBaseException().Message);
        Assert.Contains("(UX:4)", Assert.Single(TakeLog()));
        ProtoUX brief = new() { CreateEffect = CallEffect.Block(scope => scope.ScriptGetOrDefault<UXObject>("this")!.Destroy()) };
        Assert.True(UXObject.Create(_manager, parent, brief, null, null).Destroyed);
        Assert.Equal([first], parent.Children);

        ProtoUX again = new();
        again.CreateEffect = CallEffect.Block(scope => UXObject.Create(_manager, scope.ScriptGetOrDefault<UXObject>("this"), again, null, null));
        // Where the stack ends depends on its size and on how far the runtime has optimised the code. Each place has its own error.
        for (int size = 1 << 19; size < 1 << 20; size += 1 << 15)
        {
            Exception? error = null;
            var thread = new Thread(() => error = Record.Exception(() => UXObject.Create(_manager, null, again, null, null)), size);
            thread.Start();
            thread.Join();
            Exception? cause = error?.GetBaseException();
            Assert.True(cause is InsufficientExecutionStackException || cause?.Message.Contains("nested too deep") == true, $"{size}: {cause}");
            Assert.Equal([parent], _manager.GetRootUXObjects());
        }
    }

    [Fact]
    public void Objects_move_with_their_scope_but_not_below_themselves()
    {
        UXObject a = Named("a"), b = Named("b"), c = UXObject.Create(_manager, a, null, null, null), d = UXObject.Create(_manager, c, null, null, null);
        Assert.Equal(a, d.Context.ScriptGet("a"));
        d.ScriptGetOrDefault<ISettable>("parent");
        c.ScriptGet("parent").As<ISettable>().Set(b);
        Assert.Equal((null, b, b, 0, 1), (d.Context.ScriptGetOrDefault<UXObject>("a"), d.Context.ScriptGet("b"), c.Parent, a.Children.Count, b.Children.Count));
        foreach (UXObject below in (UXObject[])[b, c, d])
            Assert.StartsWith($"{b} can't be moved below", Assert.Throws<InvalidOperationException>(() => b.Parent = below).Message);
        Assert.Throws<InvalidOperationException>(() => c.Parent = new UXObject(new UXManager(null), null, null, null, null));
        Assert.Equal((b, 1), (c.Parent, b.Children.Count));
        c.Parent = null;
        Assert.Equal([a, b, c], _manager.GetRootUXObjects());
        Assert.Equal((null, _manager), (c.Context.ScriptGetOrDefault<UXObject>("b"), c.Context.ScriptGet("ux_manager")));

        UXObject Named(string name) => UXObject.Create(_manager, null, new ProtoUX { ScriptName = name }, null, null);
    }

    [Fact]
    public void An_object_that_ends_as_it_moves_away_does_not_arrive()
    {
        UXObject a = UXObject.Create(_manager, null, null, null, null), b = UXObject.Create(_manager, null, null, null, null);
        UXObject moved = UXObject.Create(_manager, a, null, null, null);
        a.Children.OnChange.Add(moved, static it => it.Destroy());
        moved.Parent = b;
        Assert.Equal((true, 0), (moved.Destroyed, b.Children.Count));
    }

    [Fact]
    public void An_object_that_is_sent_elsewhere_as_it_moves_arrives_there_alone()
    {
        UXObject a = UXObject.Create(_manager, null, null, null, null), b = UXObject.Create(_manager, null, null, null, null);
        UXObject moved = UXObject.Create(_manager, a, null, null, null);
        a.Children.OnChange.Add(moved, static it => it.Parent = null);
        moved.Parent = b;
        Assert.Equal((null, 0), (moved.Parent, b.Children.Count));

        // Also by a detour.
        UXObject c = moved.Parent = UXObject.Create(_manager, null, null, null, null);
        c.Children.OnChange.Add(moved, static it => (it.Parent, it.Parent) = (null, it.Parent));
        moved.Parent = b;
        Assert.Equal([moved], b.Children);
    }

    [Fact]
    public void An_object_goes_with_a_parent_that_ends_as_it_moves_there()
    {
        UXObject a = UXObject.Create(_manager, null, null, null, null), b = UXObject.Create(_manager, null, null, null, null);
        UXObject moved = UXObject.Create(_manager, a, null, null, null);
        a.Children.OnChange.Add(b, static it => it.Destroy());
        moved.Parent = b;
        Assert.Equal([a], _manager.GetRootUXObjects());
        Assert.True(moved.Destroyed);
    }

    [Fact]
    public void Scripts_remove_only_what_ends_by_itself()
    {
        UXObject shown = UXObject.Create(_manager, null, new ProtoUX { AutoDestroy = Name("person")["hp"] > 4 }, Person(), null);
        Assert.Equal(
            "Cannot <remove> a UXObject with auto_destroy=\"true\"", Assert.Throws<InvalidOperationException>(() => shown.Remove(null, null, null)).Message);
        SetHealth(shown.ScriptedObject!, 1);
        Assert.Throws<NotImplementedException>(() => shown.Remove(null, null, TimeSpan.Zero));
        shown.Remove(null, null, null);
        Assert.True(shown.Destroyed);

        // What has gone already is past that.
        SetHealth(shown.ScriptedObject!, 9);
        new RemoveEffect { Target = Value(shown) }.Execute(_manager.Context);
    }

    [Fact]
    public void An_action_is_shown_from_its_begin_until_scripts_have_heard_of_its_end()
    {
        ScriptedObject person = Person();
        _manager.AddSubscription(
            new EventAction(_manager, (scopes, happened) =>
            {
                if (happened.Names[0].Contains("_action")) _log.Add($"{string.Join('+', happened.Names)}@{scopes.Length}");
            }),
            new GlobalSubscription());
        ProtoUX shownBy = new()
        {
            EventHandlers = new() { EventHandlers = new() { ["begin_action"] = new() { Name = "handler", Scope = Name("global"), Effects = [new CallEffect(_ => _log.Add("own"))] } } },
        };
        ProtoSimAction open = new() { Name = "open", EventScope = Name("global"), UX = shownBy }, bare = new() { Name = "bare", EventScope = Name("global") };
        UXObject owner = UXObject.Create(_manager, null, null, person, null);
        EventAction relay = new EventAction(_sim, (scopes, happened) => _manager.Publish(happened, scopes)).Subscribe();
        bool isOver = false;
        open.Effects = [new CallEffect(_ =>
        {
            ActionUX shown = Assert.IsType<ActionUX>(Assert.Single(owner.Children));
            Assert.Equal((shown.Action, "open"), (shown.ScriptGet("action"), shown.Action.Name));
            Wait(() => isOver);
            owner.Destroy();
            Assert.False(shown.Destroyed);
        })];
        _sim.Process(() => person.PerformAction(open, null));
        Assert.Equal("begin_action+begin_open@1 own begin_action_ux+begin_open_ux@3 end_action+end_open@1", Written);
        isOver = true;
        _manager.Update();
        Assert.Equal("end_action_ux+end_open_ux@3", Written);
        _manager.Update();
        Assert.Null(_manager.GetUX(2L));
        _sim.Process(() => person.PerformAction(bare, null));
        Assert.Equal("begin_action+begin_bare@1 end_action+end_bare@1", Written);
        GC.KeepAlive(relay);
    }

    [Fact]
    public void What_a_simulation_held_goes_with_it()
    {
        ScriptedObject person = Person();
        UXObject shown = UXObject.Create(_manager, null, null, person, null), other = UXObject.Create(_manager, null, null, null, null);
        UXObject part = UXObject.Create(_manager, shown, new ProtoUX { DestroyEffect = CallEffect.Block(scope => UXObject.Create(_manager, scope.ScriptGetOrDefault<UXObject>("this"), null, null, null)) }, null, null);
        part.Parent = null;
        _sim.Process(() => person.Remove(null, null, null));
        _manager.DestroyUXFor(_sim);
        Assert.Equal([other], ((IEnumerable<object?>)_manager.GetUX(new object[] { 1L, 2L, 3L, 4L })!).OfType<UXObject>());
    }

    /// <summary>With 5 "hp".</summary>
    private ScriptedObject Person(ProtoValue? hp = null)
    {
        ProtoScriptedObject proto = new()
        {
            Name = "person", ScriptName = "person",
            Values = new() { Values = new() { ["hp"] = hp ?? new ProtoVarValue { Name = "hp", Value = Value(5L) } } },
        };
        ScriptedObject? made = null;
        _sim.Process(() => made = ScriptedObject.Create(null, proto, null, _sim, null));
        return made!;
    }

    private static FixedPointNumber Number(int value) => (FixedPointNumber)(float)value;

    private void SetHealth(ScriptedObject person, long hp) => _sim.Process(() => ((ISettable)person.Values!["hp"]).Set(hp));

    private ProtoEffect Note(string text) => CallEffect.Block(_ => _log.Add(text));

    private void Wait(Func<bool> until) => _manager.SerialTaskManager.Wait(null, until: until);
}
