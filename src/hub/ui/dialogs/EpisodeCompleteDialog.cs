using CV.Hub.App.FlowStates.Episode.Common;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces;
using CV.Hub.Core.Flow;

namespace CV.Hub.UI;

/// <summary>The end of a chapter: what comes next, and the way back to the catalog.</summary>
public class EpisodeCompleteDialog : HubGenericDialog
{
    public void ShowEntry(ICatalogProviderEpisodeEntry episode) =>
        DisplayEntryUtil.SetEntryAndButtonHandler(SceneObject, ButtonHandler!, episode, episode.GetNextEpisode());

    protected override void WhenWoken()
    {
        base.WhenWoken();
        if (HubFlow.Instance.CurrentFlowState is CompletedEpisodeFlowState { EpisodeEntry: { } episode }) ShowEntry(episode);
    }
}
