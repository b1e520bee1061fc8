using System;
using System.Collections.Generic;
using System.Linq;
using System.Numerics;
using CV.Core;
using CV.Ivra;
using CV.Praxel;
using Lyrra.Tests.Presentation.Models;
using Lyrra.Tests.Simulation;
using Stage;
using Stage.Drawing;
using Xunit;
using static Lyrra.Workshop.Terms;
using Term = Lyrra.Workshop.Term;

namespace Lyrra.Tests.Presentation;

/// <summary>What effects bring on stage, hang on each other and take away.</summary>
public sealed class SpawnTests : ModelTest
{
    private readonly List<object?> _spawned = [];

    private CallEffect Take => new(scope => _spawned.Add(scope.ScriptGet("spawned")));

    private ScriptableUXObject Shown => Assert.IsType<ScriptableUXObject>(Assert.Single(_spawned));

    private static FVector3 Vector(double x, double y, double z) => new(Number(x), Number(y), Number(z));

    private void Run(params IExecutable[] effects) => effects.QueueAll(Manager.Context);

    [Fact]
    public void A_shown_object_is_placed_and_holds_the_caller_until_it_has_appeared()
    {
        Write("Person.json", """{ "object": {} }""");
        SceneObject stage = Engine.Scenes.Create("stage");
        stage.Transform.Position = new Vector3(0, 5, 0);
        Manager.Context.Set("stage", stage);
        var order = new List<string>();
        Run(
            new SpawnUXEffect
            {
                Prefab = Value("Person"), Position = Value(Vector(1, 0, 0)), Rotation = Value(Vector(0, 90, 0)), ForwardOffset = Value(2),
                Scale = Value(Vector(2, 2, 2)), Visible = Value(false), Name = Value("keeper"), TransformParent = Name("stage"), MaintainsWorldPosition = Value(false),
                ParamsExpression = Dict(("mood", "calm")), Params = new() { ["mood"] = Value("angry"), ["age"] = Value(70) },
                Effects = [Take, new CallEffect(scope => order.Add($"{scope.ScriptGet("scriptable_ux") == Shown} {Shown.Started}")), new WaitEffect()],
            },
            new CallEffect(_ => order.Add("on")));
        Assert.Empty(order);
        RunUntil(() => order.Count == 2);
        Assert.Equal(["True True", "on"], order);
        Assert.Equal(("calm", 70), (Shown.Params["mood"], Shown.Param<int>("age")));
        Transform body = Shown.GameObject!.Transform;
        Assert.Equal(("keeper", stage.Transform, new Vector3(2), false), (body.Name, body.Parent, body.LocalScale, Shown.Visible));
        Assert.True(Vector3.Distance(new Vector3(3, 0, 0), body.LocalPosition) < 0.01f, $"{body.LocalPosition}");
        Run(new SpawnUXEffect { Prefab = Value("Person"), Effects = [new CallEffect(scope => Assert.Same(Shown.Proto, ((UXObject)scope.ScriptGet("spawned")!).Proto))] });
        RunUntil(() => Manager.Count == 0);
    }

    [Fact]
    public void What_appears_by_itself_is_refused_and_without_a_queue_nothing_is_made()
    {
        string ErrorOf(SpawnUXEffect effect, IScriptInspectable? scope = null) =>
            Assert.Throws<InvalidOperationException>(() => effect.Execute(scope ?? Manager.Context)).Message;
        Manager.Context.Set("itself", new ProtoUX { AutoCreate = Value(false), Model = new ProtoModel() });
        Assert.StartsWith("Cannot <spawn_ux> with an auto_create", ErrorOf(new SpawnUXEffect { Proto = Name("itself") }));
        Context bare = Context.Create().Set("ux_manager", Manager);
        Assert.Equal("SpawnUXEffect unable to find TaskManager", ErrorOf(new SpawnUXEffect { Prefab = Value("Person") }, bare));
        Assert.Null(Manager.GetUX(1L));
        new SpawnUXEffect { Proto = Value(new ProtoUX()), Effects = [Take] }.Execute(bare);
        Assert.IsType<UXObject>(Assert.Single(_spawned));
    }

