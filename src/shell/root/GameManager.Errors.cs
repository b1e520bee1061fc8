using System;
using System.Globalization;
using CV.Auth;
using CV.Core;
using CV.Engine;
using CV.Hub.Core.DataProviders.CVOrmelle;
using CV.Hub.UI;
using CV.Ivra;
using CV.Server;
using Stage;

namespace CV.Praxel;

/// <remarks>Errors, and the ways on from there.</remarks>
public partial class GameManager
{
    private static bool _isResetting;

    /// <summary>Whether an error is being reported. Errors that are logged meanwhile would be reported in turn.</summary>
    private static bool _isReporting;

    /// <summary>
    /// Says that the player still has to read why the program has started anew: errors that come meanwhile don't start it anew again. It is the
    /// message's setup state as soon as that is shown.
    /// </summary>
    private static object? _openMessage;

    /// <summary>The open message's text, where there was no user interface to show it.</summary>
    private static string? _waitingMessage;

    /// <summary>Ends what is played and goes back to the title.</summary>
    public static void Reset()
    {
        // A message that is shown ends with all other dialogs.
        _openMessage = _waitingMessage;
        ResetRoot();
    }

    /// <param name="title">Not shown.</param>
    public static void ResetWithMessage(LocalizedString? title, LocalizedString? reason)
    {
        if (_isResetting || _openMessage is not null)
        {
            LeaveBreadcrumb("ResetWithMessage: reset already in progress");
            return;
        }

        _isResetting = true;
        LeaveBreadcrumb("Reset in progress");
        // Read at once: the message's string table may go with the assets.
        string message = $"{reason}";
        RunAll(
            static () => UX?.OnWillReset(),
            RequestManager.ClearRequestQueue,
            static () => RequestManager.PauseRequestQueue = true,
            static () => UIManager.Instance?.CancelAllRequests(),
            AddressablesManager.Cleanup,
            ResetRoot);
        _isResetting = false;
        _openMessage = message;
        if (UIManager.Instance is null) _waitingMessage = message;
        else ShowMessage(message, Reset);
    }

    public static void ResetWithMessage(LocalizedString? reason) => ResetWithMessage(BuiltInStrings.Instance.APP_NAME, reason);

    public static void ResetWithError(LocalizedString? message) => ResetWithMessage(BuiltInStrings.Instance.ERROR, message);

    /// <summary>Reports an error to the developers.</summary>
    /// <param name="reset">Whether the program can't go on and starts anew.</param>
    public static void SendClientException(string exception, bool reset = true)
    {
        if (Session is not { } session)
        {
            Guarded.Run(() => CVOrmelleManager.SDK?.LeaveBreadcrumb(exception));
            return;
        }

        string code = CodeOf(session, exception);
        bool wasReporting = _isReporting;
        _isReporting = true;
        Guarded.Run(() =>
        {
            session.SendClientException(code, exception, reset);
            CVOrmelleManager.SDK?.LeaveBreadcrumb(code);
        });
        _isReporting = wasReporting;
        if (reset) Guarded.Run(() => ResetWithError(DescribeError(code, exception)));
    }

    /// <summary>Something that got an answer of the server has failed.</summary>
    protected void HandleResponseException(Response response, Exception exception)
    {
        Log.Error(exception.ToString());
        if (UX is null || UIManager.Instance is { ShowingTitleDialog: true }) Stage.Engine.Current.Quit();
        else SendClientException($"{nameof(HandleResponseException)}: {exception}");
    }

    protected void OnCreateSessionFailed(Error error)
    {
        LeaveBreadcrumb($"Session creation failed with message: {error.Message}");
        ReEnableDeviceSleep();
        string message = error.Message ?? "";
        if (Session is { } session) session.SendClientException(CodeOf(session, message), message, visible: true);
        if (OnSessionRequestError(message)) return;
        Log.Info($"=======> OnCreateSessionFailed: {message}");
        ErrorDisplay.ShowNonDismissibleErrorDialog(LyrraErrorCodes.FatalSessionStartError);
    }

    /// <summary>Whether the player was told.</summary>
    protected bool OnSessionRequestError(string? message)
    {
        BuiltInStrings texts = BuiltInStrings.Instance;
        switch (message)
        {
            case "InvalidProtodataVersion":
                LeaveBreadcrumb("Session request failed: invalid protodata version");
                ResetWithMessage(texts.PROTODATA_VERSION_OUTDATED_MSG);
                return true;
            case "Unauthorized":
                LeaveBreadcrumb("Session request failed: unauthorized");
                ResetWithError(texts.AUTHENTICATION_FAILED);
                return true;
            case "MaximumAccounts":
                LeaveBreadcrumb("Session request failed: maximum accounts");
                ShowLastMessage(texts.ERROR, texts.MAX_PLAYERS_REACHED);
                return true;
            case "UnsupportedClient":
                ShowUnsupportedClientMessage();
                return true;
        }

        bool isKnown = true;
        if (message?.Contains("555 Unknown") == true)
        {
            LeaveBreadcrumb("Session request failed: unknown error");
            ShowServiceUnavailableMessage();
        }
        else if (message?.Contains("UnsupportedClient") == true)
        {
            LeaveBreadcrumb("Session request failed: unsupported client from default handler");
            ShowUnsupportedClientMessage();
        }
        else isKnown = false;

        LeaveBreadcrumb("Session request failed: unknown error");
        return isKnown;
    }

