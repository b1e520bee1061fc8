using System;
using System.Collections.Generic;
using System.Linq;

namespace CV.Core;

/// <summary>
/// Stopwatches by name, made when they are first named. A watch runs from the first of its starts to the last of its stops.
/// </summary>
public class CVTimer(TimeProvider? clock = null)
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

    /// <summary>Starts the watch at zero, whether or not it runs already.</summary>
    public void Restart(string name)
    {
        Timer timer = Get(name);
        timer.Stopwatch.Reset();
        timer.Stopwatch.Start();
        timer.Count = 1;
    }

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

    private Timer Get(string name) => _timers.GetOrCreate(name, key => new Timer(key, new ClockStopwatch(clock ?? TimeProvider.System)));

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

public static class TimerConstants
{
    public const string App_Loading = "App_Loading";
    public const string Episode_Loading = "Episode_Loading";
    public const string Loading_Screen_Time_Displayed = "Loading_Screen_Time_Displayed";
    public const string Player_Area_Time_Spent = "Player_Area_Time_Spent";
    public const string Player_Story_Session_Time_Spent = "Player_Story_Session_Time_Spent";
    public const string Hub_Session_Inactive_Timer = "hub_session_inactive_timer";
    public const string AppsFlyer_Session_Inactive_Timer = "af_session_inactive_timer";
}

/// <summary>The program's own timers.</summary>
public static class CVTimers
{
    private static readonly CVTimer _timer_ = new();

    public static void Start(string name) => _timer_.Start(name);

    public static void Stop(string name, bool log = true) => _timer_.Stop(name, log);

    public static void Reset(string name, bool log = true) => _timer_.Reset(name, log);

    public static void Restart(string name) => _timer_.Restart(name);

    public static void Log(string? name = null) => _timer_.Log(name);

    public static string GetString(string? name = null) => _timer_.GetString(name);

    public static void Elapsed(string name, out double seconds) => _timer_.Elapsed(name, out seconds);

    public static void Elapsed(ref Dictionary<string, double>? elapsed) => _timer_.Elapsed(ref elapsed);

    public static bool HasActiveTimer(string name) => _timer_.HasActiveTimer(name);

    public static void Clear() => _timer_.Clear();

    public static CVTimer.TimerDisposer Use(string name, bool log = true) => _timer_.Use(name, log);

    public static CVTimer.TimerDisposer Accumulate(string name) => _timer_.Accumulate(name);
}
