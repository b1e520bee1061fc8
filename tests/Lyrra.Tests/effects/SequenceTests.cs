using System;
using System.Collections.Generic;
using System.Linq;
using CV.Core;
using CV.Ivra;
using CV.Praxel;
using Lyrra.Tests.Presentation.Models;
using Lyrra.Tests.Simulation;
using Stage;
using Stage.Physics;
using Xunit;
using static Lyrra.Workshop.Terms;

namespace Lyrra.Tests.Presentation;

public sealed class SequenceTests : EffectTest, IEventHandler
{
    private readonly List<string> _heard = [];

    public SequenceTests() => Events.AddSubscriber<SequenceEvent>(this);

    private string Heard
    {
        get
        {
            string text = string.Join(' ', _heard);
            _heard.Clear();
            return text;
        }
    }

    void IEventHandler.OnEvent(IEventScope?[] scopes, Event happened) => _heard.Add(happened.Names[0]);

    private static SequenceEffect Sequence(params (string Name, double Time)[] events) =>
        new() { Name = Value("s"), Events = events.ToDictionary(entry => entry.Name, entry => (Expression)Value(entry.Time)) };

    [Fact]
    public void Events_come_at_their_times_and_hold_the_caller_to_the_end()
    {
        Run(Sequence(("a", 1), ("b", 0.5)), Note("on"));
        Assert.Equal("s_begin", Heard);
        After(0.25);
        Assert.Equal("", Heard);
        Assert.Equal("", After(0.25));
        Assert.Equal("s_b", Heard);
        Assert.Equal("on", After(0.5));
        Assert.Equal("s_a s_end", Heard);
        Run(Sequence(), Note("on"));
        Assert.Equal(("s_begin s_end", "on", 0), (Heard, Read(), Queue.Count));
    }

    /// <summary>Effects up to the event at which the caller goes on run beside it, the others in its queue.</summary>
    [Theory]
    [InlineData(null, "begin", "b", "a", "late on")]
    [InlineData("b", "begin", "on b", "", "a late")]
    [InlineData("a", "begin", "b", "on a", "late")]
    [InlineData("first", "begin on", "", "", "b late a")]
    public void Effects_run_at_the_times_of_their_events(string? until, string atStart, string atB, string atA, string later)
    {
        SequenceEffect sequence = Sequence(("a", 1), ("b", 0.5), ("first", 0));
        (sequence.BlockUntil, sequence.Duration) = (until is null ? null : (Expression)Value(until), Value(1.25));
        sequence.EventHandlers = new()
        {
            ["begin"] = [Note("begin")], ["b"] = [Note("b"), new WaitEffect { Duration = Value(1) }, Note("late")], ["a"] = [Note("a")],
        };
        Run(sequence, Note("on"), new WaitEffect { Duration = Value(until == "first" ? 1.25 : 0.75) });
        Assert.Equal(atStart, Read());
        Assert.Equal(atB, After(0.5));
        Assert.Equal(atA, After(0.5));
        string rest = "";
        for (int i = 0; i < 12; i++) rest = $"{rest} {After(0.25)}".Trim();
        Assert.Equal((later, 0, 0), (rest, Queue.Count, Async.Count));
    }

    /// <summary>The sequence's task mustn't serve another one while the time line is being walked.</summary>
    [Fact]
    public void A_sequence_can_be_cancelled_by_its_own_effects()
    {
        SequenceEffect sequence = Sequence(("a", 0.5), ("b", 0.5));
        sequence.TaskID = Value("wave");
        sequence.EventHandlers = new()
        {
            ["a"] = [new CallEffect(_ =>
            {
                Index.Cancel("wave");
                Sequence(("c", 0)).Execute(Scope);
            })],
        };
        Run(sequence, Note("on"));
        Heard.ToString();
        Assert.Equal("on", After(1));
        Assert.Equal("s_begin s_c s_end s_a", Heard);
        sequence.BlockUntil = Value("a");
        (sequence.Duration, sequence.EventHandlers) = (Value(9), null);
        Run(sequence, Note("on"));
        Index.Cancel("wave");
        Assert.Equal(("on", 0), (Read(), Queue.Count));
    }

    /// <summary>The effects of an event may wait for a command that the caller's queue keeps back.</summary>
    [Fact]
    public void The_caller_s_queue_shows_what_the_effects_of_events_wait_for()
    {
        SequenceEffect sequence = Sequence(("a", 0.5));
        sequence.EventHandlers = new() { ["a"] = [new WaitEffect { EventName = Value("bell") }] };
        Run(sequence, Note("on"));
        Assert.Equal("", After(0.5) + After(5));
        Assert.Equal(Awaited.Event, Queue.AwaitedNow);
        Events.Publish(new NamedEvent("bell"));
        Assert.Equal("on", After(0) + After(0));
    }
}

