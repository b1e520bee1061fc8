namespace CV.Hub.UI;

public class ShowForceUpdateButton : DebugButtonTool
{
    protected override void Run() => HubUIManager.Instance?.RequestDialog<HubForceUpdateDialog>(callback: static (dialog, _) => dialog.PreShow(dialog.Show));
}
