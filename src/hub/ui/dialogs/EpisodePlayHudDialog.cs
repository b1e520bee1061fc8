using System.Collections.Generic;
using Quorrel.UI;
using Stage;

namespace CV.Hub.UI;

/// <summary>Leads to the menu while an episode plays.</summary>
public class EpisodePlayHudDialog : HubGenericDialog
{
    public CVButton? menuButton;

    private readonly List<SceneObject> _childrenPendingActive = [];

    /// <summary>Shows the parts that have waited until the story can be seen.</summary>
    public override void OnShow()
    {
        base.OnShow();
        foreach (SceneObject child in _childrenPendingActive) child.SetActive(true);
        _childrenPendingActive.Clear();
    }

    protected override void WhenWoken()
    {
        base.WhenWoken();
        menuButton?.OnClick.Add(static () => MenuDialogs.Show<GlobalStoryMenuDialog>());
    }

    protected override void WhenStarted()
    {
        base.WhenStarted();
        foreach (Transform child in (Transform[])[.. Transform.Children])
        {
            if (!child.SceneObject.IsActive) continue;
            child.SceneObject.SetActive(false);
            _childrenPendingActive.Add(child.SceneObject);
        }
    }
}
