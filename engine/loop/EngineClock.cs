using System;
using System.Collections.Generic;
using System.Threading;
using System.Threading.Tasks;
using Stage.Platform;

namespace Stage;

/// <summary>
/// The platform's clock for delays and time-outs of .NET. Its timers are called on the main thread, near the beginning of a frame,
/// so that a test's clock drives them too. The time of day stays the system's.
/// </summary>
internal sealed class EngineClock(IPlatform platform) : TimeProvider
{
    /// <summary>In ticks: sums of frames are rounded.</summary>
    private const long Tolerance = 10;

    private readonly Lock _lock = new();
    private readonly List<Timer> _timers = [];
    private readonly List<Timer> _due = [];
    private long _stoodFor;
    private long? _standsAt;

    public override long TimestampFrequency => TimeSpan.TicksPerSecond;

    /// <summary>While it stands still, no time passes for its timers.</summary>
    public bool StandsStill
    {
        set
        {
            lock (_lock)
            {
                if (value == _standsAt.HasValue) return;
                long now = ToTicks(platform.Now) - _stoodFor;
                if (_standsAt is { } since) _stoodFor += now - since;
                _standsAt = value ? now : null;
            }
        }
    }

    private long FrameTime => _standsAt ?? ToTicks(Time.ExactRealNow) - _stoodFor;

    public override long GetTimestamp()
    {
        lock (_lock) return _standsAt ?? ToTicks(platform.Now) - _stoodFor;
    }

    public override ITimer CreateTimer(TimerCallback callback, object? state, TimeSpan dueTime, TimeSpan period)
    {
        var timer = new Timer(this, callback, state);
        timer.Change(dueTime, period);
        return timer;
    }

    /// <summary>Calls what is due, in the order in which it was set.</summary>
    public void RunTimers()
    {
        lock (_lock)
        {
            foreach (Timer timer in _timers)
            {
                if (timer.IsDue) _due.Add(timer);
            }
        }

        foreach (Timer timer in _due) timer.Ring();
        _due.Clear();
    }

    private static long ToTicks(double seconds) => (long)Math.Round(seconds * TimeSpan.TicksPerSecond);

    private sealed class Timer(EngineClock clock, TimerCallback callback, object? state) : ITimer
    {
        private long _dueAt;
        private TimeSpan _period;
        private bool _isSet;

        public bool IsDue => clock.FrameTime >= _dueAt - Tolerance;

        public bool Change(TimeSpan dueTime, TimeSpan period)
        {
            lock (clock._lock)
            {
                clock._timers.Remove(this);
                _isSet = dueTime != Timeout.InfiniteTimeSpan;
                _dueAt = clock.GetTimestamp() + dueTime.Ticks;
                _period = period;
                if (_isSet) clock._timers.Add(this);
                return true;
            }
        }

        /// <summary>A timer that rang before may have stopped this one or set it anew. Beats that were missed ring once.</summary>
        public void Ring()
        {
            lock (clock._lock)
            {
                if (!_isSet || !IsDue) return;
                if (_period > TimeSpan.Zero) _dueAt = Math.Max(_dueAt + _period.Ticks, clock.FrameTime);
                else Change(Timeout.InfiniteTimeSpan, Timeout.InfiniteTimeSpan);
            }

            Guarded.Run(static timer => timer.Call(), this);
        }

        public void Dispose() => Change(Timeout.InfiniteTimeSpan, Timeout.InfiniteTimeSpan);

        public ValueTask DisposeAsync()
        {
            Dispose();
            return default;
        }

        private void Call() => callback(state);
    }
}