    [Fact]
    public void Copies_of_a_template_go_back_to_their_pool_when_they_are_removed()
    {
        Write("Lamp.json", """{ "object": {} }""");
        var spawn = new SpawnPrefabEffect { Path = Value("Lamp"), Pool = Value(true), Position = Value(new Vector3(1, 2, 3)), Effects = [Take] };
        Run(spawn);
        RunUntil(() => _spawned.Count == 1);
        var lamp = (SceneObject)_spawned[0]!;
        Manager.Context.Set("lamp", lamp);
        Run(new RemoveEffect { Target = Name("lamp") });
        Assert.Equal((true, false), (lamp.IsAlive, lamp.IsActive));
        Run(spawn, new SpawnPrefabEffect { Path = Value("Lamp"), Effects = [Take] });
        RunUntil(() => _spawned.Count == 3);
        Assert.Equal((lamp, true, new Vector3(1, 2, 3)), (_spawned[1], lamp.IsActive, lamp.Transform.Position));
        Manager.Context.Set("other", _spawned[2]);
        Run(new RemoveEffect { Target = List(Name("other"), Name("lamp")) });
        Engine.Run(frames: 1);
        Assert.Equal((false, true), (((SceneObject)_spawned[2]!).IsAlive, lamp.IsAlive));
    }

    [Theory, InlineData(true, "Unable to load addressable Nothing"), InlineData(false, "Failed to load asset! Nothing")]
    public void A_template_that_is_missing_holds_nobody(bool isPooled, string message)
    {
        Run(new SpawnPrefabEffect { Path = Value("Nothing"), Pool = Value(isPooled), Effects = [Take] }, Take);
        RunUntil(() => _spawned.Count == 2);
        Assert.Equal([null, null], _spawned);
        Assert.Contains(message, TakeLog());
    }

    [Theory, InlineData(true), InlineData(false)]
    public void Nothing_is_made_for_one_that_is_gone_when_the_template_comes(bool isCancelled)
    {
        Write("Torch.json", """{ "object": {} }""");
        ScriptableUXObject owner = Show(new ProtoModel());
        Engine.Run(frames: 2);
        Context scope = Context.Create(owner.Context);
        bool goesOn = false;
        ((IExecutable[])[new SpawnPrefabEffect { Path = Value("Torch"), Effects = [Take] }, new CallEffect(_ => goesOn = true)]).QueueAll(scope);
        if (isCancelled) Manager.CancelAll();
        else owner.Destroy();
        Engine.Run(frames: 10);
        RunUntil(() => Manager.Count == 0);
        Assert.Empty(_spawned);
        Assert.DoesNotContain(Engine.Scenes.Active.Tops, top => top.Name.StartsWith("Torch"));
        Assert.Equal(!isCancelled, goesOn);
    }

    /// <summary>A shown object that hangs on another one goes with it.</summary>
    [Fact]
    public void Objects_are_hung_on_others_and_taken_off()
    {
        ScriptableUXObject keeper = Show(new ProtoModel(), ("prefab_object", Figure())), lamp = Show(new ProtoModel());
        keeper.Position.Set(Vector(1, 0, 0));
        Engine.Run(frames: 2);
        Manager.Context.Set("keeper", keeper).Set("lamp", lamp);
        Run(new AttachEffect { Target = Name("lamp"), To = Name("keeper")["bones"]["arm"], SnapPosition = true });
        Engine.Run(frames: 1);
        keeper.Position.Set(Vector(4, 0, 0));
        Engine.Run(frames: 2);
        Assert.Equal(Vector(4, 0, 0), lamp.Position.Get());
        Run(new DetachEffect { Target = Name("lamp") });
        Engine.Run(frames: 1);
        Assert.Equal((null, Vector(4, 0, 0)), (lamp.GameObject!.Transform.Parent, lamp.Position.Get()));

        ObjectTracker tracker = lamp.GameObject.Add<ObjectTracker>();
        Run(new AttachEffect { Target = Name("lamp"), To = Name("keeper")["game_object"]["transform"], Snap = true });
        Assert.Equal((keeper.GameObject, null), (tracker.target, lamp.GameObject.Transform.Parent));
        Run(new DetachEffect { Target = Name("lamp") });
        Assert.Null(tracker.target);
    }

