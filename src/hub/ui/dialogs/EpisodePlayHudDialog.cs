using System.Collections.Generic;
using CV.Praxel;
using Quorrel.UI;
using Stage;
using Stage.Input;
using Stage.UI;

namespace CV.Hub.UI;

/// <summary>Leads to the menu while an episode plays.</summary>
public class EpisodePlayHudDialog : HubGenericDialog
{
    public CVButton? menuButton;

    private readonly List<SceneObject> _childrenPendingActive = [];
    private readonly List<Hit> _hits = [];

    /// <summary>Whether the menu's button is held down, and whether the input went off meanwhile, so that the button never hears of the click.</summary>
    private bool _isHeld, _isMissed;

    /// <summary>Shows the parts that have waited until the story can be seen.</summary>
    public override void OnShow()
    {
        base.OnShow();
        _isHeld = _isMissed = false;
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

    /// <summary>
    /// A press that meets a dialog on its way in or out counts as soon as that is over. Chapters begin with several of them, behind the loading
    /// screen that fades away.
    /// </summary>
    protected override void EachFrame()
    {
        base.EachFrame();
        if (menuButton is not { IsAlive: true } button || UIManager.Instance?.CurrentEventSystem is not { } input) return;
        bool isReleased = false;
        foreach (Touch touch in Touches.All)
        {
            if (touch.Phase == TouchPhase.Began) _isHeld = IsOver(button, input, touch);
            isReleased |= touch.IsOver;
        }

        _isMissed |= _isHeld && !input.Enabled;
        if (isReleased) _isHeld = false;
        if (!_isMissed || !input.Enabled) return;
        _isHeld = _isMissed = false;
        button.Press();
    }

    private bool IsOver(CVButton button, EventSystem input, Touch touch)
    {
        _hits.Clear();
        input.FindHits(touch.Position, _hits);
        return _hits is [{ Object: { } hit }, ..] && hit.GetAbove<Button>() == button;
    }
}
