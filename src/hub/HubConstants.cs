namespace CV.Hub.Core;

public static class HubConstants
{
    /// <summary>Where players report what is wrong; none yet.</summary>
    public static string? ReportABugUrl => null;
}