    /// <summary>The store has a newer program.</summary>
    protected void ShowUnsupportedClientMessage()
    {
        BuiltInStrings texts = BuiltInStrings.Instance;
        ShowLastMessage(texts.UNSUPPORTED_VERSION, texts.VERSION_OUTDATED_MSG, texts.GO_TO_STORE, OpenAppStoreURL);
    }

    protected void ShowServiceUnavailableMessage() =>
        ShowLastMessage(BuiltInStrings.Instance.SERVICE_UNAVAILABLE_TITLE, BuiltInStrings.Instance.SERVICE_UNAVAILABLE_MSG);

    /// <summary>Ends all and logs in again.</summary>
    protected virtual void GameSpecificReset()
    {
        LeaveBreadcrumb("Starting game specific reset");
        RunAll(
            static () => UX?.Reset(),
            GameSpecificOnQuit,
            UIManager.Reset,
            RequestManager.Reset,
            AddressablesManager.Cleanup,
            BundleComp.CancelAllUnpackRequests,
            CVLight.DisableAllLights,
            CVAudioManager.Cleanup,
            GameProtoData.ClearLoadedData,
            CVShaderUtility.ClearShaders,
            static () => OverrideTimeScale = 1,
            StopRoutines,
            static () => (Session, UX) = (null, null),
            CVAuth.Reset,
            CVPluginManager.Reset);
        LeaveBreadcrumb("Game specific reset complete, starting login");
        StartRoutine(Login());
    }

    private static void ResetRoot()
    {
        if (IsCreated) _instance!.GameSpecificReset();
    }

    /// <summary>The program doesn't go on after it, and so nothing closes it.</summary>
    private static void ShowLastMessage(
        LocalizedString? title, LocalizedString? message, LocalizedString? button = null, Action? whenPressed = null) =>
        UIManager.Instance?.ShowMessageBox(new MessageBox.SetupState
        {
            ButtonState = whenPressed is null ? MessageBox.ButtonState.None : MessageBox.ButtonState.Ok, OkLabel = button,
            OkCallback = whenPressed, TitleString = title, MessageString = message, CloseAfterButtonPress = false, CloseButton = false,
            DisableHardwareBackButton = true,
        });

    /// <summary>A code for an error, which players can tell the support. The same error has the same code for the same player.</summary>
    private static string CodeOf(GameSession session, string text) =>
        (session.CVID.ToString(CultureInfo.InvariantCulture) + text).GetReportHashCode().ToString("X", CultureInfo.InvariantCulture);

    private static string DescribeError(string code, string exception)
    {
        // Without a string table the text is no format.
        LocalizedString? format = BuiltInStrings.Instance.ERROR_CODE;
        string text = $"{(format?.ID is null ? format : format.Format(code))}";
        return Simulation.DebugEnv ? $"{text}\n{exception.Replace(" ---> ", " ---> \n  ")}" : text;
    }

    private static void HandleEngineApplicationLog(LogEntry entry)
    {
        if (_isReporting || entry.Kind is not (LogKind.Exception or LogKind.Assert)) return;
        SendClientException($"{entry.Text}\n{entry.Stack}", reset: false);
    }

    private static void ShowWaitingMessage()
    {
        if (_waitingMessage is not { } message || UIManager.Instance is null) return;
        _waitingMessage = null;
        ShowMessage(message, static () => _openMessage = null);
    }

    private static void ShowMessage(string message, Action whenRead)
    {
        if (UIManager.Instance is not { } ui) return;
        int before = ui.Requests.Count;
        Guarded.Run(() => ErrorDisplay.ShowErrorDialogWithActionButton(LyrraErrorCodes.FatalError, whenRead, message));
        if (ui.Requests.Count <= before || ui.Requests[^1].setupState is not SetupStateBase shown) return;
        _openMessage = shown;
        // A story that goes to another dialog closes it without an answer.
        shown.CleanedUp += () =>
        {
            if (_openMessage == shown) _openMessage = null;
        };
    }

    private static void ForgetErrors() => (_isResetting, _isReporting, _openMessage, _waitingMessage) = (false, false, null, null);
}
