using System;
using System.Collections.Generic;
using System.Linq;
using CV.Core;
using CV.Ivra;
using CV.Praxel;
using CV.Tolliver;
using Lyrra.Tests.Simulation;
using Stage;
using Xunit;
using static Lyrra.Workshop.Terms;
using Random = System.Random;

namespace Lyrra.Tests.Presentation;

/// <summary>
/// Plays random blocks whose handlers are called while the blocks go on, and long after. However many calls come, and though some fail at
/// their end, each one runs wholly, and those of one handler keep their order where its block was a queue.
/// </summary>
public class LateEffectTests : EffectTest
{
    private readonly List<Handler> _handlers = [];
    private readonly List<string> _blocks = [];
    private Random _random = new(0);

    [Fact]
    public void Handlers_run_wholly_and_in_order_however_late()
    {
        for (int seed = 0; seed < 1000; seed++)
        {
            _random = new Random(seed);
            _handlers.Clear();
            _blocks.Clear();
            Scope.Set("bind_registry", new CallbackToken.Registry());
            Run(Block(0, false));
            string cancelled = _blocks[_random.Next(_blocks.Count)];
            int cancelAt = _random.Next(20);
            for (int frame = 0; frame < 30; frame++)
            {
                if (frame == cancelAt) MessageOf(() => Index.Cancel(cancelled));
                if (_handlers.Count > 0 && _random.Next(2) == 0) MessageOf(() => _handlers[_random.Next(_handlers.Count)].Call(isSafe: frame > cancelAt));
                MessageOf(() => After(1));
            }
            for (int frame = 0; frame < 500 && Queue.Count + Async.Count > 0; frame++) MessageOf(() => After(1));
            Assert.Equal((seed, 0, 0, ""), (seed, Queue.Count, Async.Count, string.Concat(_handlers.Select(static handler => handler.Judge()))));
        }
    }

    [Fact]
    public void A_call_that_fails_or_is_cancelled_leaves_the_next_one_its_turn()
    {
        var tap = new SceneEvent();
        bool fails = true;
        Effect check = new CallEffect(_ =>
        {
            if (fails) throw new InvalidOperationException("broken");
        });
        List<Effect> answer = [new WaitEffect { Duration = Value(1) }, check, Note("done")];
        Run(new SerialEffect { Effects = [new CallEffect(scope => OnTouchInputEffect.AddListener(tap, false, answer, scope))] });
        tap.Raise();
        Assert.Equal("broken", MessageOf(() => After(1)));
        Assert.Equal("done", After(0));
        fails = false;
        tap.Raise();
        Async.CancelAll();
        tap.Raise();
        Assert.Equal(("done", 0), (After(1), Async.Count));
    }