    [Fact]
    public void Scripts_remove_their_own_object_or_others()
    {
        ScriptableUXObject keeper = Show(new ProtoModel(), ("manage_tasks", true)), lamp = Show(new ProtoModel());
        bool goesOn = false;
        ((IExecutable[])[new RemoveEffect(), new WaitEffect(), new CallEffect(_ => goesOn = true)]).QueueAll(keeper.Context);
        Engine.Run(frames: 2);
        Assert.Equal((true, false, true), (keeper.Destroyed, lamp.Destroyed, goesOn));
        Manager.Context.Set("all", new VarValue(new object?[] { lamp, null }));
        Assert.Equal("Unable to find target: all", Assert.Throws<InvalidOperationException>(() => new RemoveEffect { Target = Name("all") }.Execute(Manager.Context)).Message);
        Assert.True(lamp.Destroyed);
    }

    [Fact]
    public void A_prop_can_go_before_scripts_are_done_with_it()
    {
        SceneObject table = Engine.Scenes.Create("table");
        ScriptableUXObject jug = Show(new ProtoModel()), lamp = Show(new ProtoModel());
        Engine.Run(frames: 2);
        Manager.Context.Set("table", table.Transform).Set("jug", jug).Set("lamp", lamp).Set("template", SceneObject.CreateTemplate("cup"));
        Run(new AttachEffect { Target = Name("jug"), To = Name("table") },
            new SpawnPrefabEffect { Prefab = Name("template"), Parent = Name("table"), Effects = [Take] });
        RunUntil(() => _spawned.Count == 1);
        var cup = (SceneObject)_spawned[0]!;
        Manager.Context.Set("cup", cup).Set("place", cup.Transform).Set("held", new VarValue<object?>(cup, "UX"));
        bool goesOn = false;
        var hide = new ProtoEffect
        {
            Name = "hide",
            Effects = [new WaitEffect { Duration = Value(0.1) }, Effects.Make<ModifyEffect>(("Value", Name("seen")), ("Set", false)), new CallEffect(_ => goesOn = true)],
        };
        hide.Queue(Manager.Context, "seen", cup.ScriptGet("active"));
        table.DestroyNow();
        lamp.Destroy();
        Assert.Equal((false, false), (cup.IsAlive, jug.GameObject!.IsAlive));
        foreach (string name in (string[])["cup", "place", "held", "jug", "lamp"])
        {
            new DetachEffect { Target = Name(name) }.Execute(Manager.Context);
            new RemoveEffect { Target = Name(name) }.Execute(Manager.Context);
        }
        Engine.Run(frames: 10);
        Assert.True(goesOn);
    }

