using System;
using System.Collections.Generic;
using CV.Core;
using CV.Ivra;
using CV.Praxel;
using Lyrra.Tests.Simulation;
using Stage.Tests;
using Xunit;
using static Lyrra.Workshop.Terms;

namespace Lyrra.Tests.Presentation;

public class TweenEffectTests : EffectTest
{
    private readonly VarValue<FixedPointNumber> _value = new(FixedPointNumber.Create(4L), "UX");

    public TweenEffectTests() => Scope.Set("value", _value).Set("gold", new VarValue<long>(1, "sim")).Set("token", new CallbackToken());

    private double Now => _value.Get().ToDouble();

    private static TweenEffect Tween(double seconds = 1) => new() { Value = Name("value"), To = Value(10), Duration = Value(seconds) };

    [Theory]
    [InlineData("linear", null, 0.5)]
    [InlineData("quadratic", "out", 0.75)]
    [InlineData("cubic", "in", 0.125)]
    [InlineData("exponential", "outin", 0.5)]
    public void Eases_are_found_by_family_and_way(string family, string? way, double half)
    {
        TweenEffect tween = Tween();
        (tween.From, tween.Ease) = (Value(0), way is null ? Name(family) : Name(family)[way]);
        Run(tween);
        After(0.5);
        Assert.Equal(half * 10, Now, 2);
    }

    [Theory]
    [InlineData(null, false, 5, 10, 1)]
    [InlineData(2.0, false, 5, 10, 2)]
    [InlineData(2.0, true, 5, 0, 2)]
    [InlineData(3.0, true, 5, 10, 3)]
    [InlineData(1.5, false, 5, 5, 1.5)]
    public void Passes_are_counted_and_end_where_they_lead(double? passes, bool bounces, double half, double end, double seconds)
    {
        TweenEffect tween = Tween();
        (tween.From, tween.Loop, tween.Bounce) = (Value(0), passes is null ? null : (Expression)Value(passes), Value(bounces));
        Run(tween, Note("on"));
        Assert.Equal(0, Now);
        Assert.Equal("", After(0.5));
        Assert.Equal(half, Now, 3);
        After(seconds - 0.75);
        Assert.Equal("on", After(0.25));
        Assert.Equal(end, Now);
    }

    public static TheoryData<Action<TweenEffect>, double, double> Targets => new()
    {
        { tween => (tween.Add, tween.Sub) = (Value(3), Value(1)), 7, 1 },
        { tween => tween.Sub = Value(3), 1, 1 },
        { tween => tween.Mul = Value(3), 12, 1 },
        { tween => tween.Div = Value(2), 2, 1 },
        { tween => (tween.To, tween.Duration, tween.Speed) = (Value(10), null, Value(3)), 10, 2 },
        { tween => (tween.To, tween.Duration, tween.Speed) = (Value(4), null, Value(0)), 4, 0 },
        { tween => (tween.To, tween.Duration) = (Value(9), null), 9, 0 },
    };

    [Theory, MemberData(nameof(Targets), DisableDiscoveryEnumeration = true)]
    public void The_target_and_the_time_can_follow_from_the_start(Action<TweenEffect> set, double end, double seconds)
    {
        TweenEffect tween = Tween();
        tween.To = null;
        set(tween);
        Run(tween, Note("on"));
        string log = Read();
        if (seconds > 0)
        {
            Assert.Equal("", log + After(seconds - 0.25));
            log = After(0.25);
        }
        Assert.Equal(("on", end), (log, Now));
    }

    [Fact]
    public void An_endless_tween_goes_on_until_something_stops_it()
    {
        TweenEffect tween = Tween();
        (tween.Loop, tween.TweenID, tween.CompleteOnCancel) = (Value(true), Value("swing"), Value(true));
        Run(tween, Note("on"));
        Assert.Equal(("", Awaited.Stop), (After(100.5), Queue.AwaitedNow));
        Assert.Equal(7, Now, 3);
        Index.Cancel("swing");
        Assert.Equal(("on", 10), (Read(), Now));
    }

