using System.Linq;
using CV.Core;
using CV.Hub.App.FlowStates.Episode.Common;
using CV.Hub.Core;
using CV.Hub.Core.DataProviders.Catalog;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces.Properties;
using CV.Hub.Core.Flow;
using CV.Hub.Core.Util;
using CV.Praxel;
using Lyrra.Source.Hub.Util;
using Stage;
using Stage.UI;

namespace CV.Hub.UI;

/// <summary>Ends or repeats what is played.</summary>
public class ContentPanel : DebugElement
{
    public Button? CompleteEpisodeButton, ReplaySeriesButton;

    private ICatalogProviderEpisodeEntry? _playingEpisode;

    public override void Initialize(IDebugDialog debugDialog, string? label)
    {
        base.Initialize(debugDialog, label);
        if (HubFlow.Instance.CurrentFlowState is PlayingEpisodeFlowState playing) _playingEpisode = playing.EpisodeEntry;
        Offer(CompleteEpisodeButton, HubDebugUtil.CompleteCurrentEpisode);
        Offer(ReplaySeriesButton, static () => HubDebugUtil.RestartCurrentSeries(true));
    }

    private static void Offer(Button? button, System.Action action)
    {
        if (button is not { IsAlive: true }) return;
        button.SceneObject.SetActive(HubDebugUtil.CurrentEpisode is not null);
        button.OnClick.Add(action);
    }
}

public static class HubDebugUtil
{
    private const string EndEvent = "episode_end";

    /// <summary>None outside of episodes.</summary>
    public static ICatalogProviderEpisodeEntry? CurrentEpisode => (HubFlow.Instance.CurrentFlowState as IEpisodeFlowState)?.EpisodeEntry;

    /// <summary>Cancels the episode's main task. What follows is up to its content.</summary>
    public static void CompleteCurrentEpisode()
    {
        if (CurrentEpisode is not { } episode || GameManager.UX is not { Manager: { } events } ux) return;
        HubDebug.Log("DEBUG COMPLETE EPISODE");
        var end = new EventHandlerObj(events);
        end.SetEventCallback(async (_, event_) =>
        {
            if (event_ is not NamedEvent named || !named.Names.Contains(EndEvent)) return;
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

/// <summary>Takes the catalog as it comes from the server.</summary>
public interface IDebugCatalogHandler
{
    void HandleCatalog(ICatalogProviderRootEntry? root);
}

/// <summary>Gives the catalog to all handlers below its object.</summary>
public class DebugCatalogManager : ScriptBehaviour
{
    private ICatalogProviderRootEntry? _catalog;
    private Routine? loadingCoroutine;

    public void HandleCatalog(ICatalogProviderRootEntry? root)
    {
        if (!IsAlive) return;
        _catalog = root;
        System.Collections.Generic.List<IDebugCatalogHandler> handlers = [];
        SceneObject.GetAllBelow(handlers);
        foreach (IDebugCatalogHandler handler in handlers) handler.HandleCatalog(_catalog);
    }

    public void StopLoading()
    {
        if (loadingCoroutine is { } running) StopRoutine(running);
        loadingCoroutine = null;
    }

    protected override void WhenStarted() => loadingCoroutine = StartRoutine(Load());

    protected override void WhenDestroyed() => StopLoading();

    private System.Collections.IEnumerator Load()
    {
        while (CatalogProvider.Instance is null) yield return null;
        CatalogProvider.Instance.GetCatalog(HandleCatalog, false);
    }
}

/// <summary>Marks the place for test input in content. It does nothing by itself.</summary>
public class HubDebugInput : ScriptBehaviour;
