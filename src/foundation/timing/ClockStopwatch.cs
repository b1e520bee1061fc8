using System;

namespace CV.Core;

/// <summary>A stopwatch that takes its time from a given clock.</summary>
internal sealed class ClockStopwatch(TimeProvider clock)
{
    private TimeSpan _stopped;
    private long? _start;

    public bool IsRunning => _start is not null;

    public TimeSpan Elapsed => _start is { } start ? _stopped + clock.GetElapsedTime(start) : _stopped;

    /// <summary>Goes on from the time it holds.</summary>
    public void Start() => _start ??= clock.GetTimestamp();

    public void Stop()
    {
        _stopped = Elapsed;
        _start = null;
    }

    public void Reset()
    {
        _stopped = TimeSpan.Zero;
        _start = null;
    }
}
