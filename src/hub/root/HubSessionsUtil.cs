using System;
using System.Collections.Generic;
using CV.Core;
using CV.Hub.Core.DataProviders.CVOrmelle;
using CV.Praxel;
using CV.Praxel.Data;
using Ormelle;
using Stage.Device;

namespace Lyrra.Source.Hub.Core.Util;

/// <summary>The player's visits to the program and its stories, and the hub's stopwatches by name.</summary>
public static class HubSessionsUtil
{
    /// <summary>Seconds in the background after which the player's next visit begins.</summary>
    private const float GlobalSessionTimeout = 300;

    private static readonly HashSet<string> _currentTimers = [];
    private static long? _awaySince;

    /// <summary>The player's visit; null before the first sign-in.</summary>
    public static string? CurrentSessionID { get; private set; }

    /// <summary>The id of the player's time with a story, from one look at the catalog to the next; empty between stories.</summary>
    public static string? CurrentStorySessionID { get; private set; }

    private static bool IsInStory => !string.IsNullOrEmpty(CurrentStorySessionID);

    public static void StartNewHubSession()
    {
        CurrentSessionID = Guid.NewGuid().ToString();
        Telemetry.ResetEventSequenceCounts();
        Dictionary<string, object?> data = Telemetry.RequestDictionary();
        AddSessionDataToDictionary(data, CVOrmelleManager.SDKState?.CurrentProfile?.locale);
        Telemetry.Publish("session_start", data, true, TelemetryScope.Corvane);
    }

    public static void StartNewStorySession()
    {
        CurrentStorySessionID = Guid.NewGuid().ToString();
        StartInGameTimer(TimerConstants.Player_Story_Session_Time_Spent);
    }

    public static void EndStorySession()
    {
        CurrentStorySessionID = "";
        StopInGameTimer(TimerConstants.Player_Story_Session_Time_Spent);
    }

    /// <summary>Adds what events tell of the program and its machine.</summary>
    public static void AddSessionDataToDictionary(Dictionary<string, object?>? dictionary, OrmelleSdk.Locale? locale)
    {
        if (dictionary is null) return;
        dictionary.Add("app_version", Application.Version);
        dictionary.Add("device_model", Machine.Model);
        dictionary.Add("device_os", Machine.OperatingSystem);
        dictionary.Add("device_platform", GameManager.CurrentConfig.assetPlatform);
        dictionary.Add("device_unique_id", Machine.Id);
        if (locale is null) return;
        dictionary.Add("locale_country", locale.country);
        dictionary.Add("locale_language", locale.language);
        dictionary.Add("locale_variant", locale.variant);
    }

    /// <summary>For a reset of the hub.</summary>
    public static void Cleanup()
    {
        (CurrentSessionID, CurrentStorySessionID, _awaySince) = (null, null, null);
        _currentTimers.Clear();
    }

    /// <summary>Starts a timer from zero, unless it runs already.</summary>
    public static void StartInGameTimer(string timerName)
    {
        if (_currentTimers.Add(timerName)) CVTimers.Restart(timerName);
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

    /// <param name="timeElapsed">Seconds; 0 for a timer that was never started, or is stopped.</param>
    public static void GetInGameTimer(string timerName, out double timeElapsed)
    {
        timeElapsed = 0;
        if (_currentTimers.Contains(timerName)) CVTimers.Elapsed(timerName, out timeElapsed);
    }

    /// <summary>The program goes to the background, or comes back. Its stopwatches stand still meanwhile.</summary>
    public static void ApplicationStateChange(bool isPaused)
    {
        if (isPaused) _awaySince = Stage.Engine.Clock.GetTimestamp();
        else EndAbsence();
        foreach (string timer in _currentTimers)
        {
            if (isPaused) CVTimers.Stop(timer);
            else CVTimers.Start(timer);
        }

        if (isPaused) TellOfChapter("chapter_pause");
    }

    private static void EndAbsence()
    {
        if (_awaySince is not { } start) return;
        _awaySince = null;
        if (Stage.Engine.Clock.GetElapsedTime(start).TotalSeconds <= GlobalSessionTimeout) return;
        TellOfChapter("chapter_inactive");
        StartNewHubSession();
        if (IsInStory) StartNewStorySession();
    }

    private static void TellOfChapter(string name)
    {
        if (!IsInStory) return;
        Dictionary<string, object?> data = Telemetry.RequestDictionary();
        TelemetryDataHelper.AddCommonChapterData(data);
        TelemetryDataHelper.AddSecondPlayedData(data);
        Telemetry.Publish(name, data, true, TelemetryScope.Corvane);
    }
}
