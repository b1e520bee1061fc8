using System;
using System.Collections.Generic;
using CV.Core;
using Xunit;

namespace Lyrra.Tests;

public class TimerTests
{
    private readonly TestTime _time = new();
    private readonly CVTimer _timer;

    public TimerTests() => _timer = new CVTimer(_time);

    private double Seconds(string name)
    {
        _timer.Elapsed(name, out double seconds);
        return seconds;
    }

    [Fact]
    public void A_timer_runs_from_its_first_start_to_its_last_stop()
    {
        _timer.Start("a");
        _timer.Start("a");
        _time.Seconds = 1;
        _timer.Stop("a");
        Assert.True(_timer.HasActiveTimer("a"));
        _time.Seconds = 1.5;
        _timer.Stop("a");
        _time.Seconds = 9;
        Assert.Equal("a: 1.500s", _timer.GetString("a"));
        _timer.Start("a");
        _time.Seconds = 10;
        Assert.Equal(2.5, Seconds("a"));

        _timer.Reset("a");
        Assert.False(_timer.HasActiveTimer("a"));
        Assert.Equal(0, Seconds("a"));

        // The start before the reset has no stop yet.
        _timer.Restart("a");
        _time.Seconds = 12;
        _timer.Stop("a");
        _time.Seconds = 13;
        Assert.Equal(2, Seconds("a"));
    }

    [Fact]
    public void A_stop_without_a_start_costs_the_next_start()
    {
        _timer.Stop("a");
        _timer.Start("a");
        Assert.False(_timer.HasActiveTimer("a"));
        _timer.Start("a");
        Assert.True(_timer.HasActiveTimer("a"));
    }

    [Fact]
    public void Scopes_are_timed_alone_or_together()
    {
        for (int i = 0; i < 2; i++)
        {
            using (_timer.Accumulate("together"))
            using (_timer.Use("alone", false))
            {
                _time.Seconds++;
            }
        }
        Dictionary<string, double>? all = null;
        _timer.Elapsed(ref all);
        Assert.Equal(new Dictionary<string, double> { ["together"] = 2, ["alone"] = 0 }, all);
        Assert.Equal("together: 2.000s\nalone: 0.000s\n", _timer.GetString());
        Assert.Equal("elapsed_ != null", Assert.Throws<ArgumentException>(() => _timer.Elapsed(ref all)).Message);
    }

    [Fact]
    public void Times_convert_both_ways()
    {
        Assert.Equal(new DateTime(1969, 12, 31, 23, 59, 59, 999), TimeUtils.FromMillisecondsSinceUnixEpoch(-1));
        Assert.Equal(1_893_456_000_123, TimeUtils.ToMillisecondsSinceUnixEpoch(new DateTime(2030, 1, 1).AddMilliseconds(123.9)));
        Assert.Equal(TimeSpan.FromSeconds(-1.5), FixedPointNumber.Create(-1.5).ToTimeSpan());
        Assert.Equal(FixedPointNumber.Create(-1.5), TimeSpan.FromSeconds(-1.5).ToFixedPointNumber());
        Assert.Equal(1, new DateTime(1, 1, 2).AbsoluteDay());
    }
}

/// <summary>A clock for stopwatches that stands still until a test moves it.</summary>
public class TestTime : TimeProvider
{
    public double Seconds { get; set; }

    public override long TimestampFrequency => 1000;

    public override long GetTimestamp() => (long)(Seconds * TimestampFrequency);
}
