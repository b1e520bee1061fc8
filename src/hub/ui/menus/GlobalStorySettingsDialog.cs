using CV.Hub.App.FlowStates.Episode.Common;
using CV.Hub.Core;
using CV.Hub.Core.Flow;
using CV.Praxel;
using Quorrel.UI;

namespace CV.Hub.UI;

/// <summary>The settings over a story.</summary>
public class GlobalStorySettingsDialog : HubGenericDialog
{
    public CVButton? closeButton, localizationSettingsButton;

    private HubConfirmDialog? confirmDialog;

    public void HandleNavigateCancel() => UIManager.Instance?.ReleaseDialog(this);

    /// <summary>A story keeps the language that it began with: the player has to leave it first.</summary>
    public void HandleLocalizationSettingsClicked() => MenuDialogs.Ask(
        "hub/ui/Dialogs/Menus/GlobalStory/Confirm_ExitStory_ForSetting.prefab",
        new HubConfirmDialogSetup { Confirm = ExitStory }, question => confirmDialog = question);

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
