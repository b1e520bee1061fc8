using System;
using System.Collections.Generic;
using System.IO;
using System.Linq;
using CV.Core;
using CV.Ivra;
using CV.Praxel;
using Lyrra.Tests.Script;
using Lyrra.Tests.Simulation;
using Stage.Device;
using Stage.Tests;
using Xunit;
using static Lyrra.Workshop.Terms;

namespace Lyrra.Tests.Shell;

public sealed class GameUXTests : EngineTest
{
    private static readonly string _folder = Directory.CreateTempSubdirectory("ux-root-").FullName;

    private readonly List<string> _log = [];
    private readonly GameUX _ux = new();
    private readonly GameSession _session;

    public GameUXTests() : base(new ApplicationSettings { PersistentFolder = _folder })
    {
        _session = new GameSession();
        GameProtoData.LoadData("test", new GameProtoData
        {
            GlobalFunctions = new() { ["twice"] = new() { Args = new() { ["number"] = null }, Exp = Name("number") * 2 } },
            UXEffects = new() { ["greet"] = CallEffect.Block(scope => _log.Add($"hello {scope.ScriptGet("who")}")) },
            AnonymousSimCommands = new() { [7] = new ProtoAnonymousSimCommand { Effects = [Tell("anonymous")] } },
        });
    }

    private string Written
    {
        get
        {
            string text = string.Join(' ', _log);
            _log.Clear();
            return text;
        }
    }

    public override void Dispose()
    {
        GameProtoData.UnloadData("test");
        GameManager.OverrideTimeScale = 1;
        base.Dispose();
        Directory.Delete(_folder, recursive: true);
    }

    [Fact]
    public void Scripts_find_the_session_at_the_root_of_their_scopes()
    {
        GameSession.DisableSavingPlayerData = true;
        GameUX.SkipDialogue = true;
        Preferences.SetText("name", "Ada");
        Bind();
        Assert.Equal((false, true, false), (Preferences.Has("name"), GameSession.DisableSavingPlayerData, GameUX.SkipDialogue));
        Assert.Equal("GameUX already bound to a session", Assert.Throws<InvalidOperationException>(() => _ux.BindToSession(_session)).Message);

        GameUX.UXSim simulation = Start("story");
        Engine.Scenes.Create("lamp").Tag = "light";
        Scripts.Give(
            Context.Create(_ux.Context),
            (Name("ux")["time_scale"], "1.0"),
            (Name("ux")["sims"]["story"]["name"] == "story", "true"),
            (Name("ux")["sims"]["story"]["sim"]["steps"], "3"),
            (Name("ux")["sims"]["story"]["steps"], "3"),
            (Name("ux")["twice"].Call(4), "8"),
            (Call("twice", 4), "8"),
            (Call("from_b64", Call("to_b64", 5)), "5"),
            (Call("rng", 5)["seed"] == Call("rng", 5)["seed"], "true"),
            (Call("find_game_object", "lamp") == Call("find_game_object_with_tag", "light"), "true"),
            (Name("skip_dialogue"), "false"),
            (Name("engine_editor"), "false"));
        Assert.Equal((_session, simulation), (_ux.Context.ScriptGet("request_factory"), simulation.Context.ScriptGet("spawn_ux_parent")));
        _ux.Execute("greet", "who", "Ada");
        _ux.Execute("unknown");
        Assert.Equal("hello Ada", Written);

        _ux.TimeScale.Set(0.5, null, 0, null, null);
        Assert.Equal(0.5f, GameManager.OverrideTimeScale);
    }

    [Fact]
    public void A_command_reaches_all_simulations_that_know_it()
    {
        Bind();
        GameUX.UXSim first = Start("first", ("both", [Tell("both")])), second = Start("second", ("both", [Tell("both")]), ("own", [Tell("own")]));
        Listen("both", "own", "anonymous", "pre_queue_both", "pre_queue_own");
        _ux.ProcessCommand("both", null, () => _log.Add("done"), null);
        _ux.ProcessCommand("own", null, () => _log.Add("done"), null);
        _ux.ProcessAction(["second", "missing"], 7, null, () => _log.Add("done"), null);
        Assert.Equal("pre_queue_both pre_queue_own", Written);
        _ux.Update();
        Assert.Equal("both:first both:second done own:second done anonymous:second done", Written);

        _ux.ProcessCommand("unknown", null, () => _log.Add("done"), null);
        _ux.Update();
        Assert.Contains("No simulation knows the command", Assert.Single(TakeLog()));
        Assert.Equal("done", Written);
        Assert.Equal((true, false, null), (_ux.RemoveUXSim("first"), _ux.RemoveUXSim("first"), first.Sim));
        Assert.Equal("Sim name already in use: second", Assert.Throws<InvalidOperationException>(() => Start("second")).Message);
        Assert.Equal("UXSim second already has a Sim", Assert.Throws<InvalidOperationException>(() => second.InstantiateSim("")).Message);
    }

