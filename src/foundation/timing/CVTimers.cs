using System.Collections.Generic;

namespace CV.Core;

/// <summary>The program's own timers.</summary>
public static class CVTimers
{
    private static readonly CVTimer _timer_ = new();

    public static void Start(string name) => _timer_.Start(name);

    public static void Stop(string name, bool log = true) => _timer_.Stop(name, log);

    public static void Reset(string name, bool log = true) => _timer_.Reset(name, log);

    public static void Log(string? name = null) => _timer_.Log(name);

    public static string GetString(string? name = null) => _timer_.GetString(name);

    public static void Elapsed(string name, out double seconds) => _timer_.Elapsed(name, out seconds);

    public static void Elapsed(ref Dictionary<string, double>? elapsed_) => _timer_.Elapsed(ref elapsed_);

    public static bool HasActiveTimer(string name) => _timer_.HasActiveTimer(name);

    public static void Clear() => _timer_.Clear();

    public static CVTimer.TimerDisposer Use(string name, bool log = true) => _timer_.Use(name, log);

    public static CVTimer.TimerDisposer Accumulate(string name) => _timer_.Accumulate(name);
}
