/*
 * Plays random but repeatable stories in one lasting GameUX and checks that removing a story
 * leaves nothing of it behind. Play derives an episode from a seed: Script and Statement build
 * nested effects, MakePerson gives them to people, Start spawns the sim "story", and Frame moves
 * time on. Effects that run leave numbered notes in _notes, so two runs of a seed can be compared
 * as text. What the session itself has queued or bound must outlive the stories.
 */
using System;
using System.Collections.Generic;
using System.Linq;
using CV.Core;
using CV.Ivra;
using CV.Praxel;
using Lyrra.Tests.Simulation;
using Stage.Tests;
using Xunit;
using static Lyrra.Workshop.Terms;
using Random = System.Random;

namespace Lyrra.Tests.Shell;

/// <summary>A player who comes and goes, in a session with something of its own.</summary>
public sealed class EpisodeEndTests : EngineTest
{
    private const int Names = 3;

    private readonly GameUX _ux = new();
    private readonly SimClock _clock = new();
    private readonly List<string> _notes = [];
    /// <summary>
    /// Scripts bind to it. Setting it after an episode would wake a binding that was left behind.
    /// </summary>
    private readonly VarValue<int> _value = new(0, "UX");
    private Random _random = new(0);
    /// <summary>
    /// Play resets _notesMade, so a seed gives its notes the same numbers each time, and _budget,
    /// which limits effects that could go on forever. It leaves _simsMade alone, so names of inner
    /// sims don't come back.
    /// </summary>
    private int _notesMade, _simsMade, _budget;

    public EpisodeEndTests()
    {
        _ux.BindToSession(new GameSession());
        // The getter counts up at each reading: inner0, inner1 and so on.
        Manager.Context.Set("clock", _clock).Set("value", _value).SetGetter("unused_name", () => $"inner{_simsMade++}");
    }

    private UXManager Manager => _ux.Manager;

    /// <summary>Each episode is played after another one that was left in the middle, and again after itself: it must go the same way.</summary>
    [Fact]
    public void An_episode_begins_as_if_nothing_had_been()
    {
        // A task of the session whose condition never comes true. It has to be the one async task
        // left after each episode.
        ITask own = Manager.DelayedCall(() => false, null);
        int handlers = Manager.HandlerCount;
        for (int seed = 0; seed < 3000; seed++)
        {
            string first = Play(seed);
            // The seed is part of both tuples so that a failed comparison tells which episode to
            // replay.
            Assert.Equal((seed, first), (seed, Play(seed)));
            Assert.Equal(
                (seed, 0, 1, own, 0, handlers),
                (seed, Manager.Count, Manager.AsyncTaskManager.Count, Manager.AsyncTaskManager.Tasks.First(), Manager.GetRootUXObjects().Count(), Manager.HandlerCount));
        }
    }

    [Fact]
    public void The_session_keeps_what_is_its_own()
    {
        int bound = 0;
        bool isOver = false;
        // With a single Set at the end, bound must reach 2, so the binding has to be alive after
        // the story is gone.
        new BindEffect { From = Name("value"), Effects = [new CallEffect(_ => bound++)] }.Execute(Manager.Context);
        // Blocks the serial queue until isOver, so the story's answer and "last" line up behind
        // it. That makes three tasks.
        Manager.SerialTaskManager.Wait(null, until: () => isOver, onComplete: () => _notes.Add("own"));
        Start([Note("never")]);
        Manager.Publish(new NamedEvent("event0"));
        Manager.SerialTaskManager.Invoke(() => _notes.Add("last"), null);
        Assert.Equal(3, Manager.Count);
        // Takes only the story's answer out of the middle of the queue: "never" must not be noted,
        // while the entries before and behind it stay and run in order.
        _ux.RemoveUXSim("story");
        Assert.Equal(2, Manager.Count);
        isOver = true;
        _ux.Update();
        _value.Set(1);
        Assert.Equal(("own last", 2), (string.Join(' ', _notes), bound));
    }

    private string Play(int seed)
    {
        // Scripts are drawn completely while they are built, before and during Start, and the
        // frame loop draws after that. Since all of it uses this one generator, an added or moved
        // draw changes what each seed plays.
        _random = new Random(seed);
        _notes.Clear();
        (_notesMade, _budget) = (0, 20);
        _value.Set(0);
        Start(Script(0));
        // Between 1 and 11 frames, as the upper bound is exclusive.
        for (int frames = _random.Next(1, 12); frames > 0; frames--)
        {
            // A script can end the episode, too.
            if (_ux.GetUXSim("story") is null) break;
            if (_random.Next(2) == 0) _ux.ProcessCommand($"event{_random.Next(Names)}", null, null, null);
            if (_random.Next(4) == 0) _ux.ProcessCommand("grow", null, null, null);
            Frame();
        }

        _ux.RemoveUXSim("story");
        // Taken after the removal, so that notes from destroy effects are part of the episode.
        // From here on no note may be added, neither in the five further frames nor by the change
        // of _value.
        string played = string.Join(' ', _notes);
        for (int i = 0; i < 5; i++) Frame();
        // A script that ends its own episode goes on to its next wait.
        List<string> errors = TakeLog();
        // Commands may be sent when their story has already ended, so this message is expected.
        // Other log texts fail the test.
        errors.RemoveAll(static text => text.StartsWith("No simulation knows the command"));
        _value.Set(-1);
        Assert.Equal((seed, played, ""), (seed, string.Join(' ', _notes), string.Join('\n', errors)));
        return played;
    }

