/*
 * Drives the program frame by frame and reacts when the system pauses it, closes it or runs low on
 * memory. EachFrame updates the session's UX, then loading, then the messages the player has to
 * see; what fails there goes to SendClientException. Session and UX are shared with the login and
 * the reset and may be null between sessions, hence the null checks.
 * RequestManager.PauseRequestQueue is shared too, and holds requests back while a lost connection
 * is reported.
 */
using System;
using System.Collections.Generic;
using CV.Core;
using CV.Engine;
using CV.Hub.Core.DataProviders.CVOrmelle;
using CV.Hub.Core.Util;
using CV.Ivra;
using CV.Praxel.Data;
using CV.Server;
using Lyrra.Source.Hub.Core.Util;
using Stage;

namespace CV.Praxel;

/// <remarks>The frames, and what the machine does to the program meanwhile.</remarks>
public partial class GameManager
{
    /// <summary>An error ends the session, not the frames.</summary>
    protected override void EachFrame()
    {
        // An exception skips the remaining steps of this frame only. With a session,
        // SendClientException then resets the program; without one it just leaves a breadcrumb.
        try
        {
            base.EachFrame();
            if (BundleComp.IsUnpacking && BundleComp.NumUnpackRequests == 0) BundleComp.StopUnpackThread();
            // ResetWithMessage sets the flag while it tears things down, so the UX isn't updated
            // halfway through. Loading goes on regardless.
            if (!_isResetting)
            {
                GameSpecificPreUXUpdate();
                RefreshTimeScale();
                UX?.Update();
            }

            OnUpdate.Invoke();
            LoadManager.Instance.Update();
            TellOfLostConnection();
            // Asked in each frame, since a reset without a user interface leaves its message
            // waiting until there is one.
            ShowWaitingMessage();
        }
        catch (Exception error)
        {
            Log.Error(error.ToString());
            SendClientException(error.ToString());
        }

        // Outside the try, so it also runs after a failed frame. The reset may have cleared the
        // session by then.
        Session?.UploadTimerMetrics();
        LogToFile.Update();
    }

    protected override void WhenPaused(bool paused)
    {
        base.WhenPaused(paused);
        TellState(paused, "background", TelemetryScope.Shared);
        if (paused)
        {
            // Uploaded before the timers are paused below.
            UX?.Session?.UploadTimerMetrics(force: true);
            GameSpecificOnPause();
            Session?.TimedMetrics.Pause();
        }
        else
        {
            GameSpecificOnUnpause();
            Session?.TimedMetrics.Resume();
        }

        Telemetry.ApplicationStateChange(paused);
        HubSessionsUtil.ApplicationStateChange(paused);
    }

    protected override void WhenQuitting()
    {
        base.WhenQuitting();
        // Sent first, while session and UX still exist.
        TellState(true, "app_closed", TelemetryScope.Corvane);
        UX?.Session?.UploadTimerMetrics(force: true);
        // The game's own hook comes first and may still use UX and Session, which are cleared only
        // after all steps.
        RunAll(
            GameSpecificOnQuit,
            CVAudioManager.Cleanup,
            CVShaderUtility.ClearShaders,
            AddressablesManager.Cleanup,
            BundleComp.CancelAllUnpackRequests);
        (UX, Session) = (null, null);
        StopListening();
        Log.Info("The program no longer listens to memory warnings.");
    }

    /// <summary>
    /// The reason names the occasion, not the direction: coming back sends "background" with a
    /// status of false.
    /// </summary>
    private static void TellState(bool isPaused, string reason, TelemetryScope scope)
    {
        Dictionary<string, object?> data = Telemetry.RequestDictionary();
        (data["app_paused_status"], data["reason"]) = (isPaused, reason);
        Telemetry.PublishImmediately("app_state_changed", data, true, scope);
    }

    private static void OnMemoryWarning()
    {
        // Warnings outside a session are dropped.
        if (Session is null) return;
        const string warning = "[MEMORY] Received a low memory warning event!";
        Log.Info(warning);
        CVOrmelleManager.SDK?.LeaveBreadcrumb(warning);
        ErrorLoggingUtil.SetErrorLoggingBreadcrumb("Send memory warning telemetry", logMessage: true);
        Dictionary<string, object?> data = Telemetry.RequestDictionary();
        (data["cat_01"], data["cat_02"], data["cat_03"]) = ("perf", "memory", "low_memory_warning");
        data["used_os_memory"] = CVNativeAppUtility.GetUsedOSMemory();
        data["free_os_memory"] = CVNativeAppUtility.GetFreeOSMemory();
        data["used_mono_heap"] = CVNativeAppUtility.GetMonoHeapUsedSize();
        data["reserved_mono_heap"] = CVNativeAppUtility.GetMonoHeapReservedSize();
        data["physical_footprint"] = CVNativeAppUtility.GetPhysicalFootprint();
        Telemetry.PublishImmediately("perf_low_memory", data, true, TelemetryScope.Corvane);
    }

    /// <summary>Tells the player that the connection is lost. Nothing more is sent until the player has read it.</summary>
    private static void TellOfLostConnection()
    {
        // A paused queue means that the alert is open or a reset has stopped the requests. Without
        // this check a new alert would come in each frame. If the connection is still missing
        // after the player presses OK, the next frame shows it again.
        if (!RequestManager.IsWaitingForActiveConnection || RequestManager.PauseRequestQueue) return;
        LeaveBreadcrumb("RequestManager connection failed");
        RequestManager.PauseRequestQueue = true;
        BuiltInStrings texts = BuiltInStrings.Instance;
        CVNativeAppUtility.ShowNativeAlert(
            $"{texts.ERROR}", $"{texts.CONNECT_FAILED} 1188", $"{texts.BUTTON_OK}", static () => RequestManager.PauseRequestQueue = false);
    }

    /// <summary>Runs all steps. One that fails doesn't keep the others from running.</summary>
    protected static void RunAll(params ReadOnlySpan<Action> steps)
    {
        // The steps run one after another in the order given, and are done when the call returns.
        foreach (Action step in steps) Guarded.Run(step);
    }
}
