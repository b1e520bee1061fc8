using System;
using CV.Core;

namespace CV.Hub.Core.Util;

/// <summary>The hub's lines in the log, from any thread. Each can also be a note for the next crash report. Writing one never fails.</summary>
public static class HubDebug
{
    private static int _logChannel;

    public static bool IsInitialized { get; private set; }

    /// <summary>The number of the hub's own channel, for tools.</summary>
    public static int LogChannel
    {
        get
        {
            Initialize();
            return _logChannel;
        }
    }

    public static void Initialize()
    {
        if (IsInitialized) return;
        Try(static () => _logChannel = CVDebug.AddLogChannel("Hub"));
        IsInitialized = true;
    }

    public static void Cleanup() => (_logChannel, IsInitialized) = (0, false);

    public static void Log(string? value, bool breadCrumb = false) => Write(Stage.Log.Info, value, breadCrumb);

    public static void LogWarning(string? value, bool breadCrumb = false) => Write(Stage.Log.Warning, value, breadCrumb);

    public static void LogError(string? value, bool breadCrumb = false) => Write(Stage.Log.Error, value, breadCrumb);

    public static void Breadcrumb(string? value) => Try(() => ErrorLoggingUtil.SetErrorLoggingBreadcrumb(value));

    private static void Write(Action<string> write, string? value, bool breadCrumb)
    {
        if (breadCrumb) Breadcrumb(value);
        Try(() => write($"HUB: {value}"));
    }

    private static void Try(Action action)
    {
        try
        {
            action();
        }
        catch (Exception)
        {
            // A log that can't be written must not end what it tells of.
        }
    }
}
