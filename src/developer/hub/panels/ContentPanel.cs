using CV.Hub.App.FlowStates.Episode.Common;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces;
using CV.Hub.Core.Flow;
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
        // One that is over stays the current episode until the player goes on.
        Offer(CompleteEpisodeButton, HubDebugUtil.CanComplete, HubDebugUtil.CompleteCurrentEpisode);
        Offer(ReplaySeriesButton, HubDebugUtil.CurrentEpisode is not null, static () => HubDebugUtil.RestartCurrentSeries(true));
    }

    private static void Offer(Button? button, bool isUseful, System.Action action)
    {
        if (button is not { IsAlive: true }) return;
        button.SceneObject.SetActive(isUseful);
        button.OnClick.Add(action);
    }
}
