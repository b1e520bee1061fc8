using CV.Hub.Core.Util;
using CV.Praxel;

namespace CV.Hub.UI;

public class RestartAppButton : DebugButtonTool
{
    protected override void Run()
    {
        HubDebug.LogWarning("RESTART APP");
        GameManager.Reset();
    }
}
