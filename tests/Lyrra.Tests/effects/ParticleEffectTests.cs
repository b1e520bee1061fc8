using System.Collections.Generic;
using System.Linq;
using System.Numerics;
using CV.Core;
using CV.Ivra;
using CV.Praxel;
using Lyrra.Tests.Presentation.Models;
using Lyrra.Tests.Simulation;
using Stage;
using Stage.Animation;
using Stage.Particles;
using Xunit;
using static Lyrra.Workshop.Terms;

namespace Lyrra.Tests.Presentation;

public sealed class ParticleEffectTests : ModelTest
{
    private readonly List<string> _log = [];
    private readonly ScriptableUXObject _person;

    public ParticleEffectTests()
    {
        Write("FX/puff.json", """
            { "object": { "transform": { "position": [0, 1, 0] }, "components": { "ParticleSystem": { "duration": 0.2, "loop": false, "startLifetime": 0.3 } } } }
            """);
        Write("Person.json", """{ "object": { "children": [{ "name": "hand" }] } }""");
        Write("FX/fire.json", """{ "object": { "components": { "ParticleSystem": { "startLifetime": 0.3 } } } }""");
        Write("FX/sign.json", """{ "object": { "components": { "ClipPlayer": {} } } }""");
        SceneObject body = SceneObject.CreateTemplate("Person"), hand = SceneObject.CreateTemplate("Bone_Hand", parent: body);
        hand.Transform.LocalPosition = new Vector3(0, 2, 0);
        _person = ScriptableUXObject.Create(Manager, null, new ProtoUX
        {
            Name = "person", Model = new() { Bones = new() { ["grip"] = "hand" } }, FX = new() { ["smoke"] = "puff" },
        }, null, new() { ["prefab_object"] = body });
        Engine.Run(frames: 4);
    }

    private IEnumerable<SceneObject> OnStage => Engine.Scenes.Active.Tops.Select(top => top.SceneObject).Where(top => top.Get<CVParticleSystem>() is not null);

    private CallEffect Note(string text) => new(_ => _log.Add(text));

    private void Play(params IExecutable[] effects) => effects.QueueAll(_person.Context);

    private string After(double seconds)
    {
        Engine.Run(frames: (int)(seconds * 60));
        string text = string.Join(' ', _log);
        _log.Clear();
        return text;
    }

    /// <summary>Even when the template has to be loaded first, and others stand in the queue already.</summary>
    [Fact]
    public void The_caller_goes_on_when_the_particles_are_gone()
    {
        Play(new StartFXEffect { Name = "smoke", Effects = [Note("there")] }, Note("gone"));
        Assert.Equal("there", After(0.3));
        Assert.Equal("gone", After(1));
        Assert.Empty(OnStage);
        Play(new StartFXEffect { Path = Value("puff"), Wait = false }, Note("at once"));
        Assert.Equal("at once", After(0.1));
        Assert.Single(OnStage);
    }

    [Theory, InlineData("fire", false, false), InlineData("fire", true, true), InlineData("sign", false, true)]
    public void An_effect_without_an_end_is_stopped_by_its_id(string path, bool kills, bool goesAtOnce)
    {
        Play(new StartFXEffect { Path = Value(path), ID = Value("a") }, Note("end"));
        Assert.Equal("", After(1));
        Assert.True(Manager.TakesCommands);
        SceneObject shown = Assert.Single(OnStage);
        Assert.Equal([shown], (List<SceneObject>)_person.FXHandler.ScriptGet("a")!);
        new StopFXEffect { ID = Value("b") }.Execute(_person.Context);
        Assert.Equal("", After(0.1));
        new StopFXEffect { ID = Value("a"), Kill = Value(kills) }.Execute(_person.Context);
        Assert.Equal("end", After(0.1));
        Assert.Equal(goesAtOnce, !shown.IsAlive);
        After(6);
        Assert.False(shown.IsAlive);
    }

