using System;
using System.Threading.Tasks;
using CV.Hub.Core.Util;
using CV.Praxel;

namespace CV.Hub.UI;

using Task = System.Threading.Tasks.Task;

/// <summary>Tells the player that something has failed, in the words that the hub's table has for it.</summary>
public static class ErrorDisplay
{
    public const string DEFAULT_ERROR_LOC_KEY = "hub_fatal_error";

    /// <summary>Follows the key of the title.</summary>
    public const string LOC_KEY_DESCRIPTION_SUFFIX = "_desc";

    /// <summary>Seconds from one try to the next.</summary>
    private const float RetryDelay = 10;

    /// <param name="isDismissible">False for an error that the program doesn't go on after.</param>
    /// <param name="callbackAction">Runs when the player has read it.</param>
    /// <param name="messageOverride">Takes the place of what the table says. The title is then the template's own.</param>
    public static void ShowErrorDialog(LyrraErrorCodes errorCode, bool isDismissible, Action? callbackAction = null, string? messageOverride = null) =>
        Show(errorCode, isDismissible, callbackAction, messageOverride);

    public static void ShowErrorDialogWithCustomMessage(LyrraErrorCodes errorCode, string? description, bool isDismissible) =>
        ShowErrorDialog(errorCode, isDismissible, null, description);

    public static void ShowErrorDialogWithActionButton(LyrraErrorCodes errorCode, Action? callbackAction, string? description) =>
        ShowErrorDialog(errorCode, true, callbackAction, description);

    public static void ShowNonDismissibleErrorDialog(LyrraErrorCodes errorCode, string? description = null) =>
        ShowErrorDialog(errorCode, false, null, description);

    /// <summary>Shows an error that the player can't put right, until what has failed works: it is tried again and again.</summary>
    public static async Task ShowUntil(LyrraErrorCodes errorCode, Func<Task<bool>> tryAgain)
    {
        DialogBase? shown = null;
        bool isOver = false;
        Show(errorCode, false, null, null, dialog =>
        {
            shown = dialog;
            (dialog as HubErrorDialog)?.retryNotice?.SetActive(true);
            if (isOver) UIManager.Instance?.ReleaseDialog(dialog);
        });
        do await HubAsyncUtil.Until(static () => false, RetryDelay);
        while (!await Works());
        isOver = true;
        if (shown is { IsAlive: true }) UIManager.Instance?.ReleaseDialog(shown);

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

    /// <returns>Over once the player has read it. None for programs without a hub.</returns>
    internal static DialogRequest? Show(
        LyrraErrorCodes code, bool isDismissible, Action? action, string? text, Action<DialogBase>? whenShown = null)
    {
        HubDebug.LogError($"Displaying error for {code}, messageOverride: {text}", true);
        Telemetry.Publish("error_displayed", TelemetryScope.Corvane, "error_code", code.ToString(), "error_override_message", text);
        if (HubUIManager.Instance is not { } hub)
        {
            ShowMessageBox(isDismissible, action, text, whenShown);
            return null;
        }

        return hub.RequestDialog<HubErrorDialog>(callback: (dialog, _) => dialog.PreShow(() =>
        {
            FillTexts(dialog, code, text);
            FillButton(dialog, isDismissible, action);
            dialog.Show();
            whenShown?.Invoke(dialog);
        }));
    }

    /// <summary>Shows the error in a program without a hub.</summary>
    private static void ShowMessageBox(bool isDismissible, Action? action, string? text, Action<DialogBase>? whenShown) =>
        UIManager.Instance?.ShowMessageBox(new MessageBox.SetupState
        {
            ButtonState = isDismissible ? MessageBox.ButtonState.Ok : MessageBox.ButtonState.None, OkCallback = action, CloseButton = false,
            TitleString = BuiltInStrings.Instance.ERROR, MessageString = string.IsNullOrEmpty(text) ? BuiltInStrings.Instance.SOMETHING_BAD_HAPPENED : text,
            DisableHardwareBackButton = !isDismissible,
        }, whenShown);

    private static void FillTexts(HubErrorDialog dialog, LyrraErrorCodes code, string? text)
    {
        if (!string.IsNullOrEmpty(text))
        {
            if (dialog.LocDescriptionText?.TargetTextObject is not { } label) return;
            // The text may come from a server: markup in it is shown as it stands.
            label.RichText = false;
            label.Text = text;
            return;
        }

        string key = KeyOf(code);
        dialog.LocTitleText?.ManuallyLocalize(key);
        dialog.LocDescriptionText?.ManuallyLocalize(key + LOC_KEY_DESCRIPTION_SUFFIX);
    }

    private static void FillButton(HubErrorDialog dialog, bool isDismissible, Action? action)
    {
        if (dialog.OkButton is not { IsAlive: true } button) return;
        button.SceneObject.SetActive(isDismissible);
        if (!isDismissible) return;
        if (action is not null) button.OnClick.Add(action);
        button.OnClick.Add(() => UIManager.Instance?.ReleaseDialog(dialog));
    }

    private static string KeyOf(LyrraErrorCodes code) => code switch
    {
        LyrraErrorCodes.FatalNetworkError => "hub_fatal_network_error",
        LyrraErrorCodes.FatalSessionStartError => "hub_fatal_session_start_error",
        LyrraErrorCodes.FatalDownloadContentError => "hub_fatal_download_content_error",
        LyrraErrorCodes.FatalGameConfigError => "hub_fatal_game_config_error",
        LyrraErrorCodes.FatalSimError => "hub_fatal_sim_error",
        LyrraErrorCodes.FatalUIError => "hub_fatal_ui_error",
        LyrraErrorCodes.FatalServerConfigError => "hub_fatal_server_config_error",
        LyrraErrorCodes.CriticalEpisodeLoadError => "hub_critical_episode_load_error",
        LyrraErrorCodes.CriticalLocalizationInitError => "hub_critical_localization_init_error",
        _ => DEFAULT_ERROR_LOC_KEY,
    };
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
