using System.Collections.Generic;
using CV.Praxel;
using CV.Praxel.Helpshift;
using Quorrel.UI;

namespace CV.Hub.UI;

/// <summary>The menu over a story.</summary>
public class GlobalStoryMenuDialog : HubGenericDialog
{
    public const string Address = "hub/ui/Dialogs/Menus/GlobalStory/GlobalStoryMenu_Main.prefab";

    /// <summary>All but the settings and the help close the menu. What else they do, their paths say.</summary>
    public CVButton? closeButton, backgroundButton, exitStoryButton, settingsButton, reportABugButton;

    /// <summary>By default the one of the scene.</summary>
    public HelpshiftConnector? help;

    private readonly List<CVTypewriter> _typewriters = [];

    public void CloseDialog() => UIManager.Instance?.ReleaseDialog(this);

    public void HandleSettingsClicked() => MenuDialogs.Show<GlobalStorySettingsDialog>();

    public void HandleReportABugClicked() => MenuDialogs.ShowHelp(help);

    protected override void WhenWoken()
    {
        base.WhenWoken();
        closeButton?.OnClick.Add(CloseDialog);
        backgroundButton?.OnClick.Add(CloseDialog);
        exitStoryButton?.OnClick.Add(CloseDialog);
        settingsButton?.OnClick.Add(HandleSettingsClicked);
        reportABugButton?.OnClick.Add(HandleReportABugClicked);
    }

    /// <summary>Nothing is written and spoken unseen: a line is there in full when the player comes back to it.</summary>
    protected override void EachFrame()
    {
        base.EachFrame();
        _typewriters.Clear();
        Stage.Engine.Current.Scenes.FindAll(_typewriters);
        foreach (CVTypewriter typewriter in _typewriters)
        {
            if (!typewriter.Done) typewriter.SkipTypewriter();
        }
    }
}