    [Fact]
    public void A_duration_and_a_token_end_an_effect()
    {
        var token = new CallbackToken();
        _person.Context.Set("token", token);
        Play(new StartFXEffect { Path = Value("puff"), Duration = Value(2), Loop = Value(false) }, Note("two seconds"));
        Assert.Equal("", After(1.8));
        Assert.True(Assert.Single(OnStage).Get<ParticleSystem>()!.IsPlaying);
        Assert.Equal("two seconds", After(0.4));
        Play(new StartFXEffect { Path = Value("fire"), Token = Name("token") }, Note("stopped"));
        Assert.Equal("", After(1));
        token.Invoke();
        Assert.Equal("stopped", After(0.1));
    }

    public enum End { Stop, Cancel, Destroy }

    [Theory, InlineData(End.Stop), InlineData(End.Cancel), InlineData(End.Destroy)]
    public void What_is_loaded_too_late_never_comes_on_stage(End end)
    {
        Play(new StartFXEffect { Path = Value("fire"), Effects = [Note("never")] });
        switch (end)
        {
            case End.Stop: _person.StopFX(null, false); break;
            case End.Cancel: Manager.CancelAll(); break;
            case End.Destroy: _person.Destroy(); break;
        }
        Assert.Equal("", After(0.5));
        Assert.Empty(OnStage);
        Assert.Equal(0, Manager.Count);
    }

    [Fact]
    public void An_unknown_effect_is_one_line_in_the_log()
    {
        Play(
            new StartFXEffect { Path = Value("nothing"), Effects = [new CallEffect(scope => _log.Add($"fx:{scope.ScriptGet("fx")}"))] },
            new StartFXEffect { Name = "unknown", Effects = [Note("never")] },
            new StopFXEffect(), Note("on"));
        Assert.Equal("fx: on", After(0.1));
        Assert.Equal("Unable to load addressable - nothing", Assert.Single(TakeLog()));
        Context bare = Context.Create();
        new StopFXEffect().Execute(bare);
        new StartFXEffect { Path = Value("puff"), Effects = [Note("nowhere")] }.Execute(bare);
        Assert.Equal("nowhere", After(0));
    }

    [Fact]
    public void An_effect_stands_where_it_was_started_and_goes_with_its_part()
    {
        _person.Position.Set(new FVector3(3, 0, 0));
        _person.Rotation.Set(new FVector3(0, 90, 0));
        _person.Scale.Set(new FVector3(2, 2, 2));
        After(0.1);
        var dungeon = new SceneObject("Dungeon");
        SceneObject Start(StartFXEffect effect)
        {
            SceneObject? shown = null;
            (effect.Path, effect.Wait, effect.Effects) = (Value("puff"), false, [new CallEffect(scope => shown = (SceneObject)scope.ScriptGet("fx")!)]);
            Play(effect);
            After(0.1);
            Assert.Equal(dungeon.Transform, shown!.Transform.Parent);
            return shown;
        }

        SceneObject held = Start(new() { Attach = Value("grip"), ScaleToTarget = Value(true) });
        SceneObject left = Start(new() { Attach = Value("nowhere"), Child = false, Rotation = Value(new FVector3(0, 0, 30)) });
        SceneObject placed = Start(new() { Position = Value(new FVector3(7, 0, 0)), RotateToTarget = Value(false) });
        _person.Position.Set(new FVector3(4, 0, 0));
        After(0.1);
        Assert.Equal((new Vector3(4, 4, 0), new Vector3(2)), (Round(held.Transform.Position), Round(held.Transform.LocalScale)));
        Assert.Equal(new Vector3(0, 90, 0), Round(held.Transform.EulerAngles));
        Assert.Equal((new Vector3(3, 1, 0), new Vector3(0, 0, 30)), (Round(left.Transform.Position), Round(left.Transform.EulerAngles)));
        Assert.Equal((new Vector3(7, 1, 0), Vector3.Zero), (Round(placed.Transform.Position), Round(placed.Transform.EulerAngles)));

        static Vector3 Round(Vector3 value) => new(float.Round(value.X, 3), float.Round(value.Y, 3), float.Round(value.Z, 3));
    }

