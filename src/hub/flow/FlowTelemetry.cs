using System.Collections.Generic;
using CV.Core;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces.PlayerSpecific;
using CV.Hub.Core.Flow;
using CV.Praxel;
using CV.Praxel.Data;
using Lyrra.Source.Hub.Core.Util;

namespace CV.Hub.App.FlowStates;

/// <summary>How long players wait for a page, and how long they stay there.</summary>
internal static class FlowTelemetry
{
    public static void StartTimeSpent() => HubSessionsUtil.StartInGameTimer(TimerConstants.Player_Area_Time_Spent);

    /// <param name="episode">The one that was played there.</param>
    public static void SendTimeSpent(string area, IHubFlowStateAsync nextState, ICatalogProviderEpisodeEntry? episode = null)
    {
        HubSessionsUtil.StopInGameTimer(TimerConstants.Player_Area_Time_Spent, out double seconds);
        Dictionary<string, object?> data = Telemetry.RequestDictionary();
        data.Add(TelemetryConstants.Param_Player_Area, area);
        data.Add(TelemetryConstants.Param_Player_Area_Moving_To, nextState.GetType().Name);
        data.Add(TelemetryConstants.Param_Elapsed_Seconds, seconds);
        if (episode is not null)
        {
            data.Add(TelemetryConstants.Param_Playthrough_ID_Episode, (episode as IPlayerState)?.PlayThroughId);
            data.Add(TelemetryConstants.Param_Playthrough_ID_Season, (episode.SeasonEntry as IPlayerState)?.PlayThroughId);
            data.Add(TelemetryConstants.Param_Playthrough_ID_Series, (episode.SeriesEntry as IPlayerState)?.PlayThroughId);
        }

        Telemetry.Publish(TelemetryConstants.Event_Player_Time_Spent, data, true, TelemetryScope.Corvane);
    }

    /// <param name="timer">The timer to stop. Its name is that of the phase.</param>
    public static void SendLoading(string timer, string step)
    {
        CVTimers.Stop(timer);
        CVTimers.Elapsed(timer, out double seconds);
        Dictionary<string, object?> data = Telemetry.RequestDictionary();
        data.Add(TelemetryConstants.Param_Load_Phase, timer);
        data.Add(TelemetryConstants.Param_Load_Step, step);
        data.Add(TelemetryConstants.Param_Elapsed_Seconds, seconds);
        Telemetry.Publish(TelemetryConstants.Event_Performance_Loading, data, true, TelemetryScope.Corvane);
    }
}
