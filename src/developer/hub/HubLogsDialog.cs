using System.Collections.Generic;
using System.Linq;
using System.Text;
using CV.Praxel;
using Quorrel.UI;
using Stage;
using Stage.Text;
using Stage.UI;

namespace CV.Hub.UI;

/// <summary>A line of the log, as the dialog keeps it.</summary>
public sealed class LogData(string logString, string stackTrace, LogKind type)
{
    public LogKind Type { get; } = type;

    public string LogString { get; } = logString;

    public string StackTrace { get; } = stackTrace;
}

/// <summary>Shows the program's log, the newest entry first.</summary>
public class HubLogsDialog : DialogBase
{
    public const string ERROR_COLOR = "<color=#9F0000>";
    public const string WARNING_COLOR = "<color=#FFFC00>";
    public const string END_COLOR = "</color>";

    public Button? closeButton;
    public Toggle? DebugLogsToggle, WarningLogsToggle, ErrorLogsToggle;
    public MeshText? LogTextArea;

    public Queue<LogData>? LastUsedData { get; private set; }

    /// <param name="logs">In the order in which they came. Without it the text goes.</param>
    public void UpdateLogsDisplay(Queue<LogData>? logs)
    {
        if (logs is not null) LastUsedData = logs;
        if (LogTextArea is not { IsAlive: true } area) return;
        var text = new StringBuilder();
        foreach (LogData line in logs?.Reverse() ?? [])
        {
            (Toggle? toggle, string? colour) = line.Type switch
            {
                LogKind.Log => (DebugLogsToggle, null),
                LogKind.Warning => (WarningLogsToggle, WARNING_COLOR),
                _ => (ErrorLogsToggle, ERROR_COLOR),
            };
            if (toggle is not { Value: true }) continue;
            if (colour is null) text.Append(line.LogString);
            else text.Append(colour).Append(line.LogString).Append('\n').Append(line.StackTrace).Append(END_COLOR);
            text.Append("\n\n");
        }

        area.Text = text.ToString();
    }

    public void UpdateLogsWithPreviousData() => UpdateLogsDisplay(LastUsedData);

    public override void Cleanup()
    {
        closeButton?.OnClick.Remove(Release);
        base.Cleanup();
    }

    protected override void WhenStarted()
    {
        base.WhenStarted();
        closeButton?.OnClick.Add(Release);
        foreach (Toggle? toggle in (Toggle?[])[DebugLogsToggle, WarningLogsToggle, ErrorLogsToggle]) toggle?.OnChange.Add(_ => UpdateLogsWithPreviousData());
    }

    private void Release() => UIManager.Instance?.ReleaseDialog(this);
}

/// <summary>A button for content that shows the log. It has no action of its own.</summary>
public class ShowLogsButton : CVButton;
