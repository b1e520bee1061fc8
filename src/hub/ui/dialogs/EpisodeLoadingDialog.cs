using Stage.UI;

namespace CV.Hub.UI;

/// <summary>Covers the screen while a chapter loads.</summary>
public class EpisodeLoadingDialog : HubLoadingDialog
{
    /// <summary>
    /// The event with which chapters begin, since nobody sees them earlier. Each dialog publishes one when it goes, under the name of its
    /// class: see <see cref="CV.Praxel.DialogBase.PublishHideDialogEvent"/>. Who plays a chapter without this dialog sends the event itself.
    /// </summary>
    public const string HideEventName = "hide_episode_loading_dialog";

    public override void OnShow()
    {
        TakeHits(true);
        base.OnShow();
    }

    /// <summary>The way to the menu shines through as it fades, and lies open from then on.</summary>
    public override void OnHide()
    {
        TakeHits(false);
        base.OnHide();
    }

    private void TakeHits(bool takes)
    {
        if (SceneObject.Get<CanvasGroup>() is { } group) group.BlocksHits = takes;
    }
}
