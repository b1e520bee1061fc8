using System;
using System.Collections.Generic;
using System.Linq;
using CV.Core;
using CV.Ivra;
using Lyrra.Workshop;
using Xunit;

namespace Lyrra.Tests.Simulation;

public class RegenTests
{
    private SimClock _clock = Morning;

    private static SimClock Morning => new(new DateTime(2000, 1, 1, 8, 0, 0));

    private static VarValue<FixedPointNumber> Number(double number) => new((FixedPointNumber)number, null);

    private static VarValue<TimeSpan> Seconds(double seconds) => new(TimeSpan.FromSeconds(seconds), null);

    private Regen Make(double value, double? max = 10) =>
        new(_clock, _clock) { Min = Number(0), Max = max is null ? null : Number(max.Value), Value = (FixedPointNumber)value };

    /// <summary>The number after each of these times.</summary>
    private string Follow(Regen regen, params double[] seconds) => string.Join(' ', seconds.Select(time =>
    {
        _clock.Advance(time);
        return Math.Round(regen.Get().ToDouble(), 3);
    }));

    [Fact]
    public void A_number_grows_in_each_of_its_ways()
    {
        (double Value, Action<Regen> Set, double[] Seconds, string Expected)[] rows =
        [
            (0, regen => (regen.Rate, regen.Per) = (Number(1), Seconds(60)), [150, 300, 150, 60], "2.5 7.5 10 10"),
            (10, regen => (regen.Rate, regen.Per) = (Number(-2), Seconds(1)), [1, 1.5, 60], "8 5 0"),
            (0, regen => (regen.Rate, regen.Per, regen.Step) = (Number(1), Seconds(1), Number(2)), [1, 1, 1, 7], "0 2 2 10"),
            (0, regen => (regen.Step, regen.Interval) = (Number(3), Seconds(60)), [59, 1, 60, 60, 20], "0 3 6 9 10"),
            (9, regen => (regen.Step, regen.Interval) = (Number(3), Seconds(60)), [20, 39, 1], "9 9 10"),
            (10, regen => (regen.Step, regen.Interval) = (Number(-3), Seconds(60)), [59, 1, 60, 90], "10 7 4 0"),
            (8, regen => (regen.Step, regen.Times) = (Number(1), [TimeSpan.FromHours(9)]), [3599, 1, 86400, 86400], "8 9 10 10"),
            (5, regen => (regen.Rate, regen.Per) = (Number(0), Seconds(1)), [60], "5"),
            (5, regen => (regen.Rate, regen.Per) = (Number(1), Seconds(0)), [60], "5"),
            (5, regen => (regen.Step, regen.Interval) = (Number(0), Seconds(1)), [60], "5"),
            (5, regen => (regen.Step, regen.Interval) = (Number(1), Seconds(0)), [60], "5"),
            (5, regen => (regen.Max, regen.Rate, regen.Per) = (null, Number(1), Seconds(1)), [60], "5"),
            (5, regen => (regen.RegenMax, regen.Rate, regen.Per) = (Number(7), Number(1), Seconds(1)), [60], "7"),
            (0, regen => (regen.RegenMax, regen.Rate, regen.Per) = (Number(20), Number(1), Seconds(1)), [5, 10, 10], "5 10 10"),
            (8, regen => (regen.RegenMax, regen.Step, regen.Times) = (Number(7), Number(1), [TimeSpan.Zero]), [86400], "8"),
            (0, regen => (regen.Rate, regen.Per) = (Number(0.000001), Seconds(10_000_000)), [60], "0"),
        ];
        for (int row = 0; row < rows.Length; row++)
        {
            _clock = Morning;
            Regen regen = Make(rows[row].Value);
            rows[row].Set(regen);
            Assert.Equal((row, rows[row].Expected), (row, Follow(regen, rows[row].Seconds)));
            regen.Rate = null;
            (regen.Interval, regen.Times) = (null, null);
            Assert.Equal((row, 0), (row, _clock.Count));
        }
    }

    [Fact]
    public void The_last_way_that_was_set_counts_and_goes_on_from_what_was_reached()
    {
        Regen regen = Make(0);
        (regen.Rate, regen.Per) = (Number(1), Seconds(1));
        Assert.Equal("2", Follow(regen, 2));
        (regen.Step, regen.Interval) = (Number(3), Seconds(10));
        Assert.Null(regen.Rate);
        Assert.Equal("2 5", Follow(regen, 9, 1));
        ((VarValue<FixedPointNumber>)regen.Step!).Set((FixedPointNumber)1);
        Assert.Equal("5 6", Follow(regen, 9, 1));
        regen.Times = [TimeSpan.FromHours(25), TimeSpan.FromHours(-1), TimeSpan.FromHours(9), TimeSpan.FromHours(1), TimeSpan.FromHours(9)];
        Assert.Equal([TimeSpan.FromHours(1), TimeSpan.FromHours(9)], regen.Times);
        Assert.Equal((null, "7 8"), (regen.Interval, Follow(regen, 3600, 16 * 3600)));
        regen.Times = [TimeSpan.FromHours(-1)];
        Assert.Null(regen.Times);
    }

