using System.Collections.Generic;
using System.Linq;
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
        DeveloperMenu menu = null!;
        menu = DeveloperMenu.Start(engine, Context.Create()
            .SetFunction("show_tools", () => Show(ShowTools))
            .SetFunction("show_logs", () => Show(() => ShowLogs(lines))));

        void Show(System.Action page)
        {
            if (UIManager.Instance is null)
            {
                Log.Warning("This scene has no place for dialogs.");
                return;
            }

            menu.Close();
            page();
        }
    }

    /// <summary>In front of what is there, also of an error that can't be closed. What the tools open comes to lie in front of them.</summary>
    public static void ShowTools()
    {
        if (HubUIManager.Instance is not { } ui)
        {
            UIManager.Instance?.ShowMessageBox(new MessageBox.SetupState
            {
                TitleString = "Tools for testers", MessageString = "They belong to the catalog: start the program without --without-hub.",
            });
            return;
        }

        ui.ReleaseDialog(ui.GetTopDialog<HubLogsDialog>());
        bool isCovered = ui.TopLayerRoot!.Children.Any(static child => child.SceneObject.Get<DialogBase>() is { IsShowing: true });
        // A question of theirs stays in front of them.
        if (isCovered || !MenuDialogs.IsOpen<HubDebugDialog>())
            Show<HubDebugDialog>(ui, "hub/dev/HubDebugDialog.prefab", isCovered ? ui.TopLayerRoot : ui.MenuLayerRoot, null);
    }

    /// <summary>In front of everything.</summary>
    public static void ShowLogs(IEnumerable<LogData> lines)
    {
        if (UIManager.Instance is not { } ui) return;
        Show<HubLogsDialog>(
            ui, "hub/dev/HubLogsDialog.prefab", (ui as HubUIManager)?.DebugLayerRoot ?? ui.TopLayerRoot,
            dialog => dialog.UpdateLogsDisplay(new Queue<LogData>(lines)));
    }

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

    /// <summary>Shows a dialog, or brings the one of its class that is open to the front.</summary>
    private static void Show<T>(UIManager ui, string address, Transform? layer, System.Action<T>? prepare) where T : DialogBase
    {
        if (ui.GetDialogTypeInfo<T>()?.path != address) ui.RegisterDialogType<T>(layer, address, DialogMode.Fullscreen);
        if (!MenuDialogs.IsOpen<T>()) ui.ShowDialog<T>(callback: Place);
        else if (ui.GetTopDialog<T>() is { } open) Place(open);

        void Place(T dialog)
        {
            dialog.Transform.SetParent(layer, keepWorld: false);
            dialog.Transform.SiblingIndex = int.MaxValue;
            prepare?.Invoke(dialog);
        }
    }
}
