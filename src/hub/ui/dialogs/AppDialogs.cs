using CV.Praxel;
using Stage.UI;

namespace CV.Hub.UI;

/// <summary>The program's name, while the player signs in.</summary>
public class HubAuthLandingDialog : HubGenericDialog;

/// <summary>This version of the program is too old for its servers.</summary>
public class HubForceUpdateDialog : HubGenericDialog
{
    public void GoToStore() => GameManager.OpenAppStoreURL();
}

/// <summary>The way to the main pages, at the foot of a tall window.</summary>
public class HubBottomBarDialog : HubGenericDialog;

/// <summary>Where the player gets help.</summary>
public class HubReportABugDialog : HubGenericDialog
{
    public Button? CancelButton, SubmitButton;

    protected override void WhenWoken()
    {
        base.WhenWoken();
        CancelButton?.OnClick.Add(End);
        SubmitButton?.OnClick.Add(End);
    }

    private void End() => UIManager.Instance?.ReleaseDialog(this);
}
