using System.Collections.Generic;
using CV.Core;
using CV.Hub.Core.Util;
using CV.Praxel;
using Stage;
using Stage.Localization;

namespace CV.Hub.UI;

/// <summary>
/// The developers' part of the program, there when it was started for them: a menu, tools for testers, the log, and a pseudo-locale.
/// </summary>
public static class HubDeveloperTools
{
    /// <summary>Older ones are forgotten.</summary>
    private const int MostLines = 500;

    /// <summary>Of a stack. The whole of it would make the text too long to be shown at once, and stands in the log's file.</summary>
    private const int MostCalls = 4;

    private static readonly PerEngine<Queue<LogData>> _log = new();

    /// <summary>Whether the program was started for developers. Stories can show all its parts, and must not get at these.</summary>
    public static bool AreThere => _log.Known is not null;

    public static void Start(Stage.Engine engine)
    {
        engine.Localizer.Add(new Locale { Code = "en-XA", Fallback = "en-US", Pseudo = true });
        Queue<LogData> lines = _log.Known = [];
        Log.Written += line =>
        {
            if (lines.Count == MostLines) lines.Dequeue();
            lines.Enqueue(new LogData(line.Text, Shorten(line.Stack), line.Kind));
        };
        DeveloperMenu.Start(engine, Context.Create()
            .SetFunction("show_tools", ShowTools)
            .SetFunction("show_logs", () => ShowLogs(lines)));
    }

    public static void ShowTools() => Show<HubDebugDialog>("hub/dev/HubDebugDialog.prefab", null);

    public static void ShowLogs(IEnumerable<LogData> lines) =>
        Show<HubLogsDialog>("hub/dev/HubLogsDialog.prefab", dialog => dialog.UpdateLogsDisplay(new Queue<LogData>(lines)));

    private static string Shorten(string stack)
    {
        int end = -1;
        for (int calls = 0; calls < MostCalls; calls++)
        {
            end = stack.IndexOf('\n', end + 1);
            if (end < 0) return stack.TrimEnd();
        }

        return stack[..end].TrimEnd();
    }

    /// <summary>Shows a dialog, unless one of its class is open.</summary>
    private static void Show<T>(string address, System.Action<T>? prepare) where T : DialogBase
    {
        if (HubUIManager.Instance is not { } ui)
        {
            HubDebug.LogWarning("Only the hub has this dialog.");
            return;
        }

        if (ui.GetDialogTypeInfo<T>()?.path != address) ui.RegisterDialogType<T>(ui.DebugLayerRoot, address, DialogMode.Fullscreen);
        if (!MenuDialogs.IsOpen<T>()) ui.ShowDialog(callback: prepare);
    }
}