public sealed class AnimationTests : ModelTest
{
    private readonly List<string> _log = [];
    private readonly DateTime _start;
    private readonly ScriptableUXObject _keeper;

    public AnimationTests()
    {
        _keeper = Show(
            new ProtoModel { Animations = new() { ["wave"] = new() { Name = "wave", Events = new() { ["hit"] = Number(0.3) } } } },
            ("prefab_object", Figure()));
        Engine.Run(frames: 2);
        _start = Manager.Now;
    }

    private CallEffect Tell(string text) => new(_ => _log.Add($"{text}:{(Manager.Now - _start).TotalSeconds:0.0}"));

    [Fact]
    public void An_animation_tells_of_its_moments_and_holds_the_caller_to_its_end()
    {
        var wave = new AnimationEffect
        {
            Name = Value("wave"), StartTime = Value(0.1), Events = new() { ["hit"] = Value(9), ["half"] = Name("duration") / 2 },
            EventHandlers = new() { ["hit"] = [Tell("hit")], ["half"] = [Tell("half")] },
        };
        for (int i = 0; i < 2; i++) ((IExecutable[])[wave, Tell("on")]).QueueAll(_keeper.Context);
        Assert.False(_keeper.IsIdling());
        Engine.Run(frames: 240);
        Assert.Equal("hit:0.2 half:1.0 on:1.9 hit:2.1 half:2.9 on:3.8", string.Join(' ', _log));
        Assert.Equal(Number(0.3), _keeper.GetAnimationEvents("wave", FixedPointNumber.Zero)!["hit"]);
    }

    [Fact]
    public void A_moment_of_an_animation_is_shown_at_once()
    {
        Manager.Context.Set("keeper", _keeper);
        ((IExecutable[])[
            new AnimationEffect { Name = Value("wave"), Target = Name("keeper"), SpecificTime = Value(1) },
            new AnimationEffect { Name = Value("wave"), Target = Optional(Name("nobody")) }, Tell("on")]).QueueAll(Manager.Context);
        Assert.Equal("on:0.0", Assert.Single(_log));
        Engine.Run(frames: 30);
        Assert.Equal(1, _keeper.GetAnim("wave")!.Time, 3);
        Assert.Equal(
            "Unable to find Animation target: ",
            Assert.Throws<InvalidOperationException>(() => new AnimationEffect { Name = Value("wave") }.Execute(Manager.Context)).Message);
    }

    public static TheoryData<string, object> Places => new()
    {
        { "position", new FVector3(1, 2, 3) },
        { "rotation", new FVector3(0, 90, 0) },
        { "scale", new FVector3(2, 2, 2) },
        { "tint", new CVColor(Number(0.5), Number(0.5), Number(1), Number(1)) },
        { "transform", new FTransform(new FVector3(1, 2, 3), new FVector3(0, 90, 0), new FVector3(2, 2, 2)) },
    };

    [Theory, MemberData(nameof(Places), DisableDiscoveryEnumeration = true)]
    public void Shown_objects_are_moved_and_coloured(string member, object end)
    {
        object? start = _keeper.ScriptGet(member).UnwrapGettable();
        ((IExecutable[])[new TweenEffect { Value = Name("this")[member], To = Value(end), Duration = Value(0.5) }, Tell("on")]).QueueAll(_keeper.Context);
        Engine.Run(frames: 15);
        Assert.DoesNotContain(_keeper.ScriptGet(member).UnwrapGettable(), new List<object?> { start, end });
        Engine.Run(frames: 20);
        Assert.Equal("on:0.5", Assert.Single(_log));
        Assert.Equal(end, _keeper.ScriptGet(member).UnwrapGettable());
    }

    [Fact]
    public void The_area_that_can_be_touched_is_fitted_and_brought_back()
    {
        BoxCollider area = _keeper.GameObject!.Add<BoxCollider>();
        area.Size = new(7);
        _keeper.GameObject.Add<Stage.Drawing.SkinnedMeshRenderer>();
        new UpdateBoxCollliderEffect().Execute(_keeper.Context);
        Engine.Run(frames: 2);
        Assert.NotEqual(new(7), area.Size);
        new UpdateBoxCollliderEffect { Restore = Value(true) }.Execute(_keeper.Context);
        Engine.Run(frames: 2);
        Assert.Equal(new(7), area.Size);
    }
}