    private void Frame()
    {
        // The clock moves first, so that sequences see the new time in this frame. A sequence of
        // 0.4 takes about four frames.
        _clock.Advance(0.1);
        Engine.Run(frames: 1);
        _ux.Update();
    }

    /// <summary>Plays a story with a person, whose view answers the first event, and with a command that brings more people.</summary>
    private void Start(List<Effect> answer)
    {
        // The first person carries the given answer; the other three get random scripts of their
        // own.
        ProtoScriptedObject[] people = [MakePerson(answer), .. Enumerable.Range(0, 3).Select(_ => MakePerson(Script(0)))];
        int next = 0;
        Dictionary<string, ProtoSimCommand> commands = Enumerable.Range(0, Names).Select(i => $"event{i}").ToDictionary(
            name => name,
            name => new ProtoSimCommand { Name = name, Effects = [new CallEffect(scope => SimOf(scope).Publish(new NamedEvent(name)))] });
        // Goes round the four people, beginning with the first again. The counter is local to
        // Start, so a replay brings them in the same order.
        commands["grow"] = new() { Name = "grow", Effects = [new CallEffect(scope => ScriptedObject.Create(null, people[next++ % people.Length], null, SimOf(scope), null))] };
        GameUX.UXSim story = _ux.SpawnUXSim("story", new ProtoUXSimulation { Sim = new() { Commands = commands } });
        story.InstantiateSim("");
        // The person is created inside the sim's Process, after InstantiateSim has made the sim.
        story.Sim!.Process(() => ScriptedObject.Create(null, people[0], null, story.Sim, null));

        // Finds the sim through the scope, so a command acts on the sim that runs it.
        static ScriptedSim SimOf(IScriptInspectable? scope) => (ScriptedSim)scope.ScriptGet("sim")!;
    }

    /// <summary>
    /// Half of the people get manage_tasks, and a third get a destroy effect. That one starts at
    /// depth 2, which leaves room for a single level of nesting.
    /// </summary>
    private ProtoScriptedObject MakePerson(List<Effect> answer) => new()
    {
        Name = "person", ScriptName = "person",
        UX = new()
        {
            Name = "person", AutoCreate = Value(true), Params = new() { ["manage_tasks"] = Value(_random.Next(2) == 0) },
            DestroyEffect = _random.Next(3) == 0 ? new() { Name = "destroy", Effects = [.. Script(2)] } : null,
            EventHandlers = new()
            {
                EventHandlers = new() { ["event0"] = new() { Name = "event0", Scope = Name("global"), Effects = [.. answer] } },
            },
        },
    };

    /// <summary>
    /// One to three statements, each followed by a note. Numbers are given while building: notes
    /// nested in a statement are numbered before the one that follows it.
    /// </summary>
    private List<Effect> Script(int depth) => [.. Enumerable.Range(0, _random.Next(1, 4)).SelectMany(_ => new[] { Statement(depth), Note($"{_notesMade++}") })];

    private CallEffect Note(string text) => new(_ => _notes.Add(text));

    private Effect Statement(int depth)
    {
        List<Effect> Inner() => Script(depth + 1);
        // Drawn even for statements that have no use for it. Where it is set, it is the same "id"
        // everywhere, so tasks compete for it.
        Expression? id = _random.Next(3) == 0 ? (Expression)Value("id") : null;
        // The first eight cases contain no further script. From depth 3 on just these are drawn,
        // which ends the recursion.
        return _random.Next(depth < 3 ? 16 : 8) switch
        {
            0 => new WaitEffect { Frames = Value(_random.Next(3)) },
            1 => new WaitEffect { Until = Value(false) },
            2 => new WaitEffect { EventName = Value($"event{_random.Next(Names)}") },
            3 or 4 => new RemoveEffect(),
            5 => Seldom(new SimCommandEffect { Name = Value($"event{_random.Next(Names)}") }),
            6 => new BindEffect { From = Name("value"), Effects = [Note($"{_notesMade++}")] },
            7 => new CallEffect(_ =>
            {
                // Ends the story from its own script, but not too early: starting at 20, eleven
                // uses of the budget see 20 down to 10, and the twelfth sees 9. Seldom draws on
                // the same budget.
                if (_budget-- < 10) _ux.RemoveUXSim("story");
            }),
            8 => new SerialEffect { Effects = Inner(), TaskID = id },
            9 => new ParallelEffect { Effects = Inner(), TaskID = id },
            10 => new AsyncEffect { Effects = Inner(), TaskID = id },
            11 => new ImmediateEffect { Effects = Inner() },
            12 => new IfEffect { Branches = [new() { Effects = [.. Inner()] }] },
            13 => Seldom(new SpawnUXEffect { Proto = Value(new ProtoUX { Params = new() { ["manage_tasks"] = Value(_random.Next(2) == 0) } }), Effects = Inner() }),
            14 => Seldom(new SpawnUXSimEffect { Name = Name("unused_name"), Proto = Value(new ProtoUXSimulation()), Effects = [.. Inner()] }),
            _ => new SequenceEffect
            {
                TimeProvider = Name("clock"), Duration = Value(0.4), Events = new() { ["a"] = Value(0.1), ["b"] = Value(0.3) },
                BlockUntil = _random.Next(2) == 0 ? null : (Expression)Value("a"),
                EventHandlers = new() { ["begin"] = Inner(), ["a"] = Inner(), ["end"] = Inner() },
            },
        };
    }

    /// <summary>Scripts that answer each other would never end.</summary>
    private CallEffect Seldom(Effect effect) => new(scope =>
    {
        // Lets the effect run while the budget is above 0, and later does nothing but count on.
        if (_budget-- > 0) effect.Execute(scope);
    });
}
