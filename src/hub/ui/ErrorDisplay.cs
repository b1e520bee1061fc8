using System;
using CV.Core;
using CV.Praxel;
using Stage;

namespace CV.Hub.Core.UI;

/// <summary>Tells the player that something has failed.</summary>
public static class ErrorDisplay
{
    /// <param name="callbackAction">Runs when the player has read it.</param>
    public static void ShowErrorDialogWithActionButton(LyrraErrorCodes errorCode, Action? callbackAction, string? description) =>
        Show(errorCode, MessageBox.ButtonState.Ok, callbackAction, description);

    /// <summary>The program doesn't go on after it.</summary>
    public static void ShowNonDismissibleErrorDialog(LyrraErrorCodes errorCode, string? description = null) =>
        Show(errorCode, MessageBox.ButtonState.None, null, description);

    private static void Show(LyrraErrorCodes code, MessageBox.ButtonState buttons, Action? action, string? description)
    {
        Log.Error($"Displaying error for {code}, messageOverride: {description}");
        UIManager.Instance?.ShowMessageBox(new MessageBox.SetupState
        {
            ButtonState = buttons, TitleString = BuiltInStrings.Instance.ERROR, OkCallback = action, CloseButton = false,
            MessageString = string.IsNullOrEmpty(description) ? BuiltInStrings.Instance.SOMETHING_BAD_HAPPENED : description,
            DisableHardwareBackButton = buttons == MessageBox.ButtonState.None,
        });
    }
}

/// <summary>Players and support know these numbers.</summary>
public enum LyrraErrorCodes
{
    FatalSessionStartError = 10010,
    FatalError = 11000,
}
