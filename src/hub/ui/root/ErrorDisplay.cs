using System;
using System.Threading.Tasks;
using CV.Core;
using CV.Hub.Core.Util;
using CV.Praxel;
using Stage;

namespace CV.Hub.UI;

using Task = System.Threading.Tasks.Task;

/// <summary>Tells the player that something has failed.</summary>
public static class ErrorDisplay
{
    /// <summary>Seconds from one try to the next.</summary>
    private const float RetryDelay = 10;

    /// <param name="isDismissible">False for an error that the program doesn't go on after.</param>
    /// <param name="callbackAction">Runs when the player has read it.</param>
    /// <param name="messageOverride">Takes the place of what the table says.</param>
    public static void ShowErrorDialog(LyrraErrorCodes errorCode, bool isDismissible, Action? callbackAction = null, string? messageOverride = null) =>
        Show(errorCode, isDismissible ? MessageBox.ButtonState.Ok : MessageBox.ButtonState.None, callbackAction, messageOverride);

    public static void ShowErrorDialogWithCustomMessage(LyrraErrorCodes errorCode, string? description, bool isDismissible) =>
        ShowErrorDialog(errorCode, isDismissible, null, description);

    /// <param name="callbackAction">Runs when the player has read it.</param>
    public static void ShowErrorDialogWithActionButton(LyrraErrorCodes errorCode, Action? callbackAction, string? description) =>
        Show(errorCode, MessageBox.ButtonState.Ok, callbackAction, description);

    /// <summary>The program doesn't go on after it.</summary>
    public static void ShowNonDismissibleErrorDialog(LyrraErrorCodes errorCode, string? description = null) =>
        Show(errorCode, MessageBox.ButtonState.None, null, description);

    /// <summary>Shows an error that the player can't put right, until what has failed works: it is tried again and again.</summary>
    public static async Task ShowUntil(LyrraErrorCodes errorCode, Func<Task<bool>> tryAgain)
    {
        MessageBox? shown = null;
        bool isOver = false;
        Show(errorCode, MessageBox.ButtonState.None, null, null, dialog =>
        {
            if (isOver) dialog.DoClose();
            else shown = dialog;
        });
        do await HubAsyncUtil.Until(static () => false, RetryDelay);
        while (!await Works());
        isOver = true;
        if (shown is { IsAlive: true }) shown.DoClose();

        async Task<bool> Works()
        {
            try
            {
                return await tryAgain();
            }
            catch (Exception error)
            {
                HubDebug.LogError(error.ToString(), true);
                return false;
            }
        }
    }

    private static void Show(
        LyrraErrorCodes code, MessageBox.ButtonState buttons, Action? action, string? description, Action<MessageBox>? whenShown = null)
    {
        Log.Error($"Displaying error for {code}, messageOverride: {description}");
        (LocalizedString? title, LocalizedString? text) = code == LyrraErrorCodes.FatalNetworkError
            ? (new LocalizedString("hub_fatal_network_error"), new LocalizedString("hub_fatal_network_error_desc"))
            : (BuiltInStrings.Instance.ERROR, BuiltInStrings.Instance.SOMETHING_BAD_HAPPENED);
        UIManager.Instance?.ShowMessageBox(new MessageBox.SetupState
        {
            ButtonState = buttons, TitleString = title, OkCallback = action, CloseButton = false,
            MessageString = string.IsNullOrEmpty(description) ? text : description,
            DisableHardwareBackButton = buttons == MessageBox.ButtonState.None,
        }, whenShown);
    }
}

/// <summary>Players and support know these numbers, telemetry the names.</summary>
public enum LyrraErrorCodes
{
    FatalNetworkError = 10000,
    FatalSessionStartError = 10010,
    FatalDownloadContentError = 10030,
    FatalGameConfigError = 10040,
    FatalSimError = 10050,
    FatalUIError = 10060,
    FatalError = 11000,
    FatalServerConfigError = 11010,
    CriticalEpisodeLoadError = 12000,
    CriticalLocalizationInitError = 12010,
    AddressablesLoadError = 50000,
}
