using System;
using System.Collections.Generic;
using System.Linq;
using System.Numerics;
using System.Runtime.CompilerServices;
using CV.Core;
using CV.Hub.App.FlowStates;
using CV.Hub.App.FlowStates.Episode.Common;
using CV.Hub.Core;
using CV.Hub.Core.DataProviders.CVOrmelle;
using CV.Hub.Core.Flow;
using CV.Hub.Core.Managers.Message;
using CV.Hub.Core.Managers.Player;
using CV.Praxel;
using Lyrra.Source.Hub.Core.Util;
using Stage;

namespace CVOrmelle.SDKInt._AppsFlyer.IO;

/// <summary>
/// Tells the attribution service what a player does for the first time, how far stories are read and on how many days in a row. What was
/// told is kept in the player's record.
/// </summary>
/// <param name="clock">For the day of use; the system's by default.</param>
public partial class CVAppsFlyerCommunicator(TimeProvider? clock = null) : IEventHandler
{
    private const double _INACTIVITY_TIMEOUT = 582;
    private const float _UPDATE_INACTIVE_TIME_INTERVAL = 15;
    private const string UpdateInactiveTimeName = nameof(UpdateInactiveTime);

    /// <summary>The operations that the hub's timed calls run, by name.</summary>
    private static readonly Dictionary<string, Action<CVAppsFlyerCommunicator>> _timedOperations = new()
    {
        [nameof(LogReadingTime)] = static communicator => communicator.LogReadingTime(),
        [UpdateInactiveTimeName] = static communicator => communicator.UpdateInactiveTime(),
    };

    private bool _applicationPaused;
    private bool _playerIdled;
    private bool _playerLoaded;
    private bool _isLoggedIn;
    private bool _isOrmelleUIShowing;
    private bool _dirty;
    /// <summary>The last save went wrong. It is made up for without counting as a change.</summary>
    private bool _saveFailed;
    private string _currentSeries = "";
    private DateTime _currentPlayerDate;
    private IAttributionHub? _hubManager;
    private double _inactiveTime;
    private OrderedSubscription? _orderedSubscription;

    /// <summary>Null without a player's record.</summary>
    private CVAppsFlyerValueObject? State => _hubManager?.Player?.AppsFlyerData;

    /// <summary>Waits for the sign-in, then for the player's record, and from then on hears all that the hub tells.</summary>
    public void Initialize(IAttributionHub hubManager)
    {
        _hubManager = hubManager;
        _orderedSubscription = new OrderedSubscription(this, () => hubManager.Events);
        _orderedSubscription.OrderedSubscribe(
        [
            new TypedSubscription(typeof(CVOrmelleSDKStateChangeEvent)),
            new TypedSubscription(typeof(PlayerLoadedEvent)),
            HubScopedSubscription.Instance,
        ]);
    }

    public void OnEvent(IEventScope?[] scopes, Event happened)
    {
        if (happened is NamedEvent named && (named.Names.Contains("on_application_pause") || named.Names.Contains("on_application_focus")))
            HandleActivity(named.Param("focus", !named.Param("paused", false)));
        if (_applicationPaused) return;
        _playerIdled = false;
        switch (happened)
        {
            case CVOrmelleSDKStateChangeEvent change: HandleCVOrmelleSDKStateChangeEvent(change); break;
            case PlayerLoadedEvent loaded:
                if (!_playerLoaded && _isLoggedIn) HandlePlayerLoadedEvent(loaded);
                break;
            case CVOrmelleUIEvent screens:
                if (screens.IsOrmelleUIShowing) _currentSeries = "";
                _isOrmelleUIShowing = screens.IsOrmelleUIShowing;
                break;
            case HubFlowStateEnterEvent enter: HandleHubFlowStateEnter(enter.FlowState); break;
            case HubFlowStateExitEvent exit: HandleHubFlowStateExit(exit.FlowState); break;
            case PushTokenRegisteredEvent registered:
                EvaluatePlayerDaysForRegularity();
                OutsideServices.Attribution?.SetUninstallToken(registered.PushToken);
                break;
        }
        SavePlayer();
    }

    /// <summary>Runs an operation for a timed call of the hub's root.</summary>
    /// <param name="callingOperation">The timed call; it has to come from the method of that name.</param>
    public void SafeInvoke(
        IAttributionHub caller, string callingOperation, string targetOperation, [CallerMemberName] string callingMember = "")
    {
        if (callingMember != callingOperation || caller.Communicator != this) return;
        if (_timedOperations.TryGetValue(targetOperation, out Action<CVAppsFlyerCommunicator>? operation)) operation(this);
    }

    private static void Send(string name, params (string Name, object Value)[] parameters) => OutsideServices.Attribution?.SendEvent(
        name, parameters.ToDictionary(static parameter => parameter.Name, static parameter => FormattableString.Invariant($"{parameter.Value}")));

    private void HandleActivity(bool isActive)
    {
        if (isActive)
        {
            HubSessionsUtil.StopInGameTimer(TimerConstants.AppsFlyer_Session_Inactive_Timer);
            _hubManager?.CancelCalls(UpdateInactiveTimeName);
            EvaluatePlayerDaysForRegularity();
        }
        else ResetInactivityTimer();
        _applicationPaused = !isActive;
    }

