using System;
using System.Collections.Generic;
using CV.Core;
using CV.Ivra;
using Xunit;
using static Lyrra.Workshop.Terms;

namespace Lyrra.Tests.Simulation;

public class IntervalTests
{
    private readonly SimClock _clock = new();
    private readonly List<string> _ticks = [];
    private readonly Owner _owner = new();
    private ITimeProvider? _time;
    private Action _onTick = () => { };

    private ValueCollection Fill(ValueCollection values)
    {
        var tick = new ProtoInterval
        {
            Name = "tick",
            Params = new() { ["size"] = Value(3) },
            Frequency = new ProtoVarValue { Value = Value(TimeSpan.FromSeconds(10)) },
            OnTick = CallEffect.Block(scope =>
            {
                object? scopeName = scope.ScriptGet("interval").ScriptGet("scope");
                _ticks.Add($"{(_clock.Now - DateTime.UnixEpoch).TotalSeconds}: {scope.ScriptGet("size")} {scopeName}");
                _onTick();
            }),
        };
        Context scope = Context.Create(ScriptFunctions.Context)
            .Set("time_provider", _time ?? _clock).Set("this", _owner).Set("delayed_invoke_scheduler", _clock).Set("value_scope", "SIM");
        values.Initialize(new Dictionary<string, IProtoValue> { ["tick"] = tick }, scope);
        return values;
    }

    [Fact]
    public void A_timer_ticks_while_it_is_enabled()
    {
        var timer = (CV.Ivra.Interval)Fill(new ValueCollection())["tick"];
        var heard = new Ear(timer);
        _clock.Advance(23);
        Assert.Equal(["10: 3 SIM", "20: 3 SIM"], _ticks);
        Assert.Equal((2, TimeSpan.FromSeconds(7), null), (heard.Count, timer.Get(), timer.ScriptGet("skip_if")));

        timer.ScriptSet("frequency", 5);
        _clock.Advance(5);
        timer.ScriptSet("enabled", false);
        _clock.Advance(100);
        Assert.Equal((3, 0, TimeSpan.Zero), (_ticks.Count, _clock.Count, timer.Get()));
        timer.ScriptSet("enabled", true);
        timer.ScriptSet("frequency", 0);
        Assert.Equal(0, _clock.Count);
        timer.ScriptSet("frequency", 1);
        _clock.Advance(1);
        Assert.Equal("129: 3 SIM", _ticks[^1]);
    }

    [Fact]
    public void A_tick_that_was_scheduled_before_a_save_comes_once()
    {
        ValueCollection values = Fill(new ValueCollection());
        _clock.Advance(4);
        byte[]? saved = CVSerializer.Serialize(values, SerializableTypes.Instance);
        ValueCollection read = Fill(CVDeserializer.Deserialize<ValueCollection>(saved, SerializableTypes.Instance)!);
        Assert.Equal(1, _clock.Count);
        _clock.Advance(6);
        Assert.Equal(["10: 3 SIM"], _ticks);
        read["tick"].ScriptSet("frequency", 2);
        Assert.Equal(1, _clock.Count);

        // Another timer takes the saved frequency, but not the place of the first one.
        ValueCollection other = Fill(new ValueCollection());
        other.LoadSerializedValues(read.GetSerializedValues());
        _ticks.Clear();
        _clock.Advance(2);
        Assert.Equal(["12: 3 SIM", "12: 3 SIM"], _ticks);
        GC.KeepAlive(values);
    }

    [Fact]
    public void A_timer_goes_by_its_own_clock()
    {
        var clock = new ScaledTimeProvider(_clock, (FixedPointNumber)0.5);
        _time = clock;
        ValueCollection values = Fill(new ValueCollection());
        values["tick"].ScriptSet("frequency", 2);
        _clock.Advance(10);
        ((IValue)clock.Rate.BaseValue).Set(FixedPointNumber.One);
        _clock.Advance(5);
        Assert.Equal("4 8 11 13 15", string.Join(' ', _ticks.ConvertAll(tick => tick.Split(':')[0])));
        ((IValue)clock.Rate.BaseValue).Set(FixedPointNumber.Zero);
        _clock.Advance(100);
        Assert.Equal((5, 0), (_ticks.Count, _clock.Count));
        ((IValue)clock.Rate.BaseValue).Set((FixedPointNumber)4);
        _clock.Advance(1);
        Assert.Equal(7, _ticks.Count);
    }

    [Fact]
    public void A_tick_that_fails_does_not_stop_the_timer_but_the_end_of_its_owner_does()
    {
        ValueCollection values = Fill(new ValueCollection());
        _onTick = () => throw new InvalidOperationException("spilt");
        Assert.NotNull(Record.Exception(() => _clock.Advance(10)));
        _onTick = () => { };
        _clock.Advance(10);
        Assert.Equal(2, _ticks.Count);
        _owner.IsAlive = false;
        _clock.Advance(1000);
        Assert.Equal((2, 0), (_ticks.Count, _clock.Count));
        GC.KeepAlive(values);
    }
}
