using CV.Hub.Core.Managers.Message;
using CV.Hub.Core.Util;

namespace CV.Hub.UI;

public class OverrideLocalNotificationTimeSpanButton : DebugButtonTool
{
    protected override void Run()
    {
        HubDebug.LogWarning("Overriding the time to fire Local Notifications");
        MessageManager.Instance?.OverrideLocalNotificationTimeSpan();
    }
}
