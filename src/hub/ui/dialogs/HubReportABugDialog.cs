using CV.Praxel;
using Stage.UI;

namespace CV.Hub.UI;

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
