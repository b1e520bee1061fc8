using CV.Hub.Behaviours.ActionPaths;
using CV.Hub.Core.ActionPaths;
using CV.Praxel.Helpshift;
using Quorrel.UI;

namespace CV.Hub.UI;

public class HubSettingsDialog : HubGenericDialog
{
    /// <summary>Empty where the button has a path: each press would lead back twice.</summary>
    public CVButton? cancelButton;

    public CVButton? localizationSettingsButton, reportABugButton;

    /// <summary>By default the one of the scene.</summary>
    public HelpshiftConnector? help;

    public void HandleNavigateCancel() => HubActionPathButtonHandler.HandleActionPath(
        ActionPathConstants.CreatePath(ActionPathConstants.Navigate, ActionPathConstants.NavigatePaths.Back), null, cancelButton?.SceneObject.Name);

    public void ShowReportBugMenu() => MenuDialogs.ShowHelp(help);

    protected override void WhenWoken()
    {
        base.WhenWoken();
        cancelButton?.OnClick.Add(HandleNavigateCancel);
        localizationSettingsButton?.OnClick.Add(static () => MenuDialogs.Show<HubLocSettingsDialog>());
        reportABugButton?.OnClick.Add(ShowReportBugMenu);
    }
}