    [Fact]
    public void Scripts_look_ahead()
    {
        Regen rate = Make(0), steps = Make(0), times = Make(0), idle = Make(4);
        (rate.Rate, rate.Per) = (Number(1), Seconds(60));
        (steps.Step, steps.Interval) = (Number(3), Seconds(60));
        (times.Step, times.Times) = (Number(1), [TimeSpan.FromHours(9)]);
        _clock.Advance(90);
        TimeSpan? Time(double seconds) => TimeSpan.FromSeconds(seconds);
        Rows.AreEqual(
            (Time(510), rate.ScriptGet("remaining")), (Time(30), rate.ScriptInvoke("until", 2)), (Time(60), rate.ScriptInvoke("next")),
            (null, rate.Until((FixedPointNumber)11)), ((FixedPointNumber)10, rate.ScriptGet("final_value")),
            ((FixedPointNumber)2.5, rate.ScriptInvoke("in", Time(60))), ((FixedPointNumber)0.15, rate.Percent),
            (new TimeSpan(1_999_999_988) - Time(90), steps.Remaining),
            (Time(30), steps.Next()), (Time(90), steps.Until((FixedPointNumber)9)), (steps.Step, steps.ScriptGet("step")),
            (Time(3600 - 90), times.Next()), (Time(86400 + 3600 - 90), times.Until((FixedPointNumber)2)), (null, times.Until(default)),
            (null, idle.Next()), (TimeSpan.Zero, idle.Remaining));
        idle.ScriptSet("percent", 0.5);
        Assert.Equal((FixedPointNumber)5, idle.Get());
        idle.Min = null;
        Assert.Null(idle.Percent);
    }

    [Fact]
    public void Each_setting_starts_the_growth_anew_and_is_told()
    {
        Regen regen = Make(0);
        (regen.Step, regen.Interval) = (Number(1), Seconds(10));
        _clock.Advance(9);
        var heard = new Ear(regen);
        regen.Set((FixedPointNumber)0);
        Assert.Equal("0 1", Follow(regen, 9, 1));
        Assert.Equal([null], heard);
    }

    [Theory, InlineData(true), InlineData(false)]
    public void A_growth_that_was_saved_goes_on(bool isLoaded)
    {
        Regen saved = Make(0), read = Make(3), late = Make(3);
        foreach (Regen regen in (Regen[])[saved, read, late]) (regen.Rate, regen.Per) = (Number(1), Seconds(10));
        ((VarValue<FixedPointNumber>)saved.Rate!).Set((FixedPointNumber)2);
        _clock.Advance(10);
        saved.GetPayload(out object? payload, false);
        var parts = (Dictionary<string, object?>)payload!;
        Assert.Equal("base setTime rate per command endTime", string.Join(' ', parts.Keys));
        // A command that was loaded doesn't know its number.
        if (isLoaded) ((Regen.Command)parts["command"]!).Regen = null;
        _clock.Advance(10);
        read.SetPayload(payload);
        Assert.Equal("4 6 10", Follow(read, 0, 10, 20));
        Assert.Equal((FixedPointNumber)10, saved.Get());
        late.SetPayload(payload);
        Assert.Equal((FixedPointNumber)10, late.Get());
        Assert.Equal(0, _clock.Count);
    }

    [Fact]
    public void Energy_of_a_new_simulation_grows_by_its_definition()
    {
        var energy = new ProtoRegen
        {
            Name = "energy", Value = Terms.Value(3), MaxAttrib = Terms.Value(10), StepAttrib = Terms.Value(1),
            IntervalAttrib = Terms.Value(TimeSpan.FromMinutes(30)),
        };
        var owner = new Owner();
        var values = new ValueCollection();
        values.Initialize(
            new Dictionary<string, IProtoValue> { ["energy"] = energy },
            Context.Create(ScriptFunctions.Context).Set("time_provider", _clock).Set("this", owner));
        var regen = (Regen)values["energy"];
        Assert.Equal("3 3 4", Follow(regen, 0, 1799, 1));
        owner.IsAlive = false;
        var heard = new Ear(regen);
        _clock.Advance(1e6);
        Assert.Equal((0, 0), (heard.Count, _clock.Count));
    }
}

/// <summary>Stands for the object that timers belong to.</summary>
internal sealed class Owner : IDelayedRemovable
{
    public bool IsAlive { get; set; } = true;

    public void Remove(IScriptInspectable? context, DateTime? specificTime, TimeSpan? delay) => IsAlive = false;
}