    [Fact]
    public void Particles_go_with_the_clock_of_their_object()
    {
        Play(new StartFXEffect { Path = Value("fire") });
        After(0.1);
        ParticleSystem fire = Assert.Single(OnStage).Get<ParticleSystem>()!;
        System.GC.Collect();
        _person.Time!.Rate.Set(Number(0.5), this, 0, null, null);
        Assert.Equal(0.5f, fire.SimulationSpeed);
    }

    /// <summary>A hidden effect stands still: what waits for it mustn't keep the player from what shows it again.</summary>
    [Fact]
    public void Effects_are_hidden_with_their_object()
    {
        Play(new StartFXEffect { Path = Value("puff") }, Note("gone"));
        After(0.1);
        _person.Active.Set(false);
        Assert.Equal("", After(2));
        Assert.True(Manager.TakesCommands);
        _person.Active.Set(true);
        Assert.Equal("gone", After(2));
    }

    [Fact]
    public void Code_can_wait_for_the_last_particle()
    {
        int ended = 0;
        var wait = new CallEffect(scope => ((SceneObject)scope.ScriptGet("fx")!).OnParticleSystemsDead(() => ended++, destroyOnComplete: true));
        Play(new StartFXEffect { Path = Value("puff"), Duration = Value(9), Effects = [wait] });
        After(2);
        Assert.Equal(0, ended);
        SceneObject shown = Assert.Single(OnStage);
        shown.Get<ParticleSystem>()!.StopAndClear();
        After(0.1);
        Assert.Equal((1, false), (ended, shown.IsAlive));
    }

    /// <summary>The body serves the next object then, which is somewhere else.</summary>
    [Fact]
    public void Particles_die_out_where_their_object_was()
    {
        ScriptableUXObject person = Show(new() { Prefab = "Person", Pool = true });
        person.Position.Set(new FVector3(5, 0, 0));
        After(0.2);
        new StartFXEffect { Path = Value("fire"), Wait = false }.Execute(person.Context);
        After(0.5);
        person.StopFX(null, false);
        person.Destroy();
        After(0.1);
        SceneObject fire = Assert.Single(OnStage);
        Show(new() { Prefab = "Person", Pool = true });
        After(0.1);
        Assert.Equal(new Vector3(5, 0, 0), fire.Transform.Position);
    }

    /// <summary>Effects begin, end, are hidden and lose their object in any order, some while they load.</summary>
    [Fact]
    public void Nothing_of_an_effect_stays()
    {
        for (int seed = 0; seed < 60; seed++)
        {
            var random = new System.Random(seed);
            ScriptableUXObject? person = null;
            for (int step = 0; step < 25; step++)
            {
                person = person is { Destroyed: false } ? person : Show(new() { Prefab = "Person", Pool = seed % 2 == 0 }, ("manage_tasks", seed % 3 == 0));
                string id = random.Next(3).ToString();
                switch (random.Next(9))
                {
                    case < 4:
                        new StartFXEffect
                        {
                            Path = Value(new[] { "puff", "fire", "sign", "null" }[random.Next(4)]), ID = Value(id), Wait = random.Next(2) == 0,
                            Attach = random.Next(2) == 0 ? (Expression)Value("hand") : null, Duration = random.Next(3) == 0 ? (Expression)Value(0.2) : null,
                        }.Queue(person.Context);
                        break;
                    case 4: new StopFXEffect { ID = Value(id), Kill = Value(random.Next(2) == 0) }.Execute(person.Context); break;
                    case 5: person.Active.Set(!person.Active.Get()); break;
                    case 6 when random.Next(3) == 0: person.Destroy(); break;
                    case 7 when random.Next(3) == 0: Manager.CancelAll(); break;
                    default: Engine.Run(frames: random.Next(20)); break;
                }
            }
            person!.Destroy();
            Manager.CancelAll();
            Engine.Run(frames: 400);
            Assert.Equal((seed, 0, 0, 0), (seed, OnStage.Count(), Manager.Count, Manager.AsyncTaskManager.Count));
        }
    }
}
