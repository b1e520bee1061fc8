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
    private readonly Lock _lock = new();
    private readonly List<Timer> _timers = [];
    private readonly List<Timer> _due = [];

    public override long TimestampFrequency => TimeSpan.TicksPerSecond;

    public override long GetTimestamp() => (long)(platform.Now * TimeSpan.TicksPerSecond);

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

    private sealed class Timer(EngineClock clock, TimerCallback callback, object? state) : ITimer
    {
        private Delay _delay;
        private TimeSpan _period;
        private bool _isSet;

        public bool IsDue => _delay.IsOver;

        public bool Change(TimeSpan dueTime, TimeSpan period)
        {
            lock (clock._lock)
            {
                clock._timers.Remove(this);
                _isSet = dueTime != Timeout.InfiniteTimeSpan;
                _delay = new Delay((float)clock.Now, (float)dueTime.TotalSeconds, IsReal: true);
                _period = period;
                if (_isSet) clock._timers.Add(this);
                return true;
            }
        }

        /// <summary>Whoever rang before may have stopped it or set it anew.</summary>
        public void Ring()
        {
            lock (clock._lock)
            {
                if (!_isSet || !IsDue) return;
                if (_period > TimeSpan.Zero) _delay = _delay.Next((float)_period.TotalSeconds);
                else Change(Timeout.InfiniteTimeSpan, Timeout.InfiniteTimeSpan);
            }

            try
            {
                callback(state);
            }
            catch (Exception error)
            {
                Log.Exception(error);
            }
        }

        public void Dispose() => Change(Timeout.InfiniteTimeSpan, Timeout.InfiniteTimeSpan);

        public ValueTask DisposeAsync()
        {
            Dispose();
            return default;
        }
    }

    private double Now => platform.Now;
}
