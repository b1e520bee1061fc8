namespace CV.Hub.Core.Util;

/// <summary>The hub's lines in the log. Each can also be a note for the next crash report.</summary>
public static class HubDebug
{
    public static void Log(string? value, bool breadCrumb = false) => Stage.Log.Info(Line(value, breadCrumb));

    public static void LogWarning(string? value, bool breadCrumb = false) => Stage.Log.Warning(Line(value, breadCrumb));

    public static void LogError(string? value, bool breadCrumb = false) => Stage.Log.Error(Line(value, breadCrumb));

    private static string Line(string? value, bool breadCrumb)
    {
        if (breadCrumb) ErrorLoggingUtil.SetErrorLoggingBreadcrumb(value);
        return $"HUB: {value}";
    }
}
