namespace CV.Hub.UI;

public class ShowFPSButton : DebugButtonTool
{
    protected override void Run() => HubUIManager.Instance?.FPSTracker?.ToggleDisplay();
}