    /// <summary>Only what was there can have gone: other names that lead nowhere are mistakes.</summary>
    [Fact]
    public void A_prop_that_has_gone_is_also_named_by_what_it_belonged_to()
    {
        SceneObject table = Engine.Scenes.Create("table"), cup = Engine.Scenes.Create("cup");
        cup.Transform.SetParent(table.Transform);
        ScriptableUXObject lamp = Show(new ProtoModel()), jug = Show(new ProtoModel());
        jug.Destroy();
        Manager.Context.Set("table", table).Set("cup", cup).Set("lamp", lamp).Set("jug", jug).Set("spot", table.ScriptGet("transform")).Set("body", cup.ScriptGet("transform").ScriptGet("game_object"));
        table.DestroyNow();

        Effect[] On(Term prop) =>
        [
            new RemoveEffect { Target = prop }, new DetachEffect { Target = prop },
            Effects.Make<ModifyEffect>(("Value", prop["active"]), ("Set", false)), Effects.Make<RemoveModifierEffect>(("Resource", prop["power"])),
            new TweenEffect { Value = prop["alpha"], To = Value(0) }, new BindEffect { From = Value(false), To = prop["active"] },
            new NavigateEffect { Transform = prop["place"], Path = Value(FTransform.Identity) },
            new HideDialogEffect { DialogType = prop["dialog"] }, new RemovePointerEffect { Pointer = prop["pointer"] },
        ];
        foreach (Term prop in (Term[])[Name("table")["cup"], Name("spot")["cup"], Name("body"), Name("jug")["bones"]["cup"], Call("get_ux", Name("cup"))])
            Assert.All(On(prop), effect => effect.Execute(Manager.Context));
        foreach (Term prop in (Term[])[Name("nobody"), Name("lamp")["cup"], Name("jug")["cup"], Call("get_ux", Null)])
            Assert.All(On(prop), effect => Assert.ThrowsAny<Exception>(() => effect.Execute(Manager.Context)));
        new RemoveEffect { Target = List(Name("table")["cup"], Name("lamp")) }.Execute(Manager.Context);
        Assert.True(lamp.Destroyed);
    }

    /// <summary>A second draw could find a prop that has gone, and hide that the first one found none.</summary>
    [Fact]
    public void A_prop_is_drawn_once()
    {
        SceneObject cup = Engine.Scenes.Create("cup");
        cup.DestroyNow();
        int draws = 0;
        Manager.Context.SetFunction("draw", () => draws++).Set("props", new object?[] { null, cup }).Set("row", 1);
        Assert.ThrowsAny<Exception>(() => new RemoveEffect { Target = Name("props")[Call("draw")] }.Execute(Manager.Context));
        Assert.Equal(1, draws);
        Effects.Make<ModifyEffect>(("Value", Name("props")[Name("row") * 2 - 1]["active"]), ("Set", false)).Execute(Manager.Context);
    }

    [Fact]
    public void What_ran_on_a_prop_that_has_gone_is_not_looked_for_elsewhere()
    {
        ScriptableUXObject lamp = Show(new ProtoModel()), keeper = Show(new ProtoModel());
        Engine.Run(frames: 2);
        new WaitEffect { Duration = Value(9), TaskID = Value("glow"), Async = true }.Execute(keeper.Context);
        lamp.Destroy();
        new CancelTaskEffect { TaskIndex = Name("lamp")["task_index"], TaskID = Value("glow") }.Execute(keeper.Context.With("lamp", lamp));
        Assert.Single(keeper.TaskIndex!.Tasks["glow"]);
    }

    [Fact]
    public void Copies_can_outlive_their_pool()
    {
        Write("Lamp.json", """{ "object": {} }""");
        Write("Set.json", """{ "objects": [{}] }""");
        Manager.Context.Set("home", Engine.Scenes.Create("home").Transform);
        Operation<Scene> set = Engine.Scenes.Load("Set", additive: true);
        RunUntil(() => set.IsDone);
        Engine.Scenes.Active = set.Result!;
        var spawn = new SpawnPrefabEffect { Path = Value("Lamp"), Pool = Value(true), Parent = Name("home"), Effects = [Take] };
        Run(spawn, spawn);
        RunUntil(() => _spawned.Count == 2);
        SceneObject[] lamps = [.. _spawned.Cast<SceneObject>()];

        // Nobody takes a copy out of the pool that has it back.
        new RemoveEffect { Target = Value(lamps[0]) }.Execute(Manager.Context);
        new DetachEffect { Target = Value(lamps[0]) }.Execute(Manager.Context);
        Assert.NotNull(lamps[0].Transform.Parent);
        Engine.Scenes.Unload(set.Result!);
        Engine.Run(frames: 2);
        new RemoveEffect { Target = Value(lamps[1]) }.Execute(Manager.Context);
        Engine.Run(frames: 1);
        Assert.False(lamps[1].IsAlive);
    }
}

