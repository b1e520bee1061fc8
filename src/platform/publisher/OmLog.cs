namespace Ormelle;

/// <summary>The bridge's lines of the log. It is also written to a file: no tokens, no contents of saves and no queries of links.</summary>
internal static class OmLog
{
    public static void Log(string message) => Stage.Log.Info(message);

    /// <summary>Links can bring sign-in answers in their queries and fragments.</summary>
    public static string WithoutQuery(string? link) => link?.Split('?', '#')[0] ?? "";
}