    private void ResetInactivityTimer()
    {
        HubSessionsUtil.StopInGameTimer(TimerConstants.AppsFlyer_Session_Inactive_Timer);
        HubSessionsUtil.StartInGameTimer(TimerConstants.AppsFlyer_Session_Inactive_Timer);
        _inactiveTime = 0;
        _hubManager?.CancelCalls(UpdateInactiveTimeName);
        _hubManager?.CallEvery(UpdateInactiveTimeName, 0, _UPDATE_INACTIVE_TIME_INTERVAL);
    }

    private void UpdateInactiveTime()
    {
        HubSessionsUtil.GetInGameTimer(TimerConstants.AppsFlyer_Session_Inactive_Timer, out _inactiveTime);
        if (_inactiveTime >= _INACTIVITY_TIMEOUT) _playerIdled = true;
    }

    /// <summary>Called every ten minutes.</summary>
    private void LogReadingTime()
    {
        if (_playerIdled || _isOrmelleUIShowing || !_isLoggedIn || State is not { } state) return;
        state.DecaMinutes++;
        _dirty = true;
        Send("reading_time", ("time", state.DecaMinutes), ("_NOTE_", $"time={state.DecaMinutes} (10 min intervals)"));
    }

    private void HandleCVOrmelleSDKStateChangeEvent(CVOrmelleSDKStateChangeEvent change)
    {
        _isLoggedIn = change.IsLoggedIn;
        if (!_playerLoaded) _orderedSubscription?.NextSubscription();
    }

    private void HandlePlayerLoadedEvent(PlayerLoadedEvent loaded)
    {
        try
        {
            if (State is not { } state) return;
            if (!state.IsFirstLoginLogged)
            {
                Send("af_login", ("_NOTE_", "First Ormeli login in Quillmere."));
                state.IsFirstLoginLogged = _dirty = true;
            }
            if (state.LastDate == default)
            {
                state.LastDate = loaded.Player.CreateDate;
                _dirty = true;
            }
            _playerLoaded = true;
            EvaluatePlayerDaysForRegularity();
            _orderedSubscription?.NextSubscription();
            _orderedSubscription = null;
        }
        catch (Exception error)
        {
            Log.Error("Failed to load player due to the following error:");
            Log.Error(error.Message);
        }
    }

    private void HandleHubFlowStateEnter(IHubFlowStateAsync? flowState)
    {
        switch (flowState)
        {
            case CatalogLandingFlowState:
                (_currentSeries, _isOrmelleUIShowing) = ("", true);
                break;
            case PlayingEpisodeFlowState:
                _isOrmelleUIShowing = false;
                break;
            case LoadingEpisodeFlowState or RestartSeriesFlowState or UnloadEpisodeFlowState:
                var episode = (BaseEpisodeFlowState)flowState;
                EvaluatePlayerProgressStarts(episode.EpisodeEntry);
                if (flowState is RestartSeriesFlowState) ResetForNextPlaythrough(episode.EpisodeEntry?.SeriesEntry);
                break;
        }
    }

    private void HandleHubFlowStateExit(IHubFlowStateAsync? flowState)
    {
        if (flowState is CompletedEpisodeFlowState completed) EvaluatePlayerProgressCompletes(completed.EpisodeEntry);
        if (flowState is RestartSeriesFlowState restart) ResetForNextPlaythrough(restart.EpisodeEntry?.SeriesEntry);
        EvaluatePlayerDaysForRegularity();
    }

    /// <summary>Counts a day of use, once the player's record is there.</summary>
    private void EvaluatePlayerDaysForRegularity()
    {
        if (!_playerLoaded || State is not { } state) return;
        _currentPlayerDate = (clock ?? TimeProvider.System).GetUtcNow().UtcDateTime;
        bool isLaterDay = _currentPlayerDate.Date > state.LastDate.Date;
        EvaluatePlayerDaysForRegularity(state, isLaterDay ? (_currentPlayerDate - state.LastDate).Days : 0);
        if (_dirty) state.LastDate = _currentPlayerDate;
    }

    /// <param name="dayDiff">Whole days since the last one that counted. More than one break a streak.</param>
    private void EvaluatePlayerDaysForRegularity(CVAppsFlyerValueObject state, int dayDiff)
    {
        const int AllDays = 127;
        if (dayDiff < 1) return;
        int days = dayDiff > 1 ? 0 : (int)state.ConsecutiveDaysPlayed;
        if (days >= AllDays) days = 0;
        int day = BitOperations.TrailingZeroCount(~days) + 1;
        state.ConsecutiveDaysPlayed = (CVAppsFlyerConsecutiveDaysPlayed)(days | 1 << (day - 1));
        _dirty = true;
        if (day >= 3) Send($"d{day}_regular", ("D", day), ("_NOTE_", "D = Days and is 1-indexed (e.g., D1 = 1 full day)."));
    }

    private async void SavePlayer()
    {
        if (!(_dirty || _saveFailed) || !_isLoggedIn || !_playerLoaded || _hubManager?.Player is not { } player) return;
        _dirty = _saveFailed = false;
        bool isSaved = false;
        try
        {
            await _hubManager.SavePlayer(player);
            isSaved = true;
            _hubManager.Events?.Publish(new PlayerSavedEvent(), HubEventScope.Instance);
        }
        catch (Exception)
        {
            // The hub has told of the error. The next event saves again.
            _saveFailed = !isSaved;
        }
    }
}
