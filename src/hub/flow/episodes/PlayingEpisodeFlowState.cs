using System.Collections.Generic;
using System.Linq;
using Corvane.Kelvar.UI;
using CV.Core;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces.PlayerSpecific;
using CV.Hub.Core.DataProviders.Progression;
using CV.Hub.Core.Flow;
using CV.Hub.Core.Managers.Message;
using CV.Hub.Core.Managers.Message.LocalNotifications;
using CV.Hub.UI;
using CV.Praxel;
using CV.Praxel.Data;
using Stage;

namespace CV.Hub.App.FlowStates.Episode.Common;

using Task = System.Threading.Tasks.Task;

/// <summary>The names of the events by which stories tell the hub something.</summary>
public static class EpisodeEvents
{
    public const string EpisodeEndEventName = "episode_end";
    public const string ShowGlobalUIEventName = "show_global_ui";
    public const string HideGlobalUIEventName = "hide_global_ui";
}

/// <summary>The player plays. A line with the way to the menu comes when the loading screen has gone.</summary>
public class PlayingEpisodeFlowState : BaseEpisodeFlowState, IEventHandler
{
    private readonly DialogFlowControl<EpisodePlayHudDialog> _hud = new(showOnEnter: false);

    private IEventDispatcher? _events;

    public PlayingEpisodeFlowState() => DialogFlowControls.Add(_hud);

    public override Task Enter(IHubFlowStateAsync? prevState)
    {
        FlowTelemetry.StartTimeSpent();
        bool wasInProgress = IsInProgress;
        Guarded.Run(StartPlayThrough);
        if (prevState is LoadingEpisodeFlowState)
            Guarded.Run(static () => FlowTelemetry.SendLoading(TimerConstants.Episode_Loading, nameof(PlayingEpisodeFlowState)));
        Guarded.Run(SendChapterEnterTelemetry, wasInProgress ? TelemetryConstants.Event_Chapter_Continue : TelemetryConstants.Event_Chapter_Start);
        ToggleEpisodeEventListeners(true);
        // Without a loading screen nothing tells of its end.
        if (HubLoadingScreenCoordinator.Instance.CurrentLoadingModel?.LoadingKey != HubLoadingScreenKey.GameLoadingKey) ToggleEpisodeUI(true);
        _ = HubLoadingScreenCoordinator.Instance.EndLoading(HubLoadingScreenKey.GameLoadingKey);
        return base.Enter(prevState);
    }

    public override Task Exit(IHubFlowStateAsync nextState)
    {
        ToggleEpisodeEventListeners(false);
        // A story can end behind its menu, and testers end it at a question. Either would cover what comes now.
        MenuDialogs.Close<GlobalStoryMenuDialog>();
        MenuDialogs.Close<PopupDialog>();
        if (IsInProgress)
        {
            Guarded.Run(static () => MessageManager.Instance?.ClearAllLocalNotifications());
            Guarded.Run(static () => MessageManager.Instance?.SendLocalNotification(LocalNotificationTypes.ChapterStartedInactive));
        }

        Guarded.Run(next => FlowTelemetry.SendTimeSpent(nameof(PlayingEpisodeFlowState), next, EpisodeEntry), nextState);
        return base.Exit(nextState);
    }

    public void OnEvent(IEventScope?[] scopes, Event happened)
    {
        if (happened is NamedEvent { Names: { } names })
        {
            if (names.Contains(EpisodeEvents.EpisodeEndEventName)) HandleEpisodeEnd();
            else if (names.Contains(EpisodeEvents.ShowGlobalUIEventName)) ToggleEpisodeUI(true);
            else if (names.Contains(EpisodeEvents.HideGlobalUIEventName)) ToggleEpisodeUI(false);
        }

        if (happened is HubLoadingScreenEndEvent end && end.LoadingScreenKey == HubLoadingScreenKey.GameLoadingKey) ToggleEpisodeUI(true);
    }

    public void ToggleEpisodeEventListeners(bool on)
    {
        _events?.RemoveHandler(this);
        _events = on ? GameManager.UX?.Manager : null;
        if (_events is null) return;
        foreach (string name in (string[])[EpisodeEvents.EpisodeEndEventName, EpisodeEvents.ShowGlobalUIEventName, EpisodeEvents.HideGlobalUIEventName])
            _events.AddSubscriber(name, this);
        _events.AddSubscriber<HubLoadingScreenEndEvent>(this);
    }

    /// <summary>Shows or hides the dialog over the story, also one that is still on its way.</summary>
    public void ToggleEpisodeUI(bool show)
    {
        _hud.ShowOnEnter = show;
        if (_hud is not { IsReady: true, CurrentDialog: { } hud }) return;
        if (show) hud.Show();
        else hud.Hide(false);
    }

    /// <summary>Once: stories may say it twice.</summary>
    public void HandleEpisodeEnd()
    {
        ToggleEpisodeEventListeners(false);
        Guarded.Run(() => (EpisodeEntry as IPlayThroughActions)?.EndCurrentPlayThrough(false, false));
        _ = HubContentProgress.Instance.Save();
        this.GoOn(typeof(CompletedEpisodeFlowState), EpisodeEntry);
    }

    private bool IsInProgress => EpisodeEntry is IPlayerState { InProgress: true };

    private void StartPlayThrough()
    {
        (EpisodeEntry as IPlayThroughActions)?.StartNewPlayThrough(false, false);
        _ = HubContentProgress.Instance.Save();
    }

    private void SendChapterEnterTelemetry(string eventName)
    {
        Dictionary<string, object?> data = Telemetry.RequestDictionary();
        data.Add(TelemetryConstants.Param_Content_Version, EpisodeEntry.GetVersion());
        TelemetryDataHelper.AddCommonChapterData(EpisodeEntry, data);
        Telemetry.Publish(eventName, data, true, TelemetryScope.Shared);
    }
}
