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

namespace Lyrra.Tests.Presentation;

/// <summary>
/// Plays random scripts in a session. The player presses what is there, and does what a script waits for.
/// </summary>
public class FreezeTests : EngineTest
{
    private const int Names = 3;

    private readonly UXManager _manager;
    private readonly SerialTaskScheduler _episode;
    private readonly SimClock _clock = new();
    private readonly GameUX _ux = new();
    private readonly List<EventAction> _subscriptions = [];
    private readonly List<Dialog> _dialogs = [];
    private readonly List<(TaskCollection Index, string ID)> _endless = [];
    private readonly bool[] _flags = new bool[Names];
    private readonly List<int> _runs = [];
    private readonly Dictionary<Effect, int> _numbers = [];
    private readonly HashSet<int> _canBeCutOff = [];
    private Random _random = new(0);
    private bool _isInDialog;
    private bool _hasPressed;

    public FreezeTests()
    {
        _ux.BindToSession(new GameSession());
        _manager = _ux.Manager;
        _episode = new SerialTaskScheduler(_manager);
        _manager.Context.Set("clock", _clock).Set("swinging", new VarValue<FixedPointNumber>());
        for (int i = 0; i < Names; i++)
        {
            int flag = i;
            _manager.Context.SetGetter($"flag{i}", () => _flags[flag]);
            // The values that scripts see change with the events.
            _subscriptions.Add(new EventAction(_manager, (_, _) => _flags[flag] = true).Subscribe($"flag{i}"));
        }
        string[] names = ["choose", .. Enumerable.Range(0, Names).SelectMany(i => new[] { $"event{i}", $"flag{i}" })];
        _ux.SpawnUXSim("story", new ProtoUXSimulation
        {
            Sim = new()
            {
                Commands = names.ToDictionary(name => name, name => new ProtoSimCommand
                {
                    Name = name, Effects = [new CallEffect(scope => ((ScriptedSim)scope.ScriptGet("sim")!).Publish(new NamedEvent(name)))],
                }),
            },
        }).InstantiateSim("");
    }

    [Theory, InlineData(false), InlineData(true)]
    public void Whatever_the_player_chooses_the_story_goes_on(bool onRoot)
    {
        for (int seed = 0; seed < 3000; seed++)
        {
            _random = new Random(seed);
            _runs.Clear();
            _numbers.Clear();
            _canBeCutOff.Clear();
            Array.Clear(_flags);
            Context scope = Context.Create(_manager.Context).Set("task_index", new TaskCollection());
            if (!onRoot) scope.Set("task_manager", _episode);
            Script(_random.Next(1, 6), 0, false).QueueAll(scope);

            int frames = 0;
            while ((_hasPressed || _dialogs.Count > 0 || _manager.Count + _episode.Count + _manager.AsyncTaskManager.Count > 0) && frames++ < 1000) Frame();
            IEnumerable<string> wrong = _runs.Select((runs, i) => (runs, i))
                .Where(note => note.runs != 1 && !(note.runs == 0 && _canBeCutOff.Contains(note.i))).Select(note => $"{note.i} ran {note.runs} times");
            Assert.Equal((seed, 0, 0, ""), (seed, _manager.Count, _episode.Count, string.Join(' ', wrong)));
        }
    }

    /// <summary>A choice in a dialog, an event of a later command, and a tween that only another script can stop.</summary>
    [Theory, InlineData(false), InlineData(true)]
    public void Commands_arrive_while_a_script_waits_for_them(bool onRoot)
    {
        var index = new TaskCollection();
        Context scope = Context.Create(_manager.Context).Set("task_index", index);
        if (!onRoot) scope.Set("task_manager", _episode);
        string notes = "";
        CallEffect Says(string text) => new(_ => notes += text + " ");
        new Effect[]
        {
            new CallEffect(inner => _dialogs.Add(new Dialog(_manager, inner, [], [new SimCommandEffect { Name = Value("choose") }, Says("chosen")], onRoot))),
            Says("closed"),
            new WaitEffect { EventName = Value("event0") },
            Says("heard"),
            new TweenEffect { Value = Name("swinging"), To = Value(1), Duration = Value(1), Loop = Value(true), TweenID = Value("swing") },
            Says("stopped"),
        }.QueueAll(scope);

        Assert.Equal("", After());
        _dialogs[0].Press();
        Assert.Equal("chosen closed ", After());
        _ux.ProcessCommand("event0", null, null, null);
        Assert.Equal("heard ", After());
        _ux.ProcessCommand("choose", null, () => notes += "taken ", null);
        Assert.Equal("taken ", After());
        index.Cancel("swing");
        Assert.Equal("stopped ", After());

        string After()
        {
            for (int i = 0; i < 5; i++) Frame(hasPlayer: false);
            string read = notes;
            notes = "";
            return read;
        }
    }

    private void Frame(bool hasPlayer = true)
    {
        _clock.Advance(0.1);
        _episode.Update();
        if (hasPlayer) Play();
        _ux.Update();
    }

    private void Play()
    {
        if (_random.Next(3) == 0 && !_hasPressed)
        {
            _hasPressed = true;
            _ux.ProcessCommand($"{(_random.Next(2) == 0 ? "flag" : "event")}{_random.Next(Names)}", null, () => _hasPressed = false, null);
        }
        _dialogs.RemoveAll(static dialog => dialog.IsOver);
        if (_dialogs.FindLast(static dialog => !dialog.IsPressed) is { } top && _random.Next(3) == 0) top.Press();
        // Another queue stops what has no end, when it has done its work.
        foreach ((TaskCollection index, string id) in _endless.ToArray())
        {
            if (index.Tasks.GetOrDefault(id)?.FirstOrDefault() is not { State: TaskState.Active } task || task is TaskManagerTask { TaskManager.Count: > 0 }) continue;
            index.Cancel(id);
            _endless.Remove((index, id));
        }
    }