    [Fact]
    public void Events_are_shown_one_after_the_other_and_before_the_next_command()
    {
        Bind();
        Start("story", ("begin", [Tell("a"), Tell("b"), Tell("c")]), ("next", [Tell("d")]));
        Listen("a", "b", "c", "d");
        bool isOver = false;
        _ux.Manager.AddSubscription(new EventAction(_ux.Manager, (_, _) => Wait(() => isOver)), new NamedSubscription("a"));
        _ux.ProcessCommand("begin", null, () => _log.Add("done"), null);
        _ux.ProcessCommand("next", null, null, null);
        for (int i = 0; i < 3; i++) _ux.Update();
        Assert.Equal("a:story done", Written);
        isOver = true;
        _ux.Update();
        Assert.Equal("b:story c:story d:story", Written);
    }

    [Fact]
    public void A_story_that_waits_for_its_own_command_goes_on()
    {
        Bind();
        Start("story", ("choose", [Tell("chosen")]));
        Listen("chosen");
        new IExecutable[] { new SimCommandEffect { Name = Value("choose") }, new CallEffect(_ => _log.Add("after")) }.QueueAll(_ux.Context);
        for (int i = 0; i < 3; i++) _ux.Update();
        Assert.Equal("after chosen:story", Written);
    }

    [Fact]
    public void Simulations_go_by_the_frames_and_at_their_own_rate()
    {
        Bind();
        GameUX.UXSim simulation = Start("story");
        DateTime start = simulation.Sim!.Now;
        int updates = 0;
        GameUX.UXSim slow = _ux.SpawnUXSim("slow", new ProtoUXSimulation { Sim = new(), UpdateEffect = CallEffect.Block(_ => updates++) });
        slow.InstantiateSim("");
        slow.Time!.Rate.Set(0.5, null, 0, null, null);
        Frames(60);
        Assert.Equal((1000, 500, 60), ((simulation.Sim.Now - start).TotalMilliseconds, (slow.Sim!.Now - start).TotalMilliseconds, updates));
    }

    [Fact]
    public void What_fails_in_one_simulation_is_reported_and_keeps_nothing_else_from_going_on()
    {
        Bind();
        Start("first", ("go", [Tell("lost"), new CallEffect(_ => throw new InvalidOperationException("Broken"))]));
        Start("second", ("go", [Tell("heard")]));
        Listen("lost", "heard");
        _ux.ProcessCommand("go", null, () => _log.Add("done"), null);
        _ux.Update();
        Assert.Empty(TakeLog());
        Frames(1);
        Assert.StartsWith("InvalidOperationException: Failed to execute", Assert.Single(TakeLog()));
        Assert.Equal("heard:second done", Written);

        _ux.ProcessCommand("go", null, () => _ux.ProcessUserCommand(new NamedCommand("go")), null);
        Exception error = Assert.Throws<InvalidOperationException>(_ux.Update);
        Assert.StartsWith("Failed Processing User Command: ", error.Message);
        Assert.StartsWith("Attempt to process a new UserCommand, '", error.GetBaseException().Message);
        Frames(1);
        TakeLog();
    }

