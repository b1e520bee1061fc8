using CV.Hub.App.FlowStates.Episode.Common;
using CV.Hub.Core;
using CV.Hub.Core.Flow;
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
}

/// <summary>The settings over a story.</summary>
public class GlobalStorySettingsDialog : HubGenericDialog
{
    public CVButton? closeButton, localizationSettingsButton;

    private HubConfirmDialog? confirmDialog;

    public void HandleNavigateCancel() => UIManager.Instance?.ReleaseDialog(this);

    /// <summary>A story keeps the language that it began with: the player has to leave it first.</summary>
    public void HandleLocalizationSettingsClicked() => MenuDialogs.Ask(
        "hub/ui/Dialogs/Menus/GlobalStory/Confirm_ExitStory_ForSetting.prefab", new HubConfirmDialogSetup { Confirm = ExitStory }, question => confirmDialog = question);

    protected override void WhenWoken()
    {
        base.WhenWoken();
        closeButton?.OnClick.Add(HandleNavigateCancel);
        localizationSettingsButton?.OnClick.Add(HandleLocalizationSettingsClicked);
    }

    private void ExitStory()
    {
        if (HubFlow.Instance.CurrentFlowState is not BaseEpisodeFlowState { EpisodeEntry: { } episode } || UIManager.Instance is not { } ui) return;
        ui.ReleaseDialog(confirmDialog);
        ui.ReleaseDialog(this);
        ui.ReleaseDialog(ui.GetDialogTypeInfo<GlobalStoryMenuDialog>()?.requests.Find(static request => request.dialog is not null)?.dialog);
        EpisodeFlowStateHelper.ExitToHub(episode);
    }
}

/// <summary>The same languages, with a look that fits over a story.</summary>
public class GlobalStoryLocSettingsDialog : HubLocSettingsDialog;