    private List<Effect> Script(int length, int depth, bool canBeCutOff) =>
        [.. Enumerable.Range(0, length).SelectMany(_ => new[] { Statement(depth, canBeCutOff), Note(canBeCutOff) })];

    private CallEffect Note(bool canBeCutOff)
    {
        int number = _runs.Count;
        _runs.Add(0);
        if (canBeCutOff) _canBeCutOff.Add(number);
        var note = new CallEffect(_ => _runs[number]++);
        _numbers[note] = number;
        return note;
    }

    private Effect Statement(int depth, bool canBeCutOff)
    {
        List<Effect> Inner() => Script(_random.Next(1, 3), depth + 1, canBeCutOff);
        switch (_random.Next(depth < 3 ? 12 : 5))
        {
            case 0: return new WaitEffect { Frames = Value(_random.Next(3)) };
            case 1: return new SimCommandEffect { Name = Value("choose"), Effects = [Note(canBeCutOff)] };
            case 2: return new SimCommandEffect { Name = Value($"event{_random.Next(Names)}") };
            case 3: return new WaitEffect { EventName = Value($"event{_random.Next(Names)}") };
            case 4: return new WaitEffect { Until = Name($"flag{_random.Next(Names)}") };
            case 5: return new SerialEffect { Effects = Inner() };
            case 6: return new ParallelEffect { Effects = Inner() };
            // A dialog that it opens closes with the one below.
            case 7: return new AsyncEffect { Effects = [new SerialEffect { Effects = Script(_random.Next(1, 3), depth + 1, canBeCutOff || _isInDialog) }] };
            case 8:
                // Effects that the caller doesn't wait for may come behind the closing of a dialog.
                bool isHeld = _random.Next(2) == 0;
                List<Effect> Late() => Script(_random.Next(1, 3), depth + 1, canBeCutOff || !isHeld && _isInDialog);
                return new SequenceEffect
                {
                    TimeProvider = Name("clock"), Duration = Value(0.4), Events = new() { ["a"] = Value(0.1), ["b"] = Value(0.3) },
                    BlockUntil = isHeld ? null : (Expression)Value("a"), EventHandlers = new() { ["a"] = Inner(), ["b"] = Late(), ["end"] = Late() },
                };
            case 9 or 10:
                string id = $"endless {depth} {_runs.Count}";
                Effect endless = _random.Next(2) == 0
                    ? new SerialEffect { Persist = true, TaskID = Value(id), Effects = Inner() }
                    : new TweenEffect
                    {
                        Value = Name("swinging"), To = Value(1), Duration = Value(1), Loop = Value(true), TimeProvider = Name("clock"), TweenID = Value(id),
                    };
                return new CallEffect(scope =>
                {
                    _endless.Add(((TaskCollection)scope.ScriptGet("task_index")!, id));
                    endless.Execute(scope);
                });
            default:
                bool isScripted = _random.Next(2) == 0;
                bool isInner = _isInDialog;
                _isInDialog = true;
                List<Effect> opening = Script(_random.Next(2), depth + 1, true), button = Script(_random.Next(1, 3), depth + 1, canBeCutOff);
                _isInDialog = isInner;
                // The effects of a command come after all that waits behind it, so also after the closing.
                foreach (Effect late in button.OfType<SimCommandEffect>().SelectMany(command => command.Effects ?? [])) _canBeCutOff.Add(_numbers[late]);
                return new CallEffect(scope => _dialogs.Add(new Dialog(_manager, scope, opening, button, isScripted)));
        }
    }

    /// <summary>
    /// One that content defines has scripts of its own, which end with it: its button closes it last. One of the program's own closes at once,
    /// and calls back.
    /// </summary>
    private sealed class Dialog
    {
        private readonly UXManager _manager;
        private readonly List<Dialog> _above = [];
        private readonly Hold _hold;
        private readonly Context _scope;
        private readonly List<Effect> _button;
        private readonly SerialTaskScheduler? _own;

        public Dialog(UXManager manager, IScriptInspectable? caller, List<Effect> opening, List<Effect> button, bool isScripted)
        {
            _manager = manager;
            _button = button;
            (caller.ScriptGet("dialog") as Dialog)?._above.Add(this);
            _hold = Hold.Host(
                caller.TaskManager()!, (ITimeProvider)caller.ScriptGet("time_provider")!, this, out ITaskManager answers,
                () => _own?.AwaitedNow ?? Awaited.Nothing);
            _scope = caller.ForLater(() => answers is TaskScheduler { IsDiscarded: true } ? null : answers);
            if (!isScripted) return;
            _scope.Set("dialog", this).Set("task_manager", _own = new SerialTaskScheduler(manager));
            manager.OnUpdate += _own.Update;
            opening.QueueAll(_scope);
        }

        public bool IsPressed { get; private set; }

        public bool IsOver { get; private set; }

        public void Press()
        {
            IsPressed = true;
            if (_own is not null) _button.Add(new CallEffect(_ => _manager.DelayedCall(Close)));
            _button.QueueAll(_scope);
            if (_own is null) Close();
        }

        private void Close()
        {
            if (IsOver) return;
            IsOver = true;
            _above.ForEach(static dialog => dialog.Close());
            if (_own is not null)
            {
                _manager.OnUpdate -= _own.Update;
                _own.CancelAll();
            }
            _hold.Release();
        }
    }
}