    [Fact]
    public void A_call_that_fails_at_once_doesnt_stop_later_ones()
    {
        var tap = new SceneEvent();
        int calls = 0;
        Effect check = new CallEffect(_ =>
        {
            if (++calls == 1) throw new InvalidOperationException("broken");
        });
        SerialEffect answer = new() { Effects = [new WaitEffect(), check, Note("done")] };
        Run(new SerialEffect { Effects = [new CallEffect(scope => OnTouchInputEffect.AddListener(tap, false, [answer], scope))] });
        tap.Raise();
        Assert.Equal(("broken", "done"), (MessageOf(() => After(0)), After(0)));
        tap.Raise();
        Assert.Equal(("done", 0), (After(0), Async.Count));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Late_effects_play_frame_by_frame_as_others_do(bool inBlock)
    {
        Effect[] steps = [new WaitEffect(), Note("one"), new WaitEffect(), Note("two"), new WaitEffect { Frames = Value(2) }, Note("three")];
        List<Effect> answer = inBlock ? [new SerialEffect { Effects = [.. steps] }] : [.. steps];
        string early = Play(static listen => listen), late = Play(static listen => new SerialEffect { Effects = [listen] });
        Assert.Contains("three", early);
        Assert.Equal(early, late);

        string Play(Func<Effect, Effect> within)
        {
            var tap = new SceneEvent();
            Run(within(new CallEffect(scope => OnTouchInputEffect.AddListener(tap, false, answer, scope))));
            tap.Raise();
            return string.Join('|', Enumerable.Range(0, 12).Select(_ => After(0)));
        }
    }

    /// <summary>A filter that gets an item, and a tween that another manager runs.</summary>
    [Fact]
    public void What_a_block_leaves_behind_still_calls_effects()
    {
        SerialEffect Answer(string text) => new() { Effects = [new WaitEffect { Duration = Value(1) }, Note(text)] };
        var party = new ListValue(null, "UX");
        object? kept = null;
        bool isOver = false;
        Scope.Set("party", party).Set("moved", new VarValue<FixedPointNumber>());
        var guests = new ProtoFilterValue { Collection = Name("party"), Filter = Value(true), OnAddEffect = new() { Name = "add", Effects = [Answer("came")] } };
        var step = new CallEffect(scope =>
        {
            if (isOver) Answer("moved").Execute(scope);
        });
        Run(new SerialEffect
        {
            Effects =
            [
                new WithEffect { Values = new() { Values = new() { ["guests"] = guests } }, Effects = [new CallEffect(scope => kept = scope.ScriptGet("guests"))] },
                new TweenEffect { Value = Name("moved"), To = Value(1), Duration = Value(1), TaskManager = Name("async_task_manager"), UpdateEffects = [step] },
            ],
        });
        isOver = true;
        After(0.5);
        party.Add("mia");
        Assert.Equal("came moved", string.Join(' ', After(1).Split(' ').Distinct().Order()));
        GC.KeepAlive(kept);
    }

    private Effect Block(int depth, bool isBeside)
    {
        string id = $"block{_blocks.Count}";
        _blocks.Add(id);
        bool isSerial = _random.Next(3) > 0;
        List<Effect> effects = [.. Enumerable.Range(0, _random.Next(1, 5)).Select(_ => _random.Next(depth < 3 ? 5 : 3) switch
        {
            0 => new WaitEffect { Duration = Value(_random.Next(4)) },
            1 or 2 => Handling(isSerial),
            _ => Block(depth + 1, isBeside || !isSerial),
        })];
        return isSerial ? new SerialEffect { TaskID = Value(id), Effects = effects } : new ParallelEffect { TaskID = Value(id), Effects = effects };
    }

    private Effect Handling(bool keepsOrder)
    {
        var handler = new Handler(keepsOrder);
        // Bindings and values begin at once, even where they have to wait for their turn: they note nothing before.
        List<Effect> answer =
        [
            new SerialEffect
            {
                Effects = [.. Enumerable.Range(0, 3).SelectMany(step => new Effect[]
                {
                    step == 0 && _random.Next(2) == 0 ? new WaitEffect() : new WaitEffect { Duration = Value(_random.Next(step == 0 ? 1 : 0, 3)) },
                    new CallEffect(_ =>
                    {
                        handler.Notes.Add(step);
                        if (step == 2 && _random.Next(4) == 0) throw new InvalidOperationException("broken");
                    }),
                })],
            },
        ];
        return new WithEffect
        {
            Values = new() { Values = new() { ["own"] = new ProtoIntValue { Name = "own", OnChange = new ProtoEffect { Name = "change", Effects = [.. answer] } } } },
            Effects =
            [
                new CallEffect(scope =>
                {
                    _handlers.Add(handler);
                    int kind = _random.Next(3);
                    handler.Value = kind == 2 ? (ISettable)scope.ScriptGet("own")! : new VarValue<int>(0, "UX");
                    if (kind == 0) OnTouchInputEffect.AddListener(handler.Tap, false, answer, scope);
                    if (kind == 1) new BindEffect { From = Name("source"), Immediate = Value(false), Effects = answer }.Execute(scope.With("source", handler.Value));
                }),
            ],
        };
    }

    private sealed class Handler(bool keepsOrder)
    {
        private int _calls;
        private bool _mayBeCut;

        public readonly SceneEvent Tap = new();
        public readonly List<int> Notes = [];
        public ISettable? Value;

        /// <param name="isSafe">Whether nothing cuts the call off any more.</param>
        public void Call(bool isSafe)
        {
            _mayBeCut |= !isSafe;
            _calls++;
            Tap.Raise();
            Value!.Set(_calls);
        }

        public string Judge()
        {
            IEnumerable<int> notes = keepsOrder ? Notes : Notes.Order(), all = Enumerable.Repeat((int[])[0, 1, 2], _calls).SelectMany(static call => call);
            return _mayBeCut || notes.SequenceEqual(keepsOrder ? all : all.Order()) ? "" : $"{_calls} calls: {string.Join("", Notes)}";
        }
    }
}
