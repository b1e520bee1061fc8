using System;
using System.Collections.Generic;
using System.Linq;
using System.Text;

namespace CV.Core;

public enum LogLevels
{
    None = 0,
    Minimal = 1,
    Normal = 2,
    Verbose = 3,
}

/// <summary>Collects how long things take, under a type and three subtypes. Records nothing until its level is raised.</summary>
public class TimedMetricTracker(TimeProvider? clock = null)
{
    private readonly Dictionary<(string, string, string, string), TimedMetric> _metrics = [];
    private readonly HashSet<MultiFrameMetric> _multiFrameMetrics = [];

    public string? SessionID { get; set; }

    public LogLevels LogLevel { get; set; }

    /// <summary>When the owner next hands the metrics on, in UTC.</summary>
    public DateTime ClientMetricsNextUploadTime { get; set; }

    public TimeSpan ClientMetricsUploadInterval { get; set; } = TimeSpan.FromMinutes(5L);

    public void LogMetric(
        LogLevels logLevel, string? type, string? subtype1, string? subtype2, string? subtype3, long totalMilliseconds)
    {
        if (LogLevel < logLevel || totalMilliseconds < 0 || type is null) return;
        _metrics.GetOrCreate(
            (type, subtype1 ?? "", subtype2 ?? "", subtype3 ?? ""),
            static key => new TimedMetric(key.Item1, key.Item2, key.Item3, key.Item4)).AddTime(totalMilliseconds);
    }

    /// <param name="map">The type and the subtypes. What is missing counts as empty.</param>
    public TimedMetric? GetMetricOrNull(params string[] map)
    {
        string Part(int index) => index < map.Length ? map[index] : "";
        return _metrics.GetValueOrDefault((Part(0), Part(1), Part(2), Part(3)));
    }

    /// <summary>Begins a measurement that goes on until it is finished.</summary>
    public MultiFrameMetric StartMultiFrameMetric(
        LogLevels logLevel, string? type, string? subtype1 = null, string? subtype2 = null, string? subtype3 = null)
    {
        var metric = new MultiFrameMetric(this, clock ?? TimeProvider.System, logLevel, type, subtype1, subtype2, subtype3);
        _multiFrameMetrics.Add(metric);
        return metric;
    }

    public void LogMultiFrameMetric(MultiFrameMetric mfm)
    {
        if (!_multiFrameMetrics.Remove(mfm)) return;
        LogMetric(mfm.LogLevel, mfm.Type, mfm.Subtype1, mfm.Subtype2, mfm.Subtype3, mfm.ElapsedMilliseconds);
    }

    public void Pause()
    {
        foreach (MultiFrameMetric metric in _multiFrameMetrics) metric.Pause();
    }

    public void Resume()
    {
        foreach (MultiFrameMetric metric in _multiFrameMetrics) metric.Resume();
    }

    /// <summary>All metrics as JSON; null when there are none.</summary>
    public string? Report()
    {
        if (_metrics.Count == 0) return null;
        var builder = new StringBuilder("{ \"list\": [");
        foreach (TimedMetric metric in _metrics.Values)
        {
            metric.Report(builder);
            builder.Append(", ");
        }
        builder.Length -= 2;
        return builder.Append("] }").ToString();
    }

    public void PerformActionOnMetrics(Action<TimedMetric>? action, bool resetMetricsAfterAction)
    {
        if (action is null) return;
        foreach (((string, string, string, string) key, TimedMetric metric) in _metrics.ToArray())
        {
            metric.CalculatePercentiles();
            action(metric);
            if (resetMetricsAfterAction) _metrics.Remove(key);
        }
    }

    /// <summary>Drops the metrics. Running measurements go on.</summary>
    public void Reset() => _metrics.Clear();
}
