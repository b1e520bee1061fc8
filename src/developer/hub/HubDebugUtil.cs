using System.Linq;
using CV.Core;
using CV.Hub.App.FlowStates.Episode.Common;
using CV.Hub.Core;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces;
using CV.Hub.Core.Util;
using CV.Praxel;
using Lyrra.Source.Hub.Util;

namespace CV.Hub.UI;

/// <summary>Ends or repeats the episode that plays.</summary>
public static class HubDebugUtil
{
    /// <summary>None outside of episodes.</summary>
    public static ICatalogProviderEpisodeEntry? CurrentEpisode => EpisodeFlowStateHelper.CurrentEpisode;

    /// <summary>Cancels the episode's main task. What follows is up to its content.</summary>
    public static void CompleteCurrentEpisode()
    {
        if (CurrentEpisode is not { } episode || GameManager.UX is not { Manager: { } events } ux) return;
        HubDebug.Log("DEBUG COMPLETE EPISODE");
        var end = new EventHandlerObj(events);
        end.SetEventCallback(async (_, happened) =>
        {
            if (happened is not NamedEvent named || !named.Names.Contains(EpisodeEvents.EpisodeEndEventName)) return;
            HubDebug.Log("end event");
            for (int frames = 0; frames < 10; frames++) await HubAsyncUtil.NextFrame();
            HubDebug.Log("delete sim");
            end.Cleanup();
        });
        if ((episode as IProjectName)?.ProjectName is { Length: > 0 } project) ux.GetUXSim(project)?.TaskIndex?.Cancel("main_task");
    }

    /// <param name="prompt">Whether the player is asked first.</param>
    public static void RestartCurrentSeries(bool prompt)
    {
        if (CurrentEpisode is not { } episode) return;
        HubDebug.Log(prompt ? "DEBUG RESTART SERIES with Prompt" : "DEBUG RESTART SERIES, no prompt");
        if (prompt) ReplayHelper.ReplaySeriesWithPrompt(episode);
        else ReplayHelper.ReplaySeries(episode.SeriesEntry);
    }
}
