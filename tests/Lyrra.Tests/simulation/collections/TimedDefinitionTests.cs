/*
 * Checks the values made from definitions that work with time: growing numbers (Regen) and timers
 * (Interval). The tests set up a definition and a context and let Make create the value without a
 * surrounding collection. Growing numbers get their clock from the context, as time_provider.
 */
using System;
using CV.Core;
using CV.Ivra;
using Xunit;
using static Lyrra.Workshop.Terms;

namespace Lyrra.Tests.Simulation;

public class TimedDefinitionTests
{
    [Fact]
    public void A_growing_number_gets_its_parts_and_its_clock()
    {
        // Nothing in the context is called energy, so it counts as 0 and the content becomes 0 + 3
        // = 3. Times, rate and interval are given together; Times wins, which leaves Rate and
        // Interval null.
        var proto = new ProtoRegen
        {
            Name = "energy", Value = Name("energy") + 3, MaxAttrib = Value(10), StepAttrib = Value(2),
            RateChild = new ProtoMirroredValue(), RateAttrib = Value(1), TimesAttrib = List(Value(TimeSpan.FromHours(9))),
            IntervalChild = new ProtoVarValue { Value = Value(TimeSpan.FromMinutes(1)) },
        };
        var clock = new SimClock();
        Context context = Context.Create(ScriptFunctions.Context).Set("time_provider", clock);
        var value = Make<Regen>(proto, context);
        Rows.AreEqual(
            ((FixedPointNumber)3, value.Get()), ((FixedPointNumber)10, value.Max!.Get()), ((FixedPointNumber)2, value.Step!.Get()),
            (null, value.Rate), (null, value.Interval), ("09:00:00", value.Times), ("SIM", value.Scope), (null, value.ScriptGet("skip_if")));
        // Without times, the interval of the child definition takes effect.
        proto.TimesAttrib = Null;
        Assert.Equal(TimeSpan.FromMinutes(1), Make<Regen>(proto, context).Interval!.Get());
        Assert.Throws<ArgumentNullException>(() => Make<Regen>(proto, null));
    }

    [Fact]
    public void A_number_that_grows_is_saved_even_if_it_is_what_it_was_at_first()
    {
        var proto = new ProtoRegen
        {
            Value = Value(3), MaxAttrib = Value(10), StepAttrib = Value(2), IntervalAttrib = Value(TimeSpan.FromMinutes(1)),
        };
        Context context = Context.Create().Set("time_provider", new SimClock());
        Assert.False(Make<Regen>(proto, context).SkipIf!());
        // At 3 of 10 the value can still grow, so leaving it out of a save would lose progress; at
        // 3 of 3 it is full and can be skipped.
        proto.MaxAttrib = Value(3);
        Assert.True(Make<Regen>(proto, context).SkipIf!());
    }

    [Fact]
    public void A_timer_has_a_scope_with_its_parameters()
    {
        // The frequency reads the timer's own parameter: 1 second * 3 gives 3 seconds.
        var proto = new ProtoInterval
        {
            Name = "tick", Params = new() { ["seconds"] = Value(3) },
            Frequency = new ProtoVarValue { Value = Value(TimeSpan.FromSeconds(1)) * Name("seconds") },
        };
        var value = Make<CV.Ivra.Interval>(proto, ScriptFunctions.Context);
        Rows.AreEqual(
            (TimeSpan.FromSeconds(3), value.Frequency!.Get()), (true, value.Enabled!.Get()), ("SIM", ((IScoped)value.Enabled).Scope),
            (value, value.ScriptGet("interval")), (3L, value.ScriptGet("seconds")), (false, proto.Lazy));
        proto.Frequency = null;
        Assert.Throws<InvalidOperationException>(() => Make<CV.Ivra.Interval>(proto, ScriptFunctions.Context));
    }

    /// <summary>
    /// The token is invoked once the value exists, to run what was put on it during creation. The
    /// type check also fails on null.
    /// </summary>
    private static T Make<T>(ProtoValue proto, IScriptInspectable? context)
    {
        var token = new CallbackToken();
        IGettable? value = proto.CreateValueInstance(context, "SIM", token);
        token.Invoke();
        return Assert.IsAssignableFrom<T>(value);
    }
}
