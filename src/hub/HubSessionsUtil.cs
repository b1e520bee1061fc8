using System.Collections.Generic;
using CV.Core;

namespace Lyrra.Source.Hub.Core.Util;

/// <summary>The stopwatches of the hub, by name.</summary>
public static class HubSessionsUtil
{
    private static readonly HashSet<string> _currentTimers = [];

    /// <summary>From zero, unless it runs already.</summary>
    public static void StartInGameTimer(string timerName)
    {
        if (!_currentTimers.Add(timerName)) return;
        CVTimers.Reset(timerName);
        CVTimers.Start(timerName);
    }

    public static void StopInGameTimer(string timerName)
    {
        if (_currentTimers.Remove(timerName)) CVTimers.Stop(timerName);
    }

    /// <summary>Sessions don't end by themselves yet.</summary>
    public static void ApplicationStateChange(bool isPaused)
    {
    }

    /// <param name="timeElapsed">Seconds; 0 for a timer that was never started, or is stopped.</param>
    public static void GetInGameTimer(string timerName, out double timeElapsed)
    {
        timeElapsed = 0;
        if (_currentTimers.Contains(timerName)) CVTimers.Elapsed(timerName, out timeElapsed);
    }
}
