using System;
using CV.Core;
using CV.Ivra;
using Xunit;
using static Lyrra.Workshop.Terms;

namespace Lyrra.Tests.Simulation;

public class ScaledTimeProviderTests
{
    private readonly SimClock _root = new();

    private static void SetRate(ScaledTimeProvider clock, double rate) => Effects
        .Make<ModifyEffect>(("Value", Name("clock")["rate"]), ("Set", (FixedPointNumber)rate))
        .Execute(Context.Create(ScriptFunctions.Context).Set("clock", clock).Set("value_scope", "UX"));

    [Fact]
    public void What_has_passed_counts_at_the_rate_of_its_time()
    {
        var slow = new ScaledTimeProvider(_root);
        var fast = new ScaledTimeProvider(slow, (FixedPointNumber)2);
        DateTime start = _root.Now;
        var changes = new Ear(fast);
        (double Seconds, double SlowRate, double Now)[] rows = [(10, 0.5, 20), (10, 0, 30), (5, 1, 30), (1.0006, 1, 32.002), (0.0004, 1, 32.002)];
        foreach ((double seconds, double slowRate, double now) in rows)
        {
            _root.Advance(seconds);
            Assert.Equal(TimeSpan.FromSeconds(now), fast.Now - start);
            SetRate(slow, slowRate);
            Assert.Equal((TimeSpan.FromSeconds(now), (FixedPointNumber)(2 * slowRate)), (fast.Now - start, fast.GlobalRate));
        }
        Assert.Equal((5, _root.Now), (changes.Count, new RealTimeTimeProvider(fast).Now));
    }

    [Fact]
    public void Ten_seconds_at_double_and_ten_at_half_speed_are_twenty_five()
    {
        var clock = new ScaledTimeProvider(_root, (FixedPointNumber)2);
        DateTime start = clock.Now;
        _root.Advance(10);
        SetRate(clock, 0.5);
        _root.Advance(10);
        Assert.Equal(25, ((DateTime)clock.ScriptGet("now")! - start).TotalSeconds);
        Rows.Fail(
            ("ArgumentNullException time_", () => _ = new ScaledTimeProvider(null!)),
            ("ArgumentNullException time_", () => _ = new RealTimeTimeProvider(null!)));
    }
}