    [Fact]
    public void A_moving_target_is_followed_and_effects_see_each_step()
    {
        var target = new VarValue<FixedPointNumber>(FixedPointNumber.Create(10L), "UX");
        Scope.Set("target", target);
        TweenEffect tween = Tween();
        (tween.To, tween.Dynamic, tween.UpdateEffects) = (Name("target"), true, [new CallEffect(scope => Note($"{scope.ScriptGet("tween").ScriptGet("t")}:{Now}").Execute(scope))]);
        Run(tween);
        Assert.Equal("0:4", Read());
        target.Set(FixedPointNumber.Create(20L));
        Assert.Equal("0.5:12", After(0.5));
        Assert.Equal("1:20", After(0.5));
        tween.Duration = null;
        target.Set(FixedPointNumber.Create(1L));
        Run(tween);
        Assert.Equal("1:1", Read());
    }

    /// <summary>The one that shows it is added before the one that showed the last tween goes.</summary>
    [Fact]
    public void A_modified_value_keeps_one_modifier_for_each_effect()
    {
        var modified = new ModifiedValue<FixedPointNumber>(FixedPointNumber.One, "UX");
        Scope.Set("value", modified);
        TweenEffect tween = Tween(), other = Tween();
        other.To = Value(3);
        Run(tween, tween, other);
        After(1);
        Assert.Equal(10, modified.Get().ToDouble());
        After(1);
        After(1);
        Assert.Equal((3, 2), (modified.Get().ToDouble(), modified.Modifiers.GetModifiers().Count));
    }

    /// <summary>A step of a tween can end the tween, whose task then mustn't serve another one yet.</summary>
    [Fact]
    public void A_tween_can_be_stopped_by_its_own_effects()
    {
        TweenEffect tween = Tween();
        (tween.CancelToken, tween.UpdateEffects) = (Name("token"), [new CallEffect(scope =>
        {
            if (Now < 7) return;
            ((CallbackToken)scope.ScriptGet("token")!).Invoke();
            Tween().Execute(Scope);
        })]);
        Run(tween, Note("on"));
        Assert.Equal("on", After(0.5));
        After(0.5);
        Assert.Equal(8.5, Now, 3);
        After(0.5);
        Assert.Equal((10, 0), (Now, Queue.Count));
    }

    public static TheoryData<Action<TweenEffect>, string> Mistakes => new()
    {
        { tween => tween.Value = Value("text"), "text (\"text\")is not tweenable" },
        { tween => tween.From = Null, "Unable to tween from null" },
        { tween => tween.To = Null, "Unable to tween to null" },
        { tween => tween.To = null, "Unable to tween to null" },
        { tween => (tween.From, tween.To, tween.Duration, tween.Speed) = (Value(DateTime.MinValue), Value(DateTime.MaxValue), null, Value(1)), "Speed is not supported on TimeSpan" },
        { tween => tween.Value = Name("gold"), "with scope (sim) with a tween effect in scope (UX)" },
        { tween => tween.Value = Optional(Name("nothing")), "" },
    };

    [Theory, MemberData(nameof(Mistakes), DisableDiscoveryEnumeration = true)]
    public void What_cannot_be_tweened_is_an_error(Action<TweenEffect> set, string message)
    {
        TweenEffect tween = Tween();
        set(tween);
        Assert.Contains(message, MessageOf(() => Run(tween)));
        Assert.Equal(0, Queue.Count);
    }
}

/// <summary>A tween whose step fails leaves the value where it is, and a line in the log.</summary>
public sealed class FailingTweenTests : EngineTest
{
    [Fact]
    public void A_step_that_fails_ends_the_tween_with_a_line_in_the_log()
    {
        var manager = new UXManager(null);
        var value = new VarValue<FixedPointNumber>(FixedPointNumber.One, "UX");
        manager.Context.Set("value", value);
        new TweenEffect
        {
            Value = Name("value"), To = Value(10), Duration = Value(1), CompleteOnCancel = Value(true),
            UpdateEffects = [new CallEffect(_ => throw new InvalidOperationException("no step"))],
        }.Execute(manager.Context);
        Assert.Equal((0, 1L), (manager.Count, value.Get().ToLong()));
        Assert.Contains("Failed to Execute", Assert.Single(TakeLog()));
    }
}
