using System.Collections.Generic;
using System.Linq;
using CV.Core;
using CV.Hub.App.FlowStates.Episode.Common;
using CV.Hub.Core;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces;
using CV.Hub.Core.Flow;
using CV.Hub.Core.Util;
using CV.Praxel;
using Lyrra.Source.Hub.Util;

namespace CV.Hub.UI;

/// <summary>Ends or repeats the episode that plays.</summary>
public static class HubDebugUtil
{
    private const string MainTask = "main_task";

    /// <summary>None outside of episodes.</summary>
    public static ICatalogProviderEpisodeEntry? CurrentEpisode => EpisodeFlowStateHelper.CurrentEpisode;

    /// <summary>Whether an episode plays, or is about to.</summary>
    public static bool CanComplete => HubFlow.Instance.CurrentFlowState is LoadingEpisodeFlowState or PlayingEpisodeFlowState;

    /// <summary>Cancels the episode's main task, as soon as it runs. What follows is up to its content.</summary>
    public static async void CompleteCurrentEpisode()
    {
        if (CurrentEpisode is not { } episode || !CanComplete) return;
        HubDebug.Log("DEBUG COMPLETE EPISODE");
        // Stories take leave of what they show, for which they need time.
        if (GameManager.OverrideTimeScale == 0) GameManager.OverrideTimeScale = 1;
        while (FindMainTask(episode) is null)
        {
            await HubAsyncUtil.NextFrame();
            if (CurrentEpisode != episode || !CanComplete) return;
        }

        if (GameManager.UX is not { Manager: { } events } ux) return;
        var end = new EventHandlerObj(events);
        end.SetEventCallback(async (_, happened) =>
        {
            if (happened is not NamedEvent named || !named.Names.Contains(EpisodeEvents.EpisodeEndEventName)) return;
            HubDebug.Log("end event");
            for (int frames = 0; frames < 10; frames++) await HubAsyncUtil.NextFrame();
            HubDebug.Log("delete sim");
            end.Cleanup();
        });
        FindIndex(episode)?.Cancel(MainTask);
    }

    /// <param name="prompt">Whether the player is asked first.</param>
    public static void RestartCurrentSeries(bool prompt)
    {
        if (CurrentEpisode is not { } episode) return;
        HubDebug.Log(prompt ? "DEBUG RESTART SERIES with Prompt" : "DEBUG RESTART SERIES, no prompt");
        if (prompt) ReplayHelper.ReplaySeriesWithPrompt(episode);
        else ReplayHelper.ReplaySeries(episode.SeriesEntry);
    }

    private static TaskCollection? FindIndex(ICatalogProviderEpisodeEntry episode) =>
        (episode as IProjectName)?.ProjectName is { Length: > 0 } project ? GameManager.UX?.GetUXSim(project)?.TaskIndex : null;

    private static Task? FindMainTask(ICatalogProviderEpisodeEntry episode) =>
        FindIndex(episode)?.Tasks.GetValueOrDefault(MainTask)?.FirstOrDefault(static task => task.State == TaskState.Active);
}
