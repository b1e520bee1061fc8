using System;
using System.Collections.Generic;
using System.Linq;

namespace CV.Core;

/// <summary>
/// Stopwatches by name, made when they are first named. A watch runs from the first of its starts to the last of its stops.
/// </summary>
public class CVTimer(TimeProvider? clock_ = null)
{
    private readonly Dictionary<string, Timer> _timers = [];

    public void Start(string name)
    {
        Timer timer = Get(name);
        if (timer.Count++ == 0) timer.Stopwatch.Start();
    }

    public void Stop(string name, bool log = true)
    {
        Timer timer = Get(name);
        if (timer.Count-- != 1) return;
        timer.Stopwatch.Stop();
        if (log) Log(name);
    }

    /// <summary>Stops the watch at zero. The starts go on counting, and nothing is logged.</summary>
    public void Reset(string name, bool log = true) => Get(name).Stopwatch.Reset();

    /// <summary>Writes a line for one timer, or for each.</summary>
    public void Log(string? name = null)
    {
        IEnumerable<Timer> timers = name is null ? _timers.Values : [Get(name)];
        foreach (Timer timer in timers) Stage.Log.Info(timer.ToString());
    }

    /// <summary>The line of one timer, or all lines.</summary>
    public string GetString(string? name = null) =>
        name is null ? string.Concat(_timers.Values.Select(timer => $"{timer}\n")) : Get(name).ToString();

    public void Elapsed(string name, out double seconds) => seconds = Get(name).Stopwatch.Elapsed.TotalSeconds;

    /// <summary>Gives the seconds of all timers in a new dictionary.</summary>
    public void Elapsed(ref Dictionary<string, double>? elapsed_)
    {
        if (elapsed_ is not null) throw new ArgumentException("elapsed_ != null");
        elapsed_ = _timers.ToDictionary(pair => pair.Key, pair => pair.Value.Stopwatch.Elapsed.TotalSeconds);
    }

    public bool HasActiveTimer(string name) => _timers.TryGetValue(name, out Timer? timer) && timer.Stopwatch.IsRunning;

    public void Clear() => _timers.Clear();

    /// <summary>Times one scope. Its end sets the timer to zero again.</summary>
    public TimerDisposer Use(string name, bool log = true) => new(this, name, log, true);

    /// <summary>Times a scope on top of the earlier ones.</summary>
    public TimerDisposer Accumulate(string name) => new(this, name, false, false);

    private Timer Get(string name) => _timers.GetOrCreate(name, key => new Timer(key, new ClockStopwatch(clock_ ?? TimeProvider.System)));

    private class Timer(string name, ClockStopwatch stopwatch)
    {
        public ClockStopwatch Stopwatch { get; } = stopwatch;

        public int Count { get; set; }

        public override string ToString() => $"{name}: {Stopwatch.Elapsed.ToStringSeconds()}";
    }

    public sealed class TimerDisposer : IDisposable
    {
        private readonly CVTimer _timer;
        private readonly string _name;
        private readonly bool _log;
        private readonly bool _reset;

        internal TimerDisposer(CVTimer timer, string name, bool log, bool reset)
        {
            (_timer, _name, _log, _reset) = (timer, name, log, reset);
            timer.Start(name);
        }

        public void Dispose()
        {
            _timer.Stop(_name, _log);
            if (_reset) _timer.Reset(_name);
        }
    }
}
