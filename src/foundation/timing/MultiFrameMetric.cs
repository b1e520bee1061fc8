using System;

namespace CV.Core;

/// <summary>A measurement that spans frames. It runs from the start and is logged once.</summary>
public class MultiFrameMetric
{
    private readonly ClockStopwatch _sw;
    private TimedMetricTracker? _tracker;

    internal MultiFrameMetric(
        TimedMetricTracker tracker, TimeProvider clock,
        LogLevels logLevel, string? type, string? subtype1, string? subtype2, string? subtype3)
    {
        _tracker = tracker;
        (LogLevel, Type, Subtype1, Subtype2, Subtype3) = (logLevel, type, subtype1, subtype2, subtype3);
        _sw = new ClockStopwatch(clock);
        _sw.Start();
    }

    public LogLevels LogLevel { get; }

    public string? Type { get; }

    public string? Subtype1 { get; }

    public string? Subtype2 { get; }

    public string? Subtype3 { get; }

    public long ElapsedMilliseconds => (long)_sw.Elapsed.TotalMilliseconds;

    public void Pause() => _sw.Stop();

    public void Resume() => _sw.Start();

    public void Finish()
    {
        _tracker?.LogMultiFrameMetric(this);
        _tracker = null;
    }
}
