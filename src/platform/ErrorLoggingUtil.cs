using CV.Hub.Core.DataProviders.CVOrmelle;

namespace CV.Hub.Core.Util;

/// <summary>Leaves notes for the crash reports of the publisher's platform, where there is one.</summary>
public static class ErrorLoggingUtil
{
    public static void SetErrorLoggingBreadcrumb(string? message, bool logMessage = false)
    {
        if (logMessage) Stage.Log.Info($"Setting breadcrumb message: {message}");
        CVOrmelleManager.SDK.LeaveBreadcrumb(message ?? "");
    }
}
