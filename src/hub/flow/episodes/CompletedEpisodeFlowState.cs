using System;
using System.Collections.Generic;
using System.Threading.Tasks;
using CV.Core.SaveService;
using CV.Hub.Core;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces.PlayerSpecific;
using CV.Hub.Core.DataProviders.Progression;
using CV.Hub.Core.Flow;
using CV.Hub.Core.Managers.Login;
using CV.Hub.Core.Managers.Message;
using CV.Hub.Core.Util;
using CV.Hub.UI;
using CV.Praxel;
using CV.Praxel.Data;
using Lyrra.Source.Hub.Core.Util;
using Stage;

namespace CV.Hub.App.FlowStates.Episode.Common;

using Task = System.Threading.Tasks.Task;

/// <summary>The episode has ended. The player chooses what comes now, or the next one begins by itself.</summary>
public class CompletedEpisodeFlowState : BaseEpisodeFlowState
{
    private readonly DialogFlowControl<EpisodeCompleteDialog> _page = new();

    public CompletedEpisodeFlowState() => DialogFlowControls.Add(_page);

    public override bool Initialize(object?[]? initData)
    {
        if (ParseEpisodeLoadParams(initData) is { AutoPlayNext: true }) DialogFlowControls.Clear();
        return base.Initialize(initData);
    }

    public override async Task Enter(IHubFlowStateAsync? prevState)
    {
        Guarded.Run(SendChapterCompleteTelemetry);
        FlowGuard.CheckNetwork();
        await HubAsyncUtil.AwaitWithTimeout(SaveService.FlushQueues(), HubAsyncUtil.ServiceLimit);
        if (LoginManager.Instance is { } manager) await HubAsyncUtil.AwaitWithTimeout((Task)manager.CheckAuth(false), HubAsyncUtil.ServiceLimit);
        await base.Enter(prevState);
        if (DialogFlowControls.Count > 0)
        {
            if (_page is { IsReady: true, CurrentDialog: { } dialog }) this.WhenLeftWithout(dialog, Leave);
            else Leave();
        }
        else if (EpisodeLoadParams is { AutoPlayNext: true, EpisodeEntry: { } episode } current)
        {
            current.RequestSource = EpisodeLoadParams.SourceAction.NextEpisode;
            EpisodeFlowStateHelper.LoadNextEpisode(current, new EpisodeLoadParams(episode.GetNextEpisode(), EpisodeLoadParams.SourceAction.NextEpisode));
        }
        else Leave();
    }

    public override Task Exit(IHubFlowStateAsync nextState)
    {
        Guarded.Run(static () => MessageManager.Instance?.ClearAllLocalNotifications());
        return base.Exit(nextState);
    }

    public void SendChapterCompleteTelemetry()
    {
        Dictionary<string, object?> data = Telemetry.RequestDictionary();
        TelemetryDataHelper.AddCommonChapterData(EpisodeEntry, data);
        TelemetryDataHelper.AddSecondPlayedData(data);
        Telemetry.Publish(TelemetryConstants.Event_Chapter_Complete, data, true, TelemetryScope.Shared);
    }

    /// <summary>Leads back to the catalog, for when there is nothing that the player could press.</summary>
    private void Leave() => EpisodeFlowStateHelper.ExitToHub(EpisodeEntry);
}

/// <summary>The episode is taken away, and the next state follows.</summary>
public class UnloadEpisodeFlowState : BaseEpisodeFlowState
{
    public override bool Initialize(object?[]? initData)
    {
        bool isTaken = base.Initialize(initData);
        pendingFlowStateRequest ??= new PendingFlowStateRequest(typeof(CatalogLandingFlowState), "UnloadEpisode");
        return isTaken;
    }

    public override async Task Enter(IHubFlowStateAsync? prevState)
    {
        try
        {
            await base.Enter(prevState);
            await HubAsyncUtil.AwaitWithTimeout(SaveService.FlushQueues(), HubAsyncUtil.ServiceLimit);
            await EpisodeLoadHelper.UnloadEpisode(EpisodeLoadParams ?? new EpisodeLoadParams(null));
        }
        catch (Exception error)
        {
            HubDebug.LogError(error.ToString(), true);
        }

        this.GoOn(pendingFlowStateRequest!.FlowStateType, pendingFlowStateRequest.FlowStateParams);
    }

    public override Task Exit(IHubFlowStateAsync nextState)
    {
        if (nextState is not BaseEpisodeFlowState) HubUIManager.Instance?.SetScreenOrientationForHub();
        return base.Exit(nextState);
    }
}

/// <summary>The player begins a series again, from its first episode.</summary>
public class RestartSeriesFlowState : BaseEpisodeFlowState
{
    public override async Task Enter(IHubFlowStateAsync? prevState)
    {
        ICatalogProviderEpisodeEntry? next = null;
        try
        {
            await base.Enter(prevState);
            next = await Restart();
        }
        catch (Exception error)
        {
            HubDebug.LogError(error.ToString(), true);
        }

        if (next is null)
        {
            GiveUp();
            return;
        }

        EpisodeFlowStateHelper.CheckForStoryStart(next);
        this.GoOn(typeof(LoadingEpisodeFlowState), next);
    }

    /// <returns>The first episode; none where the old save is still there, which would be played on then.</returns>
    private async Task<ICatalogProviderEpisodeEntry?> Restart()
    {
        await HubAsyncUtil.AwaitWithTimeout(SaveService.FlushQueues(), HubAsyncUtil.ServiceLimit);
        HubSessionsUtil.EndStorySession();
        if (EpisodeEntry?.SeriesEntry is not { } series || HubManager.UX is not { } ux) return null;
        if (!await HubAsyncUtil.AwaitWithTimeout(ux.ClearContentState(series), HubAsyncUtil.ServiceLimit)) return null;
        if (series is IPlayThroughActions progress)
        {
            progress.EndCurrentPlayThrough(true, true);
            progress.StartNewPlayThrough(true, true);
        }

        HubContentProgress.Instance.LogAllSummaries();
        _ = HubContentProgress.Instance.Save();
        await HubAsyncUtil.AwaitWithTimeout(SaveService.FlushQueues(), HubAsyncUtil.ServiceLimit);
        return series.GetCurrentSeason()?.GetCurrentEpisode();
    }
}