    [Fact]
    public void What_is_shown_of_a_simulation_comes_and_goes_with_it()
    {
        Bind();
        ProtoScriptedObject child = Shown("child"), parent = Shown("parent");
        GameUX.UXSim simulation = Start("story", ("come", [new CallEffect(scope =>
        {
            var sim = (ScriptedSim)scope.ScriptGet("sim")!;
            ScriptedObject.Create(null, child, ScriptedObject.Create(null, parent, null, sim, null), sim, null);
        })]));
        _ux.ProcessCommand("come", null, null, null);
        _ux.Update();
        UXObject[] shown = [.. simulation.Sim!.SimObjectsByID!.Values.Select(_ux.Manager.GetUXForSim).OfType<UXObject>()];
        Assert.Equal((2, shown[0]), (shown.Length, shown[1].Parent));

        simulation.Destroy();
        Assert.Equal((true, true, null), (shown[0].Destroyed, shown[1].Destroyed, _ux.GetUXSim("story")));
        UXObject other = UXObject.Create(_ux.Manager, null, null, null, null);
        _ux.Reset();
        Assert.Equal((true, null, true), (other.Destroyed, _ux.Session, _ux.RestartingSession));
        _ux.Update();
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void An_object_that_a_rule_removes_at_once_is_not_shown(bool withItsParent)
    {
        Bind();
        GameUX.UXSim simulation = _ux.SpawnUXSim("story", new ProtoUXSimulation
        {
            Sim = new()
            {
                SimObjectAdded = new()
                {
                    Name = "refuse",
                    Effects =
                    [
                        new CallEffect(scope =>
                        {
                            var added = (SimObject)scope.ScriptGet("action").ScriptGet("sim_object")!;
                            if (added.Parent is not null) (withItsParent ? added.Parent : added).Remove();
                        }),
                    ],
                },
            },
        });
        simulation.InstantiateSim("");
        ScriptedObject? guest = null;
        simulation.Sim!.Process(() =>
        {
            ScriptedObject house = ScriptedObject.Create(null, new() { Name = "house" }, null, simulation.Sim, null);
            guest = ScriptedObject.Create(null, Shown("guest"), house, simulation.Sim, null);
        });
        Assert.Equal((false, null), (guest!.IsAlive, _ux.Manager.GetUXForSim(guest)));
    }

    /// <param name="own">Whether the views have tasks of their own, for which events don't wait.</param>
    /// <param name="body">Whether the guest greets when his body has come, which takes a while.</param>
    [Theory]
    [InlineData(false, false, "greets nods speak:True scene:False")]
    [InlineData(true, false, "speak:True scene:True greets nods")]
    [InlineData(false, true, "nods greets speak:True scene:False")]
    [InlineData(true, true, "speak:True scene:True greets nods")]
    public void A_guest_who_has_gone_before_his_turn_is_seen_where_he_was_and_leaves(bool own, bool body, string expected)
    {
        Bind();
        ProtoScriptedObject guest = Shown("guest"), hat = Shown("hat"), ghost = Shown("ghost");
        guest.UX!.AutoDestroy = Value(true);
        guest.UX.Params = hat.UX!.Params = new() { ["manage_tasks"] = Value(own) };
        hat.UX.CreateEffect = new() { Name = "nod", Effects = [Play("nods", 0.2)] };
        if (!body) guest.UX.CreateEffect = new() { Name = "greet", Effects = [Play("greets", 0.1)] };
        else
        {
            guest.UX.Model = new();
            guest.UX.EventHandlers = new() { EventHandlers = new() { ["start"] = new() { Name = "greet", Scope = Name("this"), Effects = [Play("greets", 0.1)] } } };
        }
        // Only those who are there can read it.
        ghost.UX!.Params = new() { ["steps"] = Name("ghost")["sim"]["steps"] };

        ScriptedSim sim = null!;
        ScriptedObject? place = null, visitor = null;
        var come = new CallEffect(_ =>
        {
            visitor = (ScriptedObject?)sim.CreateSimObject(TimeSpan.FromSeconds(0.1), guest, place);
            ScriptedObject.Create(null, hat, visitor, sim, null);
            ScriptedObject.Create(null, ghost, visitor, sim, null);
        });
        GameUX.UXSim simulation = Start("story", ("enter", [Tell("entrance"), Tell("scene")]), ("come", [Tell("come"), come, Tell("speak")]));
        sim = simulation.Sim!;
        sim.Process(() =>
        {
            place = ScriptedObject.Create(null, Shown("room"), null, sim, null);
            sim.QueueCommand(new NamedCommand("enter"), sim.Now + TimeSpan.FromSeconds(0.1));
            sim.QueueCommand(new NamedCommand("come"), sim.Now + TimeSpan.FromSeconds(0.2));
        });
        UXObject room = _ux.Manager.GetUXForSim(place)!;
        bool isOver = false;
        new EventAction(_ux.Manager, (_, _) => Wait(() => isOver)).Subscribe("entrance");
        foreach (string name in new[] { "speak", "scene" })
        {
            new EventAction(_ux.Manager, (_, _) => _log.Add($"{name}:{room.Children.Contains(_ux.Manager.GetUXForSim(visitor)!)}")).Subscribe(name);
        }
        Frames(30);
        Assert.Equal((false, ""), (visitor!.IsAlive, Written));
        isOver = true;
        Frames(60);
        Assert.Equal(expected, Written);
        Assert.Equal([simulation, room], _ux.Manager.GetRootUXObjects());
        Assert.Empty(room.Children);
        Assert.Contains("ghost.sim.steps", Assert.Single(TakeLog()));

        SerialEffect Play(string what, double over) => new()
        {
            Effects = [new WaitEffect { Duration = Value(over) }, new CallEffect(scope => _log.Add(((UXObject)scope.ScriptGet("this")!).IsAlive ? what : $"{what} unseen"))],
        };
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void An_object_is_still_seen_when_the_one_goes_from_which_it_was_moved(bool allGo)
    {
        Bind();
        ProtoScriptedObject thing = Shown("thing");
        thing.UX!.AutoDestroy = Value(true);
        ScriptedObject? room = null, shelf = null, table = null, cup = null, guest = null;
        GameUX.UXSim simulation = Start("story");
        ScriptedSim sim = simulation.Sim!;
        sim.Process(() =>
        {
            room = Make(thing, null);
            shelf = Make(thing, room);
            table = Make(thing, room);
            cup = Make(thing, table);
            guest = Make(new() { Name = "guest" }, null);
        });
        UXObject[] shown = [.. new[] { room, shelf, table, cup }.Select(one => _ux.Manager.GetUXForSim(one)!)];
        // What a script shows below another object's view ends with that.
        UXObject card = UXObject.Create(null, shown[2], new ProtoUX { AutoDestroy = Value(true) }, guest, null);

        sim.Process(() => cup!.Parent = shelf);
        Assert.Equal(shown[2], shown[3].Parent);
        if (allGo) shown[0].Destroy();
        else sim.Process(table!.Remove);
        Assert.Equal([allGo, allGo, true, allGo, true], shown.Append(card).Select(one => one.Destroyed));
        Assert.Equal(allGo ? [] : [shown[3]], shown[1].Children);
        if (!allGo)
        {
            sim.Process(() =>
            {
                ScriptedObject tray = Make(thing, cup);
                (tray.Parent, cup!.Parent) = (room, tray);
                shelf!.Remove();
            });
            Assert.Equal((false, shown[0]), (shown[3].Destroyed, shown[3].Parent));
        }

        simulation.Destroy();
        Assert.Empty(_ux.Manager.GetRootUXObjects());

        ScriptedObject Make(ProtoScriptedObject proto, ScriptedObject? parent) => ScriptedObject.Create(null, proto, parent, sim, null);
    }

    [Fact]
    public void A_save_goes_on_and_one_that_cannot_be_read_is_kept()
    {
        Bind();
        var sim = new ProtoSimulation { Name = "sim", ProtoID = 1, CreateAction = new() { Name = "create", Effects = [new CallEffect(_ => _log.Add("created"))] } };
        GameProtoData.LoadedData!.ProtosByID = new() { [1] = sim };
        var proto = new ProtoUXSimulation { Sim = sim };
        GameUX.UXSim first = _ux.SpawnUXSim("first", proto);
        first.Execute("instantiate_sim");
        _ux.SpawnUXSim("second", proto).InstantiateSim(CVSerializer.Serialize(first.Sim, SerializableTypes.Instance));
        Assert.Equal("created", Written);
        Assert.Empty(TakeLog());

        for (byte i = 0; i < 12; i++)
        {
            for (int attempt = 0; attempt < 2; attempt++)
            {
                GameUX.UXSim damaged = _ux.SpawnUXSim("../story", proto);
                damaged.InstantiateSim([7, i, 200, 13, i]);
                Assert.NotNull(damaged.Sim);
                damaged.Destroy();
            }
        }
        Assert.Contains("Failed to deserialize sim from save data.", TakeLog());
        string[] files = Directory.GetFiles(Path.Combine(_folder, "DamagedSaves"));
        Assert.Equal(Enumerable.Range(2, 10), files.Select(file => (int)File.ReadAllBytes(file)[1]).Order());
    }

    /// <summary>Such as that of somebody whose friend was there when they came, and has gone. Those below it are seen.</summary>
    [Fact]
    public void A_view_that_cannot_be_made_anew_does_not_keep_a_chapter_from_opening()
    {
        Bind();
        Workshop.Term friend = Name("object")["sim"]["friend"]["hp"];
        ProtoUX[] views =
        [
            new() { AutoCreate = Name("sim")["friend"]["hp"] > 0 },
            new() { AutoCreate = Value(true), Params = new() { ["x"] = friend } },
            new() { AutoCreate = Value(true), EventHandlers = new() { EventHandlers = new() { ["x"] = new() { SubscribeIf = friend > 0 } } } },
            new() { AutoCreate = Value(true) },
        ];
        var story = new ProtoSimulation { Name = "sim", ProtoID = 1, Values = new() { Values = new() { ["friend"] = new ProtoVarValue { Value = Dict(("hp", 1)) } } } };
        GameProtoData.LoadedData!.ProtosByID = new() { [1] = story };
        GameUX.UXSim first = _ux.SpawnUXSim("first", new ProtoUXSimulation { Sim = story });
        first.InstantiateSim("");
        ScriptedObject? parent = null;
        for (int i = 0; i < views.Length; i++)
        {
            var proto = new ProtoScriptedObject { Name = $"view{i}", ProtoID = i + 2, UX = views[i] };
            GameProtoData.LoadedData.ProtosByID[proto.ProtoID] = proto;
            first.Sim!.Process(() => parent = ScriptedObject.Create(null, proto, parent, first.Sim, null));
        }
        first.Sim!.Process(() => first.Sim.ScriptSet("friend", ""));
        GameUX.UXSim second = _ux.SpawnUXSim("second", new ProtoUXSimulation { Sim = story });
        second.InstantiateSim(CVSerializer.Serialize(first.Sim, SerializableTypes.Instance));
        Assert.Equal([4], second.Sim!.SimObjectsByID!.Values.Where(one => _ux.Manager.GetUXForSim(one) is not null).Select(one => one.InstanceID));
        Assert.Equal(3, TakeLog().Count());
    }

    [Fact]
    public void Scripts_hear_of_what_has_happened_at_the_server()
    {
        Bind();
        foreach (string name in new[] { "session_event", "session_event_a", "session_event_b" })
        {
            _ux.Manager.AddSubscription(
                new EventAction(_ux.Manager, (_, heard) => _log.Add($"{name}:{string.Join('+', heard.Names)}")), new NamedSubscription(name));
        }
        _ux.PublishSessionEvents(null);
        _ux.PublishSessionEvents(new List<object?> { "", null });
        Assert.Equal("", Written);
        _session.DispatchToResponseInspectors(new() { ["session_events"] = new List<object?> { "a", "", "b" } });
        const string names = "session_event+session_event_a+session_event_b";
        Assert.Equal($"session_event:{names} session_event_a:{names} session_event_b:{names}", Written);
    }

    private static ProtoScriptedObject Shown(string name) =>
        new() { Name = name, ScriptName = name, UX = new ProtoUX { Name = name, AutoCreate = Value(true) } };

    /// <summary>Publishes an event in the simulation.</summary>
    private static CallEffect Tell(string name) => new(scope =>
    {
        var sim = (ScriptedSim)scope.ScriptGet("sim")!;
        sim.Publish(new NamedEvent(name, "from", sim.SimName));
    });

    private void Bind() => _ux.BindToSession(_session);

    private GameUX.UXSim Start(string name, params (string Name, List<IExecutable> Effects)[] commands)
    {
        GameUX.UXSim started = _ux.SpawnUXSim(name, new ProtoUXSimulation
        {
            Sim = new()
            {
                Name = name, Values = new() { Values = new() { ["steps"] = new ProtoVarValue { Name = "steps", Value = Value(3L) } } },
                Commands = commands.ToDictionary(command => command.Name, command => new ProtoSimCommand { Name = command.Name, Effects = command.Effects }),
            },
        });
        started.InstantiateSim("");
        return started;
    }

    private void Listen(params string[] names)
    {
        foreach (string name in names)
        {
            _ux.Manager.AddSubscription(
                new EventAction(_ux.Manager, (_, heard) => _log.Add($"{name}{((NamedEvent)heard).Param<string>("from") switch { { } from => $":{from}", _ => "" }}")),
                new NamedSubscription(name));
        }
    }

    private void Wait(Func<bool> until)
    {
        WaitTask task = WaitTask.Get("test");
        task.Until = until;
        _ux.Manager.Add(task);
    }

    private void Frames(int count)
    {
        for (; count > 0; count--)
        {
            Engine.Run(frames: 1);
            _ux.Update();
        }
    }
}
