/*
 * Checks the tracker that collects durations by level and by up to four names, and the figures it
 * derives from them. Log records times under the names a and b and hands back their metric. Count,
 * minimum, maximum and average cover all recorded times, while percentiles use only the latest
 * 1024. Reports and actions on metrics calculate the percentiles themselves.
 */
using System.Collections.Generic;
using System.Linq;
using CV.Core;
using Xunit;

namespace Lyrra.Tests;

public class TimedMetricTests
{
    private readonly TestTime _time = new();
    private readonly TimedMetricTracker _tracker;

    /// <summary>
    /// The level has to be set, because a new tracker starts with None.
    /// </summary>
    public TimedMetricTests() => _tracker = new TimedMetricTracker(_time) { LogLevel = LogLevels.Normal };

    private TimedMetric Log(params IEnumerable<int> times)
    {
        foreach (int time in times) _tracker.LogMetric(LogLevels.Normal, "a", "b", null, null, time);
        return _tracker.GetMetricOrNull("a", "b")!;
    }

    [Fact]
    public void Only_what_the_level_asks_for_is_recorded()
    {
        // Each call fails for another reason: a level above Normal, a missing type and a negative
        // time. With nothing recorded the report is null, not an empty list.
        _tracker.LogMetric(LogLevels.Verbose, "a", null, null, null, 1);
        _tracker.LogMetric(LogLevels.Minimal, null, null, null, null, 1);
        _tracker.LogMetric(LogLevels.Minimal, "a", null, null, null, -1);
        Assert.Null(_tracker.Report());
        Assert.Equal(LogLevels.None, new TimedMetricTracker().LogLevel);
    }

    [Fact]
    public void Figures_cover_all_times_and_percentiles_the_latest()
    {
        TimedMetric metric = Log(Enumerable.Range(1, 1500));
        metric.CalculatePercentiles();
        // The exact average is 750.5; the fraction is cut off.
        Assert.Equal((1500, 1, 1500, 750), (metric.Count, metric.Min, metric.Max, metric.Average));
        Assert.Equal(1024, metric.Times.Count);
        Assert.Equal(477, metric.Times.Min());
        // The kept times are 477 to 1500. 90 percent of 1024 is 921.6, cut to index 921, which
        // holds 477 + 921 = 1398.
        Assert.Equal(477 + 921, metric.Percentile90);
        // This is the sample variance, divided by n - 1: for 1 to 1500 it is 1500 * 1501 / 12 =
        // 187625.
        Assert.Equal(187_625f, metric.Variance, 1f);
    }

    /// <summary>
    /// 99 falls into bucket 19 and 100 into bucket 20, which also has to take the largest int
    /// without running past the end.
    /// </summary>
    [Theory]
    [InlineData(0, 0)]
    [InlineData(99, 19)]
    [InlineData(100, 20)]
    [InlineData(int.MaxValue, 20)]
    public void Times_fall_into_buckets(int time, int bucket) => Assert.Equal(1, Log(time).HistogramCounts[bucket]);

    [Fact]
    public void A_report_lists_all_metrics()
    {
        Log(Enumerable.Range(1, 10));
        // Names left out are reported as empty strings, as the first metric shows.
        _tracker.LogMetric(LogLevels.Normal, "c", "d", "e", "f", 7);
        Assert.Equal(
            "{ \"list\": [" +
            "{ \"type\": \"a\", \"sub1\": \"b\", \"sub2\": \"\", \"sub3\": \"\", " +
            "\"count\": 10, \"min\": 1, \"max\": 10, \"avg\": 5, \"p90\": 10, \"p95\": 10, \"p99\": 10 }, " +
            "{ \"type\": \"c\", \"sub1\": \"d\", \"sub2\": \"e\", \"sub3\": \"f\", " +
            "\"count\": 1, \"min\": 7, \"max\": 7, \"avg\": 7, \"p90\": 7, \"p95\": 7, \"p99\": 7 }] }",
            _tracker.Report());
    }

    [Fact]
    public void Metrics_handed_on_can_be_dropped()
    {
        Log(1);
        var seen = new List<int>();
        _tracker.PerformActionOnMetrics(metric => seen.Add(metric.Percentile90), true);
        // The first call dropped the metrics after its action, so this one finds none and seen
        // keeps a single entry.
        _tracker.PerformActionOnMetrics(metric => seen.Add(metric.Percentile90), true);
        Assert.Equal([1], seen);
        Assert.Equal(1, Log(2).Count);
    }

    [Fact]
    public void A_measurement_over_frames_leaves_out_its_pauses()
    {
        MultiFrameMetric metric = _tracker.StartMultiFrameMetric(LogLevels.Normal, "a", "b");
        _time.Seconds = 1;
        _tracker.Pause();
        _time.Seconds = 5;
        _tracker.Resume();
        // One second before the pause and half a second after it make 1500 milliseconds; the four
        // paused seconds are left out.
        _time.Seconds = 5.5;
        metric.Finish();
        // A second Finish must not record the measurement again.
        metric.Finish();
        Assert.Equal([1500], _tracker.GetMetricOrNull("a", "b")!.Times);
    }
}
