using System;
using CV.Core;
using CV.Hub.App.FlowStates.Episode.Common;
using CV.Hub.Core;
using CV.Hub.Core.Flow;
using CV.Praxel;
using Stage;

namespace CV.Hub.UI;

/// <summary>Reports how smoothly episodes play, from the end of their loading screen on.</summary>
public class FPSTracker : ScriptBehaviour, IEventHandler
{
    /// <summary>A rate is measured over so many frames.</summary>
    public const int FrameThreshold = 100;

    /// <summary>Seconds from one report to the next.</summary>
    public const float TelemetryWaitTime = 30;

    private FlowStateListener? _flowStateListener;
    private IEventDispatcher? _events;
    private bool _trackFPS;
    private int _frameCount, _maxFPS, _minFPS;
    private float _fpsTotalTime;

    /// <summary>Called once the hub has its events.</summary>
    public void Initialize()
    {
        ResetMinMax();
        _events?.RemoveHandler(this);
        _events = GameManager.UX?.Manager;
        if (_events is null) return;
        _events.AddSubscriber<HubLoadingScreenEndEvent>(this);
        SetFlowStateListener();
    }

    public void SetFlowStateListener()
    {
        _flowStateListener?.Dispose();
        _flowStateListener = new FlowStateListener();
        _flowStateListener.AddListenerForFlowStateEnter<UnloadEpisodeFlowState>(OnEpisodeExit);
    }

    public void OnEvent(IEventScope?[] scopes, Event happened)
    {
        if (_trackFPS || HubFlow.Instance.CurrentFlowState is not BaseEpisodeFlowState or UnloadEpisodeFlowState
            || happened is not HubLoadingScreenEndEvent end || !Equals(end.LoadingScreenKey, HubLoadingScreenKey.GameLoadingKey)) return;
        _trackFPS = true;
        CallEvery(nameof(PublishFrameRateTelemetry), TelemetryWaitTime, TelemetryWaitTime);
    }

    public void OnEpisodeExit(HubFlowStateEvent happened)
    {
        _trackFPS = false;
        ResetMinMax();
        CancelCalls(nameof(PublishFrameRateTelemetry));
    }

    /// <summary>Does nothing: the rate is reported, not shown.</summary>
    public void ToggleDisplay()
    {
    }

    public void ResetMinMax() => (_maxFPS, _minFPS) = (int.MinValue, int.MaxValue);

    /// <summary>Time in which nothing was measured has no rate to tell.</summary>
    public void PublishFrameRateTelemetry()
    {
        if (_maxFPS < _minFPS) return;
        Telemetry.Publish("perf_frame_rate", TelemetryScope.Corvane, "frame_rate_min", _minFPS, "frame_rate_max", _maxFPS);
        ResetMinMax();
    }

    protected override void EachFrame()
    {
        if (!_trackFPS) return;
        _fpsTotalTime += Time.Delta;
        if (++_frameCount < FrameThreshold) return;
        // A story that goes faster or slower than the clock says nothing about the machine.
        if (Time.Scale == 1 && _fpsTotalTime > 0)
        {
            int rate = (int)(FrameThreshold / _fpsTotalTime);
            (_maxFPS, _minFPS) = (Math.Max(_maxFPS, rate), Math.Min(_minFPS, rate));
        }

        (_frameCount, _fpsTotalTime) = (0, 0);
    }

    protected override void WhenDestroyed()
    {
        _flowStateListener?.Dispose();
        _events?.RemoveHandler(this);
    }
}
