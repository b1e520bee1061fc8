using System;
using System.Collections.Generic;
using CV.Core;
using Ormelle;

namespace Lyrra.Source.Hub.Core.Util;

/// <summary>The player's visits to the program and its stories, and the hub's stopwatches by name.</summary>
public static class HubSessionsUtil
{
    private static readonly HashSet<string> _currentTimers = [];

    /// <summary>The player's visit; null before the first sign-in.</summary>
    public static string? CurrentSessionID { get; private set; }

    /// <summary>From one look at the catalog to the next; empty between stories.</summary>
    public static string? CurrentStorySessionID { get; private set; }

    public static void StartNewHubSession() => throw new NotImplementedException("HubSessionsUtil.StartNewHubSession is missing");

    public static void StartNewStorySession() => throw new NotImplementedException("HubSessionsUtil.StartNewStorySession is missing");

    public static void EndStorySession() => throw new NotImplementedException("HubSessionsUtil.EndStorySession is missing");

    /// <summary>Adds what events tell of the program and its machine.</summary>
    public static void AddSessionDataToDictionary(Dictionary<string, object?>? dictionary, OrmelleSdk.Locale? locale) =>
        throw new NotImplementedException("HubSessionsUtil.AddSessionDataToDictionary is missing");

    /// <summary>For a reset of the hub.</summary>
    public static void Cleanup() => throw new NotImplementedException("HubSessionsUtil.Cleanup is missing");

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

    /// <inheritdoc cref="GetInGameTimer"/>
    public static void StopInGameTimer(string timerName, out double timeElapsed)
    {
        GetInGameTimer(timerName, out timeElapsed);
        StopInGameTimer(timerName);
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