/// <summary>What effects bring into a simulation.</summary>
[Collection("Loaded data")]
public sealed class SimSpawnTests : SimTest
{
    private readonly ProtoScriptedObject _coin = new()
    {
        Name = "coin", ScriptName = "coin", Values = new() { Values = new() { ["worth"] = new ProtoIntValue { Value = Name("this")["params"]["worth"] } } },
    };

    [Fact]
    public void Objects_are_spawned_from_definitions_and_templates_now_or_later_and_copied()
    {
        Play(_coin);
        Sim.Context.Set("coin_proto", _coin);
        var spawn = new SpawnEffect
        {
            Proto = Name("coin_proto"), Count = Value(2), Params = new() { ["worth"] = Value(3) }, ParamsExp = Dict(("worth", 9)),
            Effects = [Note("{spawned.worth}"), new CloneEffect { Target = Name("spawned"), Count = Value(2), Effects = [Note("copy:{cloned.worth}")] }],
        };
        Assert.Equal("3 copy:3 copy:3 3 copy:3 copy:3", Log(() => spawn.Execute(Sim.Context)));
        (spawn.Count, spawn.In) = (Value(1), Value(TimeSpan.FromSeconds(2)));
        Assert.Equal("", Log(() => spawn.Execute(Sim.Context)));
        Assert.Equal(6, Sim.SimObjectsByID!.Count);
        Sim.UpdateTo(Start.AddSeconds(3));
        Assert.Equal(7, Sim.SimObjectsByID!.Count);

        var generate = new GenerateEffect
        {
            Proto = Name("coin_proto"), Params = new() { ["worth"] = Value(5) },
            InnerEffects = [Note("{generated_coin.params.worth}"), new SpawnEffect { Generated = Name("coin"), Effects = [Note("{spawned.worth}")] }],
        };
        Assert.Equal("5 5", Log(() => generate.Execute(Sim.Context)));
    }

    [Fact]
    public void Only_what_may_be_missing_may_be_missing()
    {
        Play(_coin);
        string ErrorOf(Effect effect) => Record.Exception(() => Sim.Process(() => effect.Execute(Sim.Context)))?.Message ?? "";
        Assert.Equal("Unable to evaluate proto (<null>)", ErrorOf(new SpawnEffect { Proto = Null }));
        Assert.Equal("Unable to evaluate generated (<null>", ErrorOf(new SpawnEffect { Generated = Null }));
        Assert.Equal("Unable to find ProtoScriptedObject (<null>)", ErrorOf(new GenerateEffect { Proto = Null }));
        Assert.Equal("Unable to find Target: nothing", ErrorOf(new CloneEffect { Target = Name("nothing") }));
        Assert.Equal("Unable to find spawn_handler", Record.Exception(() => new SpawnEffect().Execute(Context.Create()))!.Message);
        Assert.Equal("", ErrorOf(new SpawnEffect()));
        foreach (Effect effect in (Effect[])[
            new SpawnEffect { Proto = Optional(Name("nothing")) }, new GenerateEffect { Proto = Optional(Name("nothing")) }, new CloneEffect { Target = Optional(Name("nothing")) },
            new RemoveEffect { Target = Optional(Name("nothing")) }, new DetachEffect { Target = Optional(Name("nothing")) }])
            Assert.Equal("", ErrorOf(effect));
        Assert.Equal("Unable to find ux.", ErrorOf(new SpawnUXSimEffect()));
    }
}
